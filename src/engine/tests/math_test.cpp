/*
 * Pins down the conventions of the engine's math with small numbers that can be checked by hand:
 * which way angles turn, which way depth runs, what a ray's distance is measured in, and how
 * colours are written as text. Matrices are judged by where they move points, through ExpectNear.
 * The colour names need a Palette in the current base::Context, so that test sets one up after
 * checking that nothing is found without it.
 */
#include <gtest/gtest.h>

#include "base/context.h"
#include "engine/palette.h"

namespace engine {
namespace {

void ExpectNear(Vector3 expected, Vector3 actual, float tolerance = 1e-3f) {
  EXPECT_LT(Distance(expected, actual), tolerance)
      << "expected " << expected.x << ' ' << expected.y << ' ' << expected.z << ", got " << actual.x << ' ' << actual.y
      << ' ' << actual.z;
}

TEST(Math, TurnsCounterClockwiseAsThePlayerSeesIt) {
  ExpectNear({0, 1, 0}, Matrix4::Turned({0, 0, 90}).Direction({1, 0, 0}));
  // x is right, y up and z away from the player, so this brings the right side towards the player.
  ExpectNear({0, 0, -1}, Matrix4::Turned({0, 90, 0}).Direction({1, 0, 0}));
  ExpectNear({0, 0, 1}, Matrix4::Turned({90, 0, 0}).Direction({0, 1, 0}));
  // From 10 to 350 it is 20 degrees back, not 340 ahead.
  EXPECT_FLOAT_EQ(-20, ShortestTurn(10, 350));
  EXPECT_FLOAT_EQ(20, ShortestTurn(350, 10));
}

TEST(Math, APlacementSurvivesItsMatrix) {
  for (Placement placement :
       {Placement{{1, 2, 3}, {10, -40, 75}, {2, 3, 4}}, Placement{{0, 0, -5}, {0, 180, 30}, {1, 1, 1}},
        Placement{{0, 0, 0}, {90, 0, 20}, {1, 1, 1}}, Placement{{7, 0, 0}, {0, 0, 45}, {-1, 2, 1}}}) {
    Matrix4 matrix = Matrix4::Of(placement);
    // Compares moved points and not placements, since different angles can describe the same turn.
    // Four points outside a common plane are enough to tell such matrices apart.
    Matrix4 again = Matrix4::Of(matrix.Decomposed());
    Matrix4 back = matrix.Inverse();
    for (Vector3 point : {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1), Vector3(-3, 2, 5)}) {
      ExpectNear(matrix.Point(point), again.Point(point));
      ExpectNear(point, back.Point(matrix.Point(point)));
    }
  }
}

TEST(Math, PerspectiveFillsTheScreenWithItsFieldOfView) {
  Matrix4 lens = Matrix4::Perspective(90, 0.5f, 1, 100);
  // At 90 degrees half the height equals the distance, 100, and half the width is 0.5 of that.
  // Depth runs from -1 at the near plane to 1 at the far one.
  ExpectNear({1, 1, 1}, lens.Project({50, 100, 100}));
  ExpectNear({0, -1, -1}, lens.Project({0, -1, 1}));
  // Depths from 20 to 100 share the last 0.08 of the range, so rounding weighs more on the way
  // back.
  ExpectNear({3, 4, 20}, lens.Inverse().Project(lens.Project({3, 4, 20})), 0.01f);
}

TEST(Math, RaysMeetWhatLiesBeforeThem) {
  Ray ray{{0, 0, -40}, {0, 0, 2}};
  // Counts in lengths of the direction: the near face at z = -1 is 39 away, and 39 / 2 = 19.5.
  EXPECT_EQ(19.5f, Hit(ray, Box{{0, 0, 0}, {1, 1, 2}}));
  EXPECT_EQ(std::nullopt, Hit(ray, Box{{2, 0, 0}, {1, 1, 2}}));
  EXPECT_EQ(std::nullopt, Hit(ray, Box{{0, 0, -60}, {1, 1, 2}}));
  Box turned = Box{{1, 0, 0}, {2, 1, 0}}.Transformed(Matrix4::Turned({0, 0, 90}));
  ExpectNear({0, 1, 0}, turned.center);
  // The result is again a box along the axes, so a quarter turn swaps width and height.
  ExpectNear({1, 2, 0}, turned.size);
}

TEST(Math, ColoursReadAndWriteHexText) {
  EXPECT_EQ(Color::Hex(0xF4B740), ColorFromText("#F4B740"));
  // The # may be left out, and the alpha comes last.
  EXPECT_EQ(Color::Hex(0xFF0000, 0), ColorFromText("ff000000"));
  EXPECT_EQ(white, ColorFromText("#fff"));
  // The last one has six characters and would pass as a number with a sign.
  for (const char* wrong : {"", "#12", "#12345g", "#1234567", "-12345"}) EXPECT_EQ(std::nullopt, ColorFromText(wrong));
  EXPECT_EQ("#F4B740", ToText(Color::Hex(0xF4B740)));
  // The alpha is written only when the colour isn't opaque.
  EXPECT_EQ("#FFFFFF00", ToText(transparent));
}

TEST(Math, ColoursHaveNames) {
  EXPECT_EQ(std::nullopt, ColorFromText("ink soft"));
  base::Context context;
  const Color ink = Color::Hex(0x57666C), bad = Color::Hex(0xD1434A);
  context.Set(std::make_shared<Palette>(Palette{{{"ink soft", ink}, {"bad", bad}}}));
  EXPECT_EQ(ink, ColorFromText("ink soft"));
  EXPECT_EQ(ink.WithAlpha(0.6f), ColorFromText("ink soft 60%"));
  // As digits it would be #BBAADD; the palette goes first.
  EXPECT_EQ(bad, ColorFromText("bad")) << "also hex digits";
  for (const char* wrong : {"ink", "ink soft ", "ink soft 6", "ink soft %", "ink soft x%", "60%", "%"})
    EXPECT_EQ(std::nullopt, ColorFromText(wrong)) << wrong;
}

}  // namespace
}  // namespace engine
