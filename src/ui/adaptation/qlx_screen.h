#pragma once

namespace ui {

struct QLXScreen {
  // Dots per inch: as the remote settings say for this device model, else as known, else as the device says itself.
  static float Dpi();
};

// The screen in pixels and in points of 1/160 inch.
struct DeviceDisplay {
  static float Width();
  static float Height();
  static float ScaleFactor() { return QLXScreen::Dpi() / 160; }
  static float NativeScaleFactor() { return ScaleFactor(); }
  static int StatusBarHeightInPixels() { return 0; }
};

}  // namespace ui
