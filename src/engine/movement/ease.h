#pragma once
#include <boost/describe/enum.hpp>
#include <memory>
#include <vector>

#include "base/record_json.h"

namespace engine {

// How a change spreads over its time.
enum class Ease {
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
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  Spring,
  InBounce,
  OutBounce,
  InOutBounce,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart,
                    InOutQuart, InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo,
                    InCirc, OutCirc, InOutCirc, Spring, InBounce, OutBounce, InOutBounce, InBack, OutBack, InOutBack,
                    InElastic, OutElastic, InOutElastic)

// For a time from 0 to 1; beyond, the ends hold.
float Evaluate(Ease ease, float time);

// A line through keys. As text, a key is [time, value], with straight lines to its neighbours, [time, value, tangent]
// or [time, value, tangent before, tangent after].
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float before = 0, after = 0;  // tangents: value for each unit of time
    friend bool operator==(const Key&, const Key&) = default;
  };

  Curve() = default;
  // In the order of their times.
  Curve(std::vector<Key> keys) : keys_(std::move(keys)) {}
  static Curve Straight(std::vector<std::pair<float, float>> points);

  const std::vector<Key>& Keys() const { return keys_; }
  float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
  // Before the first key and after the last, their values hold.
  float At(float time) const;
  // The value of the last key that has been reached.
  float HeldAt(float time) const;

  friend bool operator==(const Curve&, const Curve&) = default;

 private:
  std::vector<Key> keys_;
};

// One of the eases or a curve of one's own. As text, the name of the ease or the keys of the curve.
class Easing {
 public:
  Easing(Ease ease = Ease::OutQuad) : ease_(ease) {}
  Easing(Curve curve) : curve_(std::make_shared<Curve>(std::move(curve))) {}

  // An ease begins and ends exactly; a curve may lead elsewhere.
  float operator()(float time) const {
    if (curve_) return curve_->At(time);
    return time <= 0 ? 0 : time >= 1 ? 1 : Evaluate(ease_, time);
  }
  bool IsLinear() const { return !curve_ && ease_ == Ease::Linear; }

 private:
  friend struct base::JsonForm<Easing>;
  Ease ease_ = Ease::OutQuad;
  std::shared_ptr<const Curve> curve_;
};

}  // namespace engine

template <>
struct base::JsonForm<engine::Curve> {
  static void Write(const engine::Curve& curve, Json& json, const JsonWriter& writer);
  static void Read(engine::Curve& curve, const Json& json, JsonReader& reader);
};

template <>
struct base::JsonForm<engine::Easing> {
  static void Write(const engine::Easing& easing, Json& json, const JsonWriter& writer);
  static void Read(engine::Easing& easing, const Json& json, JsonReader& reader);
};
