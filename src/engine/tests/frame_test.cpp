/*
 * Checks what happens within a frame and between frames: the order of the stages, messages about
 * pause, focus and the end, what is drawn while objects replace each other, and how time passes
 * when the game is away. Most tests let components, steps and waits write into one log and compare
 * it with the expected order. Those about drawing count the vertices of the last recorded frame.
 * The test of resting builds its own engine, because it needs a display that takes only changes.
 */
#include "base/waits.h"
#include "engine/graphics/only_changes.h"
#include "engine/movement/timeline.h"
#include "engine/space/sprite_renderer.h"
#include "engine/testing/engine_test.h"
#include "engine/window.h"

namespace engine {
namespace {

using Log = std::vector<std::string>;

// Notes each message that it gets. The log must be set before the first frame, because Start
// already writes to it.
struct Staged : Component {
  Log* log = nullptr;
  void Start() override { log->push_back("start"); }
  void Update(float) override { log->push_back("update"); }
  void LateUpdate() override { log->push_back("late update"); }
  void Paused(bool isPaused) override { log->push_back(isPaused ? "paused" : "resumed"); }
  void Focused(bool hasFocus) override { log->push_back(hasFocus ? "focused" : "left"); }
  void Quitting() override { log->push_back("quitting"); }
  void Destroyed() override { log->push_back("destroyed"); }
};

class FrameTest : public testing::EngineTest {
 protected:
  // A coroutine that outlives the call, so the text is taken by value and kept in its own frame.
  base::Task<> NoteAfter(base::Task<> wait, std::string text) {
    co_await wait;
    log.push_back(text);
  }
  Log log;
};

TEST_F(FrameTest, RunsItsStagesInOrder) {
  // Added in another order than they run in: the stage decides, not the order of adding. The step
  // that throws doesn't keep the later stages from running.
  GetEngine().AddStep(Stage::Layout, [&] { log.push_back("layout"); });
  GetEngine().AddStep(Stage::Movement, [&] { log.push_back("movement"); });
  GetEngine().AddStep(Stage::Input, [&] {
    log.push_back("input");
    throw std::runtime_error("a step that fails");
  });
  Root().AddChild("A").Add<Staged>().log = &log;
  base::Detach(NoteAfter(base::EndOfFrame(), "end of frame"));
  base::Detach(NoteAfter(base::NextFrame(), "waits"));
  GetContext().Post([&] { log.push_back("posted"); });
  // Destroys the object during the waits, after Update and before LateUpdate. Its "destroyed"
  // comes at the very end of the frame, though it gets no late update any more.
  base::Detach(NoteAfter(base::WaitUntil([&] {
                           if (!Root().Children().empty()) Root().Children()[0]->Destroy();
                           return true;
                         }),
                         "destroys"));
  Step();
  EXPECT_EQ(log, (Log{"posted", "input", "start", "update", "movement", "waits", "destroys", "layout", "end of frame",
                      "destroyed"}))
      << "who is destroyed before LateUpdate doesn't get it";
  ExpectException("a step that fails");
}

TEST_F(FrameTest, TellsEverybodyOnceOfPauseFocusAndTheEnd) {
  Root().AddChild("A").Add<Staged>().log = &log;
  // The second call changes nothing, so "left" is told once, as is "quitting" for the two calls of
  // Shutdown.
  for (int time = 0; time < 2; ++time) GetEngine().SetFocused(false);
  GetEngine().Suspend(1);
  GetEngine().SetFocused(true);
  GetEngine().Quit();
  EXPECT_TRUE(GetEngine().IsQuitting());
  for (int time = 0; time < 2; ++time) GetEngine().Shutdown();
  EXPECT_EQ(log, (Log{"left", "paused", "resumed", "focused", "quitting", "destroyed"}));
}

struct Patch : SpriteRenderer {
  bool fails = false;
  void Start() override {
    if (fails) throw std::runtime_error("can't start");
  }
};

TEST_F(FrameTest, KeepsThePictureUntilWhatReplacesItCanBeDrawn) {
  const auto makePatch = [&]() -> auto& {
    auto& patch = Root().AddChild("Patch").Add<Patch>();
    patch.sprite = GetEngine().Graphics().Art().Get("white");
    patch.size = {1, 1};
    return patch;
  };
  std::function<void()> change;
  GetEngine().AddStep(Stage::Movement, [&] {
    // Emptied before it is called, so each change happens once, in the middle of a frame, where
    // the game's own movements would make it.
    if (change) std::exchange(change, {})();
  });
  const auto drawnAfterStep = [&] {
    Step();
    return Screen().LastFrame().vertices.size();
  };

  // Only the first of them is drawn, so the count below is that of a single patch.
  auto &old = makePatch(), &hidden = makePatch();
  hidden.Object().SetActive(false);
  const auto one = drawnAfterStep();
  ASSERT_GT(one, 0u);
  change = [&] {
    old.Object().Destroy();
    makePatch().fails = true;
    makePatch();
  };
  // The new patches haven't started when this frame is drawn, so the destroyed one stays in the
  // picture. On the next frame both of them are there, and it is gone.
  EXPECT_EQ(drawnAfterStep(), one) << "the old one is still seen";
  EXPECT_EQ(drawnAfterStep(), 2 * one) << "also the one that fails";
  ExpectException("can't start");

  // Cards in flight show one shadow after the other.
  change = [&] {
    hidden.Object().SetActive(true);
    Root().Children().back()->SetActive(false);
  };
  // The patch switched off here goes at once, as the one switched on isn't newly made. The one
  // that can't start is alone for this frame, and the other joins it on the next.
  EXPECT_EQ(drawnAfterStep(), one) << "what was there already holds nothing up";
  EXPECT_EQ(drawnAfterStep(), 2 * one);
}

TEST_F(FrameTest, APictureDissolvesIntoWhatTakesItsPlace) {
  GetEngine().Graphics();
  Step();
  GetEngine().Dissolve();
  Step(0.08);
  ASSERT_EQ(Screen().LastFrame().vertices.size(), 4u);
  // Half of 255: 0.08 s is the middle of the fade, and another 0.08 s later nothing is left of the
  // old picture.
  EXPECT_EQ(Screen().LastFrame().vertices[0].color[3], 128);
  Step(0.08);
  EXPECT_TRUE(Screen().LastFrame().vertices.empty());
}

TEST_F(FrameTest, APreparedCopyIsNewWhenItComes) {
  GetEngine().Templates().Add("Area", R"({"children": [{"components": [{"type": "engine.SpriteRenderer"}]}]})");
  // Makes a copy in advance. The two frames that follow mustn't age it: it counts as new from
  // Instantiate on, until a frame has passed.
  Prototype("Area");
  Step();
  Step();
  EXPECT_TRUE(Instantiate("Area", Root()).Children()[0]->IsNew());
  Step();
  EXPECT_FALSE(Root().Children()[0]->Children()[0]->IsNew());
}

TEST(Rest, IsLookedAtNowAndThenUntilSomethingHappens) {
  struct Counting : SpriteRenderer {
    int looks = 0;
    void Draw(Painter&, const Camera&) override { ++looks; }
  };
  base::Context context;
  Engine engine({.display = std::make_unique<OnlyChanges<RecordingDisplay>>()});
  auto& object = engine.Scene().Root().AddChild("A");
  auto& looks = object.Add<Counting>().looks;
  const auto looksIn = [&](int frames) {
    const int before = looks;
    for (int frame = 0; frame < frames; ++frame) engine.Step();
    return looks - before;
  };
  const std::function<void()> happenings[] = {
      [] {},
      [&] { engine.Refresh(); },
      [&] { engine.Input().Move({1, 1}); },
      [&] { engine.Scene().Root().AddChild("B").Add<Counting>(); },
      // What moves again after a pause is seen from its first frame on.
      [&] { MakeTimeline()->AppendInterval(5).Append(MoveTo(object, {1, 1, 1}, 0.1f)).Play(), looksIn(299); },
  };
  for (const auto& happen : happenings) {
    happen();
    // Whatever happened, 120 frames in a row are drawn. After 60 more the engine is at rest and
    // looks at every twelfth frame, 5 of 60. The first entry does nothing: a new engine starts
    // awake.
    EXPECT_EQ(looksIn(120), 120);
    looksIn(60);
    EXPECT_TRUE(engine.IsStill());
    EXPECT_EQ(looksIn(60), 5);
  }
  engine.Input().Move({2, 2});
  EXPECT_FALSE(engine.IsStill()) << "the frame for it comes at once";
}

TEST_F(FrameTest, SuspensionPassesOnlyRealTime) {
  GetEngine().paused.SubscribeForever([&](bool isPaused) { log.push_back(isPaused ? "paused" : "resumed"); });
  const auto game = base::Delay(10), real = base::DelayRealtime(10);
  const auto before = Clock().UtcNow();
  GetEngine().Suspend(20);
  EXPECT_EQ(log, (Log{"paused", "resumed"}));
  EXPECT_EQ((Clock().UtcNow() - before).TotalSeconds(), 20);
  Step();
  // The 20 s away are more than the 10 s of the real wait, but the game's wait hasn't moved on by
  // them. At double speed 5.1 s then count as 10.2 s, enough for it.
  EXPECT_TRUE(real.IsCompleted());
  EXPECT_FALSE(game.IsCompleted());
  GetEngine().Time().timeScale = 2;
  StepFor(5.1);
  EXPECT_TRUE(game.IsCompleted());
}

TEST_F(FrameTest, TheGameIsAwayWhileTheComputerSleeps) {
  Root().AddChild("A").Add<Staged>().log = &log;
  // A jump of an hour is taken as sleep and told as a pause and its end. If the game was paused
  // before, waking up must not resume it.
  PassTime(GetEngine(), 3600);
  EXPECT_EQ(log, (Log{"paused", "resumed"}));
  GetEngine().SetPaused(true);
  PassTime(GetEngine(), 3600);
  EXPECT_TRUE(GetEngine().IsPaused()) << "its window is still minimised";
}

}  // namespace
}  // namespace engine
