/*
 * Builds the fades of a highlight and keeps the current one in highlightAnimation_, so that asking
 * again for a highlight doesn't start a rival. Pulse and Highlight share a beginning that switches
 * the object on and sets its alpha to 0. FadeOut replaces what is kept, and its end disables the
 * object, which empties the member for the next highlight.
 */
#include "ui/widgets/highlightable.h"

#include "ui/animation.h"
#include "ui/widgets/if_alive.h"

namespace ui {
namespace {

// Then it stays lit until somebody ends it, and costs nothing while the player thinks.
constexpr int pulses = 8;

}  // namespace

void Highlightable::Enable() { Object().SetActive(true); }

void Highlightable::Disable() {
  Object().SetActive(false);
  KillAnimation();
}

void Highlightable::KillAnimation() {
  if (const auto animation = std::exchange(highlightAnimation_, nullptr)) animation->Kill(false);
}

std::shared_ptr<TweenAnimation> Highlightable::MakeAnimation() {
  auto animation = std::make_shared<TweenAnimation>();
  animation->onStart.SubscribeForever(IfAlive(*this, [this] { Enable(); }));
  animation->Sequence().Append(engine::FadeTo(*graphic, 0, 0));
  return animation;
}

std::shared_ptr<TweenAnimation> Highlightable::Pulse() {
  if (highlightAnimation_) return highlightAnimation_;
  highlightAnimation_ = MakeAnimation();
  const auto pulse = engine::MakeTimeline();
  pulse->Append(engine::FadeTo(*graphic, 1, fadeInDuration).With(fadeInEase));
  pulse->Append(engine::FadeTo(*graphic, 0, fadeOutDuration).With(fadeOutEase));
  pulse->SetLoops(pulses);
  auto& all = highlightAnimation_->Sequence().Append(pulse);
  // After 8 pulses of 1 + 1 seconds, with the default durations, it fades in once more at 16
  // seconds. The endless interval then keeps the sequence from completing.
  all.Append(engine::FadeTo(*graphic, 1, fadeInDuration).With(fadeInEase)).AppendInterval(engine::endless);
  return highlightAnimation_;
}

std::shared_ptr<TweenAnimation> Highlightable::Highlight() {
  if (highlightAnimation_) return highlightAnimation_;
  highlightAnimation_ = MakeAnimation();
  highlightAnimation_->Sequence().Append(engine::FadeTo(*graphic, 1, fadeInDuration).With(fadeInEase));
  return highlightAnimation_;
}

std::shared_ptr<TweenAnimation> Highlightable::FadeOut() {
  auto animation = std::make_shared<TweenAnimation>();
  // With nothing lit, the caller gets an empty animation and needs no null check.
  if (!highlightAnimation_) return animation;
  KillAnimation();
  animation->Sequence().Append(engine::FadeTo(*graphic, 0, fadeOutDuration).With(engine::Ease::Linear));
  animation->Sequence().SetEasing(fadeOutEase);
  animation->onComplete.SubscribeForever(IfAlive(*this, [this] { Disable(); }));
  return highlightAnimation_ = animation;
}

}  // namespace ui
