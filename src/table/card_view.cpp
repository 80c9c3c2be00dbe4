/*
 * Shows one card and keeps its side, height and shading. The side it is meant to show is recorded
 * apart from its rotation, so the object can be turned without changing IsFaceUp. SetHeld lifts
 * the card by a tween through SetHeight, which moves the shadow along.
 */
#include "table/card_view.h"

#include "engine/engine.h"
#include "table/animations/object_animation.h"
#include "table/card_faces.h"

namespace table {

using engine::Vector3;

// The front looks along the local negative z axis and is drawn only while the camera lies ahead of
// it; edge on, the product is 0 and nothing is drawn.
void CardSide::Draw(engine::Painter& painter, const engine::Camera& camera) {
  const auto& toWorld = Object().ToWorld();
  const auto toPlayer = toWorld.Direction({0, 0, -1});
  if (Dot(toPlayer, camera.position - toWorld.Point({})) > 0) SpriteRenderer::Draw(painter, camera);
}

CardView& CardView::Create(const engine::Template& original, engine::SceneObject& parent, game::Card card,
                           bool isFaceUp) {
  auto& view = Instantiate(original, parent).Get<CardView>();
  view.Init(card, isFaceUp);
  return view;
}

void CardView::Init(game::Card card, bool isFaceUp) {
  const auto picture = CardPicture(card);
  Object().SetName(picture);
  group->sorting = {};
  DisableShading();
  DisableHintGlow();
  cardFront->sprite = engine::Engine::Current().Graphics().Art().Get(picture);
  SetSide(isFaceUp);
}

void CardView::SetSide(bool isFaceUp) {
  isFaceUp_ = isFaceUp;
  isFaceUp ? TurnFaceUp() : TurnFaceDown();
}

void CardView::TurnFaceUp() { Object().SetRotation(RotationOf(true)); }
void CardView::TurnFaceDown() { Object().SetRotation(RotationOf(false)); }
void CardView::RotateFrontUpsideDown() { cardFront->Object().SetRotation({0, 0, 180}); }

void CardView::SetHeld(bool isHeld) {
  isHeld_ = isHeld;
  PlayTween(TweenTo(*this, &CardView::Height, &CardView::SetHeight, isHeld ? 1.f : 0.f, liftSeconds));
  if (turn_) turn_->Kill();  // whoever takes the card from the finger turns it
  // Undoes the parent's turn about z: in a slot at 10 degrees the card turns to -10 and stands
  // straight.
  const Vector3 upright{0, 0, -Object().Parent()->WorldRotation().z};
  if (isHeld) turn_ = PlayTween(RotateTo(Object(), upright, liftSeconds));
}

void CardView::SetHeight(float height) {
  height_ = height;
  // Down on the screen, however the card is turned.
  const auto& toWorld = Object().ToWorld();
  const Vector3 right = toWorld.Direction({1, 0, 0}), up = toWorld.Direction({0, 1, 0});
  // At height 1 an unturned card gets 0, -shadowFall, and one turned by 90 degrees gets
  // -shadowFall, 0.
  shadow->Object().SetPosition(Vector3(right.y, up.y) * -height * shadowFall);
}

void CardView::DisableShading() {
  shading->Object().SetActive(false);
  // Lets FadeShadow start from transparent after EnableShading, which only activates the object.
  shading->color.a = 0;
}

std::shared_ptr<ui::IAnimation> CardView::SpadeParticleAnimation() {
  return std::make_shared<SpadesParticleAnimation>(*spadesParticleSystem);
}

}  // namespace table
