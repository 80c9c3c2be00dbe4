/*
 * Plays the collecting of experience as one sequence of opening, particles and closing, with the
 * sounds laid over it. A tap on the darkener swaps it for a short one that ends in the same
 * closing. For that time the experience icon is lifted above the darkener, and the closing step
 * puts it back in both cases. Created has to run first, as it records the places to which the
 * opening moves things.
 */
#include "meta/experience/xp_collection_animation_controller.h"

#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"

namespace meta {

using engine::FadeTo;
using engine::Vector2;

namespace {

// As much of the level as the dark ground lets through when it is so far there: it neither lights up nor goes out at a
// blow.
float Behind(const ui::DarkenerController& darkener, float shown = 1) {
  // At full cover and a colour alpha of 0.8 this gives 0.2; with the darkener half shown, 1 - 0.5
  // * 0.8 = 0.6.
  return 1 - shown * darkener.darkenerCanvasGroup->Object().Get<engine::Picture>().color.a;
}

}  // namespace

// The positions are taken before ResetElements shifts anything; taken later, they would include
// its offsets.
void XpCollectionAnimationController::Created() {
  medalContainerPosition_ = medalContainer->AnchoredPosition();
  continueTextPosition_ = continueText->Object().AnchoredPosition();
  screenContainer->SetActive(false);
}

base::Task<> XpCollectionAnimationController::PlayXpCollectAnimation(std::string collectedXpValue) {
  // A call during a running animation gets a finished task: its value is dropped, and it doesn't
  // wait for the one under way.
  if (IsPlaying()) return base::Task<>::FromResult();
  xpText->SetText(std::move(collectedXpValue));
  // Earlier listeners go first, so that a tap here leads to ForceEnd alone.
  darkener->RemoveAllDarkenerButtonListeners();
  darkenerTap_ = darkener->AddDarkenerButtonListener([this] { ForceEnd(); });
  if (!darkener->IsDarkenerActive()) darkener->ShowDarkener();
  collectionSequence_ = engine::MakeSequence();
  AppendOpening(*collectionSequence_);
  collectionSequence_->AppendInterval(delayToParticles);
  AppendParticles(*collectionSequence_);
  collectionSequence_->AppendInterval(delayToClose);
  AppendClosing(*collectionSequence_);
  // Comes last, because the sounds are placed by the length of the whole sequence.
  InsertSounds(*collectionSequence_);
  return collectionSequence_->Ended();
}

void XpCollectionAnimationController::AppendOpening(engine::Timeline& sequence) {
  sequence.Append(ui::IfAlive(*this, [this] { ResetElements(); }));
  sequence.AppendInterval(delayToShowElements);
  sequence.Append(FadeTo(*medal, 1, elementsFadeInDuration));
  sequence.Join(MoveAnchoredTo(*medalContainer, medalContainerPosition_, elementsFadeInDuration).With(showEase));
  sequence.Join(FadeTo(*xpText, 1, elementsFadeInDuration));
  sequence.Join(FadeTo(*continueText, 1, elementsFadeInDuration));
  sequence.Join(FadeTo(*xpIconHalo, 1, elementsFadeInDuration));
  sequence.Join(FadeTo(XpIcon(), 1, elementsFadeInDuration));
  sequence.Join(MoveAnchoredTo(continueText->Object(), continueTextPosition_, elementsFadeInDuration).With(showEase));
}

// Puts everything where the opening starts from: transparent, shifted by the offsets and with the
// medal at full size, which the previous run may have left scaled.
void XpCollectionAnimationController::ResetElements() {
  screenContainer->SetActive(true);
  soundEffectPlayer->ResetIndex();
  MakeXpIconOverlay(true);
  medal->Object().SetScale(1);
  xpIconHalo->alpha = medal->alpha = xpText->color.a = continueText->color.a = 0;
  medalContainer->SetAnchoredPosition(medalContainerPosition_ + Vector2{0, medalContainerYOffset});
  continueText->Object().SetAnchoredPosition(continueTextPosition_ + Vector2{0, continueTextYOffset});
  // Off until ReleaseParticles, which switches them on at the medal's place.
  particles->Object().SetActive(false);
}

void XpCollectionAnimationController::ReleaseParticles() {
  arrivals_ = 0;
  particlesContainer->SetWorldPosition(medal->Object().WorldPosition());
  attractor->Object().SetWorldPosition(attractorTarget->WorldPosition());
  // ForceEnd fades this colour to 0, so without the reset the particles would stay invisible after
  // a skip.
  particles->Object().Get<engine::ParticleGraphic>().color.a = 1;
  particles->Object().SetActive(true);
}

void XpCollectionAnimationController::SendParticlesReachTargetAction() {
  // Arrivals beyond the last sound are silent, but they are still announced.
  if (arrivals_ < arrivalSounds.size()) ui::PlaySound(arrivalSounds[arrivals_++]);
  ParticlesReachedTarget();
}

void XpCollectionAnimationController::AppendParticles(engine::Timeline& sequence) {
  // Measured before anything is appended, as the release below is placed from here.
  const double start = sequence.Length();
  sequence.Append(ScaleTo(medal->Object(), medalEndScale, medalFadeOutDuration).With(engine::Ease::InBack));
  sequence.Join(FadeTo(*medal, 0, medalFadeOutDuration).With(engine::Ease::InQuad));
  sequence.AppendInterval(delayToFadeXp);
  sequence.Append(FadeTo(*xpText, 0, medalFadeOutDuration));
  // The particles set out halfway through the medal's fade: from a start at 2 seconds and a fade
  // of 0.4, that is at 2.2.
  sequence.Insert(start + medalFadeOutDuration / 2, ui::IfAlive(*this, [this] { ReleaseParticles(); }));
}

void XpCollectionAnimationController::AppendClosing(engine::Timeline& sequence) {
  sequence.Append(FadeTo(*continueText, 0, backgroundFadeDuration));
  sequence.Join(FadeTo(*xpIconHalo, 0, backgroundFadeDuration));
  // The icon dims to how it will look behind the full darkener, so going back under it in the next
  // step makes no visible jump.
  sequence.Join(FadeTo(XpIcon(), Behind(*darkener), backgroundFadeDuration));
  sequence.Append(ui::IfAlive(*this, [this] {
    screenContainer->SetActive(false);
    MakeXpIconOverlay(false);
  }));
}

void XpCollectionAnimationController::InsertSounds(engine::Timeline& sequence) {
  const double whole = sequence.Length();
  // Positions are shares of the whole length: 0.25 of 4 seconds puts a sound at second 1. Both
  // call the same Play, whose index ResetElements has reset.
  for (const float position : {particleSoundPosition, collectionSoundPosition})
    sequence.Insert(whole * position, ui::IfAlive(*this, [this] { soundEffectPlayer->Play(); }));
}

void XpCollectionAnimationController::ForceEnd() {
  if (!IsPlaying()) return;
  // The new sequence is stored before the old one is killed, so whoever goes on after the kill
  // already finds it through SkipAnimationTask.
  skipSequence_ = engine::MakeSequence();
  AppendClosing(*skipSequence_);
  // Inserted at 0, these fades run beside the first ones of the closing instead of after it, and
  // cover what the opening or the particles may have left visible.
  skipSequence_->Insert(0, FadeTo(*medal, 0, backgroundFadeDuration));
  skipSequence_->Insert(0, FadeTo(*xpText, 0, backgroundFadeDuration));
  skipSequence_->Insert(0, FadeTo(particles->Object().Get<engine::ParticleGraphic>(), 0, backgroundFadeDuration));
  collectionSequence_->Kill();
}

// Without a skip there is nothing to wait for, and the task is already finished.
base::Task<> XpCollectionAnimationController::SkipAnimationTask() const {
  return skipSequence_ ? skipSequence_->Ended() : base::Task<>::FromResult();
}

void XpCollectionAnimationController::MakeXpIconOverlay(bool overlay) {
  xpIconCanvas->overridesSorting = overlay;
  xpIconCanvas->sorting.layer = overlay ? engine::SortingLayer::Overlay : engine::SortingLayer::Ui;
  // While lifted, the icon takes no taps.
  xpIconRaycaster->SetEnabled(!overlay);
  xpIconHalo->Object().SetActive(overlay);
  // When lifted, it starts as dim as the darkener makes it at that moment; back in its own layer
  // it is fully opaque, since the darkener now covers it.
  XpIcon().alpha = overlay ? Behind(*darkener, darkener->darkenerCanvasGroup->alpha) : 1;
}

}  // namespace meta
