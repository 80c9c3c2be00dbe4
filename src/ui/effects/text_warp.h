#pragma once
#include "engine/movement/ease.h"
#include "engine/ui/text.h"

namespace ui {

// A text whose letters stand elsewhere than in a straight line. Each is moved, turned or scaled as a whole.
class TextWarp : public engine::Text {
 public:
  void Draw(engine::Painter& painter, engine::Color shade) override;

 protected:
  using TextInfo = std::vector<engine::TextLayout::Letter>;

  // For one letter, about the middle of its foot. x counts from the middle of the text's rectangle: the letter stands
  // at charMidBaselinePos, which is the share zeroToOnePos of the way along minMaxBounds.
  virtual engine::Matrix4 ComputeTransformationMatrix(engine::Vector2 minMaxBounds, engine::Vector2 charMidBaselinePos,
                                                      float zeroToOnePos, const TextInfo& textInfo,
                                                      std::size_t charIdx) const = 0;

 private:
  float TextContainerWidth() const { return Object().Size().x; }
  BOOST_DESCRIBE_CLASS(TextWarp, (engine::Text), (), (), ())
};

// Letters ride up and down a curve, and lean with it.
class CurveTextWarp : public TextWarp {
 public:
  static constexpr float AngleMultiplier = 57;  // degrees for each radian, near enough

  engine::Curve vertexCurve = engine::Curve::Straight({{0, 0}, {0.25f, 2}, {0.5f, 0}, {0.75f, 2}, {1, 0}});
  float curveScale = 1;
  float textYOffset = 0;

 protected:
  engine::Matrix4 ComputeTransformationMatrix(engine::Vector2 minMaxBounds, engine::Vector2 charMidBaselinePos,
                                              float zeroToOnePos, const TextInfo& textInfo,
                                              std::size_t charIdx) const override;
};
BOOST_DESCRIBE_STRUCT(CurveTextWarp, (TextWarp), (vertexCurve, curveScale, textYOffset))

}  // namespace ui
