/*
 * Checks how things in space meet the screen: projection, drawing order, ray casts and touches,
 * including what window events turn into. The numbers rest on a canvas of 1080 by 2340 units, with
 * the world's origin in its middle and 100 units to a world unit at depth 0. Input is handed over
 * first and seen after a Step, while projection and drawing order can be asked for directly.
 */
#include <SDL.h>

#include "engine/space/box_collider.h"
#include "engine/space/sprite_renderer.h"
#include "engine/testing/engine_test.h"
#include "engine/window.h"

namespace engine {
namespace {

class SpaceTest : public testing::EngineTest {
 protected:
  Camera& Eye() { return GetEngine().Camera(); }
  SpriteRenderer& AddSprite(SceneObject& parent, const std::string& name, Sorting sorting = {}) {
    auto& sprite = parent.AddChild(name).Add<SpriteRenderer>();
    sprite.sorting = sorting;
    return sprite;
  }
  // Joins the names without a gap, so one-letter names spell out the order with the backmost
  // first.
  std::string Order() {
    std::string names;
    for (auto* drawable : GetEngine().Order().BackToFront()) names += drawable->Name();
    return names;
  }
};

TEST_F(SpaceTest, TheCanvasIsTheScreen) {
  EXPECT_EQ(Eye().ScreenSize(), Vector2(1080, 2340));
  const auto middle = Eye().ToScreen({0, 0, 0});
  EXPECT_NEAR(middle.x, 540, 0.01f);
  EXPECT_NEAR(middle.y, 1170, 0.01f);
  // The third value is the depth: the origin lies 40 from the camera.
  EXPECT_EQ(middle.z, 40);
  const auto corner = Eye().ToScreen({5.4f, 11.7f, 0});
  EXPECT_NEAR(corner.x, 1080, 0.01f);
  EXPECT_NEAR(corner.y, 2340, 0.01f);

  const Vector3 point{2, -3, -10};
  EXPECT_LT(Distance(Eye().ToWorld(Eye().ToScreen(point)), point), 1e-3f);
  const auto ray = Eye().RayThrough(Eye().ToScreen(point).XY());
  // The cross product vanishes when the point lies on the ray.
  EXPECT_LT(Length(Cross(ray.direction, point - ray.origin)), 1e-3f);

  int resized = 0;
  GetEngine().screenResized.SubscribeForever([&] { ++resized; });
  Screen().Resize({1536, 2048});
  Step();
  Step();
  EXPECT_EQ(resized, 1);
  // A screen of 1536 by 2048 pixels is 3 to 4, and the canvas keeps that shape in units of its
  // own.
  EXPECT_EQ(Eye().ScreenSize(), Vector2(1440, 1920));
}

TEST_F(SpaceTest, SortsEverythingInOneOrder) {
  AddSprite(Root(), "e", {SortingLayer::Ui, -5});
  AddSprite(Root(), "a", {SortingLayer::BackgroundUi, 9});
  auto& group = Root().AddChild("Group").Add<SortingGroup>();
  group.sorting = {SortingLayer::Scene, 2};
  AddSprite(group.Object(), "d", {SortingLayer::Scene, 1});
  AddSprite(group.Object(), "c");
  auto& b = AddSprite(Root(), "b", {SortingLayer::Scene, 1});
  // The layer counts before the order: a comes first in spite of its 9, and e last in spite of its
  // -5. The group takes its place by its own order of 2 and sorts its members inside.
  EXPECT_EQ(Order(), "abcde");
  b.sorting.order = 3;
  EXPECT_EQ(Order(), "acdbe");
  group.sorting.layer = SortingLayer::Overlay;
  // The members go along to the overlay, whatever layer they name themselves.
  EXPECT_EQ(Order(), "abecd");
  b.Object().SetActive(false);
  EXPECT_EQ(Order(), "aecd");
  group.Object().Destroy();
  // Out of the order at once, without waiting for a step.
  EXPECT_EQ(Order(), "ae");
}

TEST_F(SpaceTest, DrawsAPictureWhereItIsSeen) {
  auto& card = AddSprite(Root(), "card");
  card.sprite = GetEngine().Graphics().Art().Get("white");
  card.size = {2, 3};
  card.Object().SetPosition({1, 0, 0});
  Step();
  const auto& vertices = Screen().LastFrame().vertices;
  ASSERT_EQ(vertices.size(), 4u);
  float left = 1e9f, top = 0;
  for (const auto& vertex : vertices) left = std::min(left, vertex.position.x), top = std::max(top, vertex.position.y);
  // The card is 2 wide around x = 1, so its left edge is at world 0, the middle of the canvas. Its
  // top is at 1.5, which is 150 units up.
  EXPECT_NEAR(left, 540, 0.1f);
  EXPECT_NEAR(top, 1170 + 150, 0.1f);
}

TEST_F(SpaceTest, ARayMeetsAllCollidersOfItsLayers) {
  auto add = [&](const std::string& name, Vector3 position, int layer) {
    auto& object = Root().AddChild(name);
    object.SetPosition(position);
    // A quarter turn swaps the sides: 4 by 2 now stands 2 wide and 4 high.
    object.SetRotation({0, 0, 90});
    auto& collider = object.Add<BoxCollider>();
    collider.size = {4, 2, 0};
    collider.layer = layer;
  };
  add("far", {0, 0, 0}, 1);
  add("near", {0, 0, -5}, 1);
  add("other", {0, 0, -6}, 2);
  EXPECT_TRUE(CastRay(GetScene(), Eye().RayThrough({540, 1170})).empty()) << "not before they start";
  Step();
  // The mask has bit 1 set and lets layer 1 through, so the nearest one, in layer 2, is passed
  // over. Hits come nearest first.
  const auto hits = CastRay(GetScene(), Eye().RayThrough({540, 1170}), 1 << 1);
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].collider->Name(), "near");
  // From the camera at z = -40 to the collider at z = -5.
  EXPECT_NEAR(hits[0].distance, 35, 1e-3f);
  EXPECT_NEAR(hits[0].collider->WorldBounds().size.y, 4, 1e-4f);
  // At depth 0 this is 1.5 units beside the middle, which misses a half width of 1 but would meet
  // the unturned one of 2.
  EXPECT_TRUE(CastRay(GetScene(), Eye().RayThrough({540 + 150, 1170})).empty()) << "they stand upright";
}

TEST_F(SpaceTest, ATouchNeverBeginsAndEndsInOneFrame) {
  auto& input = GetEngine().Input();
  auto phases = [&] {
    std::vector<TouchPhase> all;
    for (const auto& touch : input.Touches()) all.push_back(touch.phase);
    return all;
  };
  using enum TouchPhase;
  // All four arrive before a single frame and are dealt out over several: the move and the release
  // wait for the second step, the second press for the third.
  input.Press({1, 1});
  input.Move({2, 2});
  input.Release({3, 3});
  input.Press({4, 4});
  Step();
  EXPECT_EQ(phases(), std::vector{Began});
  EXPECT_EQ(input.Pointer(), Vector2(1, 1)) << "it presses what lay there";
  Step();
  EXPECT_EQ(phases(), std::vector{Ended});
  EXPECT_EQ(input.Pointer(), Vector2(3, 3));
  Step();
  EXPECT_EQ(phases(), std::vector{Began});
  Step();
  EXPECT_EQ(phases(), std::vector{Stationary});
  input.Cancel();
  Step();
  EXPECT_EQ(phases(), std::vector{Cancelled});
  Step();
  EXPECT_TRUE(phases().empty());
}

TEST_F(SpaceTest, TheWindowReportsTouchesInCanvasUnits) {
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 100;
  event.button.y = 340;
  Handle(GetEngine(), event);
  // SDL_Event is a union, so the button's data would otherwise show through the fields of the key.
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_AC_BACK;
  Handle(GetEngine(), event);
  Step();
  ASSERT_EQ(GetEngine().Input().Touches().size(), 1u);
  // The middle of the pixel, with y counted from the bottom: 100 + 0.5 and 2340 - 340.5 = 1999.5.
  EXPECT_LT(Distance(GetEngine().Input().Pointer(), {100.5f, 1999.5f}), 0.01f);
  EXPECT_TRUE(GetEngine().Input().WasPressed(Key::Escape));

  // The event still holds the back key, whose repetition is ignored. The mark stays set for
  // Backspace below, which does count when repeated.
  event.key.repeat = 1;
  Handle(GetEngine(), event);
  event.key.keysym.sym = SDLK_BACKSPACE;
  Handle(GetEngine(), event);
  Step();
  EXPECT_FALSE(GetEngine().Input().WasPressed(Key::Escape)) << "a key held down is one step back";
  EXPECT_TRUE(GetEngine().Input().WasPressed(Key::Backspace));
}

TEST_F(SpaceTest, AWindowThatIsLeftTakesTheFingerAway) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  for (const auto way : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_FOCUS_LOST}) {
    // In the second round the engine is already paused, and touches must still come and go.
    GetEngine().Input().Press({540, 960});
    Step();
    event.window.event = Uint8(way);
    Handle(GetEngine(), event);
    Step();
    ASSERT_EQ(GetEngine().Input().Touches().size(), 1u);
    EXPECT_EQ(GetEngine().Input().Touches()[0].phase, TouchPhase::Cancelled);
  }
  EXPECT_TRUE(GetEngine().IsPaused()) << "the minimised one";
}

}  // namespace
}  // namespace engine
