/*
 * Shows a system dialog through a plugin and turns its later answer into a task. The answer
 * arrives at a shared scene component, which keeps the open dialogs in a stack.
 */
#include "ui/native_popup.h"

#include "engine/device/native_plugins.h"
#include "engine/engine.h"

namespace ui {
namespace {

// Shared by all dialogs; made anew if something has destroyed it.
NativePopupAndroidCallback& Callback() {
  auto& callback = base::Context::Current().Get<engine::Ref<NativePopupAndroidCallback>>();
  if (!callback) {
    auto& root = engine::Engine::Current().Scene().Root();
    callback = root.AddChild("NativePopupAndroidCallback").Add<NativePopupAndroidCallback>();
  }
  return *callback;
}

}  // namespace

base::Task<bool> NativePopupAndroidCallback::AddPopup() { return popupHandlers_.emplace_back(*this).Get(); }

void NativePopupAndroidCallback::ProvidePopupResult(bool result) {
  if (popupHandlers_.empty()) return;
  // Taken out before it is completed, because code that awaits the answer may open the next dialog
  // straight away.
  const auto latest = std::move(popupHandlers_.back());
  popupHandlers_.pop_back();
  latest.Set(result);
}

AndroidNativePopup::AndroidNativePopup() { Callback(); }

base::Task<bool> AndroidNativePopup::ShowPopup(std::string title, std::string message, std::string yesButtonText,
                                               std::optional<std::string> noButtonText) {
  // Registered before the dialog is shown, so an answer can't come before there is somebody to
  // take it.
  const auto answer = Callback().AddPopup();
  base::Context::Current().Get<engine::Plugins>().Get<engine::INativePopupPlugin>().ShowPopup(
      std::move(title), std::move(message), std::move(yesButtonText), std::move(noButtonText));
  return answer;
}

}  // namespace ui
