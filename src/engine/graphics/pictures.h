// All art by name: "parts/icons/star" is assets/art/parts/icons/star.svg.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/atlas.h"
#include "engine/graphics/sprite.h"

namespace engine {

class Pictures {
 public:
  // Finds everything in the folder; nothing can be drawn before Make. Each trouble is one line in the console.
  Pictures(Atlas& atlas, const std::filesystem::path& folder);
  ~Pictures();

  // Adds a drawing that is no file of its own, for instance one put together from others. It may replace another.
  void Add(const std::string& name, std::string svg);
  const Svg& DrawingOf(std::string_view name);

  // Turns all drawings into pixels for a display of this density, on all cores, and returns when they are ready.
  // Called again when the window has changed much: sprites in use then show the new pixels.
  void Make(float pixelsPerUnit);
  // Whether nothing was added since and the density is the same.
  bool AreMade(float pixelsPerUnit) const { return areMade_ && atlas_.PixelsPerUnit() == pixelsPerUnit; }

  // A name that doesn't exist gives a picture that nobody overlooks. "white" is a plain white area.
  SpritePtr Get(std::string_view name);
  // The same without its colours; drawn over the coloured one, its alpha takes away as much of them.
  SpritePtr GetGrey(std::string_view name);
  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;

  // The pictures that texts show as <sprite index=N>.
  SpritePtr Inline(std::size_t index);

  // A PNG or JPEG from memory, for instance a download. It lives as long as somebody holds it.
  SpritePtr Read(std::string_view bytes);

 private:
  struct Drawing;

  void ReadFolder(const std::filesystem::path& folder);
  void AddPhoto(const std::string& name, const std::string& bytes);
  Drawing& Find(std::string_view name);
  static Image PixelsOrMissing(const Drawing& drawing, float pixelsPerUnit);

  Atlas& atlas_;
  std::map<std::string, Drawing, std::less<>> drawings_;
  std::set<std::string, std::less<>> unknown_;
  std::vector<std::string> inlined_;
  bool areMade_ = false;
};

}  // namespace engine
