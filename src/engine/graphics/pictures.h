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
  // Finds everything in the folder. Each trouble is one line in the console.
  Pictures(Atlas& atlas, const std::filesystem::path& folder);
  ~Pictures();

  // Adds a drawing that is no file of its own, for instance one put together from others. It may replace another.
  void Add(const std::string& name, std::string svg);
  const Svg& DrawingOf(std::string_view name);

  // Gives everything its place in the atlas, for a display of this density; sprites in use show the new places. Before
  // that nothing can be drawn. For the first frame every picture has a texture of its own, and the display makes only
  // those that it shows: room for all would take it longer than that frame should.
  void FindPlaces(float pixelsPerUnit);
  // Whether nothing was added since and the density is the same.
  bool HavePlaces(float pixelsPerUnit) const { return havePlaces_ && atlas_.PixelsPerUnit() == pixelsPerUnit; }
  // The textures are lost, and with them all places.
  void RenewTextures();
  // Turns whatever was drawn and has no pixels yet into pixels, on all cores, and returns when they are ready.
  void MakeDrawn();
  // Lets the workers make some others, so that they are ready when somebody draws them.
  void MakeMore();

  // A name that doesn't exist gives a picture that nobody overlooks. "white" is a plain white area.
  SpritePtr Get(std::string_view name);
  // The same without its colours; drawn over the coloured one, its alpha takes away as much of them.
  SpritePtr GetGrey(std::string_view name);
  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;

  // The pictures that texts show as <sprite index=N>.
  SpritePtr Inline(std::size_t index);

  // ---- From memory, for instance a download. Such a sprite lives as long as somebody holds it.

  SpritePtr Make(const Image& image) { return Make(image, image.Size()); }
  // A PNG or JPEG.
  SpritePtr Read(std::string_view bytes);
  // Throws if that is no drawing, or too large a one.
  SpritePtr ReadDrawing(std::string_view svg);

 private:
  struct Source;
  struct Drawing;
  struct Order;
  struct Loose;

  SpritePtr Make(const Image& image, Vector2 size);
  void ReadFolder(const std::filesystem::path& folder);
  void AddPhoto(const std::string& name, const std::string& bytes);
  void Put(const std::string& name, std::shared_ptr<const Source> source, Vector2 size);
  Drawing& Find(std::string_view name);
  Order OrderFor(const Drawing& drawing) const;
  void Fill(Drawing& drawing, const Image& image);

  Atlas& atlas_;
  std::map<std::string, Drawing, std::less<>> drawings_;
  std::set<std::string, std::less<>> unknown_;
  std::vector<std::string> inlined_;
  bool havePlaces_ = false, areTogether_ = false;
  std::vector<Drawing*> unmade_;
  int inWork_ = 0;
  std::vector<std::weak_ptr<Loose>> loose_;
  std::shared_ptr<bool> isAlive_ = std::make_shared<bool>(true);
};

}  // namespace engine
