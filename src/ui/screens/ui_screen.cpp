/*
 * Runs what screens have in common: opening, closing through the navigation, and loading. A popup
 * animation controller on the object takes precedence over a state machine; with neither, there is
 * nothing to wait for. StartOpenAnimation keeps the timeline or the state machine that
 * StartCloseAnimation needs later.
 */
#include "ui/screens/ui_screen.h"

#include <algorithm>
#include <set>

#include "base/waits.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/screens/navigation.h"

namespace ui {
namespace {

constexpr double lookAgainSeconds = 0.1;

// Close counts as well, so that a screen told to close while it opens doesn't leave the opening
// waiting for Idle.
bool HasOpened(const engine::StateMachine& animator) { return animator.Is("Idle") || animator.Is("Close"); }

// Whatever it is doing when the screen closes.
bool AlwaysCloses(const engine::StateMachine& animator) {
  // Works backwards from Off, adding states that lead to one already in the set. For Idle to Close
  // to Off, with the states listed in that order, the first pass adds Close, the second Idle, and
  // the third finds nothing new and ends the loop.
  std::set<std::string_view> closing{"Off"};
  const auto leads = [&](const engine::MachineState& state) {
    return std::ranges::any_of(animator.transitions, [&](const engine::MachineTransition& way) {
      // An empty from stands for any state. Ways that need the trigger Open don't count, because
      // closing only sets Close.
      return (way.from.empty() || way.from == state.name) && way.trigger != "Open" && closing.contains(way.to);
    });
  };
  for (std::size_t before = 0; before != closing.size();) {
    before = closing.size();
    for (const auto& state : animator.states)
      if (leads(state)) closing.insert(state.name);
  }
  const auto closes = [&](const engine::MachineState& state) { return closing.contains(state.name); };
  return std::ranges::all_of(animator.states, closes) &&
         std::ranges::count(animator.states, "Off", &engine::MachineState::name) > 0;
}

}  // namespace

void UIScreenWithoutIntent::SetNavigation(INavigation& navigation, UIScreenWithoutIntent& parent) {
  navigation_ = navigation;
  parent_ = parent;
}

void UIScreenWithoutIntent::Close() {
  if (!isClosing_) Detach(navigation_->Pop(true));
}

// Waits frame by frame until this screen is on top, because Close pops whichever screen is there.
// It gives up if the screen is destroyed or begins to close meanwhile.
base::Task<> UIScreenWithoutIntent::CloseOnceOnTop() {
  while (IsAlive() && !isClosing_ && navigation_->Top() != this) co_await base::NextFrame();
  if (IsAlive()) Close();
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
  // Only StartOpenAnimation sets animator_, so a screen that hasn't been through it closes without
  // a wait.
  if (!animator_ || animator_->states.empty()) co_return;
  // Checked before the trigger is set: the loop below has no time limit and would wait for ever
  // for a state Off that can't be reached.
  if (const auto mistake = Mistake(); !mistake.empty()) {
    base::Context::Current().Log().Error(mistake);
    co_return;
  }
  animator_->SetTrigger("Close");
  while (animator_ && !animator_->Is("Off")) co_await base::Delay(lookAgainSeconds);
}

std::string UIScreenWithoutIntent::Mistake() const {
  const auto* animator = Object().Find<engine::StateMachine>();
  if (!animator || animator->states.empty() || AlwaysCloses(*animator)) return {};
  return "The state machine of the screen " + Object().Name() + " doesn't lead to the state Off when it closes.";
}

void UIScreenWithoutIntent::Load() { Detach(RunLoading()); }

base::Task<> UIScreenWithoutIntent::RunLoading() {
  OnScreenLoading();
  bool hasLoaded = true;
  try {
    // A failure here is logged and leads to OnScreenLoadFailed; OnScreenLoading has already run,
    // outside the try.
    co_await LoadScreenAsync();
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "loading a screen");
    hasLoaded = false;
  }
  // The screen may have been destroyed during the wait, and then neither handler may run.
  if (!IsAlive()) co_return;
  hasLoaded ? OnScreenLoaded() : OnScreenLoadFailed();
}

}  // namespace ui
