#pragma once
#include <memory>

#include "base/context.h"
#include "engine/space/camera.h"
#include "ui/flow/app_state_machine.h"

namespace ui::flow {

struct AppStateMachineProvider {
  std::shared_ptr<AppStateMachine> appStateMachine;
};

// Tells which camera shows the views.
class ICameraProvider {
 public:
  virtual ~ICameraProvider() = default;
  virtual const engine::Camera* GetCamera() const = 0;
};

class DefaultCameraProvider : public ICameraProvider {
 public:
  explicit DefaultCameraProvider(const engine::Camera& camera) : camera_(camera) {}
  const engine::Camera* GetCamera() const override { return &camera_; }

 private:
  const engine::Camera& camera_;
};

// What states and views find without being told. The app fills it in.
struct FlowContext {
  flow::AppStateMachineProvider appStateMachineProvider;
  std::shared_ptr<ICameraProvider> cameraProvider;

  static FlowContext& Current() { return base::Context::Current().Get<FlowContext>(); }
};

}  // namespace ui::flow
