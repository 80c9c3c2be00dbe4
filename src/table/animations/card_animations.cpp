/*
 * Builds the motions of the cards, from the deal to the hints and refusals. The constructors
 * mainly lay steps on Sequence(), and the steps act when it plays; so their callbacks hold their
 * own card references and copies of the config, while the sound manager is held by reference and
 * must outlive them. Flights go through Flight, which takes its bearings at its start, so a
 * callback before it can first give the card another parent.
 */
#include "table/animations/card_animations.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/space/camera.h"

namespace table {

using engine::Lerp;
using engine::SceneObject;
using engine::SortingLayer;
using engine::Tween;
using engine::Vector3;

namespace {

constexpr float shadingAlpha = 0.8f;

// Moves a card in the space of its parent, evenly as seen by the camera, with an arc on top if
// there is a lift. Nothing is measured before Begin, since the parent may still change between the
// making and the start.
class Flight : public Tween::Change {
 public:
  Flight(CardView& card, Vector3 to, bool isInWorld, float lift)
      : card_(card), to_(to), isInWorld_(isInWorld), lift_(lift) {}

  bool HasTarget() const override { return bool(card_); }

  void Begin() override {
    const auto& parent = card_->Object().Parent()->ToWorld();
    if (std::exchange(isInWorld_, false)) to_ = parent.Inverse().Point(to_);
    from_ = card_->Object().Position();
    startDepth_ = parent.Point(from_).z - engine::Camera::position.z;
    endDepth_ = parent.Point(to_).z - engine::Camera::position.z;
  }

  void Show(float progress) override {
    // What is far away seems slow: an even way on the screen is none in space.
    const float way = progress * startDepth_ / Lerp(endDepth_, startDepth_, progress);
    auto position = progress == 1 ? to_ : Lerp(from_, to_, way);
    // The arc is 0 at both ends and 1 in the middle. The end is set by hand, as the float sine of
    // pi is not exactly 0 and the card has to land flat.
    const float height = lift_ == 0 || progress == 1 ? 0 : std::sin(std::numbers::pi_v<float> * progress);
    position.z -= lift_ * height;
    card_->Object().SetPosition(position);
    if (lift_ != 0) card_->SetHeight(height);
  }

 private:
  CardRef card_;
  Vector3 from_, to_;
  bool isInWorld_;
  float lift_;
  float startDepth_ = 1, endDepth_ = 1;
};

// One whole turn in flight, and what is left to lie straight.
Tween SpinFaceDown(CardView& card, float seconds) {
  const auto turn = [](const Vector3& from, float progress) {
    // A card at 30 degrees turns by 360 - 30 = 330 and comes to 360, which is straight again.
    const float whole = 360 + engine::ShortestTurn(from.z, 0);
    return CardView::RotationOf(false) + Vector3(0, 0, progress == 1 ? 0 : from.z + whole * progress);
  };
  return TweenAlong(card.Object(), &SceneObject::Rotation, &SceneObject::SetRotation, turn, seconds);
}

// All together, after whatever there is.
void AppendFades(engine::Timeline& timeline, const CardList& cards, float to, float duration) {
  const auto fades = engine::MakeTimeline();
  for (const auto& card : cards) fades->Insert(0, card->FadeShadow(duration, to));
  timeline.Append(fades);
}

// Leaves the card alone as soon as somebody gives it another place.
auto MoveWithinSlot(const CardView& card) {
  return [slot = card.Object().Parent()](SceneObject& moved, Vector3 position) {
    if (moved.Parent() == slot) moved.SetPosition(position);
  };
}

}  // namespace

// The position is relative to the parent the card has when the flight starts, so {} means the
// origin of its place.
Tween FlyTo(CardView& card, Vector3 position, float seconds, float lift) {
  return {std::make_unique<Flight>(card, position, false, lift), seconds};
}

Tween FlyToWorld(CardView& card, Vector3 position, float seconds) {
  return {std::make_unique<Flight>(card, position, true, 0.f), seconds};
}

// ---- Deal

DealAnimation::DealAnimation(const CardList& cards, SortingPtr sorting, SceneObject& root,
                             const DealAnimationConfig& config, device::ISoundManager& sounds) {
  // Hidden already at construction, so the cards do not show in their places before the deal
  // plays.
  for (const auto& card : cards) card->Object().SetActive(false);
  Sequence().Append([cards, sorting, pile = engine::Ref<SceneObject>(root), config] {
    auto place = pile->WorldPosition();
    // Goes from the last card to the first, so card 0 comes to lie on top: with three cards and a
    // thickness of 0.01 they lie at 0.02, 0.01 and 0 above the root.
    for (std::size_t i = cards.size(); i-- > 0; place.y += config.deckThickness) {
      auto& object = cards[i]->Object();
      object.SetActive(true);
      object.SetWorldPosition(place);
      sorting->BringFrontOnLayer(*cards[i], SortingLayer::Animation, Sorting::CardStackSortingOrderStep);
      object.SetWorldRotation(CardView::RotationOf(false));
      // The pile has one shadow, not fifty-two.
      cards[i]->shadow->Object().SetActive(i + 1 == cards.size());
    }
  });
  for (const auto& card : cards)
    Sequence().Insert(0, ScaleTo(card->Object(), 1, config.pileDuration).From({}).With(config.moveEase));
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const auto& card = cards[i];
    const double start = config.moveStartDelay + float(i) * config.moveIncrementalDelay;
    Sequence().Insert(start, [card] { card->shadow->Object().SetActive(true); });
    // The pile moved the cards without changing their parents, so {} brings each to its own place.
    Sequence().Insert(start, FlyTo(*card, {}, config.moveDuration, config.moveLift).With(config.moveEase));
    Sequence().Insert(start, SpinFaceDown(*card, config.moveDuration).With(config.moveEase));
    Sequence().Insert(start + config.moveDuration, [card, sorting, config, &sounds, isHeard = i % 4 == 0] {
      card->SetSide(false);
      sorting->BringFrontOnLayer(*card, SortingLayer::Scene, Sorting::CardStackSortingOrderStep);
      if (isHeard) sounds.PlaySoundEffect(config.dealSound);
    });
  }
}

CardsFlipAnimation::CardsFlipAnimation(const CardList& cards, const DealAnimationConfig& config,
                                       device::ISoundManager& sounds) {
  double start = config.flipStartDelay;
  for (const auto& card : cards) {
    Sequence().Insert(start, RotateTo(card->Object(), {}, config.flipDuration).With(config.flipEase));
    Sequence().Insert(start, FlyTo(*card, {}, config.flipDuration, config.flipLift).With(config.flipEase));
    // The side changes only when the turn is over. With a start delay of 0.2, turns of 0.3 and
    // steps of 0.1, the third card turns from 0.4 to 0.7.
    Sequence().Insert(start + config.flipDuration, [card, config, &sounds] {
      sounds.PlaySoundEffect(config.flipSound);
      card->SetSide(true);
    });
    start += config.flipIncrementalDuration;
  }
  Sequence().Append([config, &sounds] { sounds.StopSoundEffect(config.flipSound); });
}

CardsTurnFaceDownAnimation::CardsTurnFaceDownAnimation(const CardList& cards, const DealAnimationConfig& config,
                                                       device::ISoundManager& sounds) {
  double start = 0;
  for (const auto& card : cards) {
    const auto down = CardView::RotationOf(false);
    Sequence().Insert(start, RotateTo(card->Object(), down, config.flipDuration).With(config.flipEase));
    Sequence().Insert(start + config.flipDuration, [config, &sounds] { sounds.PlaySoundEffect(config.flipSound); });
    start += config.flipIncrementalDuration;
  }
  Sequence().Append([config, &sounds] { sounds.StopSoundEffect(config.flipSound); });
}

// ---- Play

CardPlayAnimation::CardPlayAnimation(CardView& card, SortingPtr sorting, SceneObject& targetPlace,
                                     const CardPlayAnimationConfig& config, device::ISoundManager& sounds) {
  // The new parent has to come before the flight, which measures from it. The card leaves the
  // Animation layer again once it has landed.
  Sequence().Append([card = CardRef(card), sorting, place = engine::Ref<SceneObject>(targetPlace), config, &sounds] {
    card->SetParent(*place);
    sorting->BringFrontOnLayer(*card, SortingLayer::Animation, Sorting::CardStackSortingOrderStep);
    sounds.PlaySoundEffect(config.sound, config.soundData);
  });
  Sequence().Append(FlyTo(card, {}, config.moveDuration, config.lift).With(config.moveEase));
  Sequence().Join(RotateTo(card.Object(), {}, config.rotationDuration).With(config.rotationEase));
  Sequence().Append([card = CardRef(card), sorting] {
    sorting->BringFrontOnLayer(*card, SortingLayer::Scene, Sorting::CardStackSortingOrderStep);
  });
}

TakePlayedCardsAnimation::TakePlayedCardsAnimation(SortingPtr sorting, CardList cards, CardView& wonCard,
                                                   SceneObject& targetPlace, const TakePlayedCardsAnimConfig& config,
                                                   device::ISoundManager& sounds) {
  Sequence().Append([config, &sounds] { sounds.PlaySoundEffect(config.takeSound, config.takeSoundData); });
  const engine::Ref<SceneObject> meeting = wonCard.Object().Parent(), pile = targetPlace;
  // The won card is moved to the end of the list, or added if it was not there, so it starts last
  // and is brought to the front last.
  std::erase(cards, CardRef(wonCard));
  cards.emplace_back(wonCard);
  double start = 0;
  for (const auto& card : cards) {
    const auto way = engine::MakeTimeline();
    way->Append([card, sorting, meeting] {
      card->SetParent(*meeting);
      sorting->BringFrontOnLayer(*card, SortingLayer::Animation, Sorting::CardStackSortingOrderStep);
    });
    way->Append(FlyTo(*card, {}, config.moveDuration).With(config.gatherEase));
    // Changing the parent between the moves gives the same target {} a new meaning: first the
    // place of the won card, then the pile.
    way->Append([card, pile] { card->SetParent(*pile); });
    way->Append(FlyTo(*card, {}, config.moveDuration).With(config.takeEase));
    way->Join(ScaleTo(card->Object(), 0, config.moveDuration).With(config.takeEase));
    way->Append([card, sorting] {
      sorting->BringFrontOnLayer(*card, SortingLayer::Scene, Sorting::CardStackSortingOrderStep);
      card->Object().SetActive(false);
    });
    Sequence().Insert(start, way);
    // With moves of 0.3 s and a delay of 1, four cards are done after 3 + 0.6 = 3.6 s.
    start += config.incrementalDelay;
  }
}

// ---- Shade and light

CardShadowEnableAnimation::CardShadowEnableAnimation(const CardList& cards, const ShadowAnimationConfig& config) {
  Sequence().Append([cards] {
    for (const auto& card : cards) card->EnableShading();
  });
  AppendFades(Sequence(), cards, shadingAlpha, config.duration);
}

CardShadowDisableAnimation::CardShadowDisableAnimation(const CardList& cards, const ShadowAnimationConfig& config,
                                                       double delay) {
  Sequence().AppendInterval(delay);
  AppendFades(Sequence(), cards, 0, config.duration);
  Sequence().Append([cards] {
    for (const auto& card : cards) card->DisableShading();
  });
}

CardHintAnimation::CardHintAnimation(CardView& card, const CardHintAnimationConfig& config,
                                     device::ISoundManager& sounds)
    : card_(card), fallSeconds_(config.cardShiftDuration / 2), glowSeconds_(config.glowFadeDuration) {
  Sequence().Append([card = card_, config, &sounds] {
    card->hintGlow->color.a = 0;
    card->EnableHintGlow();
    sounds.PlaySoundEffect(config.sound, config.soundData);
  });
  // The target is measured from the origin of the slot: a height of 2 and a factor of 0.25 lift
  // the card to 0.5.
  const Vector3 rise{0, card.Bounds().size.y * config.cardShiftFactor, 0};
  Sequence().Append(MoveTo(card.Object(), rise, config.cardShiftDuration).With(config.shiftEase));
  // In the end it stays lit, and costs nothing while the player thinks.
  constexpr int fades = 17;
  const auto pulse = engine::MakeTimeline();
  // The count has to be odd to end lit: nine fades up and eight down.
  pulse->Append(card.FadeHintGlow(config.glowFadeDuration, 1)).SetLoops(fades, engine::Loop::BackAndForth);
  Sequence().Join(pulse).AppendInterval(engine::endless);
}

void CardHintAnimation::Kill(bool complete) {
  if (Sequence().IsKilled()) return;
  // Its end is never reached, so there is nothing to jump to.
  TweenAnimation::Kill(false);
  if (!card_) return;
  // Without complete the card stays where it is, so that another motion can take over from there.
  if (complete) Fall();
  PlayTween(card_->FadeHintGlow(glowSeconds_, 1));  // at once it would flash before a card that is tapped flies
}

// A tween of its own, as the sequence has been killed by now. It no longer moves the card once
// CardPlayAnimation has given it another parent.
void CardHintAnimation::Fall() const {
  PlayTween(TweenTo(card_->Object(), &SceneObject::Position, MoveWithinSlot(*card_), Vector3(), fallSeconds_));
}

CardBlockAnimation::CardBlockAnimation(CardView& card, const CardBlockAnimationConfig& config,
                                       device::ISoundManager& sounds) {
  const auto shake = [config](const Vector3&, float progress) {
    // Whole swings that die away: with a shift of 0.1 and 2 swings the card stands at 0.1 * 0.875
    // = 0.0875 at progress 0.125, and at -0.0625 at 0.375.
    const float swing = std::sin(2 * std::numbers::pi_v<float> * float(config.swings) * progress);
    return progress == 1 ? Vector3() : Vector3(config.shift * swing * (1 - progress), 0);
  };
  Sequence().Append([config, &sounds] { sounds.PlaySoundEffect(config.sound); });
  Sequence().Append(TweenAlong(card.Object(), &SceneObject::Position, MoveWithinSlot(card), shake, config.duration)
                        .With(engine::Ease::Linear));
}

DragGlowAnimation::DragGlowAnimation(engine::SpriteRenderer& glow, const DragGlowAnimationConfig& config) {
  // startDelay includes the fade: 5 s and 0.5 s make 4.5 s of waiting and 0.5 s of fading. It must
  // not be shorter than the fade, or the interval is negative.
  Sequence().AppendInterval(config.startDelay - config.fadeDuration).Append(FadeTo(glow, 0, config.fadeDuration));
  const auto pulse = engine::MakeTimeline();
  pulse->Append(FadeTo(glow, 1, config.fadeDuration)).Append(FadeTo(glow, 0, config.fadeDuration));
  pulse->SetLoops(engine::endless);
  Sequence().Append(pulse);
}

}  // namespace table
