#include "engine/testing/engine_test.h"

namespace engine::testing {

EngineTest::EngineTest() : engine_(std::make_unique<Engine>(EngineOptions{})) {}

EngineTest::~EngineTest() = default;

SceneObject& EngineTest::Make(std::string_view templateText) {
  const auto name = "Test" + std::to_string(++made_);
  engine_->Templates().Add(name, templateText);
  return engine_->Templates().Instantiate(name, Root());
}

}  // namespace engine::testing
