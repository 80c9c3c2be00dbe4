/*
 * Checks how a Bezier path is baked into points and measured, and how a component puts a target on
 * such a path. The path itself is tested without an engine, on lines straight enough to work out
 * the expected points by hand. The component is tested in a scene, where markers set the path and
 * the target's position is read after a step.
 */
#include "ui/paths/follow_path.h"
#include "ui/tests/ui_test.h"

namespace ui::techart {
namespace {

using engine::Vector3;

struct Straight : BezierPath {
  // Each point serves as its own control point on both sides, which makes the curve between two
  // points a straight line.
  explicit Straight(const Points& points) { SetPoints(points, points, points); }
};

TEST(BezierPath, IsBakedIntoEvenSteps) {
  const Straight path({{0, 0}, {1, 0}});
  EXPECT_NEAR(path.Length(), 1, 1e-5);
  ASSERT_EQ(path.BakedPoints().size(), 8u);  // seven pieces of at most 0.16
  // A length of 1 divided by 0.16 gives 6.25, rounded up to 7 pieces of about 0.143, so the points
  // stand at 0, 1/7, 2/7 and so on up to 1.
  for (std::size_t i = 0; i < 8; ++i) EXPECT_NEAR(path.BakedPoints()[i].x, float(i) / 7, 1e-4);
  EXPECT_EQ(path.Interpolate(-0.5f), path.BakedPoints().front());
  EXPECT_EQ(path.Interpolate(1.5f), path.BakedPoints().back());
  // The point lies far off the line, and its nearest place is at x = 0.3. That falls between the
  // baked points at 2/7 and 3/7, so the result is worked out between them and not snapped to one.
  EXPECT_NEAR(path.GetClosestOffset({0.3f, 5}), 0.3f, 1e-4);
}

TEST(BezierPath, BeginsAnewHigherBeyondItsEnd) {
  const Straight path({{0, 0}, {1, 2}});
  // Beyond 1 the path starts over, raised by the height it gained, here 2. Offset 0.25 lies at
  // (0.25, 0.5), so 1.25 lies at (0.25, 2.5): y goes on and x begins anew.
  const auto above = path.GetBakedPoints(1.25f, 1.5f), within = path.GetBakedPoints(0.25f, 0.5f);
  ASSERT_EQ(above.size(), within.size());
  for (std::size_t i = 0; i < above.size(); ++i) EXPECT_NEAR(Distance(above[i], within[i] + Vector3(0, 2)), 0, 1e-4);
}

TEST(BezierPath, WithLessThanTwoPointsLeadsNowhere) {
  for (const BezierPath::Points& points : {BezierPath::Points{}, BezierPath::Points{{3, 3}}}) {
    Straight path(points);
    EXPECT_EQ(path.Length(), 0);
    EXPECT_EQ(path.Interpolate(0.5f), Vector3());
    EXPECT_EQ(path.GetClosestOffset({1, 1}), 0);
    EXPECT_EQ(path.GetClosestBakedPointIndex({1, 1}), -1);
    // Two points with one control point on one side and none on the other do not fit together, so
    // the path stays empty.
    path.SetPoints({{0, 0}, {1, 1}}, {{0, 0}}, {});
    EXPECT_TRUE(path.BakedPoints().empty());
  }
}

class FollowPathTest : public testing::UiTest {};

TEST_F(FollowPathTest, ATargetStaysOnThePathWhereverItsMarkersMove) {
  auto& scene = Make(R"({"rect": {}, "components": [
      {"type": "ui.UIFollowPath", "target": "@Runner", "controlPoints": ["@Start", "@Middle", "@End"], "time": 0.5}],
      "children": [
        {"name": "Runner", "rect": {}},
        {"name": "Start", "rect": {}, "components": [{"type": "ui.UIFollowPathControlPoint"}]},
        {"name": "Middle", "rect": {"position": [300, 0]}, "components": [{"type": "ui.UIFollowPathControlPoint"}]},
        {"name": "End", "rect": {"position": [600, 0]}, "components": [{"type": "ui.UIFollowPathControlPoint"}]}]})");
  const auto x = [&] { return scene.FindChild("Runner")->AnchoredPosition().x; };
  Step();
  // The path runs from 0 to 600, and a time of 0.5 puts the target halfway, at the middle marker.
  // Moving that marker takes the target along after the next step.
  EXPECT_NEAR(x(), 300, 2);
  scene.FindChild("Middle")->SetAnchoredPosition({300, 200});
  Step();
  EXPECT_NEAR(scene.FindChild("Runner")->AnchoredPosition().y, 200, 2);
  auto& path = scene.Get<UIFollowPath>();
  // The indices limit the path to the piece from Middle to End, and a time of 1 is the end of that
  // piece, at 600.
  path.mode = FollowMode::ClampedIndex;
  path.startPointIndex = 1;
  path.endPointIndex = 2;
  path.time = 1;
  Step();
  EXPECT_NEAR(x(), 600, 2);
}

}  // namespace
}  // namespace ui::techart
