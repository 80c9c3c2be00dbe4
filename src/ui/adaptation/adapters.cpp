/*
 * Fits the interface to the device: a reference resolution scales the canvas, a notch or a bar at
 * the bottom shifts or resizes single elements, and a banner gets its strip. Screen adapters work
 * once when they start and again at each screenChanged of the ScreenManager, whose Instance must
 * be set by then. Notch and banner adapters remember what they applied, so that repeated calls
 * don't add up.
 */
#include "ui/adaptation/adapters.h"

#include <algorithm>
#include <cmath>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/ui/layout.h"
#include "ui/adaptation/qlx_screen.h"
#include "ui/tech_art_proxy.h"

namespace ui {

void ScreenAdapter::Start() {
  screenChanged_ = ScreenManager::Instance()->screenChanged.Subscribe([this] { Adapt(); });
  Adapt();
}

void CanvasScaler::SetReferenceResolution(engine::Vector2 resolution) {
  referenceResolution = resolution;
  const auto room = Object().Parent()->Size();
  // The smaller ratio lets the whole reference resolution fit, and the other side gets the
  // surplus. A parent of 2160 x 3000 and a reference of 1080 x 1920 give min(2, 1.5625), so the
  // rectangle measures 1382.4 x 1920 and covers the parent once it is scaled.
  const float scale = std::min(room.x / resolution.x, room.y / resolution.y);
  Object().SetScale(scale);
  Object().SetSize(room / scale);
}

void FlipCanvasScaler::Adapt() {
  const auto& screen = *ScreenManager::Instance();
  const auto& forTablets =
      screen.IsPortraitOrientation() ? tabletPortraitReferenceResolution : tabletLandscapeReferenceResolution;
  Object().Get<CanvasScaler>().SetReferenceResolution(screen.IsWideScreen() ? forTablets : phoneReferenceResolution);
}

void CentersOnWideScreens::Resized() {
  constexpr float muchWider = 1.25f;
  // An object 1080 wide stays where it is until its parent is 1350 wide.
  if (Object().Parent()->Size().x < muchWider * Object().Size().x) return;
  auto place = Object().RectInParent();
  // With anchors and pivot at half the height, a position of 0 is the parent's middle.
  place.anchorMin.y = place.anchorMax.y = place.pivot.y = 0.5f;
  place.position.y = 0;
  Object().SetRectInParent(place);
}

void IPhoneXCheck::ForceApply() {
  for (auto* each : engine::Engine::Current().Scene().FindAll<IPhoneXCheck>()) each->UpdateAdjustment(true);
}

void IPhoneXCheck::UpdateAdjustment(bool isNeeded) {
  // Without this, each screen change would add the padding again. The way back adds the negated
  // padding, so mode and padding must stay the same while the adjustment is on.
  if (isNeeded == adjustmentEnabled_) return;
  DoAdjustment(isNeeded ? padding : -padding);
  adjustmentEnabled_ = isNeeded;
}

bool IPhoneXCheck::NeedToApplyAdjustment() const {
  auto& screen = *ScreenManager::Instance();
  if (safeArea == SafeArea::Top) return screen.HasTopSafeArea();
  if (safeArea == SafeArea::Bottom) return screen.HasBottomSafeArea();
  base::Context::Current().Log().Error("[IPhoneXCheck] Please update safe area value to either Top or Bottom");
  return false;
}

void IPhoneXCheck::DoAdjustment(float offset) {
  auto& object = Object();
  if (!object.HasRect()) return;
  auto* element = object.Find<engine::LayoutElement>();
  auto* layout = object.Find<engine::LayoutGroup>();
  switch (mode) {
    case Mode::Position:
      return object.SetAnchoredPosition(object.AnchoredPosition() + engine::Vector2{0, offset});
    case Mode::PreferredHeight:
      if (element) element->preferredHeight += offset;
      return;
    // A positive offset raises the top edge here and makes the rectangle higher; with
    // BottomPadding it raises the bottom edge and makes it lower.
    case Mode::TopPadding:
      return MoveUpperRightCorner(object, {0, offset});
    case Mode::BottomPadding:
      return MoveLowerLeftCorner(object, {0, offset});
    case Mode::LayoutGroupTopPadding:
      // Truncation is the same both ways: 12.7 adds 12 and -12.7 takes 12 off, where rounding down
      // would take 13.
      if (layout) layout->padding.top += std::trunc(offset);
      return;
    case Mode::LayoutGroupBottomPadding:
      if (layout) layout->padding.bottom += std::trunc(offset);
      return;
    case Mode::Height:
      return object.SetSizeDelta(object.SizeDelta() + engine::Vector2{0, offset});
    case Mode::MinHeight:
      if (element) element->minHeight += offset;
      return;
    case Mode::Width:
      return object.SetSizeDelta(object.SizeDelta() + engine::Vector2{offset, 0});
  }
}

namespace techart {

void UIPaddingInPixels::UpdatePadding() {
  previousUiOffset_ = Pad(Object(), mode, GetPadding() * DeviceDisplay::ScaleFactor(), previousUiOffset_);
}

float UIPaddingInPixels::GetPadding() const {
  if (TechArtProxy::Instance()->AdManager().GetBannerType() == ads::BannerType::BigBanner) return bigBannerPadding;
  if (!adjustForAdaptiveBanners) return smallBannerPadding;
  // A screen of 1080 pixels at 480 dpi has a scale factor of 3 and is 360 points wide, so 50
  // becomes 50 * 360 / 320 = 56.25 points.
  return smallBannerPadding * (DeviceDisplay::Width() / DeviceDisplay::ScaleFactor() / 320);
}

}  // namespace techart
}  // namespace ui
