#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "base/testing/context_test.h"
#include "engine/engine.h"

namespace engine::testing {

// The fixture of everybody who needs a scene: an engine without window, sound or disk.
class EngineTest : public base::testing::ContextTest {
 public:
  EngineTest();
  ~EngineTest() override;

  // A frame of the whole engine.
  void Step(double seconds = 1.0 / 60) override { engine_->Step(seconds); }

 protected:
  Engine& GetEngine() { return *engine_; }
  Scene& GetScene() { return engine_->Scene(); }
  SceneObject& Root() { return engine_->Scene().Root(); }

  // An object in the scene made from the text of a template.
  SceneObject& Make(std::string_view templateText);

 private:
  std::unique_ptr<Engine> engine_;
  int made_ = 0;
};

}  // namespace engine::testing
