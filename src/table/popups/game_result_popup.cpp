/*
 * Fades in the end of a game, counts up the totals, then celebrates. The base popup builds the
 * results as one sequence, which calls HideElements first and then plays what AppendResults added.
 * Crowns, tomato and trumpets are started by callbacks in that sequence but run on timelines of
 * their own, kept in celebrations_. So a skip, which completes the sequence with its callbacks,
 * starts them without cutting them short. Closing stops the music, and Destroyed kills the
 * timelines.
 */
#include "table/popups/game_result_popup.h"

#include "analytics/i_event_names.h"
#include "engine/ui/fading.h"
#include "ui/widgets/if_alive.h"
#include "ui/widgets/labels.h"

namespace table {

using engine::FadeTo;
using engine::MoveAnchoredTo;
using engine::ScaleTo;
using ui::IfAlive;

const char* GameResultPopup::ScreenName() const {
  return HasWon() ? analytics::VelmorScreenNames::GameEndWin : analytics::VelmorScreenNames::GameEndLose;
}

// The base comes last because it builds the results and, if the token is already cancelled,
// completes them on the spot.
void GameResultPopup::OnScreenLoading() {
  Intent().analytics->SendVelmorScreenShownEvent(ScreenName());
  ui::SetLabelParameter(*headerText, "ROUND", std::to_string(Intent().roundNumber));
  if (Intent().endedByMercyRule) ui::SetLabel(*outcomeText, mercyTerm);
  ResultPopup::OnScreenLoading();
}

// ---- The results

base::Task<> GameResultPopup::StartOpenAnimation() {
  HideElements();
  return base::Task<>::FromResult();
}

// The whole scene fades, and quickly: the next game waits for it.
base::Task<> GameResultPopup::StartCloseAnimation() { return PlayTween(FadeTo(Object(), 0))->Ended(); }

void GameResultPopup::OnClose() {
  for (const auto& sound : {crownSound, FinaleSound()}) Intent().soundManager->StopSoundEffect(sound);
}

void GameResultPopup::HideElements() {
  if (fireworksParticleSystem) fireworksParticleSystem->SetActive(false);
  for (const auto& group : {backgroundCanvasGroup, stageCanvasGroup, bodyCanvasGroup, trumpetsCanvasGroup,
                            detailsButtonCanvasGroup, footerCanvasGroup})
    if (group) group->alpha = 0;
  for (const auto& text : {headerText, outcomeText, outcomeSubText}) {
    if (!text) continue;
    text->color.a = 0;
    // Raised by headerStartYPos. AppendResults and AppendOutcome bring the texts back to {0, 0},
    // which therefore has to be their resting place.
    text->Object().SetAnchoredPosition({0, headerStartYPos});
  }
  for (const auto& crown : crowns) crown->alpha = 0;
  tomato->alpha = 0;
  for (const auto* team : {&totalEntry->us, &totalEntry->them}) team->totalScoreHighlight->alpha = 0;
}

void GameResultPopup::AppendResults(engine::Timeline& sequence) {
  // Append starts after what came before, Join beside the last appended. With the defaults the
  // background and faces take 0 to 0.3 s, header and body 0.3 to 0.6 s, and the count follows.
  sequence.Append(FadeTo(*backgroundCanvasGroup, 1, backgroundFadeInDuration));
  sequence.Join(FadeTo(*stageCanvasGroup, 1, backgroundFadeInDuration));
  sequence.Append(FadeTo(*headerText, 1, textFadeInDuration));
  sequence.Join(MoveAnchoredTo(headerText->Object(), {}, textFadeInDuration));
  sequence.Join(FadeTo(*bodyCanvasGroup, 1, bodyFadeInDuration));
  sequence.Append(IfAlive(*this, [this] { faces->SetTriggers("Blink", "Blink"); }));
  sequence.Append(totalEntry->TotalScoreSequence(true, Intent().roundScore[0], Intent().roundScore[1],
                                                 *Intent().soundManager, *Intent().hapticFeedbackManager));
  AppendOutcome(sequence);
  sequence.Append(IfAlive(*this, [this] {
    faces->SetTriggers(HasWon() ? "StarEyes" : "Sad", HasWon() ? "Sad" : "StarEyes");
    PlayFinale();
  }));
}

void GameResultPopup::AppendOutcome(engine::Timeline& sequence) {
  // All of it starts together and lasts textFadeInDuration. The crowns and the tomato add nothing
  // to that, so with the defaults the finale comes 0.3 s after the crowning begins.
  auto outcome = engine::MakeTimeline();
  outcome->Insert(0, IfAlive(*this, [this] {
                    Crown();
                    if (Intent().avatarsEnabled) ThrowTomato();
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

// ---- The celebration

// Those on the left lean to the left.
void GameResultPopup::Crown() {
  // A copy of the pointer, as a later emplace_back may move the list's elements.
  auto crowning = celebrations_.emplace_back(engine::MakeSequence());
  PlayMusic(crownSound);
  float degrees = crownTargetZRotation;
  // By default the angles run 7, -7, 7, -7, so the list must alternate between left and right.
  for (const auto& crown : crowns) {
    auto& object = crown->Object();
    // Read before the tween moves the crown: by default it drops from 200 above to here in 0.4 s,
    // while the turn runs from 0.1 to 0.5 s.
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
  Intent().soundManager->PlaySoundEffect(tomatoSound);
  // By default it shrinks from 2.4 to 0.8 in 0.15 s, turns into the splash, then springs to 1 in
  // 0.12 s.
  flight->Append(ScaleTo(object, tomatoPunchSize, tomatoAppearDuration)
                     .From({tomatoStartSize, tomatoStartSize, tomatoStartSize})
                     .With(engine::Ease::InQuad));
  flight->Join(FadeTo(*tomato, 1, tomatoAppearDuration).From(0));
  flight->Append(IfAlive(*this, [this] {
    tomatoPicture->sprite = splashTomato;
    tomatoParticles->SetActive(true);
  }));
  flight->Append(ScaleTo(object, tomatoEndSize, tomatoPunchDuration).With(engine::Ease::OutBack));
}

void GameResultPopup::PlayFinale() {
  PlayMusic(FinaleSound());
  // Trumpets and fireworks are used only past here, so the template for a lost game may lack them.
  if (!HasWon()) return;
  fireworksParticleSystem->SetActive(true);
  auto trumpets = celebrations_.emplace_back(engine::MakeSequence());
  trumpets->Append(FadeTo(*trumpetsCanvasGroup, 1, trumpetsFadeInDuration));
  trumpets->AppendInterval(trumpetsPlayDuration);
  trumpets->Append(FadeTo(*trumpetsCanvasGroup, 0, trumpetsFadeInDuration));
}

void GameResultPopup::PlayMusic(const std::string& sound) const {
  Intent().soundManager->PlaySoundEffect(sound, {.fadeOutDuration = backgroundFadeInDuration});
}

// The base goes first: it kills the results, whose callbacks are what add to celebrations_.
void GameResultPopup::Destroyed() {
  ResultPopup::Destroyed();
  for (const auto& celebration : celebrations_) celebration->Kill();
}

}  // namespace table
