#include "engine/graphics/atlas.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine {
namespace {

constexpr int smallestPage = 1024, largestPage = 4096;

bool FillsItsCorners(const Image& image) {
  auto isOpaque = [&](int x, int y) { return image.At(x, y) >> 24 == 255; };
  int right = image.width - 1, bottom = image.height - 1;
  return isOpaque(0, 0) && isOpaque(right, 0) && isOpaque(0, bottom) && isOpaque(right, bottom);
}

// One more pixel on each side: transparent, so that the edges of a turned picture are smooth; or, where a picture fills
// its rectangle, the edge itself, so that it can cover a screen.
Image WithBorder(const Image& image) {
  Image result(image.width + 2, image.height + 2);
  bool isFull = FillsItsCorners(image);
  for (int y = 0; y < result.height; ++y)
    for (int x = 0; x < result.width; ++x) {
      int innerX = std::clamp(x - 1, 0, image.width - 1), innerY = std::clamp(y - 1, 0, image.height - 1);
      if (isFull || (innerX == x - 1 && innerY == y - 1)) result.At(x, y) = image.At(innerX, innerY);
    }
  return result;
}

Atlas::Place Written(std::shared_ptr<Texture> texture, int x, int y, const Image& bordered) {
  texture->Write(x, y, bordered);
  Vector2 size = texture->Size();
  Rect area{float(x + 1) / size.x, float(y + 1) / size.y, float(bordered.width - 2) / size.x,
            float(bordered.height - 2) / size.y};
  return {std::move(texture), area};
}

}  // namespace

void Atlas::Clear(float pixelsPerUnit, std::size_t expectedPixels) {
  pixelsPerUnit_ = pixelsPerUnit;
  ++edition_;
  pages_.clear();
  // As much again for signs and for what the packing wastes.
  auto side = std::bit_ceil(unsigned(std::sqrt(2.0 * double(expectedPixels))));
  pageSize_ = std::clamp(int(side), smallestPage, largestPage);
}

Atlas::Shelf* Atlas::FindShelf(Page& page, int width, int height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : page.shelves)
    if (shelf.height >= height && shelf.height <= height + height / 4 + 4 && shelf.x + width <= page.size &&
        (!best || shelf.height < best->height))
      best = &shelf;
  if (best) return best;
  int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
  if (top + height > page.size || width > page.size) return nullptr;
  return &page.shelves.emplace_back(Shelf{top, height, 0});
}

Atlas::Place Atlas::Add(const Image& image) {
  // A background would waste most of its shelf.
  if (image.height > pageSize_ / 4 || image.width > pageSize_ - 2) return AddApart(image);
  Image bordered = WithBorder(image);
  Page* page = nullptr;
  Shelf* shelf = nullptr;
  for (Page& candidate : pages_)
    if ((shelf = FindShelf(candidate, bordered.width, bordered.height))) {
      page = &candidate;
      break;
    }
  if (!shelf) {
    page = &pages_.emplace_back(Page{display_.MakeTexture(pageSize_, pageSize_), pageSize_, {}});
    shelf = FindShelf(*page, bordered.width, bordered.height);
  }
  int x = shelf->x;
  shelf->x += bordered.width;
  return Written(page->texture, x, shelf->y, bordered);
}

Atlas::Place Atlas::AddApart(const Image& image) {
  Image bordered = WithBorder(image);
  return Written(display_.MakeTexture(bordered.width, bordered.height), 0, 0, bordered);
}

}  // namespace engine
