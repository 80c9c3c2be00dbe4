/*
 * Drives a particle emitter through simulated frames and counts what is alive, drawn or reported
 * after known stretches of time. The fixture builds one emitter that waits for Play, and its stop
 * counter rises with the end of any emitter made by MakeEmitter. A test sets the emitter up, plays
 * it and lets Step advance the time, so the expected counts follow from rate times seconds plus
 * bursts, up to the maximum.
 */
#include "engine/movement/particles.h"

#include <limits>

#include "engine/testing/engine_test.h"

namespace engine {
namespace {

class ParticlesTest : public testing::EngineTest {
 protected:
  ParticleEmitter& MakeEmitter(SceneObject& object) {
    auto& emitter = object.Add<ParticleEmitter>();
    emitter.playsAutomatically = false;
    emitter.stopped.SubscribeForever([this] { ++stops; });
    return emitter;
  }

  // Declared before the emitter, because members are initialised in this order and MakeEmitter
  // needs the object.
  SceneObject& object = Root().AddChild("Effect");
  ParticleEmitter& emitter = MakeEmitter(object);
  int stops = 0;
};

TEST_F(ParticlesTest, PlaysOnceAndTellsWhenTheLastIsGone) {
  emitter.rate = 10;
  emitter.bursts = {{0, 5}, {0.5f, 7}};
  emitter.maximum = 14;
  emitter.speed = {0, 0};
  emitter.gravity = {0, -10};
  auto& spark = MakeEmitter(object.AddChild("Spark"));
  spark.bursts = {{0, 1}};
  spark.lifetime = {3, 3};
  Step();
  EXPECT_FALSE(emitter.IsPlaying());

  emitter.Play();
  Step(0.25);
  // Five from the first burst and 10 * 0.25 = 2.5 by rate, of which two are whole.
  EXPECT_EQ(emitter.Particles().size(), 7u);
  Step(0.5);
  // After 0.75 seconds there would be 5 + 7 + 7 = 19, so the maximum of 14 cuts in.
  EXPECT_EQ(emitter.Particles().size(), 14u);
  EXPECT_LT(emitter.Particles()[0].position.y, 0);
  emitter.Pause();
  Step(5);
  EXPECT_EQ(emitter.Particles().size(), 14u);
  emitter.Play();
  Step(0.5);
  EXPECT_LT(emitter.Particles().size(), 14u);
  EXPECT_GT(emitter.Particles().size(), 0u);
  Step(1.2);
  EXPECT_EQ(emitter.Particles().size(), 0u);
  EXPECT_EQ(stops, 0) << "the one below still plays";
  // The spark lives three seconds and has played 0.25 + 0.5 + 0.5 + 1.2 = 2.45 so far, as the
  // pause doesn't count.
  Step(2);
  Step();
  EXPECT_EQ(stops, 2);
  EXPECT_FALSE(emitter.IsPlaying());
}

TEST_F(ParticlesTest, StopsWithOrWithoutTheLivingOnes) {
  emitter.rate = 100;
  emitter.loops = true;
  for (const bool clears : {false, true}) {
    stops = 0;
    emitter.Play();
    Step(0.5);
    EXPECT_EQ(emitter.Particles().size(), 50u);
    clears ? emitter.StopAndClear() : emitter.Stop();
    EXPECT_EQ(emitter.Particles().size(), clears ? 0u : 50u);
    // After Stop the 50 fly on and the end is reported when they are gone; after StopAndClear this
    // short step is enough.
    Step(0.25);
    EXPECT_EQ(stops, clears);
    Step(1);
    EXPECT_EQ(stops, 1);
  }
}

TEST_F(ParticlesTest, PlaysAnewWheneverItIsSwitchedOn) {
  emitter.playsAutomatically = true;
  emitter.duration = 0.1f;
  emitter.bursts = {{0, 5}};
  for (const char* when : {"at first", "after some were still flying"}) {
    object.SetActive(true);
    Step(0.2);
    // Five and not ten in the second round, since switching off drops what was still flying.
    EXPECT_EQ(emitter.Particles().size(), 5u) << when;
    object.SetActive(false);
  }
}

TEST_F(ParticlesTest, PlaysAnewForWhoeverHearsOfItsEnd) {
  emitter.playsAutomatically = true;
  emitter.rate = 10;
  emitter.stopped.SubscribeForever([this] {
    object.SetActive(false);
    object.SetActive(true);
  });
  Step(5);
  Step(5);
  EXPECT_EQ(stops, 1);
  // The new play began inside the report of the old one's end and must outlast it: 10 * 0.5 = 5.
  Step(0.5);
  EXPECT_EQ(emitter.Particles().size(), 5u);
}

TEST_F(ParticlesTest, BurstsInEveryRound) {
  emitter.loops = true;
  emitter.bursts = {{0, 5}};
  // Long lives keep the earlier bursts countable: 15 particles after 2.8 seconds are three rounds
  // of five.
  emitter.lifetime = {100, 100};
  emitter.Play();
  for (int frame = 0; frame < 4; ++frame) Step(0.7);
  EXPECT_EQ(emitter.Particles().size(), 15u);
}

TEST_F(ParticlesTest, ArrivesAtItsAttractor) {
  auto& target = Root().AddChild("Target");
  target.SetPosition({30, 40, 0});
  auto& attractor = target.Add<ParticleAttractor>();
  int arrivals = 0;
  attractor.arrived.SubscribeForever([&] { ++arrivals; });
  emitter.attractor = attractor;
  emitter.bursts = {{0, 4}};
  emitter.Play();
  Step(0.01);
  Step(0.98);
  for (const auto& particle : emitter.Particles()) EXPECT_LT(Distance(particle.position, {30, 40, 0}), 10);
  EXPECT_EQ(arrivals, 0);
  Step(0.1);
  EXPECT_EQ(arrivals, 4);
}

TEST_F(ParticlesTest, ShowsTilesInOneBatch) {
  object.Add<ParticleRenderer>();
  emitter.bursts = {{0, 30}};
  emitter.columns = emitter.rows = 2;
  emitter.Play();
  Step(0.001);
  Step(0.5);
  // Of the tiles 0 to 3, tile 2 begins at half a life.
  EXPECT_EQ(emitter.TileOf(emitter.Particles()[0]), 2);
  const auto& frame = GetEngine().Graphics().Canvas().Drawn();
  ASSERT_EQ(frame.batches.size(), 1u);
  EXPECT_EQ(frame.batches[0].vertexCount, 120);
}

TEST_F(ParticlesTest, LivesWithAnyNumberOfATemplate) {
  object.Add<ParticleRenderer>();
  emitter.rate = 1e30f;
  emitter.bursts = {{0, std::numeric_limits<int>::max()}};
  emitter.maximum = std::numeric_limits<int>::max();
  emitter.columns = 0;
  emitter.rows = std::numeric_limits<int>::max();
  emitter.Play();
  Step();
  Step();
  // The emitter has a ceiling of its own, far below the maximum asked for.
  EXPECT_EQ(emitter.Particles().size(), 10'000u);
  const auto place = GetEngine().Graphics().Canvas().Drawn().vertices.at(0).texture;
  // Zero columns mustn't spoil the texture position; a NaN would fail both comparisons.
  EXPECT_TRUE(place.x >= 0 && place.x <= 1) << place.x;
}

}  // namespace
}  // namespace engine
