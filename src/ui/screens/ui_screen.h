#pragma once
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "analytics/i_analytics_components.h"
#include "base/task.h"
#include "engine/movement/state_machine.h"
#include "engine/scene/component.h"
#include "engine/scene/templates.h"

namespace ui {

class INavigation;

// For screens that need to be told nothing.
struct EmptyIntent {};

// What a screen tells the analytics when it is shown. Absent texts are sent without a value.
struct UIScreenAnalyticsEvent {
  using Text = std::optional<std::string>;
  std::string name;
  Text gameType{};
  Text screenName{};
  Text argumentType{};
  Text argumentValue{};
  Text subgame{};
  analytics::EventValues payload{};
};

// An intent on its way through those who needn't know it.
using AnyIntent = std::shared_ptr<const void>;

// A screen or a popup, as the navigation sees it. The navigation makes it from its template and leads it through its
// life: StartOpenAnimation, OnScreenLoading, OnScreenLoaded, OnSuspend and OnResume as others cover and uncover it,
// OnClose, StartCloseAnimation; then CloseTask ends and the object is destroyed.
//
// How it opens and closes may be said by a component on the same object: by a popup animation controller, or by a state
// machine that gets the triggers "Open" and "Close", has opened in its state "Idle" and closed in its state "Off".
class UIScreenWithoutIntent : public engine::Component {
 public:
  // The screens below can be seen.
  bool transparent = false;
  // Parts of the screens below may lie in front of it, and are touched there. Any other screen covers them.
  bool hasPartsInFront = false;
  bool androidBackClosesScreen = true;

  // Ends when the screen has been closed, with the result that it gave itself: true for yes.
  base::Task<bool> CloseTask() const { return closed_.Get(); }
  void CompleteCloseTask() { closed_.Set(closeTaskResult); }
  bool IsSuspended() const { return isSuspended_; }
  INavigation& Navigation() const { return *navigation_; }
  UIScreenWithoutIntent* Parent() const { return parent_.Get(); }

  // ---- The screen's life
  virtual void OnClose() {}
  virtual void OnResume() { isSuspended_ = false; }
  virtual void OnSuspend() { isSuspended_ = true; }
  virtual base::Task<> StartOpenAnimation();
  virtual base::Task<> StartCloseAnimation();
  virtual base::Task<> SkipOpenAnimation() { return base::Task<>::FromResult(); }
  virtual void OnScreenLoading() {}
  // Whatever the screen has to wait for.
  virtual base::Task<> LoadScreenAsync() { return base::Task<>::FromResult(); }
  virtual void OnScreenLoadFailed() {}
  virtual void OnScreenLoaded() {}

  // Closes the top screen, whichever that is; nothing once this one is closing.
  virtual void Close();
  // The same for a screen that goes by itself: if others have come over it, it goes after those.
  base::Task<> CloseOnceOnTop();
  virtual void OnAndroidBackPressed();
  virtual std::optional<UIScreenAnalyticsEvent> ScreenShownEvent() const { return {}; }

  // ---- For the navigation
  void SetNavigation(INavigation& navigation, UIScreenWithoutIntent& parent);
  virtual void TakeIntent(AnyIntent /*intent*/) {}
  virtual engine::Template TemplateFor(const AnyIntent& /*intent*/) const { return {}; }
  // It has left the stack; from now on it closes nothing.
  void BeginClosing() { isClosing_ = true; }
  bool IsClosing() const { return isClosing_; }
  // Its animations were taken to their ends.
  bool finishAnimationsTriggered = false;
  // Why its template could never close; nothing if it can.
  std::string Mistake() const;

 protected:
  bool closeTaskResult = false;

  void Load();

 private:
  base::Task<> RunLoading();

  engine::Ref<engine::StateMachine> animator_;
  engine::TimelinePtr opening_;
  engine::Ref<UIScreenWithoutIntent> parent_;
  engine::Ref<INavigation> navigation_;
  base::Completion<bool> closed_{*this};
  bool isSuspended_ = false;
  bool isClosing_ = false;
};
BOOST_DESCRIBE_STRUCT(UIScreenWithoutIntent, (engine::Component),
                      (transparent, hasPartsInFront, androidBackClosesScreen))

// The base of all screens. TIntent is a record of what the screen shows; a screen may be given one derived from it.
template <class TIntent>
class UIScreen : public UIScreenWithoutIntent {
 public:
  using IntentType = TIntent;

  // From OnScreenLoading on; throws before that.
  const TIntent& Intent() const {
    if (!intent_) throw std::logic_error("the screen " + Name() + " has no intent");
    return *intent_;
  }
  // Loads the screen.
  void SetIntent(std::shared_ptr<const TIntent> intent) {
    intent_ = std::move(intent);
    Load();
  }

  // Another template than the usual one, for this intent. Asked of the template's own screen, before there is a copy.
  virtual engine::Template ScreenTemplateOverride(const TIntent& /*intent*/) const { return {}; }

  void TakeIntent(AnyIntent intent) final { SetIntent(std::static_pointer_cast<const TIntent>(std::move(intent))); }
  engine::Template TemplateFor(const AnyIntent& intent) const final {
    return ScreenTemplateOverride(*static_cast<const TIntent*>(intent.get()));
  }

 private:
  std::shared_ptr<const TIntent> intent_;
  BOOST_DESCRIBE_CLASS(UIScreen, (UIScreenWithoutIntent), (), (), ())
};

}  // namespace ui
