/*
 * Reads PNG, JPEG and SVG into an Image and writes an Image as PNG, with SDL_image decoding and
 * encoding. An Image holds colours multiplied by their alpha while the surfaces hold them
 * straight, so FromSurface and ToSurface convert between the two. The size of a PNG or JPEG is
 * taken from its raw bytes before anything is decoded. Failures of SDL and unusable input end in a
 * std::runtime_error.
 */
#include "engine/graphics/image.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/graphics/png.h"

namespace engine {
namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int bytesPerPixel = 4;

struct Close {
  void operator()(SDL_RWops* bytes) const { SDL_RWclose(bytes); }
};
using Bytes = std::unique_ptr<SDL_RWops, Close>;

// Nothing is copied, so the bytes must outlive the result.
Bytes BytesOf(std::string_view bytes) { return Bytes(SDL_RWFromConstMem(bytes.data(), int(bytes.size()))); }

SdlSurface Checked(SDL_Surface* surface) {
  if (!surface) throw std::runtime_error(SDL_GetError());
  return SdlSurface(surface);
}

std::uint32_t Premultiplied(std::uint32_t pixel) {
  std::uint32_t alpha = pixel >> 24;
  // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100.
  auto part = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
  return alpha == 255 ? pixel : part(0) | part(8) | part(16) | alpha << 24;
}

std::uint32_t Straight(std::uint32_t pixel) {
  std::uint32_t alpha = pixel >> 24;
  if (alpha == 0 || alpha == 255) return pixel;
  // 100 at alpha 128 becomes 199, so a round trip can lose a little. A colour stronger than its
  // alpha, which adds light, is capped at 255.
  auto part = [&](int shift) { return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift; };
  return part(0) | part(8) | part(16) | alpha << 24;
}

Image FromSurface(SdlSurface surface) {
  if (surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface = Checked(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  Image image(surface->w, surface->h);
  for (int y = 0; y < image.height; ++y) {
    // Rows of a surface may be padded, so each is found through the pitch.
    auto* row = static_cast<const char*>(surface->pixels) + std::ptrdiff_t(y) * surface->pitch;
    std::memcpy(&image.At(0, y), row, std::size_t(image.width) * bytesPerPixel);
  }
  for (std::uint32_t& pixel : image.pixels) pixel = Premultiplied(pixel);
  return image;
}

// Two bytes; 0 beyond the end.
std::uint32_t NumberAt(std::string_view bytes, std::size_t at) {
  return at + 2 <= bytes.size() ? std::uint32_t(std::uint8_t(bytes[at]) << 8 | std::uint8_t(bytes[at + 1])) : 0;
}

std::uint32_t LongestSideOfPng(std::string_view png) {
  const auto side = [&](std::size_t at) { return NumberAt(png, at) << 16 | NumberAt(png, at + 2); };
  // A signature of 8 bytes and a length of 4 precede the name; width and height follow at 16 and
  // 20, four bytes each with the highest first.
  return png.substr(0, 16).ends_with("IHDR") ? std::max(side(16), side(20)) : 0;
}

// It stands in the segment that begins the first frame.
std::uint32_t LongestSideOfJpeg(std::string_view jpeg) {
  for (auto at = jpeg.find('\xFF', 2); at != jpeg.npos; at = jpeg.find('\xFF', at)) {
    at = jpeg.find_first_not_of('\xFF', at);
    if (at == jpeg.npos) break;
    const auto kind = std::uint8_t(jpeg[at++]);
    // These three lie among the frame headers but are none: two define tables and one is reserved.
    const bool isOther = kind == 0xC4 || kind == 0xC8 || kind == 0xCC;
    // The length and one byte of precision come first, then height and width: 04 38 07 80 means
    // 1080 high and 1920 wide, so 1920 is returned.
    if (kind >= 0xC0 && kind <= 0xCF && !isOther) return std::max(NumberAt(jpeg, at + 3), NumberAt(jpeg, at + 5));
    const bool isBare = kind <= 0x01 || (kind >= 0xD0 && kind <= 0xD7);
    // The length counts its own two bytes. Without this jump, a thumbnail inside a segment could
    // be taken for the picture.
    if (!isBare) at += std::max(NumberAt(jpeg, at), 2u);
  }
  return 0;
}

void CheckSize(std::string_view bytes) {
  const auto side = bytes.starts_with("\x89PNG")    ? LongestSideOfPng(bytes)
                    : bytes.starts_with("\xFF\xD8") ? LongestSideOfJpeg(bytes)
                                                    : 0;
  if (side == 0) throw std::runtime_error("no PNG or JPEG");
  if (side > std::uint32_t(longestSide)) throw std::runtime_error(std::to_string(side) + " pixels are too many");
}

SdlSurface ToSurface(const Image& image) {
  SdlSurface surface =
      Checked(SDL_CreateRGBSurfaceWithFormat(0, image.width, image.height, 32, SDL_PIXELFORMAT_RGBA32));
  for (int y = 0; y < image.height; ++y) {
    auto* row =
        reinterpret_cast<std::uint32_t*>(static_cast<char*>(surface->pixels) + std::ptrdiff_t(y) * surface->pitch);
    const auto* pixels = &image.pixels[std::size_t(y) * image.width];
    std::transform(pixels, pixels + image.width, row, Straight);
  }
  return surface;
}

}  // namespace

Image ReadImage(std::string_view bytes) {
  CheckSize(bytes);
  // The 0 leaves the stream to the temporary, which closes it after loading.
  return FromSurface(Checked(IMG_Load_RW(BytesOf(bytes).get(), 0)));
}

void WritePng(const Image& image, const std::filesystem::path& path) {
  if (IMG_SavePNG(ToSurface(image).get(), path.c_str()) != 0) throw std::runtime_error(SDL_GetError());
}

std::string PngOf(const Image& image) {
  constexpr std::size_t mostAround = 1 << 16;
  // This memory can't grow while SDL writes, so it has room for the raw pixels, an eighth more and
  // 65536 bytes: 110536 for a picture of 100 by 100.
  std::string png(image.pixels.size() * bytesPerPixel * 9 / 8 + mostAround, '\0');
  const Bytes memory(SDL_RWFromMem(png.data(), int(png.size())));
  const bool isWritten = IMG_SavePNG_RW(ToSurface(image).get(), memory.get(), 0) == 0;
  png.resize(std::size_t(SDL_RWtell(memory.get())));
  if (!isWritten) throw std::runtime_error(SDL_GetError());
  return png;
}

Svg ReadSvg(std::string_view text) {
  std::size_t start = text.find("<svg");
  std::size_t headEnd = start == text.npos ? text.npos : text.find('>', start);
  std::size_t end = text.rfind("</svg>");
  if (headEnd == text.npos || end == text.npos || end < headEnd) throw std::runtime_error("no complete <svg>");

  // A copy, because sscanf needs a zero at the end and a view promises none.
  std::string head(text.substr(start, headEnd - start));
  Svg svg{{}, text.substr(headEnd + 1, end - headEnd - 1)};
  // Rasterize divides by the width and height, so an empty view is refused below.
  Rect& view = svg.view;
  std::size_t box = head.find("viewBox=");
  if (box == head.npos ||
      std::sscanf(head.c_str() + box + 9, "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &view.x, &view.y, &view.width, &view.height) !=
          4 ||
      view.IsEmpty())
    throw std::runtime_error("no view box");
  return svg;
}

Image Rasterize(const Svg& svg, int width, int height) {
  // The rasteriser scales both ways alike and rounds sizes up, so the scaling goes into the drawing.
  std::ostringstream text;
  // Transforms apply from right to left: the view's corner moves to the origin, then everything is
  // stretched. A view of 24 by 24 drawn at 48 by 96 gets a scale of 2 and 4. The outer element is
  // written anew, so attributes that stood on it have no effect here.
  text << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 " << width << ' ' << height << "'><g transform='scale("
       << float(width) / svg.view.width << ' ' << float(height) / svg.view.height << ") translate(" << -svg.view.x
       << ' ' << -svg.view.y << ")'>" << svg.body << "</g></svg>";
  return FromSurface(Checked(IMG_LoadSizedSVG_RW(BytesOf(text.view()).get(), width, height)));
}

}  // namespace engine
