// Components that adapt the interface to the device's screen.
#pragma once
#include <boost/describe.hpp>

#include "ui/adaptation/padding.h"

namespace ui {

// A component that adapts itself to the screen, now and whenever that changes.
class ScreenAdapter : public engine::Component {
 protected:
  virtual void Adapt() = 0;
  void Start() override;
  void Destroyed() override { screenChanged_ = {}; }

 private:
  base::Subscription screenChanged_;
};
BOOST_DESCRIBE_STRUCT(ScreenAdapter, (engine::Component), ())

// Makes its rectangle, which fills the parent, measure at least so much, whatever the parent measures.
class CanvasScaler : public engine::Component {
 public:
  engine::Vector2 referenceResolution{1080, 1920};
  void SetReferenceResolution(engine::Vector2 resolution);
};
BOOST_DESCRIBE_STRUCT(CanvasScaler, (engine::Component), (referenceResolution))

// Tells the scaler on its object what phones and tablets need.
class FlipCanvasScaler : public ScreenAdapter {
 public:
  engine::Vector2 phoneReferenceResolution{1080, 1920};
  engine::Vector2 tabletPortraitReferenceResolution{1440, 1920};
  engine::Vector2 tabletLandscapeReferenceResolution{1920, 1440};

 protected:
  void Adapt() override;
};
BOOST_DESCRIBE_STRUCT(FlipCanvasScaler, (ScreenAdapter),
                      (phoneReferenceResolution, tabletPortraitReferenceResolution, tabletLandscapeReferenceResolution))

// Lifts its object from the bottom, where a phone's owner has the thumb, to the middle of a screen much wider than it.
class CentersOnWideScreens : public engine::Component {
 protected:
  void Enabled() override { Resized(); }
  void Resized() override;
};
BOOST_DESCRIBE_STRUCT(CentersOnWideScreens, (engine::Component), ())

// Moves or resizes its object by so much while a notch, or a bar at the bottom, covers the screen.
class IPhoneXCheck : public ScreenAdapter {
 public:
  enum class Mode {
    Position,
    PreferredHeight,
    TopPadding,
    BottomPadding,
    LayoutGroupTopPadding,
    LayoutGroupBottomPadding,
    Height,
    MinHeight,
    Width
  };
  enum class SafeArea { Top = 1, Bottom };

  Mode mode = Mode::Position;
  SafeArea safeArea = SafeArea::Top;
  float padding = 0;

  // As if every screen were covered.
  static void ForceApply();
  void UpdateAdjustment(bool isNeeded);

 protected:
  void Adapt() override { UpdateAdjustment(NeedToApplyAdjustment()); }
  virtual void DoAdjustment(float offset);

 private:
  bool NeedToApplyAdjustment() const;

  bool adjustmentEnabled_ = false;

  BOOST_DESCRIBE_NESTED_ENUM(Mode, Position, PreferredHeight, TopPadding, BottomPadding, LayoutGroupTopPadding,
                             LayoutGroupBottomPadding, Height, MinHeight, Width)
  BOOST_DESCRIBE_NESTED_ENUM(SafeArea, Top, Bottom)
};
BOOST_DESCRIBE_STRUCT(IPhoneXCheck, (ScreenAdapter), (mode, safeArea, padding))

namespace techart {

// Keeps room for the banner that the ad manager has, whether it is shown or not.
class UIPaddingInPixels : public ScreenAdapter {
 public:
  float smallBannerPadding = 50;  // in points of 1/160 inch
  float bigBannerPadding = 90;
  bool adjustForAdaptiveBanners = false;  // small ones are as high as the screen is wide
  PaddingMode mode = PaddingMode::TopPadding;

  void UpdatePadding();

 protected:
  void Adapt() override { UpdatePadding(); }

 private:
  float GetPadding() const;

  engine::Vector2 previousUiOffset_;
};
BOOST_DESCRIBE_STRUCT(UIPaddingInPixels, (ScreenAdapter),
                      (smallBannerPadding, bigBannerPadding, adjustForAdaptiveBanners, mode))

}  // namespace techart
}  // namespace ui
