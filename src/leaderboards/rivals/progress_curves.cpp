/*
 * Builds functions that turn a share of work into a share of points. GetCurve takes the known
 * curves from the engine's easings, except InOutElastic, which is computed here. GetBlendedCurve
 * picks a matching pair of In and Out and lets CreateBlendedCurve mix them with the linear one.
 */
#include "leaderboards/rivals/progress_curves.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/movement/ease.h"

namespace leaderboards::ProgressCurves {
namespace {

// Its swings are longer than those of the engine's ease.
float InOutElastic(float share) {
  // The formula below only comes close to 0 and 1 at the ends, so these are set exactly.
  if (share <= 0 || share >= 1) return std::clamp(share, 0.f, 1.f);
  const float swing = std::sin((20 * share - 11.125f) * std::numbers::pi_v<float> / 2.25f) / 2;
  return share < 0.5f ? -std::exp2(20 * share - 10) * swing : std::exp2(10 - 20 * share) * swing + 1;
}

}  // namespace

Curve GetCurve(ProgressCurve curve) {
  if (curve == ProgressCurve::InOutElastic) return InOutElastic;
  // The range check relies on Linear being first and InOutElastic last in the enum.
  const bool isKnown = curve > ProgressCurve::Linear && curve < ProgressCurve::InOutElastic;
  return engine::Easing(isKnown ? *base::EnumFromText<engine::Ease>(base::EnumText(curve)) : engine::Ease::Linear);
}

Curve GetBlendedCurve(liveops::events::BlendedProgressCurve curve, float progressCurveBlend) {
  const auto in = base::EnumFromText<ProgressCurve>("In" + base::EnumText(curve)).value_or(ProgressCurve::InQuart);
  // Each Out must directly follow its In in the enum, as OutQuart (8) follows InQuart (7).
  const auto out = ProgressCurve(int(in) + 1);
  return CreateBlendedCurve(GetCurve(in), GetCurve(ProgressCurve::Linear), GetCurve(out), progressCurveBlend);
}

Curve CreateBlendedCurve(Curve inCurve, Curve midCurve, Curve outCurve, float progressCurveBlend) {
  const float blend = std::clamp(progressCurveBlend, 0.f, 1.f);
  return [=](float share) {
    share = std::clamp(share, 0.f, 1.f);
    // A blend of 0.25 is half in and half mid; 0.75 is half mid and half out.
    return blend <= 0.5f ? (1 - 2 * blend) * inCurve(share) + 2 * blend * midCurve(share)
                         : (2 - 2 * blend) * midCurve(share) + (2 * blend - 1) * outCurve(share);
  };
}

}  // namespace leaderboards::ProgressCurves
