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

  // Both forget all pictures and find places for others, of another density and so many pixels large. The first of them
  // share one texture; the rest take what room is left, then smaller textures.
  std::vector<Place> Refill(float pixelsPerUnit, std::span<const Vector2> sizes, std::size_t together);
  // Each has a texture of its own.
  std::vector<Place> RefillApart(float pixelsPerUnit, std::span<const Vector2> sizes);
  Place FindPlace(Vector2 size);
  // Puts strips below each other, with one more pixel on each side: transparent, so that the edges of a turned picture
  // are smooth; or, where a picture fills its rectangle, the edge itself, so that it can cover a screen.
  static Image WithBorder(std::span<const Image> strips);
  // Without its border the picture must have the size that the place was found for.
  static void Fill(const Place& place, const Image& withBorder);

  Place Add(const Image& image);
  // In a texture of its own, which goes when nobody holds it any more.
  Place AddApart(const Image& image);

 private:
  struct Shelf {
    int y, height, x;
  };
  struct Page {
    TexturePtr texture;
    int height;
    std::vector<Shelf> shelves;
  };

  void Forget(float pixelsPerUnit);
  bool IsBackground(Vector2 size) const;
  // Returns the height of the first page.
  int ChoosePageSize(std::span<const Vector2> sizes);
  Page& AddPage(int height);
  // On a shelf not higher than that, unless there is no room for a new one. What comes in the order of its height may
  // go anywhere and leaves few gaps.
  Shelf* FindShelf(Page& page, Vector2 size, int highest) const;
  Place FindPlace(Vector2 size, int highest);
  Place FindPlaceApart(Vector2 size);

  IDisplay& display_;
  float pixelsPerUnit_;
  int edition_ = 0;
  int pageWidth_ = 1024;
  std::vector<Page> pages_;
};

}  // namespace engine
