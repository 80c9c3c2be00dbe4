#pragma once
#include "engine/graphics/painter.h"
#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"

namespace engine {

enum class PictureFill { Whole, Horizontal, Vertical, Radial };
BOOST_DESCRIBE_ENUM(PictureFill, Whole, Horizontal, Vertical, Radial)

// A picture that fills its rectangle, sliced if it is drawn for that; without a sprite a plain area.
class Picture : public Graphic {
 public:
  SpritePtr sprite;
  bool keepsAspect = false;
  Blend blend = Blend::Over;
  // How much of it shows, from 0 to 1: from the left, from below, or clockwise from the top.
  PictureFill fill = PictureFill::Whole;
  float fillAmount = 1;
  bool fillsBackwards = false;
  // Shown in place of the sprite: what the state of a control wants.
  SpritePtr swapped;

  void Draw(Painter& painter, Color shade) override;

 private:
  Rect Body(const Sprite& shown) const;

  SpritePtr plain_;
};
BOOST_DESCRIBE_STRUCT(Picture, (Graphic), (sprite, keepsAspect, blend, fill, fillAmount, fillsBackwards))

}  // namespace engine
