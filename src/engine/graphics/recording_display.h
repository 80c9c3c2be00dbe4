// A display for everybody who doesn't look: it keeps the last frame and makes no pixels.
#pragma once

#include "engine/graphics/display.h"

namespace engine {

// Stands in for a real display: Show copies the frame and counts it, and the textures it hands out
// ignore what is written into them, so drawing code runs as usual and its frames can be examined
// without a window or renderer.
class RecordingDisplay : public IDisplay {
 public:
  explicit RecordingDisplay(Vector2 pixels = {1080, 2340}) : pixels_(pixels) {}

  // A reference into the display: the next Show overwrites what it refers to.
  const Frame& LastFrame() const { return frame_; }
  int FrameCount() const { return frameCount_; }
  void Resize(Vector2 pixels) { pixels_ = pixels; }

  Vector2 PixelSize() const override { return pixels_; }
  Vector2 PointSize() const override { return pixels_; }
  bool IsSeen() const override { return false; }
  TexturePtr MakeTexture(int width, int height) override { return std::make_shared<Blank>(width, height); }
  bool Show(const Frame& frame) override {
    frame_ = frame;
    ++frameCount_;
    return true;
  }
  Image Capture(const Frame&) override { return {int(pixels_.x), int(pixels_.y)}; }
  TexturePtr Keep(const Frame&) override { return MakeTexture(int(pixels_.x), int(pixels_.y)); }

 private:
  // Has the size it was asked for but no pixels.
  struct Blank : Texture {
    using Texture::Texture;
    void Replace(int, int, const Image&) override {}
  };

  Vector2 pixels_;
  Frame frame_;
  int frameCount_ = 0;
};

}  // namespace engine
