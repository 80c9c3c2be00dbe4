#pragma once
#include <boost/describe.hpp>

#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"

namespace ui {

// How round the four corners are, from the lower left one clockwise.
struct CornerRadii {
  float lowerLeft = 0, upperLeft = 0, upperRight = 0, lowerRight = 0;

  static constexpr CornerRadii All(float radius) { return {radius, radius, radius, radius}; }
  friend constexpr bool operator==(CornerRadii, CornerRadii) = default;
};
BOOST_DESCRIBE_STRUCT(CornerRadii, (), (lowerLeft, upperLeft, upperRight, lowerRight))

// A bar with round corners and soft edges, solid or only its outline, as large as its rectangle.
class HorizontalProgressBarShaderController : public engine::Graphic {
 public:
  engine::SpritePtr fillTexture;  // plain without one
  bool isOutlineOnly = false;
  float outlineThickness = 4;       // at least 1
  float smoothness = 1.5f;          // the width of the soft edge
  bool roundnessConstraint = true;  // one radius for all corners
  float roundnessUniform = 0;
  CornerRadii roundnessNonUniform;

  // What this comes to for the present rectangle.
  float Outline() const;
  CornerRadii Roundness() const {
    return roundnessConstraint ? CornerRadii::All(roundnessUniform) : roundnessNonUniform;
  }

  void Draw(engine::Painter& painter, engine::Color shade) override;

 private:
  engine::SpritePtr plain_;
};
BOOST_DESCRIBE_STRUCT(HorizontalProgressBarShaderController, (engine::Graphic),
                      (fillTexture, isOutlineOnly, outlineThickness, smoothness, roundnessConstraint, roundnessUniform,
                       roundnessNonUniform))

}  // namespace ui
