#pragma once
#include "base/event.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"

namespace ui {

// Watches the device's screen: its size, how it is held, its density, and what notches cover.
class ScreenManager : public engine::Component {
 public:
  bool ignoreEngineScreenOrientation = true;  // width and height tell
  float minWidescreenDiagonalInInches = 1000;
  float minScreenWidthForBigBannerInInches = 1000;
  bool allowForceAutorotationForWideScreenDevices = true;
  engine::Ref<engine::Canvas> canvas;  // by default the one above

  static engine::Ref<ScreenManager>& Instance();

  // Also once at the start.
  base::Event<> screenChanged;

  // What is covered, in pixels.
  float GetTopSafeAreaOffset();
  float GetBottomSafeAreaOffset();
  bool HasTopSafeArea() { return GetTopSafeAreaOffset() > 0; }
  bool HasBottomSafeArea() { return GetBottomSafeAreaOffset() > 0; }
  bool HasNoSafeAreaForSure() const { return false; }
  bool HasNoTopSafeAreaForSure() const { return false; }

  bool IsLandscapeOrientation() const;
  bool IsPortraitOrientation() const;
  bool IsWideScreen() const;
  bool IsWideForBigBanner() const;

  // Looked at three times a second; this is for who can't wait.
  void UpdateOrientationAndResolution();

 protected:
  void Created() override;
  void Start() override;
  void Paused(bool isPaused) override;
  void Focused(bool hasFocus) override;

 private:
  base::Routine Watch();
  base::Routine AllowRotation();
  void EnableAutoRotation();
  void CacheSafeAreaValues();
  engine::Vector2 CanvasSize() const;

  float previousScreenDpi_ = 0;
  engine::Vector2 previousCanvasSize_;
  engine::ScreenOrientation previousOrientation_ = engine::ScreenOrientation::Portrait;
  float safeAreaMinY_ = 0;
  float safeAreaMaxY_ = 0;
};
BOOST_DESCRIBE_STRUCT(ScreenManager, (engine::Component),
                      (ignoreEngineScreenOrientation, minWidescreenDiagonalInInches, minScreenWidthForBigBannerInInches,
                       allowForceAutorotationForWideScreenDevices, canvas))

}  // namespace ui
