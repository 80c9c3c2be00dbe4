#pragma once
#include "engine/graphics/painter.h"
#include "engine/graphics/sprite.h"
#include "engine/space/sorting.h"

namespace engine {

// A picture in space, around the origin of its object: turned, tilted and seen in perspective like that. It shows from
// both sides; from behind it is mirrored.
class SpriteRenderer : public Drawable {
 public:
  SpritePtr sprite;
  Vector2 size;  // of its body, in units of the world; zero means as drawn
  Color color = white;
  Blend blend = Blend::Over;
  bool mirrored = false;

  // In units of the world.
  Vector2 BodySize() const;
  void Draw(Painter& painter, const Camera& camera) override;
};
BOOST_DESCRIBE_STRUCT(SpriteRenderer, (Drawable), (sprite, size, color, blend, mirrored))

}  // namespace engine
