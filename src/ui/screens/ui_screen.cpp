#include "ui/screens/ui_screen.h"

#include "base/waits.h"
#include "ui/screens/navigation.h"

namespace ui {

void UIScreenWithoutIntent::SetNavigation(INavigation& navigation, UIScreenWithoutIntent& parent) {
  navigation_ = navigation;
  parent_ = parent;
}

void UIScreenWithoutIntent::Close() {
  if (!isClosing_) Detach(navigation_->Pop(true));
}

void UIScreenWithoutIntent::OnAndroidBackPressed() {
  if (androidBackClosesScreen) Close();
}

base::Task<> UIScreenWithoutIntent::StartOpenAnimation() { return base::Task<>::FromResult(); }

base::Task<> UIScreenWithoutIntent::StartCloseAnimation() { return base::Task<>::FromResult(); }

void UIScreenWithoutIntent::Load() { Detach(RunLoading()); }

base::Task<> UIScreenWithoutIntent::RunLoading() {
  OnScreenLoading();
  bool hasLoaded = true;
  try {
    co_await LoadScreenAsync();
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "loading a screen");
    hasLoaded = false;
  }
  if (!IsAlive()) co_return;
  hasLoaded ? OnScreenLoaded() : OnScreenLoadFailed();
}

}  // namespace ui
