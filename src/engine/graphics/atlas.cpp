#include "engine/graphics/atlas.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine {
namespace {

constexpr int smallestPage = 1024, largestPage = 4096;
constexpr double pixelsForLetters = 4e6;  // at one pixel per unit

bool FillsItsCorners(const Image& image) {
  // The rasteriser may leave a trace of what lies behind.
  auto isOpaque = [&](int x, int y) { return image.At(x, y) >> 24 >= 250; };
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

Atlas::Place Written(TexturePtr texture, int x, int y, const Image& bordered) {
  texture->Write(x, y, bordered);
  Vector2 size = texture->Size();
  Rect area{float(x + 1) / size.x, float(y + 1) / size.y, float(bordered.width - 2) / size.x,
            float(bordered.height - 2) / size.y};
  return {std::move(texture), area};
}

}  // namespace

std::vector<Atlas::Place> Atlas::Refill(float pixelsPerUnit, std::span<const Image> images) {
  pixelsPerUnit_ = pixelsPerUnit;
  ++edition_;
  pages_.clear();
  ChoosePageSize(images);
  std::vector<Place> places;
  for (const Image& image : images) places.push_back(Add(image));
  return places;
}

void Atlas::ChoosePageSize(std::span<const Image> images) {
  double pixels = pixelsForLetters * pixelsPerUnit_;
  for (const Image& image : images) pixels += double(image.pixels.size());
  pageWidth_ = std::clamp(int(std::bit_ceil(unsigned(std::sqrt(pixels)))), smallestPage, largestPage);
  pageHeight_ = largestPage;

  // A trial shows how high the pictures pile up; letters come later.
  Page trial;
  for (const Image& image : images)
    if (!IsBackground(image))
      if (Shelf* shelf = FindShelf(trial, image.width + 2, image.height + 2)) shelf->x += image.width + 2;
  int rows = trial.shelves.empty() ? 0 : trial.shelves.back().y + trial.shelves.back().height;
  pageHeight_ = std::clamp(rows + int(pixelsForLetters * pixelsPerUnit_ / pageWidth_), smallestPage, largestPage);
}

// It would waste most of its shelf.
bool Atlas::IsBackground(const Image& image) const {
  return (image.height > pageWidth_ / 8 && image.width > pageWidth_ / 8) ||
         std::max(image.width, image.height) > smallestPage - 2;
}

Atlas::Shelf* Atlas::FindShelf(Page& page, int width, int height) const {
  auto lowest = [&](int highestAllowed) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
      if (shelf.height >= height && shelf.height <= highestAllowed && shelf.x + width <= pageWidth_ &&
          (!best || shelf.height < best->height))
        best = &shelf;
    return best;
  };
  if (Shelf* close = lowest(height + height / 4 + 4)) return close;
  int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
  if (top + height <= pageHeight_) return &page.shelves.emplace_back(Shelf{top, height, 0});
  return lowest(pageHeight_);
}

Atlas::Place Atlas::Add(const Image& image) {
  if (IsBackground(image)) return AddApart(image);
  Image bordered = WithBorder(image);
  for (Page& page : pages_)
    if (Shelf* shelf = FindShelf(page, bordered.width, bordered.height)) return Put(page, *shelf, bordered);
  Page& page = pages_.emplace_back(Page{display_.MakeTexture(pageWidth_, pageHeight_), {}});
  return Put(page, *FindShelf(page, bordered.width, bordered.height), bordered);
}

Atlas::Place Atlas::Put(Page& page, Shelf& shelf, const Image& bordered) {
  int x = shelf.x;
  shelf.x += bordered.width;
  return Written(page.texture, x, shelf.y, bordered);
}

Atlas::Place Atlas::AddApart(const Image& image) {
  Image bordered = WithBorder(image);
  return Written(display_.MakeTexture(bordered.width, bordered.height), 0, 0, bordered);
}

}  // namespace engine
