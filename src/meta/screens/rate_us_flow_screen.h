#pragma once
#include <vector>

#include "engine/movement/state_machine.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_input.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/screens/ui_screen.h"
#include "ui/stagework/button.h"
#include "ui/stagework/toggle.h"

namespace analytics {
class IAnalytics;
}
namespace support {
class IVelmorZendeskManager;
}

namespace meta {

class RateUsFlowController;

// A face to rate with. A chosen one can't be given back, only another one chosen. It becomes a toggle like others, or
// one that asks for attention while it is off.
class RateUsToggle : public ui::stagework::Toggle {
 public:
  ui::stagework::Sequence pulseSequence;
  ui::stagework::Sequence staticSequence;
  engine::Ref<engine::StateMachine> face;

  void SubscribeToRegularToggle();
  void SubscribeToPulseToggle();
  void StartPulse() { Play(pulseSequence); }

 private:
  void TogglePulse(bool isOn);

  base::Subscription toggled_;
};
BOOST_DESCRIBE_STRUCT(RateUsToggle, (ui::stagework::Toggle), (pulseSequence, staticSequence, face))

// After the popup has opened, a wave of light runs over the faces and back; then they can be chosen.
class RateUsPopupAnimationController : public ui::PopupAnimationController {
 public:
  engine::Ref<engine::SceneObject> body;       // to rate
  engine::Ref<engine::SceneObject> inputBody;  // to write
  engine::Ref<engine::TextInput> inputField;
  engine::Ref<engine::Scrollbar> scrollbar;
  engine::Ref<engine::SceneObject> viewport;
  std::vector<engine::Ref<RateUsToggle>> toggles;
  float togglesAnimationDelay = 0;
  float singleToggleDelay = 0;
  float scaleDownDelay = 0;

  engine::TimelinePtr OpenAnimation() const override;

  void ToggleInputField(bool isOn);
  // The scrollbar is there only when there is something to scroll.
  void CheckTextOverflow();

 private:
  engine::TimelinePtr Highlight(RateUsToggle& toggle) const;
  void ArmToggles() const;
};
BOOST_DESCRIBE_STRUCT(RateUsPopupAnimationController, (ui::PopupAnimationController),
                      (body, inputBody, inputField, scrollbar, viewport, toggles, togglesAnimationDelay,
                       singleToggleDelay, scaleDownDelay))

struct RateUsFlowScreenIntent {
  RateUsFlowController& rateUsFlowController;
  support::IVelmorZendeskManager* zendeskManager = nullptr;  // nobody reads the feedback without one
  analytics::IAnalytics& analytics;
};

// Asks how the player likes the game. Who loves it is sent on to the store, who doesn't may say why.
class RateUsFlowScreen : public ui::UIScreen<RateUsFlowScreenIntent> {
 public:
  enum class Rating { None, Terrible, Okay, Great };
  BOOST_DESCRIBE_NESTED_ENUM(Rating, None, Terrible, Okay, Great)

  engine::Ref<ui::stagework::ToggleGroup> toggleGroup;
  std::vector<engine::Ref<RateUsToggle>> toggles;  // in the order of the ratings
  engine::Ref<ui::stagework::Button> submitButton;
  engine::Ref<RateUsPopupAnimationController> animationController;

  void OnScreenLoading() override;
  base::Task<> StartOpenAnimation() override;
  void OnAndroidBackPressed() override;

  // ---- While it asks for a rating
  void OnSubmitPressed();
  void OnLaterPressed() { CloseAs("later"); }

  // ---- While it asks why
  void OnSendPressed();
  void OnBackPressed();

  void OnClosePressed();

 private:
  void ShowFeedbackForm(bool isShown);
  void OnRatingChanged(Rating rating);
  void SendFeedback(const std::string& text);
  const char* ScreenName() const;
  void SendInteraction(const char* interaction) const;
  void CloseAs(const char* interaction);

  Rating rating_ = Rating::None;
  bool isFeedbackForm_ = false;
  std::vector<base::Subscription> toggled_;
};
BOOST_DESCRIBE_STRUCT(RateUsFlowScreen, (ui::UIScreen<RateUsFlowScreenIntent>),
                      (toggleGroup, toggles, submitButton, animationController))

}  // namespace meta
