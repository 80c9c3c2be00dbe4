// Changes of one value over time. Append them to a timeline, or play one by itself:
//
//   PlayTween(MoveTo(card, {}, 0.3f).With(Ease::OutCubic));
//   timeline->Append(FadeTo(panel, 1, 0.2f).From(0)).Join(ScaleTo(object, {1, 1, 1}, 0.2f).After(0.1f));
#pragma once
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/math.h"
#include "engine/movement/ease.h"
#include "engine/scene/scene_object.h"

namespace engine {

class Tween {
 public:
  // The value that changes, and where.
  class Change {
   public:
    virtual ~Change() = default;
    virtual bool HasTarget() const = 0;
    // Takes the value from which the change starts.
    virtual void Begin() = 0;
    virtual void Show(float progress) = 0;
  };

  Tween(std::unique_ptr<Change> change, float seconds) : change_(std::move(change)), seconds_(seconds) {}

  Tween&& With(Easing easing) {
    easing_ = std::move(easing);
    return std::move(*this);
  }
  // Waits so long before it starts.
  Tween&& After(float seconds) {
    delay_ = seconds;
    return std::move(*this);
  }

  float Seconds() const { return seconds_; }
  float Delay() const { return delay_; }

  // For the timeline: shows the state after so many seconds. False if the target is gone.
  bool Show(float seconds);

 protected:
  std::unique_ptr<Change> change_;

 private:
  float seconds_;
  float delay_ = 0;
  Easing easing_;
  bool hasBegun_ = false;
};

// A tween that can still be told where to start.
template <class Value>
class TweenOf : public Tween {
 public:
  struct Change : Tween::Change {
    Value from{};
    bool isFromGiven = false;
    virtual void Write(const Value& value) = 0;
  };

  using Tween::Tween;

  // Written at once, not only when the tween starts.
  TweenOf&& From(Value from) {
    auto& change = static_cast<Change&>(*change_);
    change.from = from;
    change.isFromGiven = true;
    change.Write(from);
    return std::move(*this);
  }
};

// Any value with a getter and a setter; `path` leads from the value at the start (and the progress from 0 to 1) to the
// value shown.
template <class Target, class Get, class Set, class Path>
auto TweenAlong(Target& target, Get get, Set set, Path path, float seconds) {
  using Value = std::decay_t<std::invoke_result_t<Get, Target&>>;
  struct Change final : TweenOf<Value>::Change {
    Change(Target& changed, Get getter, Set setter, Path way)
        : target(changed), get(std::move(getter)), set(std::move(setter)), path(std::move(way)) {}
    bool HasTarget() const override { return bool(target); }
    void Begin() override {
      if (!this->isFromGiven) this->from = std::invoke(get, *target);
    }
    void Show(float progress) override { Write(path(std::as_const(this->from), progress)); }
    void Write(const Value& value) override { std::invoke(set, *target, value); }
    Ref<Target> target;
    Get get;
    Set set;
    Path path;
  };
  return TweenOf<Value>(std::make_unique<Change>(target, std::move(get), std::move(set), std::move(path)), seconds);
}

template <class Target, class Get, class Set, class Value = std::decay_t<std::invoke_result_t<Get, Target&>>>
TweenOf<Value> TweenTo(Target& target, Get get, Set set, std::type_identity_t<Value> to, float seconds) {
  const auto path = [to](const Value& from, float t) { return t == 1 ? to : Lerp(from, to, t); };
  return TweenAlong(target, std::move(get), std::move(set), path, seconds);
}

// A public member.
template <class Target, class Owner, class Value>
TweenOf<Value> TweenTo(Target& target, Value Owner::* member, std::type_identity_t<Value> to, float seconds) {
  return TweenTo(
      target, member, [member](Target& changed, const Value& value) { changed.*member = value; }, to, seconds);
}

// ---- Objects
TweenOf<Vector3> MoveTo(SceneObject& object, Vector3 position, float seconds);
TweenOf<Vector2> MoveAnchoredTo(SceneObject& object, Vector2 position, float seconds);
// By the shorter way about each axis.
TweenOf<Vector3> RotateTo(SceneObject& object, Vector3 degrees, float seconds);
// On top of the rotation at the start: 360 is one full turn.
TweenOf<Vector3> Spin(SceneObject& object, Vector3 degrees, float seconds);
TweenOf<Vector3> ScaleTo(SceneObject& object, Vector3 scale, float seconds);
TweenOf<Vector3> ScaleTo(SceneObject& object, float scale, float seconds);
// Swings around the scale at the start and back to it: `vibrato` half swings a second, those to the other side by the
// share `elasticity`.
TweenOf<Vector3> PunchScale(SceneObject& object, Vector3 punch, float seconds, int vibrato = 10, float elasticity = 1);

// ---- Components: whatever has an alpha or a colour, a colour, a fill
template <class Target>
TweenOf<float> FadeTo(Target& target, float alpha, float seconds) {
  if constexpr (requires { target.alpha; }) {
    return TweenTo(target, &Target::alpha, alpha, seconds);
  } else {
    return TweenTo(
        target, [](Target& faded) { return faded.color.a; }, [](Target& faded, float a) { faded.color.a = a; }, alpha,
        seconds);
  }
}

template <class Target>
TweenOf<Color> ColorTo(Target& target, Color color, float seconds) {
  return TweenTo(target, &Target::color, color, seconds);
}

template <class Target>
TweenOf<float> FillTo(Target& target, float share, float seconds) {
  return TweenTo(target, &Target::fillAmount, share, seconds);
}

}  // namespace engine
