#pragma once
#include <boost/describe.hpp>
#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };
BOOST_DESCRIBE_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Cancelled)

struct Touch {
  int finger = 0;
  Vector2 position{};  // on the screen: canvas units from the lower left corner
  TouchPhase phase = TouchPhase::Began;
};

// Escape is also the back key of a phone.
enum class Key { Escape, Enter, Backspace, Delete, Left, Right, Up, Down, Home, End, Paste, F1, D };

// What the player does, as one frame sees it: the same for everybody who asks. A touch never begins and ends within one
// frame, however short it was.
class Input {
 public:
  const std::vector<Touch>& Touches() const { return touches_; }
  // Where the first finger or the mouse was last.
  Vector2 Pointer() const { return pointer_; }
  float Wheel() const { return wheel_; }
  bool WasPressed(Key key) const { return pressed_.contains(key); }
  bool WasReleased(Key key) const { return released_.contains(key); }
  const std::string& TypedText() const { return typed_; }

  // The player does nothing, not even hold a finger still.
  bool IsIdle() const { return isIdle_ && coming_.empty(); }

  // Off: a finger counts only if no other was on the screen when it came.
  bool isMultiTouchEnabled = true;

  // From the window or a test, for the next frame.
  void Press(Vector2 position, int finger = 0) { Add(finger, position, TouchPhase::Began); }
  void Move(Vector2 position, int finger = 0) { Add(finger, position, TouchPhase::Moved); }
  void Release(Vector2 position, int finger = 0) { Add(finger, position, TouchPhase::Ended); }
  void Cancel(int finger = 0) { Add(finger, pointer_, TouchPhase::Cancelled); }
  void Scroll(float steps);
  // `isHeld`: it is still down, and acts again.
  void PressKey(Key key, bool isHeld = false);
  void ReleaseKey(Key key);
  void Type(std::string text);

  void BeginFrame();

 private:
  // False if it has to wait for the next frame.
  using Happening = std::function<bool()>;

  void Add(int finger, Vector2 position, TouchPhase phase);
  bool Apply(const Touch& change);

  std::deque<Happening> coming_;
  std::vector<Touch> touches_;
  Vector2 pointer_;
  float wheel_ = 0;
  std::set<Key> pressed_, released_;
  std::string typed_;
  bool isIdle_ = true;
};

}  // namespace engine
