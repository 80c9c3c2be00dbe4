#include "engine/engine.h"

#include <utility>

namespace engine {

Engine::Engine(const EngineOptions& options)
    : context_(base::Context::Current()),
      scene_(std::make_unique<engine::Scene>()),
      templates_(*scene_, types_, options.assets / "templates") {
  context_.Set(std::shared_ptr<Engine>(std::shared_ptr<void>(), this));
}

Engine::~Engine() {
  Shutdown();
  context_.Set(std::shared_ptr<Engine>());
}

void Engine::AddStep(Stage stage, std::function<void()> step) { steps_[int(stage)].push_back(std::move(step)); }

void Engine::Run(Stage stage) {
  auto& steps = steps_[int(stage)];
  for (std::size_t i = 0; i < steps.size(); ++i) {
    try {
      steps[i]();
    } catch (...) {
      context_.Log().Exception(std::current_exception());
    }
  }
  context_.Drain();
}

void Engine::Step(double seconds, double realSeconds) {
  context_.PassRealTime(realSeconds);
  context_.BeginFrame(seconds);
  Run(Stage::Input);
  scene_->RunStarts();
  context_.Drain();
  scene_->RunUpdates(float(Time().delta));
  context_.Drain();
  Run(Stage::Movement);
  context_.RunDueWaits();
  scene_->RunRoutines();
  context_.Drain();
  scene_->RunLateUpdates();
  context_.Drain();
  scene_->ReportSizes();
  Run(Stage::Layout);
  scene_->ReportSizes();
  context_.Drain();
  Run(Stage::Drawing);
  context_.RunEndOfFrameWaits();
  scene_->RunDestructions();
  context_.Drain();
}

void Engine::Suspend(double seconds) {
  SetPaused(true);
  context_.PassRealTime(seconds);
  SetPaused(false);
}

void Engine::SetPaused(bool isPaused) {
  if (std::exchange(isPaused_, isPaused) == isPaused) return;
  scene_->TellPaused(isPaused);
  paused(isPaused);
}

void Engine::SetFocused(bool hasFocus) {
  if (std::exchange(hasFocus_, hasFocus) == hasFocus) return;
  scene_->TellFocused(hasFocus);
  focused(hasFocus);
}

void Engine::SendMessage(std::string object, std::string operation, std::string text) {
  context_.Post([this, object = std::move(object), operation = std::move(operation), text = std::move(text)] {
    Deliver(object, operation, text);
  });
}

void Engine::Deliver(const std::string& name, const std::string& operationName, const std::string& text) {
  auto* object = scene_->FindObject(name);
  if (!object) return;
  for (const auto& component : object->Components())
    if (const auto* operation = types_.FindOperation(*component, operationName)) {
      const auto memory = component->KeepAlive();
      return operation->Call(*component, text);
    }
  context_.Log().Warning("the object " + name + " has no operation " + operationName);
}

void Engine::Shutdown() {
  if (std::exchange(isOver_, true)) return;
  isQuitting_ = true;
  quitting();
  scene_->Quit();
  context_.Drain();
}

}  // namespace engine
