// A picture ready to be drawn.
#pragma once

#include <memory>
#include <optional>

#include "base/record_json.h"
#include "engine/graphics/display.h"
#include "engine/math.h"

namespace engine {

struct Sprite {
  Vector2 size;                 // in canvas units, shadow included
  Edges overhang;               // the shadow outside the body
  std::optional<Edges> slices;  // edges that keep their size while the middle is pulled
  bool scalesWithHeight = false;

  TexturePtr texture;
  Rect place;  // within the texture, from 0 to 1; y from the top
  // The painter says so; before the frame is shown, its pixels are made.
  mutable bool isDrawn = false;

  Vector2 BodySize() const { return size - Vector2{overhang.Width(), overhang.Height()}; }
};

// Stays valid, and shows the new pixels, when pictures are made again for another size of the window.
using SpritePtr = std::shared_ptr<const Sprite>;

}  // namespace engine

// The name of a picture.
template <>
struct base::JsonForm<engine::SpritePtr> {
  static void Write(const engine::SpritePtr& sprite, Json& json, const JsonWriter& writer);
  static void Read(engine::SpritePtr& sprite, const Json& json, JsonReader& reader);
};
