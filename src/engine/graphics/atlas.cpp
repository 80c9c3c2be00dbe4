#include "engine/graphics/atlas.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine {
namespace {

constexpr int smallestPage = 1024, largestPage = 4096;
constexpr double pixelsForLetters = 5e6;  // at one pixel per unit

bool FillsItsCorners(const Image& image) {
  auto isOpaque = [&](int x, int y) { return image.At(x, y) >> 24 == 255; };
  int right = image.width - 1, bottom = image.height - 1;
  return isOpaque(0, 0) && isOpaque(right, 0) && isOpaque(0, bottom) && isOpaque(right, bottom);
}

// One more pixel on each side: transparent, so that the edges of a turned picture are smooth; or, where a picture fills
// its rectangle, the edge itself, so that it can cover a screen.
Image WithBorder(const Image& image) {
  Image result(image.width + 2, image.height + 2);
  for (int y = 0; y < image.height; ++y)
    std::copy_n(&image.pixels[std::size_t(y) * image.width], image.width, &result.At(1, y + 1));
  if (!FillsItsCorners(image)) return result;

  for (int y = 1; y <= image.height; ++y) {
    result.At(0, y) = result.At(1, y);
    result.At(image.width + 1, y) = result.At(image.width, y);
  }
  std::copy_n(&result.At(0, 1), result.width, &result.At(0, 0));
  std::copy_n(&result.At(0, image.height), result.width, &result.At(0, image.height + 1));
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
  // Room for what is expected, what the packing wastes and the letters that come later.
  double pixels = 1.15 * double(expectedPixels) + pixelsForLetters * pixelsPerUnit * pixelsPerUnit;
  pageWidth_ = std::clamp(int(std::bit_ceil(unsigned(std::sqrt(pixels)))), smallestPage, largestPage);
  pageHeight_ = std::clamp(int(pixels / pageWidth_), smallestPage, largestPage);
}

Atlas::Shelf* Atlas::FindShelf(Page& page, int width, int height) const {
  Shelf* best = nullptr;
  for (Shelf& shelf : page.shelves)
    if (shelf.height >= height && shelf.height <= height + height / 4 + 4 && shelf.x + width <= pageWidth_ &&
        (!best || shelf.height < best->height))
      best = &shelf;
  if (best) return best;
  int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
  if (top + height > pageHeight_) return nullptr;
  return &page.shelves.emplace_back(Shelf{top, height, 0});
}

Atlas::Place Atlas::Add(const Image& image) {
  // A background would waste most of its shelf.
  if (image.height > pageHeight_ / 4 || image.width > pageWidth_ / 2) return AddApart(image);
  Image bordered = WithBorder(image);
  Page* page = nullptr;
  Shelf* shelf = nullptr;
  for (Page& candidate : pages_)
    if ((shelf = FindShelf(candidate, bordered.width, bordered.height))) {
      page = &candidate;
      break;
    }
  if (!shelf) {
    page = &pages_.emplace_back(Page{display_.MakeTexture(pageWidth_, pageHeight_), {}});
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
