#pragma once
#include <set>

#include "engine/ui/canvas.h"
#include "ui/native_popup.h"
#include "ui/screens/navigation.h"
#include "ui/screens/screen_factory.h"
#include "ui/screens/simple_popup.h"

namespace analytics {
class IAnalytics;
}

namespace ui {

// The root of the interface: a stack of screens. Each new one lies over those before; opaque ones switch off what they
// hide, once they have opened.
class NavigationScreen : public UIScreenWithoutIntent, public INavigation, public ScreenMaker {
 public:
  // Where screens are put.
  engine::Ref<engine::SceneObject> content;
  bool disableHiddenScreens = false;
  bool finishAnimationsOnDisabledScreens = false;
  bool useSortingOverrides = false;
  bool useNativePopups = false;
  // An input lock switches touches off and the blocker on.
  bool disableInputUponAnimations = true;
  bool handleAndroidBackButton = false;
  int startingSortingOrder = 0;
  int sortingOrderIncrement = 100;
  // Covers everything, also what has touches of its own; may be absent.
  engine::Ref<engine::SceneObject> uiBlocker;

  // ---- INavigation
  base::Task<> Pop(bool animated = true) override;
  void PopToRoot(bool animated = true) override;
  void PopEverything(bool animated = true) override;
  const std::vector<engine::Ref<UIScreenWithoutIntent>>& Stack() const override { return stack_; }
  void DisableInput(const std::string& key) override;
  void EnableInput(const std::string& key) override;
  bool InputEnabled() const { return inputDisableKeys_.empty(); }

  // ---- More ways from screen to screen
  // Closes the top screen at once; the one below isn't resumed in between.
  template <class TScreen, class TIntent = typename TScreen::IntentType>
  engine::Ref<TScreen> Replace(TIntent intent = {}) {
    Detach(PopInternal(false));
    return Push<TScreen>(std::move(intent));
  }
  // Opens the new screen when the old top one has gone.
  template <class TScreen, class TIntent = typename TScreen::IntentType>
  base::Task<engine::Ref<TScreen>> NavigateTo(TIntent intent = {}, bool pushWithOpenAnimation = true,
                                              bool popWithCloseAnimation = true) {
    co_await PopInternal(popWithCloseAnimation);
    co_return Push<TScreen>(std::move(intent), pushWithOpenAnimation);
  }
  // Closes what lies over the topmost screen of this class; the bottom one stays.
  template <class TScreen>
  void PopTo(bool animated = true) {
    while (stack_.size() >= 2 && !dynamic_cast<TScreen*>(Top())) Detach(PopInternal(animated));
    ResumeLastScreen();
  }
  // Asks a question: true for yes.
  template <class TScreen = SimplePopup>
  base::Task<bool> ShowPopup(SimplePopupIntent intent, bool forceNativePopup = false) {
    if (useNativePopups || forceNativePopup) return ShowNativePopup(std::move(intent));
    return Push<TScreen>(std::move(intent))->CloseTask();
  }

  virtual UIScreenWithoutIntent& InstantiateScreen(const engine::Template& original, engine::SceneObject& parent);
  void OnAndroidBackPressed() override;

 protected:
  void Created() override;
  void Enabled() override;
  void Disabled() override { backPressed_ = {}; }

  UIScreenWithoutIntent& PushScreen(const ScreenType& type, AnyIntent intent, bool animated) override;

 private:
  using ScreenRef = engine::Ref<UIScreenWithoutIntent>;

  UIScreenWithoutIntent& PushWithoutSettingIntent(const ScreenType& type, const AnyIntent& intent);
  void OverrideSorting(engine::SceneObject& screen);
  base::Task<> DisableScreensBehind(ScreenRef screen, base::Task<> animation);
  void SetHiddenScreensEnabled(bool enabled, int startIndex);
  static void FinishAnimations(const engine::SceneObject& screen);

  base::Task<> PopInternal(bool animated);
  base::Task<> CloseAnimated(ScreenRef screen);
  void ResumeLastScreen();
  void ShowInputState();

  base::Task<bool> ShowNativePopup(SimplePopupIntent intent);
  void LogScreenShown(const std::optional<UIScreenAnalyticsEvent>& event);

  std::set<std::string> inputDisableKeys_;
  int inputBlockKeyCounter_ = 0;
  std::vector<ScreenRef> stack_;
  analytics::IAnalytics* analytics_ = nullptr;
  std::unique_ptr<INativePopup> nativePopup_;
  engine::Ref<engine::InputReceiver> inputReceiver_;
  base::Subscription backPressed_;
};
BOOST_DESCRIBE_STRUCT(NavigationScreen, (UIScreenWithoutIntent),
                      (content, disableHiddenScreens, finishAnimationsOnDisabledScreens, useSortingOverrides,
                       useNativePopups, disableInputUponAnimations, handleAndroidBackButton, startingSortingOrder,
                       sortingOrderIncrement, uiBlocker))

}  // namespace ui
