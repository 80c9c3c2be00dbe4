#pragma once
#include <vector>

#include "device/i_haptics.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "meta/avatars/avatar_carousel_animation.h"
#include "meta/i_player_icon.h"
#include "table/animations/animation_manager.h"
#include "table/panels/emoji_animator.h"
#include "ui/widgets/tooltip.h"

namespace table {

// Who sits at a seat, what they bid and how many tricks they have.
class PlayerIconElement : public engine::Component, public meta::IPlayerIcon {
 public:
  // ---- Tricks and bid
  engine::Ref<engine::Text> bidText;
  engine::Ref<engine::SceneObject> bidTextRect;
  engine::Ref<engine::SceneObject> defaultBidContainer;
  engine::Ref<engine::CanvasGroup> bidContainerCanvasGroup;
  // ---- Nil
  engine::Ref<engine::SceneObject> nilTag;
  engine::Ref<engine::CanvasGroup> nilTagCanvasGroup;
  std::vector<engine::Ref<engine::Picture>> nilBackgrounds;
  engine::SpritePtr brokenNilBackground;
  engine::SpritePtr securedNilBackground;
  engine::Ref<ui::Tooltip> nilBidTooltip;
  engine::Ref<ui::Tooltip> bustedNilBidTooltip;
  engine::Ref<engine::Button> nilButton;
  // ---- The bubble with a new bid
  engine::Ref<engine::SceneObject> tooltipBidContainer;
  engine::Ref<engine::CanvasGroup> tooltipBidContainerCanvasGroup;
  engine::Ref<engine::Text> tooltipBidText;
  std::string bidSound;
  // ---- The face: an animated one, or a picture that the player chose and that others spin to. Those may be missing.
  engine::Ref<engine::StateMachine> animator;
  engine::Ref<engine::Picture> staticAvatar;
  engine::Ref<meta::AvatarCarouselAnimation> avatarCarousel;
  engine::Ref<engine::Button> avatarsButton;
  // ---- How it moves
  float bidStartScale = 0.6f;
  float tooltipStartScale = 0;
  float tooltipOvershootScale = 1.15f;
  float showTooltipDuration = 0.36f;
  // Four times in a row before the first card: quick.
  float hideTooltipDuration = 0.1f;
  float entryDuration = 0.08f;
  float tooltipInterval = 0.02f;
  engine::Easing showEase = engine::Ease::OutCubic;

  void Init(std::shared_ptr<AnimationManager> animationManager, device::IHapticFeedbackManager& hapticManager,
            const EmojiAnimationsConfig& config, std::int32_t seed, bool avatarsEnabled);

  void SetStaticAvatar(const std::string& icon) override;
  // Whether the carousel has stopped at this picture.
  bool HasAvatar(const std::string& icon) const;
  // Spins, and lands on this picture.
  engine::TimelinePtr SetCarouselAvatar(const std::string& icon, float duration);

  void SetTargetBid(std::int32_t value);
  // Tricks that were taken.
  std::int32_t CurrentBid() const { return currentBid_; }
  void AddCurrentBid(std::int32_t bid);
  void BreakNil();
  // What the nil is worth, and costs when it breaks.
  void SetNilPoints(std::int32_t points);
  ui::Tooltip& GetNilBidTooltip() const { return nilBroken_ ? *bustedNilBidTooltip : *nilBidTooltip; }
  // For the next round.
  void Reset();

  // With the mark of a nil.
  void DisableBidText();
  base::Task<> EnableBidText();
  base::Task<> ShowTargetBidTooltip();
  base::Task<> HideTargetBidTooltip();

  // From Init on.
  const std::shared_ptr<table::EmojiAnimator>& EmojiAnimator() const { return emojiAnimator_; }

 private:
  void Refresh();
  base::Task<> Play(std::shared_ptr<ui::TweenAnimation> animation);

  bool hasBid_ = false;
  bool nilBroken_ = false;
  std::int32_t currentBid_ = 0;
  std::int32_t targetBid_ = 0;
  std::shared_ptr<AnimationManager> animationManager_;
  device::IHapticFeedbackManager* hapticManager_ = nullptr;
  std::shared_ptr<table::EmojiAnimator> emojiAnimator_;
};
BOOST_DESCRIBE_STRUCT(PlayerIconElement, (engine::Component),
                      (bidText, bidTextRect, defaultBidContainer, bidContainerCanvasGroup, nilTag, nilTagCanvasGroup,
                       nilBackgrounds, brokenNilBackground, securedNilBackground, nilBidTooltip, bustedNilBidTooltip,
                       nilButton, tooltipBidContainer, tooltipBidContainerCanvasGroup, tooltipBidText, bidSound,
                       animator, staticAvatar, avatarCarousel, avatarsButton, bidStartScale, tooltipStartScale,
                       tooltipOvershootScale, entryDuration, showTooltipDuration, hideTooltipDuration, tooltipInterval,
                       showEase))

}  // namespace table
