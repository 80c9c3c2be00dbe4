// Rectangles that keep room for a banner or a notch.
#pragma once
#include <boost/describe/enum.hpp>
#include <vector>

#include "ads/i_ad_manager.h"
#include "ui/adaptation/screen_manager.h"

namespace ui {

enum class PaddingMode { TopPadding = 1, LeftPadding, BottomPadding, RightPadding, Height };
BOOST_DESCRIBE_ENUM(PaddingMode, TopPadding, LeftPadding, BottomPadding, RightPadding, Height)

// Keeps so many pixels free in place of what `previous` keeps free, in canvas units; returns what to pass next time.
engine::Vector2 Pad(engine::SceneObject& object, PaddingMode mode, float pixels, engine::Vector2 previous);
// Of its rectangle, in canvas units.
void MoveUpperRightCorner(engine::SceneObject& object, engine::Vector2 way);
void MoveLowerLeftCorner(engine::SceneObject& object, engine::Vector2 way);

// Keeps so many points free at one edge of its rectangle.
class UIPaddingInPixels : public engine::Component {
 public:
  float padding = 0;
  PaddingMode mode = PaddingMode::TopPadding;

  void SetPadding(float points) { padding = points; }
  // Replaces what was applied before.
  void UpdatePadding();

 private:
  engine::Vector2 previousUiOffset_;
};
BOOST_DESCRIBE_STRUCT(UIPaddingInPixels, (engine::Component), (padding, mode))

// Decides how much of it the banner needs.
class BannerUiPaddingInPixels : public engine::Component {
 public:
  engine::Ref<UIPaddingInPixels> uiPaddingInPixels;
  float smallBannerPadding = 50;
  float bigBannerPadding = 100;
  // Leaves room as if there were such a banner.
  bool forceBanner = false;
  ads::BannerType forceBannerType = ads::BannerType::Banner;

  void Init(ads::IAdManager& adManager, ScreenManager& screenManager);
  engine::Vector2 SmallBannerSize() const { return {320, smallBannerPadding}; }
  engine::Vector2 BigBannerSize() const { return {728, bigBannerPadding}; }
  void ForceUpdateOffset() { UpdateCurrentBannerPadding(); }
  // Until the next banner.
  void RemovePadding() { Apply(0); }

 protected:
  void Destroyed() override { subscriptions_.clear(); }

 private:
  void UpdateCurrentBannerPadding();
  void UpdateBannerPadding();
  void Apply(float points);
  float GetOffset() const;
  float OffsetOf(ads::BannerType type) const;

  ads::IAdManager* adManager_ = nullptr;
  std::vector<base::Subscription> subscriptions_;
};
BOOST_DESCRIBE_STRUCT(BannerUiPaddingInPixels, (engine::Component),
                      (uiPaddingInPixels, smallBannerPadding, bigBannerPadding, forceBanner, forceBannerType))

}  // namespace ui
