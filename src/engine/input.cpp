#include "engine/input.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

}  // namespace

void Input::Add(int finger, Vector2 position, TouchPhase phase) {
  coming_.push_back([this, change = Touch{finger, position, phase}] { return Apply(change); });
}

bool Input::Apply(const Touch& change) {
  const auto touch =
      std::find_if(touches_.begin(), touches_.end(), [&](const auto& each) { return each.finger == change.finger; });
  if (touch == touches_.end()) {
    // A mouse also moves without a button held.
    if (change.phase == TouchPhase::Began && (isMultiTouchEnabled || touches_.empty())) touches_.push_back(change);
    if (touches_.empty() || touches_.front().finger == change.finger) pointer_ = change.position;
    return true;
  }
  // Each frame sees one state of a touch: where it began, then where it went, then where it ended.
  if (IsOver(*touch) || touch->phase == TouchPhase::Began) return false;
  touch->position = change.position;
  if (change.phase != TouchPhase::Began) touch->phase = change.phase;
  if (touch == touches_.begin()) pointer_ = change.position;
  return true;
}

void Input::Scroll(float steps) {
  coming_.push_back([this, steps] {
    wheel_ += steps;
    return true;
  });
}

// A frame sees what was typed and then one key, so that a player who is faster than the frames writes in order.
void Input::PressKey(Key key, bool isHeld) {
  coming_.push_back([this, key, isHeld] {
    // In a slow frame once is enough, or it would go on after its release.
    if (isHeld && pressed_.contains(key)) return true;
    return pressed_.empty() && pressed_.insert(key).second;
  });
}

void Input::ReleaseKey(Key key) {
  coming_.push_back([this, key] { return released_.insert(key).second; });
}

void Input::Type(std::string text) {
  coming_.push_back([this, text = std::move(text)] {
    if (!pressed_.empty()) return false;
    typed_ += text;
    return true;
  });
}

void Input::BeginFrame() {
  std::erase_if(touches_, IsOver);
  for (auto& touch : touches_) touch.phase = TouchPhase::Stationary;
  wheel_ = 0;
  pressed_.clear();
  released_.clear();
  typed_.clear();
  isIdle_ = coming_.empty() && touches_.empty();
  while (!coming_.empty() && coming_.front()()) coming_.pop_front();
}

}  // namespace engine
