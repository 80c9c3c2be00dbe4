// Packs many pictures into few textures, so that a frame needs few calls.
#pragma once

#include <memory>
#include <span>
#include <tuple>
#include <vector>

#include "engine/graphics/display.h"

namespace engine {

class Atlas {
 public:
  // A texture and the area in it, from 0 to 1; y from the top.
  using Place = std::tuple<TexturePtr, Rect>;

  Atlas(IDisplay& display, float pixelsPerUnit) : display_(display), pixelsPerUnit_(pixelsPerUnit) {}

  // The density of everything in here: pixels of the display for each unit of the canvas.
  float PixelsPerUnit() const { return pixelsPerUnit_; }
  // Grows whenever all places become void.
  int Edition() const { return edition_; }
  IDisplay& Display() const { return display_; }

  // Forgets all pictures and takes in these, of another density.
  std::vector<Place> Refill(float pixelsPerUnit, std::span<const Image> images);
  Place Add(const Image& image);
  // In a texture of its own, which goes when nobody holds it any more.
  Place AddApart(const Image& image);

 private:
  struct Shelf {
    int y, height, x;
  };
  struct Page {
    TexturePtr texture;
    std::vector<Shelf> shelves;
  };

  bool IsBackground(const Image& image) const;
  void ChoosePageSize(std::span<const Image> images);
  Shelf* FindShelf(Page& page, int width, int height) const;
  static Place Put(Page& page, Shelf& shelf, const Image& bordered);

  IDisplay& display_;
  float pixelsPerUnit_;
  int edition_ = 0;
  int pageWidth_ = 1024, pageHeight_ = 1024;
  std::vector<Page> pages_;
};

}  // namespace engine
