#include "sdk/ad_banner.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/ui/fading.h"

namespace sdk {

namespace {

// In points of 1/160 inch. A large banner measures 728 x 90, and a little more is kept free for it.
constexpr float narrowestTablet = 600;
constexpr engine::Vector2 smallBanner{320, 50}, largeBanner{728, 100};

const engine::DeviceFacts& Facts() { return base::Context::Current().Get<engine::Device>().Facts(); }

float ShorterSide(engine::Vector2 size) { return std::min(size.x, size.y); }

}  // namespace

bool AdBanner::IsOnTablet() { return ShorterSide(Facts().pixelSize) / Facts().dpi * 160 >= narrowestTablet; }

void AdBanner::SetPlace(BannerPlace place) {
  const float edge = place == BannerPlace::TopCenter ? 1 : 0;
  auto rect = strip->RectInParent();
  rect.anchorMin.y = rect.anchorMax.y = rect.pivot.y = edge;
  strip->SetRectInParent(rect);
}

void AdBanner::Close() { FadeAway(*this); }

// What is on the strip keeps its height and grows with it.
void AdBanner::Resized() {
  const float side = ShorterSide(Object().Size());
  const float unitsInPoint =
      IsOnTablet() ? side / ShorterSide(Facts().pixelSize) * Facts().dpi / 160 : side / smallBanner.x;
  const auto size = (IsOnTablet() ? largeBanner : smallBanner) * unitsInPoint;
  const float scale = size.y / strip->SizeDelta().y;
  strip->SetScale(scale);
  strip->SetSizeDelta({size.x / scale, strip->SizeDelta().y});
}

}  // namespace sdk
