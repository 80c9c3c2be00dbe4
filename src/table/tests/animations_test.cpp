/*
 * Checks the animations by stepping time and comparing what is left, felt or shown at chosen
 * moments. The manager lists what is playing, finds it by card or by kind, and drops it when it
 * ends or is killed. A single clip animation is also driven by hand, without the manager, to
 * follow its events.
 */
#include "device/testing/silent_device.h"
#include "engine/testing/engine_test.h"
#include "table/animations/animation_manager.h"
#include "table/animations/object_animation.h"

namespace table {
namespace {

class AnimationsTest : public engine::testing::EngineTest {
 protected:
  std::shared_ptr<ui::DelayAnimation> Wait(double seconds) { return std::make_shared<ui::DelayAnimation>(seconds); }

  AnimationManager manager_;
  device::testing::StillHaptics haptics_;
};

TEST_F(AnimationsTest, TheManagerKnowsWhatMoves) {
  // The manager uses a card's address as a key, so any object that lives long enough can stand for
  // one.
  const auto& card = reinterpret_cast<const CardView&>(*this);  // never looked into
  const auto shorter = Wait(0.5), longer = Wait(1);
  manager_.PlayCardAnimation(card, shorter);
  manager_.PlayCardAnimation(card, longer);
  manager_.PlayAnimation(Wait(5));
  EXPECT_EQ(manager_.AllAnimations().size(), 3u);
  StepFor(0.6);
  EXPECT_EQ(manager_.AllAnimations().size(), 2u);
  EXPECT_EQ(manager_.CardAnimations().at(&card), std::vector<AnimationPtr>{longer});
  manager_.Pause();
  // Pausing twice must need a single Resume(). The two seconds do not count: the longer wait has
  // run 0.6 of its 1 second here and ends at 1.2.
  manager_.Pause();
  StepFor(2);
  EXPECT_EQ(manager_.AllAnimations().size(), 2u);
  manager_.Resume();
  StepFor(0.6);
  EXPECT_TRUE(manager_.CardAnimations().empty());
  EXPECT_TRUE(longer->WaitForCompletion().IsCompleted());
  manager_.KillAllAnimations();
  EXPECT_TRUE(manager_.AllAnimations().empty());
}

TEST_F(AnimationsTest, PulsesAsLongAsSomethingMoves) {
  const auto count = [&](float pulse, double length) {
    // Three seconds are more than any length used below, so each count is final and the next one
    // begins empty.
    haptics_.felt.clear();
    manager_.PlayAnimation(std::make_shared<RepeatedHapticFeedback>(haptics_, pulse, length, "deal_animation"));
    StepFor(3);
    return haptics_.felt.size();
  };
  EXPECT_EQ(count(0.1f, 1.05), 10u);
  // 0.1f is slightly more than 0.1, so 1 / 0.1f falls just short of 10 in double; a plain rounding
  // down would lose the last pulse.
  EXPECT_EQ(count(0.1f, 1), 10u);
  // A pulse longer than the whole length is still felt once, while a pulse of 0 gives none and
  // must not loop forever.
  EXPECT_EQ(count(0.5f, 0.2), 1u);
  EXPECT_EQ(count(0, 1), 0u);
  EXPECT_TRUE(manager_.AllAnimations().empty());
}

TEST_F(AnimationsTest, ShowsAClipAndHidesIt) {
  // Starts inactive, so Play() has to show it. The height rises by 10 in one second: 5 at 0.5,
  // still 5 after the pause, active at 0.9 and hidden past the end.
  auto& object = Make(R"({"active": false, "components": [{"type": "engine.ClipPlayer", "clip":
    {"name": "Rise", "curves": {".position.y": [[0, 0], [1, 10]]}}}]})");
  EngineAnimation animation(object.Get<engine::ClipPlayer>());
  std::string events;
  animation.onStart.SubscribeForever([&] { events += "start "; });
  animation.onComplete.SubscribeForever([&] { events += "complete "; });
  animation.onKill.SubscribeForever([&] { events += "kill"; });
  animation.Play();
  StepFor(0.5);
  animation.Pause();
  StepFor(1);
  EXPECT_NEAR(object.Position().y, 5, 0.5f);
  animation.Resume();
  StepFor(0.4);
  EXPECT_TRUE(object.IsActive());
  StepFor(0.3);
  EXPECT_FALSE(object.IsActive());
  EXPECT_TRUE(animation.Result().Result());
  EXPECT_EQ(events, "start complete kill");
  // Completing has already killed it, so another Kill() must not report a second time.
  animation.Kill(false);
  EXPECT_EQ(events, "start complete kill");
}

TEST_F(AnimationsTest, ClearsParticlesByTheirKind) {
  const auto make = [&]() -> engine::ParticleEmitter& {
    return Make(R"({"components": [{"type": "engine.ParticleEmitter", "bursts": [{"count": 5}]}]})")
        .Get<engine::ParticleEmitter>();
  };
  auto &spades = make(), &others = make();
  manager_.PlayAnimation(std::make_shared<SpadesParticleAnimation>(spades));
  manager_.PlayAnimation(std::make_shared<ParticleAnimation>(others));
  StepFor(0.2);
  // Particles in the air go at once with their animation, while the other kind keeps playing until
  // it ends by itself.
  manager_.KillAnimations<SpadesParticleAnimation>(false);
  EXPECT_TRUE(spades.Particles().empty());
  EXPECT_FALSE(others.Particles().empty());
  EXPECT_EQ(manager_.AllAnimations().size(), 1u);
  StepFor(3);
  EXPECT_TRUE(manager_.AllAnimations().empty());
}

}  // namespace
}  // namespace table
