/*
 * Drives an engine with a recording display from a test. Each press, move, release or key goes to
 * the input and is followed by one frame, so a Tap takes two.
 */
#include "engine/testing/engine_test.h"

#include <string>

namespace engine::testing {

EngineTest::EngineTest() {
  GetContext().Set<IPreferences>(preferences_);
  auto display = std::make_unique<RecordingDisplay>();
  // The engine takes the display over, so the pointer for Screen() is kept before the move.
  screen_ = display.get();
  EngineOptions options;
  options.display = std::move(display);
  engine_ = std::make_unique<Engine>(std::move(options));
}

EngineTest::~EngineTest() = default;

SceneObject& EngineTest::Make(std::string_view templateText) {
  // Counting up gives each template a name of its own: Test1, Test2.
  const auto name = "Test" + std::to_string(++made_);
  engine_->Templates().Add(name, templateText);
  return engine_->Templates().Instantiate(name, Root());
}

void EngineTest::Press(Vector2 point) {
  engine_->Input().Press(point);
  Step();
}

void EngineTest::MoveTo(Vector2 point) {
  engine_->Input().Move(point);
  Step();
}

void EngineTest::Release(Vector2 point) {
  engine_->Input().Release(point);
  Step();
}

void EngineTest::Tap(Vector2 point) {
  Press(point);
  Release(point);
}

void EngineTest::TapOn(const SceneObject& object) { Tap(PointOf(object)); }

void EngineTest::Drag(Vector2 from, Vector2 to, int frames) {
  Press(from);
  // Starts at 1, as Press has already been at `from`: five frames go to 0.2, 0.4 and so on up to
  // 1, and Release adds another there.
  for (int frame = 1; frame <= frames; ++frame) MoveTo(Lerp(from, to, float(frame) / float(frames)));
  Release(to);
}

void EngineTest::PressKey(Key key) {
  engine_->Input().PressKey(key);
  Step();
}

Vector2 EngineTest::PointOf(const SceneObject& object) {
  return engine_->Camera().ToScreen(object.ToWorld().Point(object.Area().Center())).XY();
}

}  // namespace engine::testing
