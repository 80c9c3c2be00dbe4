/*
 * Packs pictures into textures by shelves: a page is cut into rows, and pictures join a row from
 * left to right, with a border of one pixel around each. A refill drops the pages, raises the
 * edition and hands out places without pixels; Fill writes the pictures into them later. Large
 * pictures skip the pages and get textures of their own. Pages and shelves both rely on the page
 * width, so a refill with shared pages chooses it before it makes the first.
 */
#include "engine/graphics/atlas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr int smallestPage = 1024, largestPage = 4096;
constexpr double pixelsForLetters = 2e6;  // at one pixel per unit

// The corners within the border.
bool FillsItsCorners(const Image& image) {
  // The rasteriser may leave a trace of what lies behind.
  auto isOpaque = [&](int x, int y) { return image.At(x, y) >> 24 >= 250; };
  int right = image.width - 2, bottom = image.height - 2;
  return isOpaque(1, 1) && isOpaque(right, 1) && isOpaque(1, bottom) && isOpaque(right, bottom);
}

// The border lies around it.
Atlas::Place PlaceAt(TexturePtr texture, int x, int y, Vector2 size) {
  // Read before the texture is moved away, since the braces are evaluated from left to right.
  const Vector2 whole = texture->Size();
  return {std::move(texture), {float(x + 1) / whole.x, float(y + 1) / whole.y, size.x / whole.x, size.y / whole.y}};
}

}  // namespace

void Atlas::Forget(float pixelsPerUnit) {
  pixelsPerUnit_ = pixelsPerUnit;
  ++edition_;
  // Places handed out earlier hold their textures themselves, so those live on until the last
  // holder lets go.
  pages_.clear();
}

std::vector<Atlas::Place> Atlas::Refill(float pixelsPerUnit, std::span<const Vector2> sizes, std::size_t together) {
  Forget(pixelsPerUnit);
  // The density must be set by now, as the room for letters depends on it. There must be at least
  // as many sizes as go together.
  AddPage(ChoosePageSize(sizes.first(together)));
  std::vector<Place> places;
  for (Vector2 size : sizes) places.push_back(FindPlace(size, largestPage));
  return places;
}

std::vector<Atlas::Place> Atlas::RefillApart(float pixelsPerUnit, std::span<const Vector2> sizes) {
  Forget(pixelsPerUnit);
  std::vector<Place> places;
  for (Vector2 size : sizes) places.push_back(FindPlaceApart(size));
  return places;
}

int Atlas::ChoosePageSize(std::span<const Vector2> sizes) {
  const double forLetters = pixelsForLetters * pixelsPerUnit_;
  double pixels = forLetters;
  for (Vector2 size : sizes) pixels += double(size.x) * size.y;
  constexpr double gaps = 1.15;
  const int largest = std::clamp(display_.LargestTexture(), smallestPage, largestPage);
  // At density 1 and without pictures, 2e6 * 1.15 / 4096 gives 561, so the width becomes 1024; at
  // density 2 it is 1123 and becomes 2048.
  const double narrowest = pixels * gaps / largest;
  pageWidth_ = std::clamp(int(std::bit_ceil(unsigned(narrowest))), smallestPage, largest);

  // A trial shows how high the pictures pile up; letters come later.
  Page trial{nullptr, largestPage, {}};
  for (Vector2 size : sizes)
    if (!IsBackground(size))
      if (Shelf* shelf = FindShelf(trial, size, largestPage)) shelf->x += int(size.x) + 2;
  const int rows = trial.shelves.empty() ? 0 : trial.shelves.back().y + trial.shelves.back().height;
  return std::clamp(rows + int(forLetters / pageWidth_), smallestPage, largest);
}

Atlas::Page& Atlas::AddPage(int height) {
  return pages_.emplace_back(Page{display_.MakeTexture(pageWidth_, height), height, {}});
}

// It would waste most of its shelf.
bool Atlas::IsBackground(Vector2 size) const {
  // On a page 1024 wide, 200 by 200 is a background and 150 by 1000 is not. The second limit makes
  // sure that the rest fit into the smallest page with their border, on which FindPlace relies.
  return std::min(size.x, size.y) > float(pageWidth_ / 6) || std::max(size.x, size.y) > smallestPage - 2;
}

// The pointer holds until the page gets another shelf.
Atlas::Shelf* Atlas::FindShelf(Page& page, Vector2 size, int highest) const {
  const int width = int(size.x) + 2, height = int(size.y) + 2;
  const auto lowest = [&](int highestAllowed) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
      if (shelf.height >= height && shelf.height <= highestAllowed && shelf.x + width <= pageWidth_ &&
          (!best || shelf.height < best->height))
        best = &shelf;
    return best;
  };
  if (Shelf* close = lowest(highest)) return close;
  const int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
  if (top + height <= page.height) return &page.shelves.emplace_back(Shelf{top, height, 0});
  return lowest(largestPage);
}

// A picture 20 high needs 22 with its border and accepts shelves up to 31, so that it wastes
// little of them.
Atlas::Place Atlas::FindPlace(Vector2 size) { return FindPlace(size, int(size.y) * 5 / 4 + 6); }

Atlas::Place Atlas::FindPlace(Vector2 size, int highest) {
  if (IsBackground(size)) return FindPlaceApart(size);
  const auto take = [&](Page& page, Shelf& shelf) {
    return PlaceAt(page.texture, std::exchange(shelf.x, shelf.x + int(size.x) + 2), shelf.y, size);
  };
  for (Page& page : pages_)
    if (Shelf* shelf = FindShelf(page, size, highest)) return take(page, *shelf);
  // IsBackground has sent away whatever is too large for an empty page, so the search below can't
  // return null.
  Page& page = AddPage(smallestPage);
  return take(page, *FindShelf(page, size, highest));
}

Atlas::Place Atlas::FindPlaceApart(Vector2 size) {
  return PlaceAt(display_.MakeTexture(int(size.x) + 2, int(size.y) + 2), 0, 0, size);
}

Image Atlas::WithBorder(std::span<const Image> strips) {
  int height = 0;
  for (const Image& strip : strips) height += strip.height;
  Image result(strips.front().width + 2, height + 2);
  int y = 1;
  // The first strip sets the width, so no other may be wider.
  for (const Image& strip : strips)
    for (int row = 0; row < strip.height; ++row)
      std::copy_n(&strip.pixels[std::size_t(row) * strip.width], strip.width, &result.At(1, y++));
  if (!FillsItsCorners(result)) return result;

  // Columns first: the rows copied after them then take the corners along.
  for (y = 1; y <= height; ++y) {
    result.At(0, y) = result.At(1, y);
    result.At(result.width - 1, y) = result.At(result.width - 2, y);
  }
  std::copy_n(&result.At(0, 1), result.width, &result.At(0, 0));
  std::copy_n(&result.At(0, height), result.width, &result.At(0, height + 1));
  return result;
}

void Atlas::Fill(const Place& place, const Image& withBorder) {
  const auto& [texture, area] = place;
  // The area begins inside the border, hence the step back by one. Rounding undoes what dividing
  // by the texture's size has lost.
  const Vector2 corner = area.Min() * texture->Size();
  texture->Write(int(std::lround(corner.x)) - 1, int(std::lround(corner.y)) - 1, withBorder);
}

Atlas::Place Atlas::Add(const Image& image) {
  Place place = FindPlace(image.Size());
  Fill(place, WithBorder({&image, 1}));
  return place;
}

Atlas::Place Atlas::AddApart(const Image& image) {
  Place place = FindPlaceApart(image.Size());
  Fill(place, WithBorder({&image, 1}));
  return place;
}

}  // namespace engine
