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
  Painter& Canvas() { return painter_; }

  // Makes pictures and signs anew if the density of the display has changed much, or for the first time.
  void Fit(float pixelsPerUnit);

 private:
  std::unique_ptr<IDisplay> display_;
  Atlas atlas_;
  Pictures pictures_;
  Fonts fonts_;
  Painter painter_;
  bool isMade_ = false;
};

}  // namespace engine
