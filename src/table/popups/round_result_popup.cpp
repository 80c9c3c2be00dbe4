/*
 * Fills the popup at the end of a round and builds its opening as one timeline: the panel, the
 * icons, the round's scores, the growing totals, then a medal or the players' reactions, with the
 * buttons at the end. HideElements sets the values from which those tweens start. When another
 * screen covers the popup its panel fades out, and it fades back in on the return.
 */
#include "table/popups/round_result_popup.h"

#include "base/number_format.h"
#include "ui/widgets/if_alive.h"

namespace table {

using engine::FadeTo;
using engine::ScaleTo;
using ui::IfAlive;

void RoundResultPopup::OnScreenLoading() {
  Intent().analytics->SendScreenShownWithResultTypeEvent(ScreenName(), ResultType());
  roundNumber->SetParameter("ROUND", std::to_string(Intent().roundNumber));
  scoreToReach->SetParameter("SCORE", std::to_string(Intent().scoreToReach));
  // std::tie holds references, so both names stand for the intent's own arrays without a copy.
  // Index 0 is us and 1 is them.
  const auto& [bids, tricks] = std::tie(Intent().detailsIntent.bids, Intent().detailsIntent.tricks);
  // Tricks come before the bid: 4 tricks on a bid of 5 read "4/5".
  usTricks->SetText(base::FormatText("{0}/{1}", {tricks[0], bids[0]}));
  themTricks->SetText(base::FormatText("{0}/{1}", {tricks[1], bids[1]}));
  ResultPopup::OnScreenLoading();
}

// ---- Opening

void RoundResultPopup::HideElements() {
  for (const auto& group : {usIconsContainer, themIconsContainer, detailsButton, footerButtonContainer})
    group->alpha = 0;
  // A starting offset, which AppendOpening brings back to zero.
  for (const auto& icons : {usIconsContainer, themIconsContainer}) icons->Object().SetAnchoredPosition({0, 20});
  thisRoundEntry->HideElements();
  totalEntry->HideElements();
}

void RoundResultPopup::AppendResults(engine::Timeline& sequence) {
  AppendOpening(sequence);
  sequence.Append(thisRoundEntry->ThisRoundSequence());
  // With false the row first brings in its own header and columns, and then counts.
  sequence.Append(totalEntry->TotalScoreSequence(false, Intent().roundScore[0], Intent().roundScore[1],
                                                 *Intent().soundManager, *Intent().hapticFeedbackManager));
  // SeatFaces shows still pictures when avatars are enabled, and those can't react, so a medal
  // marks the winner instead.
  if (Intent().avatarsEnabled)
    AppendMedal(sequence);
  else
    AppendFeelings(sequence);
  // They answer when all is there, and so come last.
  const double start = sequence.Length() - entryFadeDuration;
  // Inserted so as to end with the timeline and not lengthen it: at a length of 5 s and a fade of
  // 0.2 s they start at 4.8 s.
  for (const auto& group : Buttons()) sequence.Insert(start, FadeTo(*group, 1, entryFadeDuration));
}

void RoundResultPopup::AppendOpening(engine::Timeline& sequence) {
  sequence.Append(FadeTo(*backgroundContainer, 1, openAnimationDuration).From(0));
  sequence.Join(FadeTo(*mainContainer, 1, openAnimationDuration).From(0).With(openAnimationCurve));
  sequence.Join(
      ScaleTo(mainContainer->Object(), 1, openAnimationDuration).From({1.2f, 1.2f, 1.2f}).With(openAnimationCurve));
  auto icons = engine::MakeTimeline();
  for (const auto& container : {usIconsContainer, themIconsContainer}) {
    icons->Insert(0, FadeTo(*container, 1, entryFadeDuration));
    icons->Insert(0, MoveAnchoredTo(container->Object(), {}, entryFadeDuration));
  }
  sequence.Append(icons);
}

void RoundResultPopup::AppendMedal(engine::Timeline& sequence) {
  // A reference to the member itself, not to a local copy, so the callback below can still use it
  // after this method has returned.
  const auto& medal = Intent().HasWonRound() ? usMedal : themMedal;
  // Made transparent and large before it is activated, or it could show for a moment at its final
  // look.
  sequence.Append(IfAlive(*this, [this, &medal] {
    medal->alpha = 0;
    medal->Object().SetScale(medalStartSize);
    medal->Object().SetActive(true);
    Intent().soundManager->PlaySoundEffect(medalSound);
  }));
  sequence.Join(FadeTo(*medal, 1, medalAppearDuration));
  // OutBack overshoots: the medal shrinks a little below its normal size and then settles.
  sequence.Join(ScaleTo(medal->Object(), 1, medalAppearDuration).With(engine::Ease::OutBack));
}

void RoundResultPopup::AppendFeelings(engine::Timeline& sequence) {
  sequence.Append(IfAlive(*this, [this] {
    const bool hasWon = Intent().HasWonRound();
    faces->SetTriggers(hasWon ? "Excited" : "Skeptical", hasWon ? "Skeptical" : "Excited");
  }));
  // Triggers take no time on the timeline. This interval is what the buttons fade in over.
  sequence.AppendInterval(entryFadeDuration);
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
  // A quick return would otherwise leave two tweens pulling the same alpha in opposite directions.
  if (fade_) fade_->Kill();
  fade_ = PlayTween(FadeTo(*mainContainer, alpha, entryFadeDuration));
}

}  // namespace table
