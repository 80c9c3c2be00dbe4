// Collects what a frame shows, in drawing order and in as few batches as possible.
#pragma once

#include <span>
#include <vector>

#include "engine/graphics/display.h"
#include "engine/graphics/sprite.h"
#include "engine/math.h"

namespace engine {

enum class Blend { Over, Light };
BOOST_DESCRIBE_ENUM(Blend, Over, Light)

class Painter {
 public:
  // An empty frame for a screen of this size, in the units that all later calls use.
  void Begin(Vector2 screenSize, Color background = black);
  const Frame& Drawn() const { return frame_; }

  // From the flat space of the thing drawn next to the screen; a perspective is drawn as one.
  void SetTransform(const Matrix4& toScreen);
  // The length of a pixel, in the units of the screen.
  void SetPixel(float length) { pixel_ = length; }
  // The rectangle, at least a pixel wide and high on the screen: a thinner one would be lost between two pixels.
  Rect Visible(Rect area) const;

  // Nothing shows outside the rectangle of the screen until the matching PopClip. Clips narrow each other. Nor does
  // anything outside the ellipse that fills `round`, unless that is empty.
  void PushClip(Rect screen, Rect round = {});
  void PopClip();

  // The picture with its body in the rectangle and its shadow around it; sliced if the picture says so.
  void Draw(const Sprite& sprite, Rect body, Color color = white, Blend blend = Blend::Over);
  // Only what lies within the shown part of the rectangle, for instance of a bar that fills.
  void DrawPart(const Sprite& sprite, Rect body, Rect shown, Color color = white, Blend blend = Blend::Over);
  // A slice of pie from the angle (0 is right, 90 up) over a share of the full turn, clockwise if negative.
  void DrawPie(const Sprite& sprite, Rect body, float fromDegrees, float share, Color color = white,
               Blend blend = Blend::Over);

  // Any triangles: a place in the flat space and its place in the sprite's texture for each corner.
  struct Corner {
    Vector2 position;
    Vector2 texture;
    Color color = white;
  };
  void DrawTriangles(const Sprite& sprite, std::span<const Corner> corners, std::span<const int> indices,
                     Blend blend = Blend::Over);

 private:
  // A line of a grid: where it lies and where it cuts the texture.
  struct Line {
    float at;
    float texture;
  };
  using Lines = std::vector<Line>;

  void FindLines(const Sprite& sprite, Rect body);
  void DrawGrid(const Sprite& sprite, Color color, Blend blend);
  // Whether one end of the grid is farther away than the other.
  bool IsTilted() const;
  Vector2 ToScreen(Vector2 point) const;
  // Makes room in the last batch or in a new one and returns the number of its next vertex.
  int Extend(const Sprite& sprite, int vertexCount, int indexCount);
  // Cuts the triangles that were added last.
  void CutToEllipse(int vertexCount, int indexCount);

  Frame frame_;
  Matrix4 transform_;
  float pixel_ = 0;
  std::vector<Rect> clips_, ellipses_;
  Lines columns_, rows_;
};

}  // namespace engine
