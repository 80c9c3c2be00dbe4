/*
 * Watches canvas size, orientation and dpi, and raises screenChanged when one of them differs from
 * the value remembered. Created registers the instance, Start announces the first state and begins
 * to poll, and a return from pause or a regained focus checks at once. The questions about
 * orientation, width and safe area are answered from the device facts at the time of the call.
 */
#include "ui/adaptation/screen_manager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/context.h"
#include "ui/adaptation/qlx_screen.h"

namespace ui {
namespace {

using engine::ScreenOrientation;

constexpr double lookAgainSeconds = 0.3;

engine::DeviceFacts& ChangeableFacts() { return base::Context::Current().Get<engine::Device>().Facts(); }

bool IsAbout(float a, float b) {
  // The tolerance is a millionth of the larger value: at 460 a difference of 0.0003 is ignored.
  // The tiny second term is for two zeros, as 0 < 0 would call them different.
  const float largest = std::max(std::abs(a), std::abs(b));
  return std::abs(a - b) < std::max(1e-6f * largest, 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace

// Returns the reference in the context itself, so that Created can assign to it.
engine::Ref<ScreenManager>& ScreenManager::Instance() {
  return base::Context::Current().Get<engine::Ref<ScreenManager>>();
}

void ScreenManager::Created() {
  Instance() = *this;
  if (!canvas) canvas = Object().FindAbove<engine::Canvas>();
  previousScreenDpi_ = QLXScreen::Dpi();
}

void ScreenManager::Start() {
  // Remembered before the announcement, so that the first look doesn't report the same size again.
  previousCanvasSize_ = CanvasSize();
  screenChanged();
  StartRoutine(Watch());
  StartRoutine(AllowRotation());
}

void ScreenManager::Paused(bool isPaused) {
  if (!isPaused) UpdateOrientationAndResolution();
}

void ScreenManager::Focused(bool hasFocus) {
  if (hasFocus) UpdateOrientationAndResolution();
}

base::Routine ScreenManager::Watch() {
  while (true) {
    co_await base::Routine::Seconds(lookAgainSeconds);
    UpdateOrientationAndResolution();
  }
}

base::Routine ScreenManager::AllowRotation() {
  co_await base::Routine::Frame();
  if (allowForceAutorotationForWideScreenDevices && IsWideScreen()) EnableAutoRotation();
}

// Each check stores its new value, and one signal follows for all of them, so a rotation that also
// changes the size makes subscribers adapt once.
void ScreenManager::UpdateOrientationAndResolution() {
  bool hasChanged = false;
  const auto size = CanvasSize(), change = size - previousCanvasSize_;
  // Compares the squared length, so a change counts from 0.00001 canvas units.
  if (change.x * change.x + change.y * change.y >= 1e-10f) {
    previousCanvasSize_ = size;
    hasChanged = true;
  }
  const auto orientation = ChangeableFacts().orientation;
  // Unknown is passed over and the last known orientation stays.
  if (orientation != ScreenOrientation::Unknown && orientation != previousOrientation_) {
    previousOrientation_ = orientation;
    hasChanged = true;
  }
  // This can change without a new screen, when remote overrides arrive.
  const float dpi = QLXScreen::Dpi();
  if (!IsAbout(dpi, previousScreenDpi_)) {
    previousScreenDpi_ = dpi;
    hasChanged = true;
  }
  if (hasChanged) screenChanged();
}

void ScreenManager::EnableAutoRotation() {
  auto& facts = ChangeableFacts();
  facts.orientation = ScreenOrientation::AutoRotation;
  facts.autorotatesToLandscapeLeft = facts.autorotatesToLandscapeRight = facts.autorotatesToPortrait = true;
  facts.autorotatesToPortraitUpsideDown = !HasTopSafeArea();  // no notch goes down
}

// All zeros: the device doesn't know yet.
void ScreenManager::CacheSafeAreaValues() {
  const auto area = ChangeableFacts().safeArea;
  const auto isZero = [](float edge) { return IsAbout(edge, 0); };
  // Keeps the values from the last usable area.
  if (isZero(area.x) && isZero(area.Max().x) && isZero(area.y) && isZero(area.Max().y)) return;
  safeAreaMinY_ = area.y;
  safeAreaMaxY_ = area.Max().y;
}

float ScreenManager::GetTopSafeAreaOffset() {
  CacheSafeAreaValues();
  // The area is measured from the bottom: on a screen 2400 high with a maximum of 2280, the top
  // offset is 120.
  return DeviceDisplay::Height() - safeAreaMaxY_;
}

float ScreenManager::GetBottomSafeAreaOffset() {
  CacheSafeAreaValues();
  return safeAreaMinY_;
}

bool ScreenManager::IsLandscapeOrientation() const {
  // A square screen counts as landscape; the portrait test is strict, so exactly one of the two
  // holds here.
  if (ignoreEngineScreenOrientation) return DeviceDisplay::Width() >= DeviceDisplay::Height();
  const auto orientation = ChangeableFacts().orientation;
  return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}

bool ScreenManager::IsPortraitOrientation() const {
  if (ignoreEngineScreenOrientation) return DeviceDisplay::Width() < DeviceDisplay::Height();
  const auto orientation = ChangeableFacts().orientation;
  // Unknown counts as portrait. AutoRotation is in neither list, so both questions are then
  // answered with no.
  return orientation == ScreenOrientation::Unknown || orientation == ScreenOrientation::Portrait ||
         orientation == ScreenOrientation::PortraitUpsideDown;
}

bool ScreenManager::IsWideScreen() const {
  // The diagonal in inches: 1536 x 2048 pixels make 2560, and at 264 dpi that is about 9.7.
  return std::hypot(DeviceDisplay::Width(), DeviceDisplay::Height()) / QLXScreen::Dpi() >=
         minWidescreenDiagonalInInches;
}

bool ScreenManager::IsWideForBigBanner() const {
  return minScreenWidthForBigBannerInInches <= DeviceDisplay::Width() / QLXScreen::Dpi();
}

// Without a canvas the size is the same each time, and just orientation and dpi can raise the
// signal.
engine::Vector2 ScreenManager::CanvasSize() const { return canvas ? canvas->Object().Size() : engine::Vector2{}; }

}  // namespace ui
