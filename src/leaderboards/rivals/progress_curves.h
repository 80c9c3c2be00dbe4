#pragma once
#include <boost/describe/enum.hpp>
#include <functional>

#include "liveops/i_event_model.h"

namespace leaderboards {

// How points grow with the work that is done.
enum class ProgressCurve {
  Linear,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InSine,
  OutSine,
  InOutSine,
  InCirc,
  OutCirc,
  InOutCirc,
  InExpo,
  OutExpo,
  InOutExpo,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce,
  InElastic,
  OutElastic,
  InOutElastic
};
BOOST_DESCRIBE_ENUM(ProgressCurve, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart,
                    InOutQuart, InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InCirc, OutCirc, InOutCirc,
                    InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, InElastic,
                    OutElastic, InOutElastic)

// All lead from 0 to 1 for a share of the work from 0 to 1.
namespace ProgressCurves {

using Curve = std::function<float(float)>;

// Linear for a number that is none of them.
Curve GetCurve(ProgressCurve curve);
// A blend of 0 is slow at first, 0.5 steady, 1 fast at first.
Curve GetBlendedCurve(liveops::events::BlendedProgressCurve curve, float progressCurveBlend);
// From the first at 0 over the second at 0.5 to the third at 1.
Curve CreateBlendedCurve(Curve inCurve, Curve midCurve, Curve outCurve, float progressCurveBlend);

}  // namespace ProgressCurves

}  // namespace leaderboards
