#pragma once
#include <string>

#include "engine/ui/picture.h"

namespace ui {

// A picture that can lose its colours, as an animation or a clip says.
class MaterialFloatAnimator : public engine::Picture {
 public:
  std::string image;         // the name of the picture
  float valueToAnimate = 1;  // 0 is grey, 1 as it was painted

  float Saturation() const { return valueToAnimate; }
  void SetSaturation(float saturation) { valueToAnimate = saturation; }

  void Draw(engine::Painter& painter, engine::Color shade) override;

 protected:
  void Created() override;

 private:
  engine::SpritePtr grey_;
};
BOOST_DESCRIBE_STRUCT(MaterialFloatAnimator, (engine::Picture), (image, valueToAnimate))

}  // namespace ui
