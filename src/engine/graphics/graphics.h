// Everything that drawing needs, made in the right order.
#pragma once

#include <filesystem>
#include <memory>

#include "engine/graphics/atlas.h"
#include "engine/graphics/display.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/text.h"

namespace engine {

class Graphics {
 public:
  Graphics(std::unique_ptr<IDisplay> display, const std::filesystem::path& art);

  IDisplay& Display() { return *display_; }
  Pictures& Art() { return pictures_; }
  Fonts& Texts() { return fonts_; }
  // For the next frame.
  Painter& Canvas();
  // Shows what was painted; false if one sees that already. Pictures that it needs for the first time are made now,
  // some others behind its back.
  bool Show();
  // What was painted last, as a picture.
  Image Capture();
  // The same to be drawn again; without a texture if the hardware has none of that size.
  Sprite Keep();

  void Fit(float pixelsPerUnit);
  // The display's driver has lost them. They are made again as they are needed.
  void RenewTextures();

 private:
  std::unique_ptr<IDisplay> display_;
  Atlas atlas_;
  Pictures pictures_;
  Fonts fonts_;
  Painter painter_;
  float pixelsPerUnit_ = 1;
};

}  // namespace engine
