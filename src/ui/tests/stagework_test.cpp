/*
 * Checks widgets whose appearance is a set of weighted states, grouped so that the states of a
 * linked group share their weight. Sequences fade between these states, and buttons, toggles,
 * toggle groups, containers and tooltips play such sequences when they change. Some tests tick the
 * looks by hand to check exact weights and times; others add an updater component and let the
 * frames of the engine do it. Events and weights mostly change with a tick and not with the call
 * that asked for it, so many checks come in pairs, before and after a tick.
 */
#include "base/json.h"
#include "engine/ui/picture.h"
#include "ui/stagework/awaiting.h"
#include "ui/stagework/button.h"
#include "ui/stagework/loading.h"
#include "ui/stagework/tooltip.h"
#include "ui/stagework/visual_object_updater.h"
#include "ui/tests/ui_test.h"

namespace ui::stagework {
namespace {

// The state "b" drives the fill of the picture to 1, while "a" has no clip. Widgets here start
// with a fill of 0.5, so the fill tells which look is shown: 0.5 for "a", 1 for "b".
constexpr auto twoLooks = R"([{"states": [{"id": "a"},
  {"id": "b", "animationClip": {"curves": {".fillAmount": [[0, 1]]}}}]}])";

class StageworkTest : public ui::testing::UiTest {
 protected:
  // Returns the inside of a JSON object without its braces, so that it can be used alone or as a
  // child. Extra components are appended to the list as they are and must therefore start with a
  // comma.
  static std::string Widget(const std::string& groups, const std::string& components = "") {
    return R"("rect": {}, "components": [{"type": "engine.Picture", "fillAmount": 0.5},
      {"type": "ui.VisualObject", "groups": )" +
           groups + "}" + components + "]";
  }
  engine::SceneObject& MakeWidget(const std::string& groups, const std::string& components = "") {
    return Make("{" + Widget(groups, components) + "}");
  }
  // Looks that this test ticks by itself.
  VisualObject& MakeLooks(const std::string& groups) {
    // This widget has no updater, so it has to be initialized here, and its time stands still
    // until the test calls Tick.
    auto& looks = MakeWidget(groups).Get<VisualObject>();
    looks.Initialize();
    return looks;
  }
  // The id must exist: a failed expectation doesn't stop the test, and the state is dereferenced
  // right after it.
  static const State& StateOf(VisualObject& looks, const char* id) {
    State* state = nullptr;
    Group* group = nullptr;
    EXPECT_TRUE(looks.TryGetState(id, state, group)) << id;
    return *state;
  }
  // Reads the steps into the given sequence and hands the same one back, so that Play or a
  // subscription can follow in the same expression. Complaints of the reader fail the test.
  static Sequence& Filled(Sequence& sequence, const std::string& steps) {
    EXPECT_EQ(base::TextOf(base::Fill(sequence, base::ParseJson(steps).value)), "");
    return sequence;
  }
};

// ---- Looks and transitions

TEST_F(StageworkTest, FadesFromTheFirstLookToOthersAndRests) {
  auto& looks = MakeLooks(R"([{"states": [{"id": "a"}, {"id": "b"}, {"id": "c"}]},
                              {"isUnlinked": true, "states": [{"id": "d"}, {"id": "e"}]}])");
  EXPECT_EQ(StateOf(looks, "a").Weight(), 1);
  EXPECT_EQ(StateOf(looks, "d").Weight(), 1);
  // The first state of each group starts with full weight, and with nothing to fade or play, a
  // single tick brings the looks to rest.
  looks.Tick(0.1f);
  EXPECT_FALSE(looks.NeedsTicks());

  Sequence sequence;
  Filled(sequence, R"([{"crossFade": "b"}, {"crossFade": "e", "settings": {"duration": 0.1}}])").Play(looks);
  // The fade to "b" is half done after 0.125 seconds, and "a" gives up what "b" gains, so both
  // stand at 0.5. The fade to "e" takes 0.1 seconds and is already over.
  looks.Tick(0.125f);
  EXPECT_FLOAT_EQ(StateOf(looks, "b").Weight(), 0.5f);
  EXPECT_FLOAT_EQ(StateOf(looks, "a").Weight(), 0.5f);
  EXPECT_EQ(StateOf(looks, "d").Weight(), 1);  // not linked
  EXPECT_EQ(StateOf(looks, "e").Weight(), 1);

  // What is half there comes sooner; the others share what is left.
  Sequence other;
  Filled(other, R"([{"crossFade": "a"}])").Play(looks);
  // From 0.5, "a" gains 0.25 in 0.03125 seconds. That is 8 per second, twice the mean rate of 4 at
  // which "b" rose before.
  looks.Tick(0.03125f);
  EXPECT_FLOAT_EQ(StateOf(looks, "a").Weight(), 0.75f);
  EXPECT_FLOAT_EQ(StateOf(looks, "b").Weight(), 0.25f);
  // Skipping sets the final weights at once, but the looks still ask for ticks. Two of zero length
  // are enough to let them rest.
  looks.Skip();
  EXPECT_EQ(StateOf(looks, "a").Weight(), 1);
  EXPECT_TRUE(looks.NeedsTicks());
  looks.Tick(0);
  looks.Tick(0);
  EXPECT_FALSE(looks.NeedsTicks());
}

TEST_F(StageworkTest, PlaysClipsAsTheirModeSays) {
  struct Case {
    const char* mode;
    bool isReversed;
    float time;
    float expected;
  };
  // The clip lasts one second. Played forward, 1.5 is held at 1, 1.25 loops to 0.25 and bounces
  // back to 0.75. Reversed playback acts as if time ran below zero: -0.5 is held at 0, -0.25 loops
  // to 0.75 and bounces to 0.25.
  for (const auto& [mode, isReversed, time, expected] :
       {Case{"Hold", false, 1.5f, 1}, Case{"Hold", true, 0.5f, 0}, Case{"Loop", false, 1.25f, 0.25f},
        Case{"Loop", true, 0.25f, 0.75f}, Case{"PingPong", false, 1.25f, 0.75f},
        Case{"PingPong", true, 0.25f, 0.25f}}) {
    auto& looks = MakeLooks(R"([{"states": [{"id": "a", "animationClip": {"length": 1}, "playbackMode": ")" +
                            std::string(mode) + R"(", "reversePlayback": )" + (isReversed ? "true" : "false") + "}]}]");
    looks.Tick(time);
    EXPECT_FLOAT_EQ(StateOf(looks, "a").Time(), expected) << mode << isReversed;
    // Loops and bounces never end, so they must go on asking for ticks; a held clip may rest.
    EXPECT_TRUE(looks.NeedsTicks() || std::string(mode) == "Hold");
  }
}

TEST_F(StageworkTest, SequencesRunSideBySideOrStepByStep) {
  auto& looks = MakeLooks(R"([{"states": [{"id": "a"}, {"id": "b"}]}, {"states": [{"id": "c"}, {"id": "d"}]}])");
  std::string told;
  Sequence sequence;
  // The first step concerns one group, the other two the second group. Groups run side by side,
  // while steps in the same group queue up: the fade to "d" waits for the 0.5 seconds on "c".
  Filled(sequence, R"([{"crossFade": "b", "settings": {"duration": 1}}, {"wait": "c", "settings": {"duration": 0.5}},
                       {"crossFade": "d", "settings": {"duration": 0}}])");
  sequence.start.SubscribeForever([&] { told += "start "; });
  sequence.complete.SubscribeForever([&] { told += "complete "; });
  // Playing alone tells nothing; the start is told with the first tick. The sequence completes at
  // 0.5 seconds, when the last step is done, though "b" is only halfway through its second.
  sequence.Play(looks);
  EXPECT_EQ(told, "");
  looks.Tick(0.25f);
  EXPECT_EQ(told, "start ");
  EXPECT_TRUE(sequence.IsPlaying());
  looks.Tick(0.25f);
  EXPECT_EQ(told, "start complete ");  // whatever the other group still does
  EXPECT_FLOAT_EQ(StateOf(looks, "b").Weight(), 0.5f);

  looks.Skip();
  Sequence again;
  // Played sequentially, the steps wait for each other even across groups: "c" has no weight while
  // "a" fades for the first second, and gets it in the next.
  Filled(again, R"([{"crossFade": "a", "settings": {"duration": 1}}, {"crossFade": "c", "settings": {"duration": 1}}])")
      .PlaySequentially(looks);
  looks.Tick(0.5f);
  EXPECT_EQ(StateOf(looks, "c").Weight(), 0);
  looks.Tick(0.5f);
  looks.Tick(1);
  EXPECT_EQ(StateOf(looks, "c").Weight(), 1);
  EXPECT_FALSE(again.IsPlaying());
}

TEST_F(StageworkTest, ACallbackMayReplaceTheQueueThatItIsPartOf) {
  auto& looks = MakeLooks(twoLooks);
  Sequence next;
  Filled(next, R"([{"crossFade": "b", "settings": {"duration": 0}}])");
  int starts = 0;
  next.start.SubscribeForever([&] { ++starts; });
  // The callback runs inside a tick and replaces the queue being worked on. The nested tick starts
  // the first play; the second play is left to the outer tick, which goes on with the new queue.
  // Hence two starts from one call below.
  looks.AddCallback(
      "a",
      [&] {
        next.Play(looks);
        looks.Tick(0);
        next.Play(looks);
      },
      true);
  looks.Tick(0.1f);
  EXPECT_EQ(starts, 2);
  EXPECT_EQ(StateOf(looks, "b").Weight(), 1);

  Sequence skipped;
  // Skipping from within the start of a sequence must also work: the fade ends at full weight in a
  // tick of zero length.
  Filled(skipped, R"([{"crossFade": "a"}])").start.SubscribeForever([&] { looks.Skip(); });
  skipped.Play(looks);
  looks.Tick(0);
  EXPECT_EQ(StateOf(looks, "a").Weight(), 1);
}

TEST_F(StageworkTest, WaitsEndWithThePlayHoweverItEnds) {
  auto& looks = MakeWidget(twoLooks, R"(, {"type": "ui.VisualObjectUpdater"})").Get<VisualObject>();
  Sequence sequence;
  // With no sequence, or one without steps, there is nothing to wait for and the task is complete
  // at once.
  EXPECT_TRUE(PlayAsync(nullptr, looks).IsCompleted());
  EXPECT_TRUE(PlayAsync(&sequence, looks).IsCompleted());
  Filled(sequence, R"([{"crossFade": "b", "settings": {"duration": 0.1}}])");

  auto silent = PlayAsync(&sequence, looks, false, true, false);
  EXPECT_FALSE(silent.IsCompleted());
  StepUntil(silent);
  EXPECT_EQ(StateOf(looks, "b").Weight(), 1);

  // Another sequence takes over the same group. The wait for the first one must end all the same,
  // or its caller would hang.
  auto dropped = PlayAsync(&sequence, looks);
  Sequence other;
  Filled(other, R"([{"crossFade": "a"}])").Play(looks);
  StepUntil(dropped);
  EXPECT_FALSE(sequence.IsPlaying());

  // Destroying the widget in the middle of a play also ends the wait.
  auto lost = PlayAsync(&other, looks);
  looks.Object().Destroy();
  StepUntil(lost);
}

// Initialization refuses a group with the same id twice, since states are looked up by id, and a
// group without states, which would have no first look to show.
TEST_F(StageworkTest, NamesMustBeUniqueAndGroupsFilled) {
  auto& twice = MakeWidget(R"([{"states": [{"id": "a"}, {"id": "a"}]}])").Get<VisualObject>();
  EXPECT_THROW(twice.Initialize(), std::logic_error);
  EXPECT_THROW(MakeWidget(R"([{}])").Get<VisualObject>().Initialize(), std::logic_error);
}

// ---- Components

constexpr auto updater = R"(, {"type": "ui.VisualObjectUpdater"})";

TEST_F(StageworkTest, APressShowsInTheSameFrameAndARestingWidgetIsNotTicked) {
  auto& object = MakeWidget(twoLooks, std::string(R"(, {"type": "ui.Button", "up": [{"crossFade": "a"}],
    "down": [{"crossFade": "b", "settings": {"duration": 0.1, "easeType": "OutExpo"}}]})") +
                                          updater);
  auto& button = object.Get<Button>();
  StepFor(0.2);
  EXPECT_FALSE(button.NeedsTicks());
  // One frame after the press the fill is above 0.8, well past the middle between 0.5 and 1. The
  // steep start of the easing makes the press visible at once, and after the fade the button rests
  // again.
  button.Down();
  Step();
  EXPECT_GT(object.Get<engine::Picture>().fillAmount, 0.8f);
  StepFor(0.2);
  EXPECT_FLOAT_EQ(object.Get<engine::Picture>().fillAmount, 1);
  EXPECT_FALSE(button.NeedsTicks());

  // What it is told while it is switched off shows afterwards.
  object.Get<VisualObject>().SetEnabled(false);
  button.Up();
  StepFor(0.1);
  object.Get<VisualObject>().SetEnabled(true);
  StepFor(0.3);
  EXPECT_FLOAT_EQ(object.Get<engine::Picture>().fillAmount, 0.5f);
}

// Clicks are told at once, but the start of a sequence waits for the tick, so "clicked" comes
// before "down" although Down was called first. Once closed, the button plays its way up, ignores
// the press, and tells of the click through the other event.
TEST_F(StageworkTest, AClosedButtonComesUpButTellsOfItsClicksElsewhere) {
  auto& button = MakeWidget(twoLooks, std::string(R"(, {"type": "ui.Button", "up": [{"crossFade": "a"}],
    "down": [{"crossFade": "b"}]})") + updater)
                     .Get<Button>();
  std::string told;
  button.clicked.SubscribeForever([&](IClickable&) { told += "clicked "; });
  button.clickedNonInteractive.SubscribeForever([&](IClickable&) { told += "closed "; });
  button.up.start.SubscribeForever([&] { told += "up "; });
  button.down.start.SubscribeForever([&] { told += "down "; });
  button.Down();
  button.Click();
  Step();
  button.SetInteractive(false);
  button.Down();
  button.Up();
  button.Click();
  Step();
  EXPECT_EQ(told, "clicked down closed up ");
}

constexpr auto toggle = R"(, {"type": "ui.Toggle", "on": [{"crossFade": "b"}], "off": [{"crossFade": "a"}]})";

TEST_F(StageworkTest, AToggleTellsOfItsStateWithTheNextTick) {
  auto& one = MakeWidget(twoLooks, std::string(toggle) + updater).Get<Toggle>();
  std::string told;
  one.toggled.SubscribeForever([&](IToggleable&, bool isOn) { told += isOn ? "on " : "off "; });
  one.valueChanged.SubscribeForever([&](bool isOn) { told += isOn ? "true " : "false "; });
  // The state changes with the click, the events wait for a tick. Setting the toggle back without
  // notice before that tick also drops the waiting announcement, so nothing is told.
  one.Click();
  EXPECT_TRUE(one.IsOn());
  EXPECT_EQ(told, "");
  StepUntil(SetIsOnWithoutNotifyAsync(one, false));
  EXPECT_EQ(told, "");
  StepUntil(SetToggleAsync(one, true));
  EXPECT_EQ(told, "on true ");
  // A change without a sequence to play has nothing to wait for.
  EXPECT_TRUE(SetInteractiveAsync(one, false).IsCompleted());  // it has no look for that
}

// Builds groups of three toggles. The list of toggles is replaced with each new group, so clicks
// and checks refer to the latest one. The settings follow the type in the JSON and must start with
// a comma.
class ToggleGroupTest : public StageworkTest {
 protected:
  // Three toggles, ticked in their order.
  ToggleGroup& MakeGroup(const std::string& settings) {
    const auto one = "{" + Widget(twoLooks, std::string(toggle) + updater) + "}";
    auto& object = Make(R"({"components": [{"type": "ui.ToggleGroup")" + settings + "}" + updater +
                        R"(], "children": [)" + one + "," + one + "," + one + "]}");
    toggles = object.FindAllBelow<Toggle>();
    Step();
    return object.Get<ToggleGroup>();
  }
  // One digit for each toggle in order: "010" means that just the middle one is on.
  std::string On() const {
    std::string on;
    for (auto* each : toggles) on += each->IsOn() ? '1' : '0';
    return on;
  }
  // Half a second leaves the group time to correct the toggles after the click.
  void Click(int index) {
    toggles[std::size_t(index)]->Click();
    StepFor(0.5);
  }
  std::vector<Toggle*> toggles;
};

TEST_F(ToggleGroupTest, KeepsWithinItsLimits) {
  MakeGroup(R"(, "correctionMode": "MostRecent")");
  Click(0);
  Click(1);
  EXPECT_EQ(On(), "010");

  // Setting a toggle that is already on doesn't count as another member, so it isn't switched off
  // to make room.
  toggles[1]->SetToggle(true);  // once more
  StepFor(0.5);
  EXPECT_EQ(On(), "010");

  MakeGroup(R"(, "maxGroupSize": 2)");
  // With room for two, the third click pushes out the oldest, which is the first toggle.
  for (const int index : {0, 1, 2}) Click(index);
  EXPECT_EQ(On(), "011");

  MakeGroup(R"(, "minGroupSize": 1)");
  Click(2);
  EXPECT_EQ(On(), "001");
  // The last toggle may not go off when one is required. The group turns it back on before its
  // look starts to fade. Clicking another one still moves the choice, as the limit of one makes
  // the old toggle yield.
  toggles[2]->Click();
  StepFor(0.1);
  EXPECT_EQ(StateOf(*toggles[2]->VisualObject(), "b").Weight(), 1) << "it doesn't even blink";
  StepFor(0.4);
  EXPECT_EQ(On(), "001");
  Click(1);
  EXPECT_EQ(On(), "010");
}

// If the limits contradict each other, the upper one wins: three are required, one is allowed, and
// one is on.
TEST_F(ToggleGroupTest, AsksForNoMoreThanMayBeOn) {
  auto& group = MakeGroup(R"(, "minGroupSize": 3, "maxGroupSize": 1)");
  Click(0);
  Click(1);
  EXPECT_EQ(group.ActiveToggles().size(), 1u);
  EXPECT_EQ(On(), "010");
}

TEST_F(StageworkTest, AContainerRunsAndClosesItsChildrenAndTellsOnce) {
  const auto child = "{" + Widget(twoLooks, R"(, {"type": "ui.Button", "interactive": [{"crossFade": "a"}],
    "noninteractive": [{"crossFade": "b", "settings": {"duration": 0.1}}]})") +
                     "}";
  auto& object = Make(R"({"components": [{"type": "ui.Container"}], "children": [)" + child + "," + child +
                      R"(, {"name": "Inner", "components": [{"type": "ui.Container"}, {"type": "ui.Container"}],
                          "children": [)" +
                      child + "]}]}");
  auto& container = object.Get<Container>();
  std::string told;
  // The inner object is told of before the outer one, and once although it has two containers. The
  // second call finds everything prepared and tells nothing.
  Precache(container, [&](Container& changed) { told += changed.Name() + " "; });
  Precache(container, [&](Container&) { told += "again"; });
  EXPECT_EQ(told, "Inner " + object.Name() + " ");
  EXPECT_EQ(container.tickables.size(), 4u);
  EXPECT_EQ(GetTopmostComponents<Button>(engine::Search::ActiveOnly, {&object}).size(), 3u);

  object.Add<VisualObjectUpdater>();
  Step();
  told.clear();
  container.setInteractiveStart.SubscribeForever([&](IInteractive&, bool value) { told += value ? "?" : "start "; });
  container.setInteractiveComplete.SubscribeForever(
      [&](IInteractive&, bool value) { told += value ? "?" : "complete"; });
  // Removing from the back keeps the index 2 valid for the second call.
  container.RemoveChild(*container.tickables[3]);
  container.RemoveChild(*container.tickables[2]);
  // The container tells of the start and the end once for all its children; a "?" in the text
  // would betray a wrong value. The change reaches the children, as the second of them shows.
  StepUntil(SetInteractiveAsync(container, false));
  EXPECT_EQ(told, "start complete");
  EXPECT_FALSE(dynamic_cast<IInteractive&>(*container.interactives[1]).IsInteractive());

  // The loaded button joins the container in the callback, and the check right after it relies on
  // that having happened already.
  Loader::Load<Button>("GoldButton", object, [&](Button& loaded) { container.AddChild(loaded); });
  EXPECT_TRUE(container.ContainsChild(*object.FindChild("GoldButton")->Find<Button>()));
}

TEST_F(StageworkTest, ATooltipStaysForItsTimeAfterTheLastClick) {
  auto& object = MakeWidget(twoLooks, std::string(R"(, {"type": "ui.Button"}, {"type": "ui.ButtonTooltip",
    "button": "@", "opened": [{"crossFade": "b"}], "closed": [{"crossFade": "a"}]})"));
  auto& tooltip = object.Get<Tooltip>();
  tooltip.Initialize();
  object.Get<Button>().SetInteractive(true);
  int closings = 0;
  tooltip.closed.start.SubscribeForever([&] { ++closings; });
  // Each click starts the time anew. The second one comes after 1.5 seconds, and 1.9 more don't
  // close the tooltip; another 0.2 do, so it stays between 1.9 and 2.1 seconds. The tick of zero
  // length lets the closing sequence tell its start.
  object.Get<Button>().clicked(object.Get<Button>());
  tooltip.Tick(1.5f);
  object.Get<Button>().clicked(object.Get<Button>());
  tooltip.Tick(1.9f);
  EXPECT_EQ(closings, 0);
  tooltip.Tick(0.2f);
  tooltip.Tick(0);
  EXPECT_EQ(closings, 1);
  EXPECT_TRUE(tooltip.NeedsTicks());
}

}  // namespace
}  // namespace ui::stagework
