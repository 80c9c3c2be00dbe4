/*
 * Keeps a strip of a rectangle free, given in points and applied in canvas units.
 * BannerUiPaddingInPixels listens to the ad and screen managers, decides how many points the
 * banner needs and hands them to UIPaddingInPixels, which turns them into pixels. Pad then takes
 * back the previous offset, converts the pixels and moves one edge. Init has to come before any
 * update, since the updates ask the ad manager.
 */
#include "ui/adaptation/padding.h"

#include <algorithm>

#include "ui/adaptation/qlx_screen.h"

namespace ui {
namespace {

bool IsVertical(PaddingMode mode) { return mode != PaddingMode::LeftPadding && mode != PaddingMode::RightPadding; }

// Goes on up to the top, so the outermost canvas wins, and the object's own canvas counts too.
engine::Vector2 RootCanvasSize(const engine::SceneObject& object) {
  engine::Vector2 size;
  for (const auto* each = &object; each; each = each->Parent())
    if (each->Find<engine::Canvas>()) size = each->Size();
  return size;
}

// Uses just the part of the offset that its mode needs. A positive offset moves an edge inwards,
// but makes the rectangle higher with Height. Each case is linear, so the negated offset undoes
// it.
void Apply(engine::SceneObject& object, PaddingMode mode, engine::Vector2 offset) {
  switch (mode) {
    case PaddingMode::TopPadding:
      return MoveUpperRightCorner(object, {0, -offset.y});
    case PaddingMode::LeftPadding:
      return MoveLowerLeftCorner(object, {offset.x, 0});
    case PaddingMode::BottomPadding:
      return MoveLowerLeftCorner(object, {0, offset.y});
    case PaddingMode::RightPadding:
      return MoveUpperRightCorner(object, {-offset.x, 0});
    case PaddingMode::Height:
      return object.SetSizeDelta(object.SizeDelta() + engine::Vector2{0, offset.y});
  }
}

}  // namespace

void MoveUpperRightCorner(engine::SceneObject& object, engine::Vector2 way) {
  auto rect = object.RectInParent();
  rect.size += way;
  // Keeps the lower left corner in place. With a pivot of 0.5, a way of -100 takes 100 off the
  // height and moves the pivot down by 50, so the top sinks by 100 and the bottom stays.
  rect.position += way * rect.pivot;
  object.SetRectInParent(rect);
}

void MoveLowerLeftCorner(engine::SceneObject& object, engine::Vector2 way) {
  auto rect = object.RectInParent();
  rect.size -= way;
  // The mirror image: the pivot moves by the share that lies above it, which leaves the upper
  // right corner in place.
  rect.position += way * (engine::Vector2{1, 1} - rect.pivot);
  object.SetRectInParent(rect);
}

engine::Vector2 Pad(engine::SceneObject& object, PaddingMode mode, float pixels, engine::Vector2 previous) {
  // The previous offset is in canvas units, so this is exact even if the screen has changed since.
  // It needs the mode that the offset was applied with.
  Apply(object, mode, -previous);
  const float screen = IsVertical(mode) ? DeviceDisplay::Height() : DeviceDisplay::Width();
  // 150 pixels of a screen 2400 high are 0.0625 of it, which is 120 units of a canvas 1920 high.
  const auto offset = RootCanvasSize(object) * (pixels / screen);
  Apply(object, mode, offset);
  return offset;
}

void UIPaddingInPixels::UpdatePadding() {
  previousUiOffset_ = Pad(Object(), mode, padding * DeviceDisplay::NativeScaleFactor(), previousUiOffset_);
}

// ---- The banner

void BannerUiPaddingInPixels::Init(ads::IAdManager& adManager, ScreenManager& screenManager) {
  adManager_ = &adManager;
  // A second Init would otherwise leave the old subscriptions running beside the new ones.
  subscriptions_.clear();
  subscriptions_.push_back(screenManager.screenChanged.Subscribe([this] { UpdateCurrentBannerPadding(); }));
  subscriptions_.push_back(adManager.onBannerShown.Subscribe([this](ads::BannerPosition) { UpdateBannerPadding(); }));
  subscriptions_.push_back(adManager.onBannerShowFailed.Subscribe([this] { RemovePadding(); }));
  UpdateCurrentBannerPadding();
}

void BannerUiPaddingInPixels::UpdateCurrentBannerPadding() {
  // The ad manager is asked first, even when a banner is forced.
  adManager_->CanShowBanner() || forceBanner ? UpdateBannerPadding() : RemovePadding();
}

void BannerUiPaddingInPixels::UpdateBannerPadding() {
  if (forceBanner) return Apply(OffsetOf(forceBannerType));
  const auto edge =
      adManager_->BannerPosition() == ads::BannerPosition::Top ? PaddingMode::TopPadding : PaddingMode::BottomPadding;
  // A banner at the other edge sets 0 rather than nothing, which clears the room kept for an
  // earlier one.
  Apply(uiPaddingInPixels->mode == edge ? GetOffset() : 0);
}

void BannerUiPaddingInPixels::Apply(float points) {
  uiPaddingInPixels->SetPadding(points);
  uiPaddingInPixels->UpdatePadding();
}

// Other providers keep clear of the game by themselves.
float BannerUiPaddingInPixels::GetOffset() const {
  const bool liesOverTheGame = adManager_->GetAdProviderType() == ads::IAdManager::mediationProvider;
  return liesOverTheGame ? OffsetOf(adManager_->GetBannerType()) : 0;
}

float BannerUiPaddingInPixels::OffsetOf(ads::BannerType type) const {
  if (type == ads::BannerType::BigBanner) return bigBannerPadding;
  if (type != ads::BannerType::Banner) return 0;
  // The shorter side gives the same padding in portrait and landscape.
  const float shorterSide = std::min(DeviceDisplay::Width(), DeviceDisplay::Height());
  return smallBannerPadding * (shorterSide / DeviceDisplay::NativeScaleFactor() / SmallBannerSize().x);
}

}  // namespace ui
