#include "ui/screens/ui_screen.h"

#include <algorithm>
#include <set>
#include <vector>

#include "base/waits.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/screens/navigation.h"

namespace ui {
namespace {

constexpr double lookAgainSeconds = 0.1;

bool HasOpened(const engine::StateMachine& animator) { return animator.Is("Idle") || animator.Is("Close"); }

bool ClosesFrom(const engine::StateMachine& animator, std::string_view state) {
  std::set<std::string_view> reached;
  std::vector<std::string_view> open{state};
  while (!open.empty()) {
    const auto from = open.back();
    open.pop_back();
    if (!reached.insert(from).second) continue;
    for (const auto& way : animator.transitions)
      if ((way.from.empty() || way.from == from) && way.trigger != "Open") open.push_back(way.to);
  }
  const bool exists = std::ranges::count(animator.states, "Off", &engine::MachineState::name) > 0;
  return exists && reached.contains("Off");
}

}  // namespace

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

base::Task<> UIScreenWithoutIntent::StartOpenAnimation() {
  if (const auto* controller = Object().Find<PopupWithDarkenerAnimationController>()) {
    opening_ = controller->OpenAnimation();
    co_return co_await opening_->Ended();
  }
  animator_ = Object().Find<engine::StateMachine>();
  if (!animator_ || animator_->states.empty()) co_return;
  animator_->SetTrigger("Open");
  while (!closed_.IsCompleted() && !finishAnimationsTriggered && animator_ && !HasOpened(*animator_))
    co_await base::Delay(lookAgainSeconds);
}

base::Task<> UIScreenWithoutIntent::StartCloseAnimation() {
  if (opening_) opening_->Kill();
  if (const auto* controller = Object().Find<PopupWithDarkenerAnimationController>())
    co_return co_await controller->CloseAnimation()->Ended();
  if (!animator_ || animator_->states.empty()) co_return;
  if (const auto mistake = Mistake(); !mistake.empty()) {
    base::Context::Current().Log().Error(mistake);
    co_return;
  }
  animator_->SetTrigger("Close");
  while (animator_ && !animator_->Is("Off")) co_await base::Delay(lookAgainSeconds);
}

std::string UIScreenWithoutIntent::Mistake() const {
  const auto* animator = Object().Find<engine::StateMachine>();
  if (!animator || animator->states.empty() || ClosesFrom(*animator, animator->CurrentState().name)) return {};
  return "The state machine of the screen " + Object().Name() + " doesn't lead to the state Off when it closes.";
}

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
