// Pixels in memory, and the files they come from and go to.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

#include "engine/math.h"

namespace engine {

// Rows from the top; every pixel is the bytes r, g, b, a with the colour already multiplied by alpha.
struct Image {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;

  Image() = default;
  Image(int width_, int height_, std::uint32_t fill = 0)
      : width(width_), height(height_), pixels(std::size_t(width_) * height_, fill) {}

  Vector2 Size() const { return {float(width), float(height)}; }
  std::uint32_t& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
  std::uint32_t At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

// Of a picture, in pixels: a larger one takes more memory than a phone can spare.
constexpr int longestSide = 4000;

// A PNG or JPEG. Throws on data that it can't read and on a picture that is too large, of which it reads only the head.
Image ReadImage(std::string_view bytes);
void WritePng(const Image& image, const std::filesystem::path& path);

// A drawing as text, which must outlive it: what it shows in its own units, and what stands between its outermost tags.
struct Svg {
  Rect view;
  std::string_view body;
};
// Throws if the text is no drawing with a view box.
Svg ReadSvg(std::string_view text);

// The drawing at exactly so many pixels.
Image Rasterize(const Svg& svg, int width, int height);

}  // namespace engine
