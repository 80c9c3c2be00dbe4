/*
 * Shows a tween at a given moment and makes the ready tweens for scene objects. Each maker hands a
 * getter, a setter and a target value or path to the templates in the header; Show turns seconds
 * into eased progress, from which the value is written.
 */
#include "engine/movement/tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

// SceneObject has the setter for one number too.
constexpr auto setScale = static_cast<void (SceneObject::*)(Vector3)>(&SceneObject::SetScale);

}  // namespace

bool Tween::Show(float seconds) {
  if (!change_->HasTarget()) return false;
  // The starting value is read once, at the first showing, so later loops start from the same one.
  if (!std::exchange(hasBegun_, true)) change_->Begin();
  // A tween without length is at its end at once, which also avoids dividing by 0.
  change_->Show(easing_(seconds_ > 0 ? std::min(seconds / seconds_, 1.f) : 1));
  return true;
}

TweenOf<Vector3> MoveTo(SceneObject& object, Vector3 position, float seconds) {
  return TweenTo(object, &SceneObject::Position, &SceneObject::SetPosition, position, seconds);
}

TweenOf<Vector2> MoveAnchoredTo(SceneObject& object, Vector2 position, float seconds) {
  return TweenTo(object, &SceneObject::AnchoredPosition, &SceneObject::SetAnchoredPosition, position, seconds);
}

TweenOf<Vector3> RotateTo(SceneObject& object, Vector3 degrees, float seconds) {
  const auto path = [degrees](Vector3 from, float t) {
    // The sum may end a full turn off: from 350 to 10 the shorter way leads to 370, so the end is
    // written as given.
    return t == 1 ? degrees : from + ShortestTurn(from, degrees) * t;
  };
  return TweenAlong(object, &SceneObject::Rotation, &SceneObject::SetRotation, path, seconds);
}

TweenOf<Vector3> Spin(SceneObject& object, Vector3 degrees, float seconds) {
  const auto path = [degrees](Vector3 from, float t) { return from + degrees * t; };
  return TweenAlong(object, &SceneObject::Rotation, &SceneObject::SetRotation, path, seconds);
}

TweenOf<Vector3> ScaleTo(SceneObject& object, Vector3 scale, float seconds) {
  return TweenTo(object, &SceneObject::Scale, setScale, scale, seconds);
}

TweenOf<Vector3> ScaleTo(SceneObject& object, float scale, float seconds) {
  return ScaleTo(object, {scale, scale, scale}, seconds);
}

TweenOf<Vector3> PunchScale(SceneObject& object, Vector3 punch, float seconds, int vibrato, float elasticity) {
  // A whole number of half swings, at least 2: 10 a second for 0.35 seconds give 3.
  const float swings = std::max(2.f, std::floor(float(vibrato) * seconds));
  const auto path = [=](Vector3 from, float t) {
    if (t == 1) return from;
    const float swing = std::sin(t * swings * std::numbers::pi_v<float>);
    return from + punch * ((1 - t) * (swing < 0 ? swing * elasticity : swing));
  };
  auto tween = TweenAlong(object, &SceneObject::Scale, setScale, path, seconds);
  // Keeps the swings evenly spaced; a later With() replaces it.
  tween.With(Ease::Linear);
  return tween;
}

}  // namespace engine
