/*
 * Checks the visual effects without a display, by their numbers and by how many triangles they
 * hand to a painter. Components are built from JSON by the fixture, and time passes only when a
 * test steps the engine. Exact shapes aren't compared, so a change that keeps the number of
 * triangles can go unnoticed.
 */
#include "engine/ui/canvas.h"
#include "ui/effects/horizontal_progress_bar_shader_controller.h"
#include "ui/effects/material_float_animator.h"
#include "ui/effects/particle_emitter_rotation_controller.h"
#include "ui/effects/particle_ui_renderer.h"
#include "ui/effects/text_warp.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

class EffectsTest : public testing::UiTest {
 protected:
  ParticleEmitterRotationController& MakeMedal() {
    return Make(R"({"rect": {}, "components": [
      {"type": "ui.ParticleEmitterRotationController", "particleContainer": "@End", "medalFaceContainer": "@Face",
       "starParticles": "@End", "barParticles": "@End/Bar", "fillBar": "@Fill", "levelText": "@Face"}],
      "children": [
        {"name": "Fill", "rect": {}, "components": [{"type": "engine.Picture"}]},
        {"name": "Face", "rect": {}, "components": [{"type": "engine.Text"}]},
        {"name": "End", "rect": {},
         "components": [{"type": "engine.ParticleEmitter", "playsAutomatically": false, "loops": true}],
         "children": [{"name": "Bar", "rect": {},
           "components": [{"type": "engine.ParticleEmitter", "playsAutomatically": false, "loops": true}]}]}]})")
        .Get<ParticleEmitterRotationController>();
  }

  // Three indices make a triangle, so a plain rectangle counts as 2.
  int DrawnTriangles(engine::Graphic& graphic) {
    engine::Painter painter;
    painter.Begin({1000, 1000});
    graphic.Draw(painter, engine::white);
    return int(painter.Drawn().indices.size()) / 3;
  }
};

TEST_F(EffectsTest, TheRingOfAMedalFillsOnceForEachLevel) {
  auto& medal = MakeMedal();
  // Degrees turned against the sign of z, brought into -180 to 180. Half a turn may come out with
  // either sign, hence the abs for the fill of 0.5.
  const auto turned = [&] { return -std::remainder(medal.particleContainer->Rotation().z, 360.f); };
  medal.SetFillAnimationParams(0.25f, 0.5f, 3, 5, false);
  const auto filling = medal.FillBarToValue();
  // Two levels up takes 0.6 s, as long as the fill within one level further down: without a
  // milestone the length doesn't grow with the levels.
  EXPECT_NEAR(filling->Length(), 0.6, 1e-5);
  EXPECT_EQ(medal.levelText->text, "3");
  EXPECT_FLOAT_EQ(medal.fillBar->fillAmount, 0.25f);
  EXPECT_NEAR(turned(), 90, 0.01);
  StepFor(0.3);
  EXPECT_EQ(medal.levelText->text, "4");
  EXPECT_TRUE(medal.starParticles->IsPlaying());
  // The end piece has to sit where the fill ends, so its angle is compared with 360 times the
  // amount, apart from whole turns.
  EXPECT_NEAR(std::remainder(turned() - 360 * medal.fillBar->fillAmount, 360.f), 0, 1);
  StepUntil(filling->Ended());
  EXPECT_EQ(medal.levelText->text, "5");
  EXPECT_FLOAT_EQ(medal.fillBar->fillAmount, 0.5f);
  EXPECT_NEAR(std::abs(turned()), 180, 0.01);

  medal.SetFillAnimationParams(0.2f, 0.7f, 5, 5, false);
  const auto within = medal.FillBarToValue();
  EXPECT_NEAR(within->Length(), 0.6, 1e-5);
  medal.SetFillAnimationParams(0, 0.1f, 5, 7, true);
  EXPECT_NEAR(medal.FillBarToValue()->Length(), 0.9, 1e-5) << "a milestone takes its time for each level";
  // A new fill kills the one before, or two would move the same ring.
  EXPECT_TRUE(within->IsKilled());
}

TEST_F(EffectsTest, ParticlesOfTheInterfaceHaveThePictureOfTheirRenderer) {
  auto& sparks = Make(R"({"rect": {}, "components": [{"type": "engine.ParticleEmitter", "bursts": [{"count": 5}]},
    {"type": "ui.ParticleUiRenderer", "texture": "parts/icons/star"}]})")
                     .Get<ParticleUiRenderer>();
  // No particles exist before the first step; then the burst of 5 gives 5 rectangles of 2
  // triangles each.
  EXPECT_EQ(DrawnTriangles(sparks), 0);
  Step();
  EXPECT_EQ(DrawnTriangles(sparks), 10);
  EXPECT_EQ(sparks.Object().Get<engine::ParticleEmitter>().Particles().front().sprite, sparks.texture);
}

TEST_F(EffectsTest, ABarIsSolidOrAnOutline) {
  auto& bar = Make(R"({"rect": {"size": [300, 40]}, "components": [
    {"type": "ui.HorizontalProgressBarShaderController", "outlineThickness": 6, "roundnessUniform": 20,
     "roundnessNonUniform": {"lowerLeft": 1, "upperLeft": 2, "upperRight": 3, "lowerRight": 4}}]})")
                  .Get<HorizontalProgressBarShaderController>();
  // A solid bar reports its full height of 40 as the outline, not the 6 from its settings.
  EXPECT_EQ(bar.Outline(), 40);
  EXPECT_EQ(bar.Roundness(), CornerRadii::All(20));
  bar.isOutlineOnly = true;
  bar.roundnessConstraint = false;
  EXPECT_EQ(bar.Outline(), 6);
  EXPECT_EQ(bar.Roundness(), (CornerRadii{1, 2, 3, 4}));
  // A bar without width must draw nothing at all.
  bar.Object().SetSize({0, 40});
  EXPECT_EQ(DrawnTriangles(bar), 0);
}

TEST_F(EffectsTest, GreyCoversAPictureAsFarAsItsColoursAreMissing) {
  auto& picture = Make(R"({"rect": {}, "components": [
    {"type": "ui.MaterialFloatAnimator", "image": "parts/icons/star"}]})")
                      .Get<MaterialFloatAnimator>();
  const int inColour = DrawnTriangles(picture);
  picture.SetSaturation(0.3f);
  // The grey is a second layer over the picture, so missing colour doubles the triangles.
  EXPECT_EQ(DrawnTriangles(picture), 2 * inColour);
}

// Makes the matrix callable from the test, without a text to lay out.
struct Curve : CurveTextWarp {
  using CurveTextWarp::ComputeTransformationMatrix;
};

TEST_F(EffectsTest, LettersLeanWithTheirCurve) {
  Curve curve;
  curve.vertexCurve = engine::Curve::Straight({{0, 0}, {0.5f, 50}, {1, 0}});
  curve.textYOffset = 3;
  const auto at = [&](float place) {
    return curve.ComputeTransformationMatrix({-50, 50}, {100 * place - 50, 0}, place, {}, 0).Decomposed();
  };
  // The curve rises in a straight line to 50 at 0.5, so it is at 25 here; the offset of 3 makes
  // 28.
  EXPECT_NEAR(at(0.25f).position.y, 28, 0.01);
  // 50 up over 50 across is a slope of 45 degrees. The factor is for a conversion from radians by
  // 57 instead of 57.2958, which gives about 44.8.
  EXPECT_NEAR(at(0.25f).rotation.z, 45 * 57 / 57.2958, 0.3);
  // Brings an angle such as 315 to -45 before comparing.
  EXPECT_NEAR(std::remainder(at(0.75f).rotation.z, 360.f), -45 * 57 / 57.2958, 0.3);

  auto& text = Make(R"({"rect": {"size": [400, 80]}, "components": [
    {"type": "ui.CurveTextWarp", "text": "a b", "curveScale": 10}]})")
                   .Get<CurveTextWarp>();
  // The space between the letters draws nothing.
  EXPECT_EQ(DrawnTriangles(text), 4) << "two letters";
  text.SetText("");
  EXPECT_EQ(DrawnTriangles(text), 0);
}

}  // namespace
}  // namespace ui
