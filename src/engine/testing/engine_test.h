#pragma once
#include <memory>
#include <string_view>

#include "base/testing/context_test.h"
#include "engine/engine.h"
#include "engine/graphics/recording_display.h"
#include "engine/storage/memory_preferences.h"

namespace engine::testing {

// The fixture of everybody who needs a scene: an engine without window, sound or disk. What it draws is recorded.
class EngineTest : public base::testing::ContextTest {
 public:
  EngineTest();
  ~EngineTest() override;

  // A frame of the whole engine.
  void Step(double seconds = 1.0 / 60) override { engine_->Step(seconds); }

 protected:
  // Ends the engine while the members of the test are still there.
  void TearDown() override { engine_->Shutdown(); }

  Engine& GetEngine() { return *engine_; }
  Scene& GetScene() { return engine_->Scene(); }
  SceneObject& Root() { return engine_->Scene().Root(); }
  RecordingDisplay& Screen() { return *screen_; }
  // What the context has as IPreferences.
  MemoryPreferences& GetPreferences() { return *preferences_; }

  // An object in the scene made from the text of a template.
  SceneObject& Make(std::string_view templateText);

  // The player's finger, in canvas units from the lower left corner of the screen. Each takes the frames it needs.
  void Press(Vector2 point);
  void MoveTo(Vector2 point);
  void Release(Vector2 point);
  void Tap(Vector2 point);
  void TapOn(const SceneObject& object);
  void Drag(Vector2 from, Vector2 to, int frames = 5);
  void PressKey(Key key);
  // Where an object is on the screen: the middle of its rectangle, or its origin.
  Vector2 PointOf(const SceneObject& object);

 private:
  std::shared_ptr<MemoryPreferences> preferences_ = std::make_shared<MemoryPreferences>();
  RecordingDisplay* screen_;
  std::unique_ptr<Engine> engine_;
  int made_ = 0;
};

}  // namespace engine::testing
