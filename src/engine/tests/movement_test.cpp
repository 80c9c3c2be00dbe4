/*
 * Tests timelines, tweens, easings and moving components by stepping the engine with chosen frame
 * lengths. Steps and events of a timeline put their names into one list, which Taken() hands over
 * and empties, so each expectation covers what happened since the one before. Positions are read
 * from a single card, moved linearly by MoveX, so that they can be worked out from the time. A
 * timeline needs Play before it runs; a sequence starts by itself in the next frame unless it is
 * nested or paused.
 */
#include "engine/movement/movement.h"

#include "engine/testing/engine_test.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"

namespace engine {
namespace {

using Calls = std::vector<std::string>;

class TimelineTest : public testing::EngineTest {
 protected:
  // The callback writes into the fixture's list, so it may run only while the fixture lives.
  std::function<void()> Note(std::string call) {
    return [this, call] { calls.push_back(call); };
  }
  // Notes only what happens from now on; a test that calls it after Play sees no "started".
  void Watch(Timeline& timeline, const std::string& name = "") {
    timeline.started.SubscribeForever(Note(name + "started"));
    timeline.completed.SubscribeForever(Note(name + "completed"));
    timeline.killed.SubscribeForever(Note(name + "killed"));
  }
  Calls Taken() { return std::exchange(calls, {}); }
  float X() const { return card.Position().x; }
  Tween MoveX(float x, float seconds) { return engine::MoveTo(card, {x, 0, 0}, seconds).With(Ease::Linear); }

  SceneObject& card = Root().AddChild("Card");
  Calls calls;
};

TEST_F(TimelineTest, RunsItsStepsAtTheirTimes) {
  const auto timeline = MakeTimeline();
  Watch(*timeline);
  // The delay of 0.5 s shifts the move to 0.5 until 1.5. Join starts with the move, not with its
  // delay, so the scaling runs from 0.75 to 1.25. After the interval, "last" comes at 2.
  timeline->Append(Note("first")).Append(MoveX(1, 1).After(0.5f)).Join(ScaleTo(card, 2, 0.5f).After(0.25f));
  timeline->AppendInterval(0.5).Append(Note("last")).Insert(0.1, Note("inserted"));
  EXPECT_DOUBLE_EQ(timeline->Length(), 2);
  Step(1);
  EXPECT_EQ(Taken(), Calls{}) << "waits for Play";

  timeline->Play();
  Step(0);
  EXPECT_EQ(Taken(), (Calls{"started", "first"}));
  Step(0.5);
  EXPECT_FLOAT_EQ(X(), 0);
  Step(0.5);
  EXPECT_FLOAT_EQ(X(), 0.5f);
  // Half of its 0.5 s has passed, but the default easing is fast at first and has gone three
  // quarters of the way from 1 to 2.
  EXPECT_EQ(card.Scale().x, 1.75f) << "joined at 0.5 s, with a delay of its own";
  Step(0.5);
  EXPECT_EQ(X(), 1);
  EXPECT_EQ(Taken(), Calls{"inserted"});
  Step(0.5);
  EXPECT_EQ(Taken(), (Calls{"last", "completed", "killed"}));
  EXPECT_TRUE(timeline->IsKilled());
}

TEST_F(TimelineTest, EndsInEveryWayOnceAndReleasesWhoWaits) {
  struct Case {
    std::string name;
    void (*end)(Timeline&);
    Calls calls;
    float x;
  };
  const std::vector<Case> cases{
      {"killed in place", [](Timeline& t) { t.Kill(); }, {"killed"}, 1},
      {"completed silently", [](Timeline& t) { t.Complete(); }, {"completed", "killed"}, 3},
      {"completed",
       [](Timeline& t) { t.CompleteWithCallbacks(); },
       {"inner", "outer", "end", "completed", "killed"},
       3},
  };
  for (const auto& [name, end, expected, x] : cases) {
    SCOPED_TRACE(name);
    card.SetPosition({});
    const auto inner = MakeTimeline();
    inner->AppendInterval(0.5).Append(Note("inner"));
    const auto timeline = MakeTimeline();
    timeline->Append(MoveX(2, 2)).Insert(1.2, inner).Insert(1.8, Note("outer")).Append(MoveX(3, 1)).Append(Note("end"));
    timeline->Play();
    Step(1);
    // Only after the first step, so that the lists of the cases begin with the ending.
    Watch(*timeline);
    const auto ended = timeline->Ended();
    const auto innerEnded = inner->Ended();
    end(*timeline);
    // It has ended already, so these two must change neither the card nor the list.
    timeline->Kill();
    timeline->Complete();
    Step();
    EXPECT_TRUE(ended.IsCompleted());
    // The nested one starts at 1.2 and was not reached when the timeline was killed at 1. Who
    // waits for it must be released all the same.
    EXPECT_TRUE(innerEnded.IsCompleted());
    EXPECT_EQ(X(), x);
    EXPECT_EQ(Taken(), expected);
  }
}

TEST_F(TimelineTest, GoesThroughALongFrameInOrder) {
  const auto inner = MakeTimeline();
  inner->AppendInterval(0.2).Append(Note("inner")).AppendInterval(0.2);
  inner->SetLoops(2);
  const auto timeline = MakeTimeline();
  // The inner one takes 2 * 0.4 = 0.8 s and the move joined to it 1 s. The next Append comes after
  // the longer one, so "end" is at 1.
  timeline->Append(inner).Join(MoveX(1, 1)).Insert(0.3, Note("outer")).Append(Note("end"));
  // Within a single frame of 5 s the card must stand where it belongs at 0.2 s when this is
  // called, not at its end.
  timeline->Insert(0.2, [this] { EXPECT_NEAR(X(), 0.2f, 1e-6f); });
  timeline->Play();
  Step(5);
  // The second round of the inner one: 0.6 s.
  EXPECT_EQ(Taken(), (Calls{"inner", "outer", "inner", "end"}));
}

// Timelines within timelines, of callbacks at all kinds of times.
TimelinePtr RandomTimeline(base::Random& random, int depth, const std::function<void(int)>& call, int& callbacks) {
  const auto timeline = MakeTimeline();
  for (int i = random.Next(2, 5); i > 0; --i) {
    // Quarters make many callbacks fall on the same time, where their order is easiest to get
    // wrong, and have no rounding errors of their own.
    const double time = random.Next(0, 8) / 4.0;
    if (depth > 0 && random.Next(2) == 0)
      timeline->Insert(time, RandomTimeline(random, depth - 1, call, callbacks));
    else
      timeline->Insert(time, [call, number = callbacks++] { call(number); });
  }
  timeline->AppendInterval(random.Next(0, 3) / 4.0).SetLoops(random.Next(1, 4));
  return timeline;
}

TEST_F(TimelineTest, CallsInTheSameOrderHoweverLongTheFramesAre) {
  for (std::uint32_t seed = 1; seed <= 50; ++seed) {
    std::vector<int> expected;
    // The first length sets the expected order for the others. 1000 puts everything into one
    // frame, and 0 stands for CompleteWithCallbacks instead of frames.
    for (const double frame : {1 / 60.0, 0.25, 0.7, 1000.0, 0.0}) {
      std::vector<int> order;
      int callbacks = 0;
      // Seeded anew for each length, so that the same timeline is built.
      base::RepeatableRandom random(seed);
      const auto timeline = RandomTimeline(random, 2, [&](int number) { order.push_back(number); }, callbacks);
      timeline->Play();
      // Ends the timeline at once, so the loop below isn't entered; steps of 0 s would never
      // finish it.
      if (frame == 0) timeline->CompleteWithCallbacks();
      while (!timeline->IsKilled()) Step(frame);
      if (expected.empty()) expected = order;
      ASSERT_EQ(order, expected) << "seed " << seed << ", frames of " << frame;
    }
  }
}

TEST_F(TimelineTest, LoopsFromItsStartOrBackAndForth) {
  const auto timeline = MakeTimeline();
  Watch(*timeline);
  timeline->looped.SubscribeForever(Note("looped"));
  timeline->Append(MoveX(1, 1)).Append(Note("end")).SetLoops(3);
  EXPECT_DOUBLE_EQ(timeline->Length(), 3);
  timeline->Play();
  Step(1.25);
  // A quarter into the second round: the move begins again at 0.
  EXPECT_FLOAT_EQ(X(), 0.25f);
  Step(5);
  EXPECT_EQ(X(), 1);
  // "looped" follows each round, also the last one, and comes before "completed".
  EXPECT_EQ(Taken(), (Calls{"started", "end", "looped", "end", "looped", "end", "looped", "completed", "killed"}));

  const auto swing = MakeTimeline();
  swing->Append(Note("left")).Append(MoveX(3, 1)).Append(Note("right")).SetLoops(endless, Loop::BackAndForth);
  const auto outer = MakeTimeline();
  // The move without duration puts the card at 1, and the swing takes that as its start when its
  // turn comes.
  outer->Append(MoveX(1, 0)).Append(swing).Play();
  Step(0.75);
  // 1 + 2 * 0.75 on the way there. Half a second later it is 0.25 into the way back, at 3 - 2 *
  // 0.25, the same place.
  EXPECT_FLOAT_EQ(X(), 2.5f);
  Step(0.5);
  EXPECT_FLOAT_EQ(X(), 2.5f);
  Step(1);
  EXPECT_FLOAT_EQ(X(), 1.5f);
  // A callback at a turning point is called once per turn, not once for each direction.
  EXPECT_EQ(Taken(), (Calls{"left", "right", "left"}));
  for (int second = 0; second < 1000; ++second) Step(1);
  // 1002.25 s is again a quarter into a way forth, with one callback for each second in between.
  EXPECT_FLOAT_EQ(X(), 1.5f);
  EXPECT_EQ(Taken().size(), 1000u);
  outer->Complete();
  // An endless timeline can't go through its remaining rounds, so it goes straight to the end of
  // the way forth.
  EXPECT_EQ(X(), 3) << "one jump";
}

TEST_F(TimelineTest, EasesANestedTimelineAsAWhole) {
  const auto inner = MakeTimeline();
  inner->Append(Note("begin")).Append(MoveX(1, 1)).Append(MoveX(2, 1)).Append(Note("end"));
  inner->SetEasing(Ease::InOutBack);
  const auto timeline = MakeTimeline();
  timeline->Append(inner).Play();
  Step(0.5);
  // At a quarter of the time this easing is at about -0.1 and at three quarters at about 1.1. Such
  // times are held within the timeline, so the card stays at 0 here and at 2 later.
  EXPECT_EQ(X(), 0) << "not before the beginning";
  Step(0.5);
  EXPECT_FLOAT_EQ(X(), 1);
  Step(0.5);
  EXPECT_EQ(X(), 2);
  Step(0.5);
  EXPECT_EQ(X(), 2);
  // The eased time passes the end, and comes back to it, but each callback is called only once.
  EXPECT_EQ(Taken(), (Calls{"begin", "end"}));
}

TEST_F(TimelineTest, StartsSequencesByThemselvesUnlessNested) {
  const auto sequence = MakeSequence(), nested = MakeSequence(), empty = MakeSequence(), paused = MakeSequence();
  paused->Append(Note("paused"));
  const auto timeline = MakeTimeline();
  timeline->Append(nested->Append(Note("nested")));
  paused->Pause();
  // Nobody holds the sequence made here, and it is made while the engine moves the others. It must
  // live on and start one frame later.
  sequence->Append([&] { MakeSequence()->Append(Note("next frame")); });
  Step();
  EXPECT_EQ(Taken(), Calls{});
  Step();
  EXPECT_EQ(Taken(), Calls{"next frame"});
  EXPECT_TRUE(empty->IsKilled());
  // A nested sequence is led by its timeline: neither call has an effect, and "nested" is still
  // called below.
  nested->Play();
  nested->Kill();
  timeline->Play();
  Step();
  EXPECT_EQ(Taken(), Calls{"nested"});

  const auto nothing = MakeTimeline();
  Watch(*nothing);
  nothing->Play();
  EXPECT_EQ(Taken(), (Calls{"started", "completed", "killed"})) << "at once";
  EXPECT_TRUE(nothing->Ended().IsCompleted());
}

TEST_F(TimelineTest, EndsQuietlyWithItsTarget) {
  auto& other = Root().AddChild("Other");
  const auto timeline = MakeTimeline();
  Watch(*timeline);
  timeline->Append(engine::MoveTo(other, {1, 1, 1}, 1)).Append(Note("never"));
  timeline->Play();
  const auto ended = timeline->Ended();
  Step();
  other.Destroy();
  Step();
  Step();
  EXPECT_TRUE(ended.IsCompleted());
  // Neither "completed" nor the callback after the move: without its target the timeline is only
  // killed.
  EXPECT_EQ(Taken(), (Calls{"started", "killed"}));

  // Only a weak pointer is kept, so the engine itself has to hold a running timeline, and let go
  // of it at its end.
  const std::weak_ptr<Timeline> forgotten = PlayTween(MoveX(1, 1));
  const auto unplayed = MakeTimeline()->Ended();
  Step();
  EXPECT_TRUE(unplayed.IsCompleted()) << "nobody can start it any more";
  EXPECT_FALSE(forgotten.expired());
  Step(1);
  EXPECT_TRUE(forgotten.expired());
  EXPECT_EQ(X(), 1);
}

// The coroutine holds the timeline, by value, and waits for it at the same time. Neither would go
// away by itself if the timeline never ended.
base::Task<> HoldAndAwait(TimelinePtr timeline) { co_await timeline->Ended(); }

// The fixture fails on coroutines left over.
TEST_F(TimelineTest, DropsWhoStillWaitsAtTheEndOfTheProgram) {
  const auto running = PlayTween(MoveX(1, 100));
  // One that has 100 s to go and one that nobody plays.
  for (const auto& timeline : {running, MakeTimeline()}) base::Detach(HoldAndAwait(timeline));
  Step();
}

TEST_F(TimelineTest, CanBeControlledByItsOwnCallbacks) {
  const auto completing = MakeTimeline();
  Watch(*completing);
  // Completes while one of its own steps is being called: "b" is still to come and is called, "a"
  // is not called again. The last step then completes once more, in the midst of completing, and
  // the end is still told once.
  completing->Append(Note("a")).Append([&] { completing->CompleteWithCallbacks(); }).Append(Note("b"));
  completing->Append([&] { completing->Complete(); });
  completing->Play();
  Step();
  EXPECT_EQ(Taken(), (Calls{"started", "a", "b", "completed", "killed"}));

  // Whoever hears of its end may end it, too.
  const auto killing = MakeTimeline();
  Watch(*killing);
  killing->looped.SubscribeForever([&] { killing->Kill(); });
  killing->Append(Note("a")).Play();
  Step();
  // One round also ends with "looped", which comes before "completed". The kill in between leaves
  // no "completed" to tell.
  EXPECT_EQ(Taken(), (Calls{"started", "a", "killed"}));

  auto failing = MakeTimeline();
  failing->Append([] { throw std::runtime_error("no luck"); }).Append(Note("after"));
  // Gives away the last pointer to it here, so the failing step runs in a timeline that only the
  // engine holds.
  std::exchange(failing, nullptr)->Play();
  Step();
  // An exception costs only the callback that threw it. It is reported, and the timeline goes on.
  EXPECT_EQ(Taken(), Calls{"after"});
  ExpectException("no luck");

  const auto broken = PlayTween(
      TweenTo(card, [](SceneObject&) -> float { throw Destroyed("its card"); }, [](SceneObject&, float) {}, 1, 1));
  PlayTween(MoveX(5, 0));
  Step();
  EXPECT_TRUE(broken->IsKilled());
  EXPECT_EQ(X(), 5) << "the others go on";
  ExpectException("its card was destroyed");
}

TEST_F(TimelineTest, PausesAndFollowsTheTimeScale) {
  const auto scaled = PlayTween(MoveX(1, 1));
  auto& other = Root().AddChild("Other");
  const auto unscaled = MakeTimeline();
  unscaled->Append(engine::MoveTo(other, {1, 0, 0}, 1).With(Ease::Linear)).SetUnscaled().Play();
  GetEngine().Time().timeScale = 0.5;
  Step(0.5);
  // Half a second at half speed is 0.25 s for the scaled move and stays 0.5 s for the other.
  EXPECT_FLOAT_EQ(X(), 0.25f);
  EXPECT_FLOAT_EQ(other.Position().x, 0.5f);
  scaled->Pause();
  Step(0.5);
  EXPECT_FLOAT_EQ(X(), 0.25f);
  scaled->Play();
  Step(0.5);
  // The frame spent paused doesn't count: 0.25 s before and 0.25 s after.
  EXPECT_FLOAT_EQ(X(), 0.5f);
}

TEST_F(TimelineTest, LetsTheLastStartedWriterWin) {
  card.SetPosition({5, 0, 0});
  const auto first = PlayTween(engine::MoveTo(card, {9, 0, 0}, 1).From({7, 0, 0}).With(Ease::Linear));
  EXPECT_EQ(X(), 7) << "written when built";
  Step();
  const auto second = PlayTween(MoveX(1, 1));
  Step();
  Step(0.5);
  // The first move never writes less than 7, so a value below 5 can only come from the second.
  EXPECT_LT(X(), 5);
  Step(0.6);
  Step(0.1);
  // Nor may the first one put its 9 on top when it ends.
  EXPECT_EQ(X(), 1);
}

TEST_F(TimelineTest, TurnsSpinsAndPunches) {
  card.SetRotation({0, 0, 170});
  // Takes the short way of 20 degrees over 180, not the 340 back through 0.
  PlayTween(RotateTo(card, {0, 0, -170}, 1).With(Ease::Linear));
  Step(0.5);
  EXPECT_FLOAT_EQ(card.Rotation().z, 180);
  Step(0.5);
  // Ends on the angle that was asked for and not on 190, which is the same direction.
  EXPECT_EQ(card.Rotation().z, -170);
  PlayTween(Spin(card, {0, 0, 360}, 1));
  PlayTween(PunchScale(card, {1, 1, 0}, 1, 4));
  Step(0.125);
  EXPECT_GT(card.Scale().x, 1.8f);
  Step(0.875);
  // Spin adds to the angle at its start without shortening: -170 + 360.
  EXPECT_EQ(card.Rotation().z, 190);
  // Exactly 1 again: what is left of a punch would add up from one to the next.
  EXPECT_EQ(card.Scale(), Vector3(1, 1, 1));
}

TEST_F(TimelineTest, ChangesWhatComponentsShow) {
  auto& group = card.Add<CanvasGroup>();
  auto& picture = card.Add<Picture>();
  const auto timeline = MakeTimeline();
  timeline->Append(FadeTo(group, 1, 1).From(0)).Join(FadeTo(picture, 0, 1)).Join(FillTo(picture, 0.5f, 1));
  timeline->Append(ColorTo(picture, black, 1));
  // From writes its value when the tween is built, before anything plays.
  EXPECT_EQ(group.alpha, 0);
  // Never played; each tween still has to reach its end, in order. ColorTo comes last and writes
  // the whole colour, so the alpha of 0 from the fade doesn't remain.
  timeline->Complete();
  EXPECT_EQ(group.alpha, 1);
  EXPECT_EQ(picture.fillAmount, 0.5f);
  EXPECT_EQ(picture.color, black);
}

struct Walker : MovingComponent {
  Walker() : MovingComponent(Kind::Clips) {}
  using MovingComponent::WakeUp;
  // The result says whether to move again in the next frame; with false the component rests until
  // WakeUp.
  bool Move(float) override {
    ++steps;
    if (toWake) toWake->WakeUp();
    return isRestless;
  }
  Ref<Walker> toWake;
  bool isRestless = false;
  int steps = 0;
};

TEST_F(TimelineTest, MovesOnceAFrameAlsoWhatIsWokenAsItComesToRest) {
  auto &first = card.Add<Walker>(), &second = Root().AddChild("Other").Add<Walker>();
  first.WakeUp();
  second.WakeUp();
  second.toWake = &first;
  Step();
  // The first one has moved and come to rest when the second wakes it in the same frame. It must
  // wait for the next frame instead of moving twice in this one.
  EXPECT_EQ(first.steps, 1);
  first.isRestless = true;
  Step();
  Step();
  EXPECT_EQ(first.steps, 3);
  // Nobody woke the second one again.
  EXPECT_EQ(second.steps, 1);
}

TEST(EaseTest, FollowsItsFormula) {
  const std::vector<std::tuple<Ease, float, float>> cases{
      {Ease::InQuad, 0.5f, 0.25f},          {Ease::OutCubic, 0.5f, 0.875f},      {Ease::InOutQuart, 0.25f, 0.03125f},
      {Ease::OutBounce, 0.5f, 0.765625f},   {Ease::InBack, 0.5f, -0.0876975f},   {Ease::OutExpo, 0.5f, 0.96875f},
      {Ease::InOutSine, 0.25f, 0.1464466f}, {Ease::OutElastic, 0.5f, 1.015625f}, {Ease::InOutBack, 0.75f, 1.0996816f}};
  for (const auto& [ease, time, value] : cases) EXPECT_NEAR(Evaluate(ease, time), value, 1e-5f) << base::EnumText(ease);
  // Relies on InOutElastic being the last of the values. Times outside 0 to 1 count as the nearer
  // end.
  for (int ease = 0; ease <= int(Ease::InOutElastic); ++ease) {
    EXPECT_NEAR(Evaluate(Ease(ease), -1), 0, 1e-5f);
    EXPECT_NEAR(Evaluate(Ease(ease), 2), 1, 1e-5f);
  }
}

TEST(EaseTest, ReadsCurves) {
  // Pairs of time and value, with straight lines between them. Before the first and after the last
  // the value stays.
  const auto straight = base::ReadText<Curve>("[[0, 0], [1, 2], [2, 1]]");
  EXPECT_FLOAT_EQ(straight.value.At(0.25f), 0.5f);
  EXPECT_FLOAT_EQ(straight.value.At(1.5f), 1.5f);
  EXPECT_EQ(straight.value.At(-1), 0);
  EXPECT_EQ(straight.value.At(9), 1);
  // HeldAt doesn't go towards the next value: 2 lasts until the time 2 is reached.
  EXPECT_EQ(straight.value.HeldAt(1.9f), 2);
  // The third number is the slope. With 0 at both ends the curve is 3t² - 2t³, which gives 0.15625
  // at 0.25.
  const auto soft = base::ReadText<Easing>("[[0, 0, 0], [1, 1, 0]]");
  EXPECT_FLOAT_EQ(soft.value(0.25f), 0.15625f);
  EXPECT_FLOAT_EQ(base::ReadText<Easing>(base::WriteText(soft.value)).value(0.25f), 0.15625f);
  EXPECT_FLOAT_EQ(base::ReadText<Easing>("\"InQuad\"").value(0.5f), 0.25f);
  // A point without a value, times that go backwards, and something that is no list.
  for (const auto* text : {"[[0]]", "[[1, 0], [0, 0]]", "3"}) EXPECT_FALSE(base::ReadText<Curve>(text)) << text;
}

}  // namespace
}  // namespace engine
