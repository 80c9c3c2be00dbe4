#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/movement/particles.h"
#include "engine/scene/templates.h"
#include "engine/space/box_collider.h"
#include "engine/space/sprite_renderer.h"
#include "game/kernel/card.h"
#include "table/sorting.h"
#include "ui/animation.h"

namespace table {

// A picture that shows from the front only.
class CardSide : public engine::SpriteRenderer {
 public:
  void Draw(engine::Painter& painter, const engine::Camera& camera) override;
};
BOOST_DESCRIBE_STRUCT(CardSide, (engine::SpriteRenderer), ())

// A card on the table. Turned by half a turn about its long axis it shows its back.
class CardView : public engine::Component, public ISceneSortingNode {
 public:
  engine::Ref<engine::BoxCollider> boundsCollider;
  engine::Ref<engine::SortingGroup> group;
  engine::Ref<engine::SpriteRenderer> shadow;
  engine::Ref<engine::SpriteRenderer> shading;   // over cards that may not be played
  engine::Ref<engine::SpriteRenderer> hintGlow;  // around the card that is advised
  engine::Ref<engine::ParticleEmitter> spadesParticleSystem;
  engine::Ref<CardSide> cardFront;
  float shadowFall = 0;   // below a held card, in units of the world
  float liftSeconds = 0;  // in which the finger takes it up or puts it down

  static CardView& Create(const engine::Template& original, engine::SceneObject& parent, game::Card card,
                          bool isFaceUp);
  void Init(game::Card card, bool isFaceUp);

  // What the card is to show, whatever it is turned to at the moment.
  bool IsFaceUp() const { return isFaceUp_; }
  void SetSide(bool isFaceUp);
  void TurnFaceUp();
  void TurnFaceDown();
  static engine::Vector3 RotationOf(bool isFaceUp) { return {0, isFaceUp ? 0.f : 180.f, 0}; }
  void RotateFrontUpsideDown();

  // A locked card can't be pressed; a drag-locked one can, but stays where it is.
  bool CardLocked() const { return cardLocked_; }
  void SetCardLocked(bool isLocked) { cardLocked_ = isLocked; }
  bool CardDragLocked() const { return cardDragLocked_; }
  void SetCardDragLocked(bool isLocked) { cardDragLocked_ = isLocked; }
  // It follows the finger, and nothing else; it is taken up and turned upright for that.
  bool IsHeld() const { return isHeld_; }
  void SetHeld(bool isHeld);
  // Above the table: its shadow falls deeper. 1 is as high as a held card.
  float Height() const { return height_; }
  void SetHeight(float height);

  engine::Box Bounds() const { return boundsCollider->WorldBounds(); }
  void SetParent(engine::SceneObject& parent) { Object().SetParent(parent); }

  void SetSortingOrder(int order) override { group->sorting.order = order; }
  engine::SortingLayer SortingLayer() const override { return group->sorting.layer; }
  void SetSortingLayer(engine::SortingLayer layer) override { group->sorting.layer = layer; }

  void EnableShading() { shading->Object().SetActive(true); }
  void DisableShading();
  void EnableHintGlow() { hintGlow->Object().SetActive(true); }
  void DisableHintGlow() { hintGlow->Object().SetActive(false); }
  engine::Tween FadeHintGlow(float duration, float to) { return engine::FadeTo(*hintGlow, to, duration); }
  engine::Tween FadeShadow(float duration, float to) { return engine::FadeTo(*shading, to, duration); }
  // Not started.
  std::shared_ptr<ui::IAnimation> SpadeParticleAnimation();

 private:
  bool isFaceUp_ = false;
  bool cardLocked_ = false;
  bool cardDragLocked_ = false;
  bool isHeld_ = false;
  engine::TimelinePtr turn_;  // upright, for the finger
  float height_ = 0;
};
BOOST_DESCRIBE_STRUCT(CardView, (engine::Component),
                      (boundsCollider, group, shadow, shading, hintGlow, spadesParticleSystem, cardFront, shadowFall,
                       liftSeconds))

using CardRef = engine::Ref<CardView>;
using CardList = std::vector<CardRef>;
inline bool Contains(const CardList& cards, const CardView& card) {
  return std::ranges::any_of(cards, [&](const CardRef& each) { return each == &card; });
}

}  // namespace table
