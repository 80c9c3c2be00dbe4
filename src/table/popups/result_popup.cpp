#include "table/popups/result_popup.h"

#include "base/waits.h"
#include "engine/ui/fading.h"
#include "table/popups/round_details_popup.h"
#include "ui/screens/navigation.h"
#include "ui/widgets/if_alive.h"

namespace table {

using ui::IfAlive;

namespace {

constexpr float quickTap = 0.4f;
// Longer where the result offers another try: one of them would pay for it, another give it up.
constexpr float calmTap = 1;

}  // namespace

void ResultPopup::OnScreenLoading() {
  SetUpEntries();
  replay->SetUp(Intent());
  faces->SetUp(Intent().avatarsManager, Intent().avatarsEnabled);
  resultsAnimation_ = ResultsSequence();
  if (!Intent().tokenSource.IsCancelled()) return;
  FinishAtOnce();
  PlayTween(FadeTo(Object(), 1).From(0));
}

void ResultPopup::SetUpEntries() {
  const auto& round = Intent();
  const auto& [us, them] = round.roundScore;
  thisRoundEntry->SetupUs(us, RoundResultsEntry::NoTotal, round.nilSecured[0], round.nilPenalty[0],
                          round.sandbagPenalty[0]);
  thisRoundEntry->SetupThem(them, RoundResultsEntry::NoTotal, round.nilSecured[1], round.nilPenalty[1],
                            round.sandbagPenalty[1]);
  totalEntry->SetupUs(us, round.totalScore[0]);
  totalEntry->SetupThem(them, round.totalScore[1]);
}

engine::TimelinePtr ResultPopup::ResultsSequence() {
  auto results = engine::MakeSequence();
  results->Append(IfAlive(*this, [this] {
    HideElements();
    skipButton->SetActive(true);
  }));
  AppendResults(*results);
  results->Append(IfAlive(*this, [this] {
    skipButton->SetActive(false);
    replay->ShowFtue();
  }));
  return results;
}

void ResultPopup::FinishAtOnce() {
  totalEntry->DisableSounds();
  resultsAnimation_->CompleteWithCallbacks();
  Detach(CatchQuickTaps());
}

// Who skips often taps once or twice more, from the end of the round on. Such a tap must not press what has only just
// appeared, least of all for an item. So the buttons come slowly, and answer once they are there.
base::Task<> ResultPopup::CatchQuickTaps() {
  const float seconds = replay->IsOffered() ? calmTap : quickTap;
  skipButton->SetActive(true);
  for (const auto& group : Buttons()) PlayTween(FadeTo(*group, 1, seconds).From(0).With(engine::Ease::InCubic));
  co_await base::Delay(seconds);
  if (IsAlive()) skipButton->SetActive(false);
}

void ResultPopup::Destroyed() {
  if (resultsAnimation_) resultsAnimation_->Kill();
}

// ---- Buttons

void ResultPopup::OnSkipPressed() {
  // Buttons that are coming answer sooner than after a skip.
  if (Intent().tokenSource.IsCancelled() || Buttons()[0]->alpha > 0) return;
  FinishAtOnce();
  Intent().tokenSource.Cancel();
  LogInteraction("skip");
}

void ResultPopup::OnDetailsPressed() {
  if (IsShowing() || IsClosing()) return;
  LogInteraction("details");
  Navigation().Push<RoundDetailsPopup>(Intent().detailsIntent);
}

void ResultPopup::GoOn(const char* interaction) {
  if (IsShowing() || IsClosing()) return;
  LogInteraction(interaction);
  CloseScreen(Result::NewRound);
}

base::Task<> ResultPopup::Replay() {
  LogInteraction("replay");
  if (co_await replay->Request()) CloseScreen(Result::ReplayRound);
}

void ResultPopup::CloseScreen(Result result) {
  if (IsClosing()) return;
  closeResult_ = result;
  Close();
}

void ResultPopup::LogInteraction(const char* interaction) {
  Intent().analytics->SendVelmorScreenInteractionEvent(interaction, ScreenName());
}

}  // namespace table
