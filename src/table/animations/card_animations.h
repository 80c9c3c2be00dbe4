// Every movement of cards in a round. Each is built for one use and waits for Play().
#pragma once
#include "device/i_sound.h"
#include "table/animations/animations_configs.h"
#include "table/card_view.h"
#include "ui/animation.h"

namespace table {

using SortingPtr = std::shared_ptr<Sorting>;

// To a place within its parent. It looks even to the player however far into the depth the way leads, and bows towards
// the player by `lift`.
engine::Tween FlyTo(CardView& card, engine::Vector3 position, float seconds, float lift = 0);
// To a place in the world.
engine::Tween FlyToWorld(CardView& card, engine::Vector3 position, float seconds);

// From a pile at `root` to the slots in which the cards are. The first card is on top and goes first.
class DealAnimation : public ui::TweenAnimation {
 public:
  DealAnimation(const CardList& cards, SortingPtr sorting, engine::SceneObject& root, const DealAnimationConfig& config,
                device::ISoundManager& sounds);
};

class CardsFlipAnimation : public ui::TweenAnimation {
 public:
  CardsFlipAnimation(const CardList& cards, const DealAnimationConfig& config, device::ISoundManager& sounds);
};

// The cards keep the side that is recorded for them.
class CardsTurnFaceDownAnimation : public ui::TweenAnimation {
 public:
  CardsTurnFaceDownAnimation(const CardList& cards, const DealAnimationConfig& config, device::ISoundManager& sounds);
};

class CardPlayAnimation : public ui::TweenAnimation {
 public:
  CardPlayAnimation(CardView& card, SortingPtr sorting, engine::SceneObject& targetPlace,
                    const CardPlayAnimationConfig& config, device::ISoundManager& sounds);
};

// The cards gather on the one that won, which is above all others, and vanish into its winner's pile.
class TakePlayedCardsAnimation : public ui::TweenAnimation {
 public:
  TakePlayedCardsAnimation(SortingPtr sorting, CardList cards, CardView& wonCard, engine::SceneObject& targetPlace,
                           const TakePlayedCardsAnimConfig& config, device::ISoundManager& sounds);
};

class CardShadowEnableAnimation : public ui::TweenAnimation {
 public:
  CardShadowEnableAnimation(const CardList& cards, const ShadowAnimationConfig& config);
};

class CardShadowDisableAnimation : public ui::TweenAnimation {
 public:
  // It begins after `delay` seconds.
  CardShadowDisableAnimation(const CardList& cards, const ShadowAnimationConfig& config, double delay = 0);
};

// A card in its slot rises and glows until somebody ends it. Completed, it falls back.
class CardHintAnimation : public ui::TweenAnimation {
 public:
  CardHintAnimation(CardView& card, const CardHintAnimationConfig& config, device::ISoundManager& sounds);

  const CardRef& Card() const { return card_; }
  void Kill(bool complete) override;

 private:
  void Fall() const;

  CardRef card_;
  float fallSeconds_, glowSeconds_;
};

// A card in its slot shakes its head.
class CardBlockAnimation : public ui::TweenAnimation {
 public:
  CardBlockAnimation(CardView& card, const CardBlockAnimationConfig& config, device::ISoundManager& sounds);
};

// Pulses without end.
class DragGlowAnimation : public ui::TweenAnimation {
 public:
  DragGlowAnimation(engine::SpriteRenderer& glow, const DragGlowAnimationConfig& config);
};

}  // namespace table
