/*
 * Keeps the stack of screens and runs what happens around it: templates, sorting, animations,
 * input locks, the back key and analytics. A push finds the template, suspends the old top, puts
 * the new screen on the stack and, once its opening animation has ended, may switch off what it
 * hides. A pop goes the other way: it switches the hidden screens on, takes the top off the stack,
 * plays its closing animation under an input lock, completes its close task and destroys it. Stack
 * changes come before the first wait, so pushes and pops may overlap with animations still
 * running.
 */
#include "ui/screens/navigation_screen.h"

#include "analytics/i_analytics.h"
#include "base/attempt.h"
#include "engine/engine.h"
#include "engine/movement/clip_player.h"
#include "engine/ui/interface.h"
#include "ui/localization_utils.h"
#include "ui/tech_art_proxy.h"

namespace ui {
namespace {

// Takes the reference by value, so the coroutine has its own copy while it waits.
base::Task<> OpenAnimation(engine::Ref<UIScreenWithoutIntent> screen, bool animated) {
  co_await (animated ? screen->StartOpenAnimation() : screen->SkipOpenAnimation());
}

// The destructor does the work, so the completion is set on a normal end, on an exception, and
// when the coroutine is destroyed while waiting. Otherwise whoever awaits CloseAnimation could
// wait forever.
struct SetAtEnd {
  base::Completion<> completion;
  ~SetAtEnd() { completion.Set(); }
};

base::Task<> RunCloseAnimation(engine::Ref<UIScreenWithoutIntent> screen, base::Completion<> ended) {
  const SetAtEnd end{std::move(ended)};
  co_await screen->StartCloseAnimation();
}

// Ends whatever becomes of the animation: an error is logged, and a screen may go while it closes.
base::Task<> CloseAnimation(engine::Ref<UIScreenWithoutIntent> screen) {
  base::Completion<> ended;
  Detach(RunCloseAnimation(std::move(screen), ended));
  return ended.Get();
}

}  // namespace

// ---- Pushing

void NavigationScreen::Created() { inputReceiver_ = Object().FindAbove<engine::InputReceiver>(); }

// The flag is read only here: changing it later has no effect until the component is enabled
// again. Disabled drops the subscription.
void NavigationScreen::Enabled() {
  if (handleAndroidBackButton)
    backPressed_ = engine::Engine::Current().Interface().backPressed.Subscribe([this] { OnAndroidBackPressed(); });
}

// The intent is moved into the screen only after it has helped to choose the template.
UIScreenWithoutIntent& NavigationScreen::PushScreen(const ScreenType& type, AnyIntent intent, bool animated) {
  auto& screen = PushWithoutSettingIntent(type, intent);
  Detach(DisableScreensBehind(screen, OpenAnimation(screen, animated)));
  screen.TakeIntent(std::move(intent));
  LogScreenShown(screen.ScreenShownEvent());
  return screen;
}

UIScreenWithoutIntent& NavigationScreen::PushWithoutSettingIntent(const ScreenType& type, const AnyIntent& intent) {
  // Comes first because it throws when there is no template; the old top is then not suspended and
  // the stack is unchanged.
  const auto original = FindTemplate(type, intent);
  if (auto* top = Top()) {
    top->OnSuspend();
    screenSuspended(*top);
  }
  auto& screen = InstantiateScreen(original, *content);
  // Must run before the screen is added, as OverrideSorting counts it with a + 1 of its own.
  if (useSortingOverrides) OverrideSorting(screen.Object());
  stack_.emplace_back(screen);
  return screen;
}

UIScreenWithoutIntent& NavigationScreen::InstantiateScreen(const engine::Template& original,
                                                           engine::SceneObject& parent) {
  auto& screen = CreateScreen(original, parent);
  screen.SetNavigation(*this, *this);
  screenPushed(screen);
  return screen;
}

// In front of everything in space, unless the template knows a place of its own.
void NavigationScreen::OverrideSorting(engine::SceneObject& screen) {
  auto* canvas = screen.Find<engine::Canvas>();
  if (!canvas) {
    canvas = &screen.Add<engine::Canvas>();
    canvas->sorting.layer = engine::SortingLayer::Ui;
  }
  canvas->overridesSorting = true;
  // With a start of 0 and an increment of 100, the first screen gets 100 and the second 200. A
  // canvas from the template keeps its layer but gets this order too.
  canvas->sorting.order = startingSortingOrder + sortingOrderIncrement * (int(stack_.size()) + 1);
  screen.GetOrAdd<engine::InputReceiver>();
}

// ---- Hidden screens

base::Task<> NavigationScreen::DisableScreensBehind(ScreenRef screen, base::Task<> animation) {
  if (!disableHiddenScreens || screen->transparent || stack_.size() < 2) co_return;
  // Remembered before the wait, because the stack may change during the animation.
  const auto count = stack_.size();
  co_await animation;
  // For a third screen, count is 3: it must still be at index 2, and hiding starts at index 1. If
  // it was popped while opening, those below stay on; screens pushed over it don't matter.
  const bool stillCovers = screen && stack_.size() >= count && stack_[count - 1] == screen;
  if (stillCovers) SetHiddenScreensEnabled(false, int(count) - 2);
}

// Goes down from startIndex to the first opaque screen, that one included; what lies below it
// stays as it is. With an opaque screen at 0 and a transparent one at 1, a start at 1 switches
// both. A negative start does nothing.
void NavigationScreen::SetHiddenScreensEnabled(bool enabled, int startIndex) {
  for (int index = startIndex; index >= 0; --index) {
    auto* screen = stack_[std::size_t(index)].Get();
    if (!screen) continue;
    if (!enabled && finishAnimationsOnDisabledScreens) {
      screen->finishAnimationsTriggered = true;
      FinishAnimations(screen->Object());
    }
    screen->Object().SetActive(enabled);
    if (!screen->transparent) return;
  }
}

void NavigationScreen::FinishAnimations(const engine::SceneObject& screen) {
  for (auto* animator : screen.FindAllBelow<engine::StateMachine>()) {
    const auto state = animator->CurrentState();
    // A state of length 2 at normalized time 0.25 is advanced by 1.5, just to its end. Looping
    // states have no end and are left alone.
    if (!state.loops && state.normalizedTime < 1) animator->Advance(state.length * (1 - state.normalizedTime));
  }
  for (auto* player : screen.FindAllBelow<engine::ClipPlayer>()) {
    for (auto& state : player->States())
      if (state.isEnabled && state.Length() > 0) state.SetNormalizedTime(1);
    player->Sample();
  }
}

// ---- Popping

// Whatever fails in here, the screen goes and its lock with it.
base::Task<> NavigationScreen::PopInternal(bool animated) {
  if (stack_.empty()) co_return;
  // Done while the top is still on the stack, so size - 2 is the screen below it. The cast to int
  // makes that -1 for a single screen.
  if (disableHiddenScreens) SetHiddenScreensEnabled(true, int(stack_.size()) - 2);
  const auto screen = stack_.back();
  stack_.pop_back();
  if (!screen) co_return;
  screen->BeginClosing();
  base::Attempt("closing a screen", [&] { screen->OnClose(); });
  if (animated) co_await CloseAnimated(screen);
  // The screen may have been destroyed during the animation, so the reference is checked again.
  if (!screen) co_return;
  // Before Destroy, so that the close task is completed while the screen still exists.
  screen->CompleteCloseTask();
  screen->Object().Destroy();
}

base::Task<> NavigationScreen::CloseAnimated(ScreenRef screen) {
  const UIScreenWithoutIntent& closing = *screen;
  // The number makes each key unique. Keys are kept in a set, so two closing screens of one class
  // would otherwise share a lock, and the first to finish would release it for both.
  const auto count = std::to_string(inputBlockKeyCounter_++);
  const InputLock lock(*this, "ui-" + count + "-" + engine::TypeName(typeid(closing)));
  if (auto* receiver = screen->Object().Find<engine::InputReceiver>()) receiver->SetEnabled(false);
  co_await CloseAnimation(screen);
}

base::Task<> NavigationScreen::Pop(bool animated) {
  co_await PopInternal(animated);
  ResumeLastScreen();
}

// The loop ends because PopInternal shortens the stack before it first waits. The root is resumed
// once, perhaps while the others are still closing.
void NavigationScreen::PopToRoot(bool animated) {
  while (stack_.size() > 1) Detach(PopInternal(animated));
  ResumeLastScreen();
}

void NavigationScreen::PopEverything(bool animated) {
  PopToRoot(animated);
  Detach(Pop(true));
}

void NavigationScreen::ResumeLastScreen() {
  auto* top = Top();
  if (!top) return;
  top->OnResume();
  screenResumed(*top);
}

// ---- Input

void NavigationScreen::DisableInput(const std::string& key) {
  inputDisableKeys_.insert(key);
  ShowInputState();
}

void NavigationScreen::EnableInput(const std::string& key) {
  inputDisableKeys_.erase(key);
  ShowInputState();
}

void NavigationScreen::ShowInputState() {
  // Without this setting locks are still recorded, and the back key still heeds them; only touches
  // and the blocker stay unchanged.
  if (!disableInputUponAnimations) return;
  if (inputReceiver_) inputReceiver_->SetEnabled(InputEnabled());
  if (uiBlocker) uiBlocker->SetActive(!InputEnabled());
}

void NavigationScreen::OnAndroidBackPressed() {
  if (auto* top = Top(); top && InputEnabled()) top->OnAndroidBackPressed();
}

// ---- Questions and analytics

base::Task<bool> NavigationScreen::ShowNativePopup(SimplePopupIntent intent) {
  if (!nativePopup_) nativePopup_ = NativePopupFactory::Create();
  LogScreenShown(intent.screenShownEvent);
  const auto no = LocalizationUtils::GetLocalizedText(intent.noButtonTextKey, intent.noButtonText);
  const bool answer = co_await nativePopup_->ShowPopup(
      LocalizationUtils::GetLocalizedText(intent.titleKey, intent.title),
      LocalizationUtils::GetLocalizedText(intent.messageKey, intent.message),
      LocalizationUtils::GetLocalizedText(intent.yesButtonTextKey, intent.yesButtonText),
      intent.hasNoButton ? std::optional(no) : std::nullopt);
  // Without a no button the yes action runs whatever the answer, but the answer is returned
  // unchanged.
  const auto& action = answer || !intent.hasNoButton ? intent.yesButtonAction : intent.noButtonAction;
  if (action) action();
  co_return answer;
}

void NavigationScreen::LogScreenShown(const std::optional<UIScreenAnalyticsEvent>& event) {
  if (!event) return;
  // Looked up until found, then kept. Events before that are dropped.
  if (!analytics_ && TechArtProxy::Instance()) analytics_ = &TechArtProxy::Instance()->Analytics();
  if (!analytics_) return;
  analytics_->SendEvent({.name = event->name,
                         .categories = {"Global"},
                         .data = {{"argument_type", event->argumentType},
                                  {"argument_value", event->argumentValue},
                                  {"screen_name", event->screenName},
                                  {"game_type", event->gameType},
                                  {"subgame", event->subgame}},
                         .payload = event->payload});
}

}  // namespace ui
