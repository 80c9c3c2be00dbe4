#include "table/popups/game_result_popup.h"

#include "analytics/i_event_names.h"
#include "table/popups/round_details_popup.h"
#include "ui/screens/navigation.h"
#include "ui/widgets/if_alive.h"
#include "ui/widgets/labels.h"

namespace table {

using engine::FadeTo;
using engine::MoveAnchoredTo;
using engine::ScaleTo;
using ui::IfAlive;

const char* GameResultPopup::ScreenName() const {
  return Intent().victory ? analytics::VelmorScreenNames::GameEndWin : analytics::VelmorScreenNames::GameEndLose;
}

void GameResultPopup::OnScreenLoading() {
  Round().analytics->SendVelmorScreenShownEvent(ScreenName());
  SetUpTexts();
  replay->SetUp(Round(), !Intent().victory);
  SetUpEntries();
  faces->SetUp(Round().avatarsManager, Round().avatarsEnabled);
  resultsAnimation_ = ResultsSequence();
  if (Round().tokenSource.IsCancelled()) FinishAtOnce();
}

void GameResultPopup::SetUpTexts() {
  ui::SetLabelParameter(*headerText, "ROUND", std::to_string(Round().roundNumber));
  if (Intent().endedByMercyRule) ui::SetLabel(*outcomeText, mercyTerm);
}

void GameResultPopup::SetUpEntries() {
  const auto& [us, them] = Round().roundScore;
  const auto& round = Round();
  thisRoundEntry->SetupUs(us, RoundResultsEntry::NoTotal, round.nilSecured[0], round.nilPenalty[0],
                          round.sandbagPenalty[0]);
  thisRoundEntry->SetupThem(them, RoundResultsEntry::NoTotal, round.nilSecured[1], round.nilPenalty[1],
                            round.sandbagPenalty[1]);
  totalEntry->SetupUs(us, round.totalScore[0], false, false, false);
  totalEntry->SetupThem(them, round.totalScore[1], false, false, false);
}

// ---- The results

base::Task<> GameResultPopup::StartOpenAnimation() {
  HideElements();
  return base::Task<>::FromResult();
}

void GameResultPopup::HideElements() {
  if (fireworksParticleSystem) fireworksParticleSystem->SetActive(false);
  for (const auto& group :
       {backgroundCanvasGroup, bodyCanvasGroup, trumpetsCanvasGroup, detailsButtonCanvasGroup, footerCanvasGroup})
    if (group) group->alpha = 0;
  for (const auto& text : {headerText, outcomeText, outcomeSubText}) {
    if (!text) continue;
    text->color.a = 0;
    text->Object().SetAnchoredPosition({0, headerStartYPos});
  }
  for (const auto& crown : crowns) crown->alpha = 0;
  tomato->alpha = 0;
  for (const auto* team : {&totalEntry->us, &totalEntry->them}) team->totalScoreHighlight->alpha = 0;
}

engine::TimelinePtr GameResultPopup::ResultsSequence() {
  auto results = engine::MakeSequence();
  results->Append(IfAlive(*this, [this] {
    skipButton->SetActive(true);
    HideElements();
  }));
  results->Append(FadeTo(*backgroundCanvasGroup, 1, backgroundFadeInDuration));
  results->Append(FadeTo(*headerText, 1, textFadeInDuration));
  results->Join(MoveAnchoredTo(headerText->Object(), {}, textFadeInDuration));
  results->Join(FadeTo(*bodyCanvasGroup, 1, bodyFadeInDuration));
  results->Append(IfAlive(*this, [this] { faces->SetTriggers("Blink", "Blink"); }));
  results->Append(totalEntry->TotalScoreSequence(true, Round().roundScore[0], Round().roundScore[1],
                                                 *Round().soundManager, *Round().hapticFeedbackManager));
  AppendOutcome(*results);
  results->Append(IfAlive(*this, [this] {
    const bool hasWon = Intent().victory;
    faces->SetTriggers(hasWon ? "StarEyes" : "Sad", hasWon ? "Sad" : "StarEyes");
    PlayFinale();
    skipButton->SetActive(false);
    replay->ShowFtue();
  }));
  return results;
}

void GameResultPopup::AppendOutcome(engine::Timeline& sequence) {
  auto outcome = engine::MakeTimeline();
  outcome->Insert(0, IfAlive(*this, [this] {
                    Crown();
                    if (Round().avatarsEnabled) ThrowTomato();
                  }));
  for (const auto& text : {outcomeText, outcomeSubText}) {
    if (!text) continue;
    outcome->Insert(0, FadeTo(*text, 1, textFadeInDuration));
    outcome->Insert(0, MoveAnchoredTo(text->Object(), {}, textFadeInDuration));
  }
  for (const auto& group : {detailsButtonCanvasGroup, footerCanvasGroup})
    outcome->Insert(0, FadeTo(*group, 1, textFadeInDuration));
  sequence.Append(outcome);
}

void GameResultPopup::FinishAtOnce() {
  totalEntry->DisableSounds();
  resultsAnimation_->CompleteWithCallbacks();
}

// ---- The celebration

// Those on the left lean to the left.
void GameResultPopup::Crown() {
  auto crowning = celebrations_.emplace_back(engine::MakeSequence());
  Round().soundManager->PlaySoundEffect(crownSound);
  float degrees = crownTargetZRotation;
  for (const auto& crown : crowns) {
    auto& object = crown->Object();
    const auto place = object.AnchoredPosition();
    crowning->Insert(0, FadeTo(*crown, 1, crownFadeInDuration));
    crowning->Insert(0, MoveAnchoredTo(object, place, crownFadeInDuration)
                            .From(place + engine::Vector2{0, crownStartYPos})
                            .With(engine::Ease::InQuad));
    crowning->Insert(crownRotationDelay,
                     RotateTo(object, {0, 0, degrees}, crownFadeInDuration).From({}).With(crownRotationEase));
    degrees = -degrees;
  }
}

void GameResultPopup::ThrowTomato() {
  auto& object = tomato->Object();
  auto flight = celebrations_.emplace_back(engine::MakeSequence());
  tomatoPicture->sprite = normalTomato;
  Round().soundManager->PlaySoundEffect(tomatoSound);
  flight->Append(ScaleTo(object, tomatoPunchSize, tomatoAppearDuration)
                     .From({tomatoStartSize, tomatoStartSize, tomatoStartSize})
                     .With(engine::Ease::InQuad));
  flight->Join(FadeTo(*tomato, 1, tomatoAppearDuration).From(0));
  flight->Append(IfAlive(*this, [this] {
    tomatoPicture->sprite = splashTomato;
    if (tomatoParticles) tomatoParticles->SetActive(true);
  }));
  flight->Append(ScaleTo(object, tomatoEndSize, tomatoPunchDuration).With(engine::Ease::OutBack));
}

void GameResultPopup::PlayFinale() {
  if (!Intent().victory) return Round().soundManager->PlaySoundEffect(loseSound);
  fireworksParticleSystem->SetActive(true);
  Round().soundManager->PlaySoundEffect(trumpetsSound);
  auto trumpets = celebrations_.emplace_back(engine::MakeSequence());
  trumpets->Append(FadeTo(*trumpetsCanvasGroup, 1, trumpetsFadeInDuration));
  trumpets->AppendInterval(trumpetsPlayDuration);
  trumpets->Append(FadeTo(*trumpetsCanvasGroup, 0, trumpetsFadeInDuration));
}

void GameResultPopup::Destroyed() {
  if (resultsAnimation_) resultsAnimation_->Kill();
  for (const auto& celebration : celebrations_) celebration->Kill();
}

// ---- Buttons

void GameResultPopup::OnSkipPressed() {
  if (Round().tokenSource.IsCancelled()) return;
  FinishAtOnce();
  Round().tokenSource.Cancel();
  LogInteraction("skip");
}

void GameResultPopup::OnDetailsPressed() {
  if (IsShowing() || IsClosing()) return;
  LogInteraction("details");
  Navigation().Push<RoundDetailsPopup>(Round().detailsIntent);
}

void GameResultPopup::OnNewGameClicked() {
  if (IsShowing() || IsClosing()) return;
  LogInteraction("accept");
  CloseScreen(Result::NewGame);
}

void GameResultPopup::OnAndroidBackPressed() {
  if (androidBackClosesScreen) OnNewGameClicked();
}

base::Task<> GameResultPopup::Replay() {
  LogInteraction("replay");
  if (co_await replay->Request()) CloseScreen(Result::ReplayRound);
}

void GameResultPopup::CloseScreen(Result result) {
  if (IsClosing()) return;
  closeResult_ = result;
  Close();
}

void GameResultPopup::LogInteraction(const char* interaction) {
  Round().analytics->SendVelmorScreenInteractionEvent(interaction, ScreenName());
}

}  // namespace table
