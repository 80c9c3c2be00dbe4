/*
 * Keeps a seat's bid, taken tricks and nil state, and turns them into texts, marks and short
 * animations. The bid's setters change fields and call Refresh, which redraws it all from them.
 * The animated parts build a tween and hand it to Play, whose task ends with it. Init has to come
 * first, since the animations need the manager, the haptics and the face's animator.
 */
#include "table/panels/player_icon_element.h"

#include "base/number_format.h"
#include "engine/engine.h"
#include "ui/localization_utils.h"
#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"

namespace table {

using engine::FadeTo;
using engine::ScaleTo;
using ui::IfAlive;

void PlayerIconElement::Init(std::shared_ptr<AnimationManager> animationManager,
                             device::IHapticFeedbackManager& hapticManager, const EmojiAnimationsConfig& config,
                             std::int32_t seed, bool avatarsEnabled) {
  animationManager_ = std::move(animationManager);
  hapticManager_ = &hapticManager;
  emojiAnimator_ = std::make_shared<table::EmojiAnimator>(*animator, config, seed);
  // The animated face and the avatars exclude each other. emojiAnimator_ is made in both cases, so
  // callers can ask for reactions without knowing which is shown.
  animator->Object().SetActive(!avatarsEnabled);
  if (avatarCarousel) avatarCarousel->Object().SetActive(avatarsEnabled);
  if (staticAvatar) staticAvatar->Object().Parent()->SetActive(avatarsEnabled);
}

// ---- The face

void PlayerIconElement::SetStaticAvatar(const std::string& icon) {
  staticAvatar->sprite = engine::Engine::Current().Graphics().Art().Get(icon);
}

bool PlayerIconElement::HasAvatar(const std::string& icon) const {
  return avatarCarousel->pictureB->sprite == engine::Engine::Current().Graphics().Art().Get(icon);
}

engine::TimelinePtr PlayerIconElement::SetCarouselAvatar(const std::string& icon, float duration) {
  return avatarCarousel->AnimateCarousel(engine::Engine::Current().Graphics().Art().Get(icon), duration);
}

// ---- The numbers

void PlayerIconElement::SetTargetBid(std::int32_t value) {
  hasBid_ = true;
  targetBid_ = value;
  Refresh();
}

void PlayerIconElement::AddCurrentBid(std::int32_t bid) {
  currentBid_ += bid;
  Refresh();
}

void PlayerIconElement::BreakNil() {
  nilBroken_ = true;
  Refresh();
}

void PlayerIconElement::SetNilPoints(std::int32_t points) {
  for (const auto& tooltip : {nilBidTooltip, bustedNilBidTooltip})
    tooltip->SetParameter("POINTS", std::to_string(points));
}

void PlayerIconElement::Reset() {
  currentBid_ = targetBid_ = 0;
  hasBid_ = nilBroken_ = false;
  Refresh();
}

void PlayerIconElement::Refresh() {
  const auto nil = ui::LocalizationUtils::GetLocalizedText("bid.called_nil", "NIL");
  // The third section of the format is for zero, so a target of 4 reads 4 and a target of 0 reads
  // as the localized nil.
  tooltipBidText->SetText(base::FormatNumber(targetBid_, "#;#;" + nil));
  // A target of 0 is a nil only once a bid was set; hasBid_ keeps the tag away before that and
  // after Reset.
  nilTag->SetActive(hasBid_ && targetBid_ == 0);
  for (const auto& background : nilBackgrounds)
    background->sprite = nilBroken_ ? brokenNilBackground : securedNilBackground;
  bidText->SetText(base::FormatText("{0}/{1}", {currentBid_, targetBid_}));
}

// ---- How they come and go

base::Task<> PlayerIconElement::Play(std::shared_ptr<ui::TweenAnimation> animation) {
  // This is no coroutine: the animation goes to the manager on the call itself, not when the
  // returned task is awaited.
  animationManager_->PlayAnimation(animation);
  return animation->WaitForCompletion();
}

void PlayerIconElement::DisableBidText() {
  defaultBidContainer->SetActive(false);
  // The tag is hidden by its alpha, because its active state belongs to Refresh, which would
  // switch it on again at the next change of a nil bid.
  nilTagCanvasGroup->alpha = 0;
}

base::Task<> PlayerIconElement::EnableBidText() {
  defaultBidContainer->SetActive(true);
  auto entry = std::make_shared<ui::TweenAnimation>();
  entry->Sequence().Append(FadeTo(*bidContainerCanvasGroup, 1, entryDuration).From(0));
  entry->Sequence().Join(
      ScaleTo(*bidTextRect, 1, entryDuration).From({bidStartScale, bidStartScale, bidStartScale}).With(showEase));
  entry->Sequence().Join(FadeTo(*nilTagCanvasGroup, 1, entryDuration));
  return Play(entry);
}

base::Task<> PlayerIconElement::ShowTargetBidTooltip() {
  // With 0.36 seconds a part is 0.12: the bubble grows past its size to 1.15 for 0.24, settles at
  // 1 for 0.12 and rests for 0.02.
  const float part = showTooltipDuration / 3;
  tooltipBidContainer->SetScale(tooltipStartScale);
  tooltipBidContainerCanvasGroup->alpha = 0;
  tooltipBidContainer->SetActive(true);
  nilTagCanvasGroup->alpha = 0;  // the bubble says it already
  hapticManager_->Trigger("bid_bubble_animation");
  emojiAnimator_->PlayBidEmojiAnimation();
  ui::PlaySound(bidSound);

  auto bubble = std::make_shared<ui::TweenAnimation>();
  bubble->Sequence().Append(ScaleTo(*tooltipBidContainer, tooltipOvershootScale, 2 * part).With(showEase));
  bubble->Sequence().Join(FadeTo(*tooltipBidContainerCanvasGroup, 1, 2 * part));
  bubble->Sequence().Append(ScaleTo(*tooltipBidContainer, 1, part));
  bubble->Sequence().AppendInterval(tooltipInterval);
  return Play(bubble);
}

base::Task<> PlayerIconElement::HideTargetBidTooltip() {
  const float part = hideTooltipDuration / 3;
  auto bubble = std::make_shared<ui::TweenAnimation>();
  bubble->Sequence().Append(ScaleTo(*tooltipBidContainer, tooltipOvershootScale, part));
  bubble->Sequence().Append(ScaleTo(*tooltipBidContainer, tooltipStartScale, 2 * part).With(showEase));
  bubble->Sequence().Join(FadeTo(*tooltipBidContainerCanvasGroup, 0, 2 * part));
  // Switched off only after the shrinking and fading, which would otherwise not be seen. The
  // callback runs later from the timeline and captures this, hence IfAlive.
  bubble->Sequence().Append(IfAlive(*this, [this] { tooltipBidContainer->SetActive(false); }));
  bubble->Sequence().AppendInterval(tooltipInterval);
  return Play(bubble);
}

}  // namespace table
