/*
 * Runs the game's own rating screen, from its opening sweep over the faces to the rating or the
 * written feedback. The animation controller plays the sweep and arms the toggles at its end; the
 * screen starts to listen for ratings only after that, so the sweep's own clicks choose nothing.
 * Submitting the best rating leads to the store's question, and any other opens the feedback form.
 * isFeedbackForm_ decides which page is shown, what closing does and the name under which
 * interactions are reported.
 */
#include "meta/screens/rate_us_flow_screen.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "base/record_json.h"
#include "meta/screens/rate_us_flow.h"
#include "support/i_zendesk_manager.h"
#include "ui/screens/navigation.h"
#include "ui/widgets/if_alive.h"

namespace meta {

// ---- The faces

void RateUsToggle::SubscribeToRegularToggle() {
  // The chosen face takes no further taps until another choice turns it off. The subscription
  // shares toggled_ with the pulsing variant, so a toggle follows one of the two.
  toggled_ = toggled.Subscribe([this](auto&, bool isOn) { SetInteractive(!isOn); });
}

void RateUsToggle::SubscribeToPulseToggle() {
  toggled_ = toggled.Subscribe([this](auto&, bool isOn) { TogglePulse(isOn); });
}

void RateUsToggle::TogglePulse(bool isOn) {
  face->SetTrigger(isOn ? "Emotion" : "Reset");
  Play(isOn ? staticSequence : pulseSequence, isOn);
  SetInteractive(!isOn);
}

// ---- The animation

engine::TimelinePtr RateUsPopupAnimationController::OpenAnimation() const {
  auto opening = PopupAnimationController::OpenAnimation();
  const double start = opening->Length() + togglesAnimationDelay;
  const auto count = toggles.size();
  for (std::size_t i = 0; i < 2 * count; ++i) {
    // Runs to the last toggle and back: with five, i = 0 to 4 gives 0 to 4, and i = 5 to 9 gives 4
    // down to 0. Each is thus clicked twice and ends switched off.
    auto& toggle = *toggles[i < count ? i : 2 * count - 1 - i];
    opening->Insert(start + singleToggleDelay * double(i), Highlight(toggle));
  }
  // Appended behind all the highlights, because toggles armed earlier would react to the sweep's
  // clicks.
  opening->Append(ui::IfAlive(*this, [this] { ArmToggles(); }));
  return opening;
}

// Two of them leave a toggle as it was.
engine::TimelinePtr RateUsPopupAnimationController::Highlight(RateUsToggle& toggle) const {
  auto highlight = engine::MakeTimeline();
  highlight->Append(ui::IfAlive(toggle, [&toggle] {
    toggle.Click();
    toggle.Down();
  }));
  highlight->AppendInterval(scaleDownDelay);
  highlight->Append(ui::IfAlive(toggle, [&toggle] { toggle.Up(); }));
  highlight->AppendInterval(singleToggleDelay);
  return highlight;
}

void RateUsPopupAnimationController::ArmToggles() const {
  for (const auto& toggle : toggles) {
    // The last toggle alone pulses to draw the eye, and needs the handler that swaps its animation
    // when it is chosen or left.
    if (toggle != toggles.back()) {
      toggle->SubscribeToRegularToggle();
    } else {
      toggle->StartPulse();
      toggle->SubscribeToPulseToggle();
    }
  }
}

void RateUsPopupAnimationController::ToggleInputField(bool isOn) {
  inputBody->SetActive(isOn);
  body->SetActive(!isOn);
  if (isOn) CheckTextOverflow();
}

void RateUsPopupAnimationController::CheckTextOverflow() {
  const auto& text = *inputField->shownText;
  // Measures the height that the text would take at its present width, so wrapped lines count,
  // too.
  const bool isTooLong = text.PreferredSize(text.Object().Size().x).y > viewport->Size().y;
  scrollbar->Object().SetActive(isTooLong);
  // Without a scrollbar, text that was scrolled before would stay shifted; y = 0 brings it back.
  if (!isTooLong) text.Object().SetAnchoredPosition({text.Object().AnchoredPosition().x, 0});
}

// ---- The screen

void RateUsFlowScreen::OnScreenLoading() {
  Intent().analytics.SendVelmorScreenShownEvent(analytics::VelmorScreenNames::CustomRateUs);
  ShowFeedbackForm(false);
  submitButton->SetInteractive(false, true);
  // From none to all toggles may be on for now, as the sweep switches several on at a time and
  // must end with none.
  toggleGroup->SetMinGroupSize(0);
  toggleGroup->SetMaxGroupSize(int(toggles.size()));
  toggleGroup->Initialize();
}

base::Task<> RateUsFlowScreen::StartOpenAnimation() {
  // Held until the coroutine ends, on the early return as well, so no tap falls between the
  // animation and the subscriptions below.
  const ui::InputLock lock(Navigation(), "rate_us_popup");
  co_await UIScreen::StartOpenAnimation();
  // The screen may have gone during the animation, and then its toggles must not be touched.
  if (!IsAlive()) co_return;
  // Ratings start at 1, as Rating::None stands for no choice: the first toggle gives Rating(1),
  // the fifth Rating(5).
  for (std::size_t i = 0; i < toggles.size(); ++i)
    toggled_.push_back(toggles[i]->toggled.Subscribe([this, rating = Rating(i + 1)](auto&, bool isOn) {
      if (isOn) OnRatingChanged(rating);
    }));
}

void RateUsFlowScreen::OnRatingChanged(Rating rating) {
  // From the first rating on, exactly one toggle stays on, so a choice can be changed but not
  // withdrawn.
  toggleGroup->SetMaxGroupSize(1);
  toggleGroup->SetMinGroupSize(1);
  rating_ = rating;
  submitButton->SetInteractive(true);
}

void RateUsFlowScreen::ShowFeedbackForm(bool isShown) {
  isFeedbackForm_ = isShown;
  animationController->ToggleInputField(isShown);
}

void RateUsFlowScreen::OnSubmitPressed() {
  if (IsClosing()) return;
  if (rating_ == Rating::None) return OnLaterPressed();
  // Reported before the form opens, while ScreenName still gives the rating page.
  Intent().analytics.SendScreenInteractionWithRateEvent("accept", ScreenName(), std::int32_t(rating_));
  if (rating_ != Rating::Great) return ShowFeedbackForm(true);
  // Counted here because ShowNativePopup itself touches no counter. With a native cap of 1 this
  // uses up the store's question, and NextStep then gives 0.
  Intent().rateUsFlowController.IncrementNativePopupCounter();
  // Detached, so this screen closes without waiting for the store.
  Detach(RateUsFlowExt::ShowNativePopup(ScreenName()));
  Close();
}

void RateUsFlowScreen::OnSendPressed() {
  if (IsClosing()) return;
  SendFeedback(animationController->inputField->text);
  CloseAs("accept");
}

void RateUsFlowScreen::OnBackPressed() {
  if (!isFeedbackForm_ || IsClosing()) return;
  // Must precede the switch of pages, or the event would carry the name of the rating page.
  SendInteraction("back");
  ShowFeedbackForm(false);
}

void RateUsFlowScreen::OnClosePressed() {
  if (IsClosing()) return;
  // Closing the form without sending still passes on the rating, with an empty text, and ends the
  // flow for good. Closing the rating page does neither, so a later ask remains possible.
  if (isFeedbackForm_) SendFeedback("");
  CloseAs("decline");
}

// As with a keyboard on the screen, the first press only ends the writing.
void RateUsFlowScreen::OnAndroidBackPressed() {
  auto& field = *animationController->inputField;
  field.IsEditing() ? field.EndEdit() : OnClosePressed();
}

void RateUsFlowScreen::SendFeedback(const std::string& text) {
  if (auto* zendesk = Intent().zendeskManager) zendesk->SendZendeskFeedback(text, base::EnumText(rating_));
  // Done even without a Zendesk manager. It raises both counters to their caps, which leaves
  // NextStep at 0 under these settings.
  Intent().rateUsFlowController.MarkFlowAsComplete();
}

const char* RateUsFlowScreen::ScreenName() const {
  using namespace analytics::VelmorScreenNames;
  return isFeedbackForm_ ? CustomRateUsFeedback : CustomRateUs;
}

void RateUsFlowScreen::SendInteraction(const char* interaction) const {
  Intent().analytics.SendVelmorScreenInteractionEvent(interaction, ScreenName());
}

void RateUsFlowScreen::CloseAs(const char* interaction) {
  // Guards against a second report and a second Close, whichever button led here.
  if (IsClosing()) return;
  SendInteraction(interaction);
  Close();
}

}  // namespace meta
