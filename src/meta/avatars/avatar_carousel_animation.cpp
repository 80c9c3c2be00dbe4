/*
 * Builds the timeline of a slot-machine spin over two pictures that share one scroller. While the
 * scroller moves up, picture A comes into view and B leaves; then the scroller goes back to its
 * start and the faces are handed on. Created has to run first, because the later steps return to
 * the position and size it records.
 */
#include "meta/avatars/avatar_carousel_animation.h"

#include <cmath>

#include "base/context.h"
#include "engine/engine.h"
#include "game/app/resource_asset_data_source.h"
#include "meta/avatars/avatars_customisation_manager.h"
#include "ui/widgets/if_alive.h"

namespace meta {

void AvatarCarouselAnimation::Created() {
  scrollerStart_ = scroller->AnchoredPosition();
  maskStartSize_ = mask->Size();
}

// Loads the bank only while the list is empty. Without resources it stays empty, and RandomAvatar
// makes do with the current face.
void AvatarCarouselAnimation::ReadAvatars() {
  const auto* resources = base::Context::Current().Find<engine::IResources>();
  if (!resources || !avatars_.empty()) return;
  game::ResourceAssetDataSource<AvatarsBank> bank(AvatarsCustomisationManager::BankPath, *resources);
  for (const auto& avatar : bank.Load().result.avatars)
    avatars_.push_back(engine::Engine::Current().Graphics().Art().Get(avatar.icon));
}

engine::TimelinePtr AvatarCarouselAnimation::AnimateCarousel(engine::SpritePtr target, float duration) {
  ReadAvatars();
  // The goal is counted from the recorded start, not from the current position, so repeated moves
  // don't add up.
  const auto up = [&](float seconds) {
    return MoveAnchoredTo(*scroller, scrollerStart_ + engine::Vector2{0, moveAmount}, seconds);
  };
  auto spin = engine::MakeTimeline();
  // Only whole moves are played: 1.1 seconds with moves of 0.25 give 4 loops, or 1 second.
  spin->Append(up(moveDuration).With(engine::Ease::Linear)).SetLoops(int(std::floor(duration / moveDuration)));
  spin->looped.SubscribeForever(ui::IfAlive(*this, [this] { MoveOn(RandomAvatar()); }));

  auto carousel = engine::MakeSequence();
  carousel->Append(ui::IfAlive(*this, [this] {
    pictureA->sprite = RandomAvatar();
    BackToStart();
    mask->SetSize(maskScrollSize);
  }));
  if (duration >= moveDuration) carousel->Append(spin);
  carousel->Append(ui::IfAlive(*this, [this, target] {
    BackToStart();
    pictureA->sprite = target;
  }));
  carousel->Append(up(lastStepDuration).With(engine::Ease::OutBack));
  carousel->Append(ui::IfAlive(*this, [this] { mask->SetSize(maskStartSize_); }));
  carousel->Append(PunchScale(pictureA->Object(), {punchScale, punchScale, punchScale}, punchScaleDuration));
  // B gets the target before the scroller goes back, so the jump from A to B shows the same face.
  carousel->Append(ui::IfAlive(*this, [this, target] {
    pictureB->sprite = target;
    BackToStart();
  }));
  return carousel;
}

void AvatarCarouselAnimation::MoveOn(engine::SpritePtr next) {
  // A's old face goes to B and the next one to A, in a single step.
  pictureB->sprite = std::exchange(pictureA->sprite, std::move(next));
}

void AvatarCarouselAnimation::BackToStart() { scroller->SetAnchoredPosition(scrollerStart_); }

engine::SpritePtr AvatarCarouselAnimation::RandomAvatar() const {
  if (avatars_.empty()) return pictureA->sprite;
  return avatars_[std::size_t(base::Context::Current().Randomness().Next(std::int32_t(avatars_.size())))];
}

}  // namespace meta
