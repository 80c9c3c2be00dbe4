#include "table/popups/round_result_popup.h"

#include "analytics/i_event_names.h"
#include "base/number_format.h"
#include "table/popups/round_details_popup.h"
#include "ui/screens/navigation.h"
#include "ui/widgets/if_alive.h"

namespace table {

using analytics::VelmorScreenNames::RoundEnd;
using engine::FadeTo;
using engine::ScaleTo;
using ui::IfAlive;

void RoundResultPopup::OnScreenLoading() {
  Intent().analytics->SendScreenShownWithResultTypeEvent(RoundEnd, ResultType());
  roundNumber->SetParameter("ROUND", std::to_string(Intent().roundNumber));
  scoreToReach->SetParameter("SCORE", std::to_string(Intent().scoreToReach));
  const auto& [bids, tricks] = std::tie(Intent().detailsIntent.bids, Intent().detailsIntent.tricks);
  usTricks->SetText(base::FormatText("{0}/{1}", {tricks[0], bids[0]}));
  themTricks->SetText(base::FormatText("{0}/{1}", {tricks[1], bids[1]}));
  SetUpEntries();
  replay->SetUp(Intent(), true);
  faces->SetUp(Intent().avatarsManager, Intent().avatarsEnabled);
  resultsAnimation_ = OpeningSequence();
  if (Intent().tokenSource.IsCancelled()) FinishAtOnce();
}

void RoundResultPopup::SetUpEntries() {
  const auto& [us, them] = Intent().roundScore;
  const auto& nilSecured = Intent().nilSecured;
  const auto& nilPenalty = Intent().nilPenalty;
  const auto& sandbags = Intent().sandbagPenalty;
  thisRoundEntry->SetupUs(us, RoundResultsEntry::NoTotal, nilSecured[0], nilPenalty[0], sandbags[0]);
  thisRoundEntry->SetupThem(them, RoundResultsEntry::NoTotal, nilSecured[1], nilPenalty[1], sandbags[1]);
  totalEntry->SetupUs(us, Intent().totalScore[0], false, false, false);
  totalEntry->SetupThem(them, Intent().totalScore[1], false, false, false);
}

// ---- Opening

engine::TimelinePtr RoundResultPopup::OpeningSequence() {
  auto opening = engine::MakeSequence();
  opening->Append(IfAlive(*this, [this] {
    HideElements();
    skipButton->SetActive(true);
  }));
  opening->Append(FadeTo(*backgroundContainer, 1, openAnimationDuration).From(0));
  opening->Join(FadeTo(*mainContainer, 1, openAnimationDuration).From(0).With(openAnimationCurve));
  opening->Join(
      ScaleTo(mainContainer->Object(), 1, openAnimationDuration).From({1.2f, 1.2f, 1.2f}).With(openAnimationCurve));
  AppendResults(*opening);
  opening->Append(IfAlive(*this, [this] {
    skipButton->SetActive(false);
    replay->ShowFtue();
  }));
  return opening;
}

void RoundResultPopup::HideElements() {
  for (const auto& group : {usIconsContainer, themIconsContainer, detailsButton, footerButtonContainer})
    group->alpha = 0;
  for (const auto& icons : {usIconsContainer, themIconsContainer}) icons->Object().SetAnchoredPosition({0, 20});
  thisRoundEntry->HideElements();
  totalEntry->HideElements();
}

void RoundResultPopup::AppendResults(engine::Timeline& sequence) {
  auto icons = engine::MakeTimeline();
  for (const auto& container : {usIconsContainer, themIconsContainer}) {
    icons->Insert(0, FadeTo(*container, 1, entryFadeDuration));
    icons->Insert(0, MoveAnchoredTo(container->Object(), {}, entryFadeDuration));
  }
  sequence.Append(icons);
  sequence.Append(thisRoundEntry->ThisRoundSequence());
  sequence.Append(totalEntry->TotalScoreSequence(false, Intent().roundScore[0], Intent().roundScore[1],
                                                 *Intent().soundManager, *Intent().hapticFeedbackManager));
  sequence.Append(FadeTo(*detailsButton, 1, entryFadeDuration));
  sequence.Join(FadeTo(*footerButtonContainer, 1, entryFadeDuration));
  if (Intent().avatarsEnabled) return AppendMedal(sequence);
  sequence.Join(IfAlive(*this, [this] {
    const bool hasWon = Intent().HasWonRound();
    faces->SetTriggers(hasWon ? "Excited" : "Skeptical", hasWon ? "Skeptical" : "Excited");
  }));
}

void RoundResultPopup::AppendMedal(engine::Timeline& sequence) {
  const auto& medal = Intent().HasWonRound() ? usMedal : themMedal;
  sequence.Join(IfAlive(*this, [this, &medal] {
    medal->alpha = 0;
    medal->Object().SetScale(medalStartSize);
    medal->Object().SetActive(true);
    Intent().soundManager->PlaySoundEffect(medalSound);
  }));
  sequence.Join(FadeTo(*medal, 1, medalAppearDuration));
  sequence.Join(ScaleTo(medal->Object(), 1, medalAppearDuration).With(engine::Ease::OutBack));
}

void RoundResultPopup::FinishAtOnce() {
  totalEntry->DisableSounds();
  resultsAnimation_->CompleteWithCallbacks();
}

void RoundResultPopup::Destroyed() {
  if (resultsAnimation_) resultsAnimation_->Kill();
}

// ---- Under another popup

// The details may be the smaller panel: nothing looks out from behind it.
void RoundResultPopup::OnSuspend() {
  UIScreen::OnSuspend();
  FadePanelTo(0);
}

void RoundResultPopup::OnResume() {
  UIScreen::OnResume();
  FadePanelTo(1);
}

void RoundResultPopup::FadePanelTo(float alpha) {
  if (IsShowing()) return;
  if (fade_) fade_->Kill();
  fade_ = PlayTween(FadeTo(*mainContainer, alpha, entryFadeDuration));
}

// ---- Buttons

void RoundResultPopup::OnSkipPressed() {
  if (Intent().tokenSource.IsCancelled()) return;
  FinishAtOnce();
  Intent().tokenSource.Cancel();
  LogInteraction("skip");
}

void RoundResultPopup::OnDetailsPressed() {
  if (IsShowing() || IsClosing()) return;
  LogInteraction("details");
  Navigation().Push<RoundDetailsPopup>(Intent().detailsIntent);
}

void RoundResultPopup::OnContinuePressed() {
  if (IsShowing() || IsClosing()) return;
  LogInteraction("continue");
  CloseScreen(Result::NewRound);
}

void RoundResultPopup::OnAndroidBackPressed() {
  if (androidBackClosesScreen) OnContinuePressed();
}

base::Task<> RoundResultPopup::Replay() {
  LogInteraction("replay");
  if (co_await replay->Request()) CloseScreen(Result::ReplayRound);
}

void RoundResultPopup::CloseScreen(Result result) {
  if (IsClosing()) return;
  closeResult_ = result;
  Close();
}

void RoundResultPopup::LogInteraction(const char* interaction) {
  Intent().analytics->SendVelmorScreenInteractionEvent(interaction, RoundEnd);
}

}  // namespace table
