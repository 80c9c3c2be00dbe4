/*
 * Turns the system's request for a review into a popup that can be awaited. Each request adds a
 * child to the scene root to hear the answer by name; its callback destroys that child, then sets
 * the completion whose task Show has returned.
 */
#include "ui/popups/rate_us_popup.h"

#include "engine/device/native_plugins.h"
#include "engine/engine.h"

namespace ui {

void AndroidNativeReviewPlugin::RequestReview(std::function<void()> completeCallback) {
  constexpr auto name = "NativeReviewCallback";
  auto& object = engine::Engine::Current().Scene().Root().AddChild(name);
  object.Add<NativeReviewCallback>().completed.SubscribeForever([&object, call = std::move(completeCallback)] {
    object.Destroy();
    if (call) call();
  });
  try {
    base::Context::Current().Get<engine::Plugins>().Get<engine::IReviewPlugin>().RequestReview(name, "OnComplete");
  } catch (...) {
    // Or it would take the answer to the next request.
    object.Destroy();
    throw;
  }
}

base::Task<> RateUsPopup::Show(std::string) {
  // Captures the logger itself and not this, so the callback doesn't need the popup to be there
  // still.
  const auto log = [&logger = logger_](const char* message) {
    if (auto* info = logger.Info()) info->Log(message);
  };
  log("Native Review is requested");
  base::Completion<> completed;
  nativeReviewPlugin_->RequestReview([log, completed] {
    log("Native Review is completed");
    completed.Set();
  });
  return completed.Get();
}

}  // namespace ui
