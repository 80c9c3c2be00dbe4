/*
 * Checks clips on three levels: a mixer that writes weighted curves into the properties of an
 * object tree, a player that runs clips by name and calls their events, and a state machine that
 * moves between clips by triggers and exit times. Clips are read from JSON text, as the game's
 * data would be. A small test component receives both the values and the calls, so a test sets
 * time and weight, or steps frames, and then compares its volume and its list of calls.
 */
#include "engine/movement/clip_player.h"
#include "engine/movement/state_machine.h"
#include "engine/testing/engine_test.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"

namespace engine {
namespace {

using Calls = std::vector<std::string>;

// Takes part in clips in two ways: volume is described below, so a curve can find it by name,
// while Say has to be registered with the type to be called by events.
struct Speaker : Component {
  float volume = 0;
  Calls calls;
  void Say(const std::string& text) { calls.push_back(text); }
};
BOOST_DESCRIBE_STRUCT(Speaker, (Component), (volume))

ClipPtr Read(std::string_view text) {
  auto [clip, problems] = base::ReadText<ClipPtr>(text);
  EXPECT_EQ(base::TextOf(problems), "");
  return clip;
}

class ClipTest : public testing::EngineTest {
 protected:
  // The type must be known before an object is made from text that names it. StateMachineTest
  // relies on this: its popup is a member, made after this constructor has run.
  ClipTest() { GetEngine().Types().Add<Speaker>("test.Speaker", {{"Say", &Speaker::Say}}); }

  SceneObject& object = Root().AddChild("Popup");
};

TEST_F(ClipTest, MovesEverythingThatHasAName) {
  auto& panel = object.AddChild("Panel");
  // Gives the panel a rectangle for the curves of position and size. Its height of 100 is not
  // moved by a curve and shows up again in SizeDelta below.
  panel.SetRectInParent({});
  auto& group = panel.Add<CanvasGroup>();
  auto& picture = object.Add<Picture>();
  auto& speaker = object.Add<Speaker>();
  ClipMixer mixer(object);
  mixer.Add(Read(R"({"curves": {
    "Panel.alpha": [[0, 0], [1, 1]], ".alpha": [[0, 1], [1, 0]], ".color.r": [[0, 0], [1, 1]],
    ".volume": [[0, 0], [1, 8]], "Panel.blocksTouches": [[0, 0], [0.9, 1]], "Panel.active": [[0, 1], [0.4, 0]],
    "Panel.anchoredPosition": [[0, [0, 0]], [1, [10, 20]]], "Panel.size.x": [[0, 100], [1, 200]],
    ".position.y": [[0, 0], [1, 4]], ".rotation": [[0, 0], [1, 90]], ".scale": [[0, 1], [1, 2]],
    ".nothing": [[0, 0]]}})"));
  mixer.SetWeight(0, 1);
  mixer.SetTime(0, 0.5f);
  mixer.Show();
  EXPECT_EQ(group.alpha, 0.5f);
  // The object has no CanvasGroup of its own, so ".alpha" lands in the alpha of the picture's
  // colour. Halfway, red has risen to 0.5 and alpha has fallen to 0.5, while green and blue stay
  // 1.
  EXPECT_EQ(picture.color, Color(0.5f, 1, 1, 0.5f));
  EXPECT_EQ(speaker.volume, 4);
  // At 0.5 this curve is on its way from 0 to 1 at 0.9, past the middle, and the flag is still
  // off: it isn't rounded.
  EXPECT_FALSE(group.blocksTouches);
  EXPECT_FALSE(panel.IsActiveSelf());
  EXPECT_EQ(panel.AnchoredPosition(), Vector2(5, 10));
  EXPECT_EQ(panel.SizeDelta(), Vector2(150, 100));
  EXPECT_EQ(object.Position(), Vector3(0, 2, 0));
  EXPECT_EQ(object.Rotation().z, 45);
  // One number scales all three axes, as one number for the rotation turns around z.
  EXPECT_EQ(object.Scale(), Vector3(1.5f, 1.5f, 1.5f));
  EXPECT_TRUE(GetContext().Log().Contains("\".nothing\", which isn't there"));

  // Refused are a name without a dot, a colour given as a word, keys with different numbers of
  // values, and the name of a clip that doesn't exist.
  for (const auto* text : {R"({"curves": {"alpha": [[0, 0]]}})", R"({"curves": {".color": [[0, "red"]]}})",
                           R"({"curves": {".position": [[0, [1, 2]], [1, [1, 2, 3]]]}})", R"("no_such_clip")"})
    EXPECT_FALSE(base::ReadText<ClipPtr>(text)) << text;
}

TEST_F(ClipTest, MixesByWeight) {
  auto& speaker = object.Add<Speaker>();
  speaker.volume = 10;
  const auto low = Read(R"({"curves": {".volume": [[0, 0]]}})"), high = Read(R"({"curves": {".volume": [[0, 4]]}})");
  for (const auto rest : {ClipMixer::Rest::Original, ClipMixer::Rest::Shared}) {
    ClipMixer mixer(object, rest);
    mixer.Add(low);
    mixer.Add(high);
    mixer.SetWeight(0, 0.25f);
    mixer.SetWeight(1, 0.75f);
    mixer.Show();
    EXPECT_EQ(speaker.volume, 3);
    mixer.SetWeight(0, 0);
    mixer.SetWeight(1, 0.5f);
    mixer.Show();
    // Half of the weight is missing. Original fills it with the value from before, 0.5 * 4 + 0.5 *
    // 10 = 7; Shared divides by the weight there is and gets 4.
    EXPECT_EQ(speaker.volume, rest == ClipMixer::Rest::Original ? 7 : 4);
    mixer.SetWeight(1, 0);
    mixer.Show();
    // With no weight at all, Original gives back the 10 from before, and Shared leaves the last
    // value as it is.
    EXPECT_EQ(speaker.volume, rest == ClipMixer::Rest::Original ? 10 : 4);
  }
}

TEST_F(ClipTest, PlaysClipsByName) {
  auto& speaker = object.Add<Speaker>();
  auto& player = object.Add<ClipPlayer>();
  Calls ended;
  player.ended.SubscribeForever([&](const std::string& name) { ended.push_back(name); });
  // The delimiter "json" is needed because a call such as "Say(start)" contains the two characters
  // that would end a plain raw string.
  player.Add(Read(R"json({"name": "up", "curves": {".volume": [[0, 0], [1, 1]]}, "events": [
      {"time": 0, "call": "Say(start)"}, {"time": 0.5, "call": "Say"}, {"time": 1, "call": "Say(end)"}]})json"));
  player.Add(Read(R"json({"name": "round", "loops": true, "length": 1, "curves": {".position.x": [[0, 0], [1, 1]]},
                          "events": [{"time": 0.25, "call": "Say(quarter)"}]})json"));
  EXPECT_FALSE(player.Play("down"));
  EXPECT_TRUE(player.Play("up"));
  Step(0.25);
  EXPECT_EQ(speaker.volume, 0.25f);
  EXPECT_EQ(player.Find("up")->NormalizedTime(), 0.25f);
  // One long frame passes the events at 0.5 and at 1. Both are called, in order, and "Say" without
  // brackets hands over an empty text.
  Step(5);
  EXPECT_EQ(speaker.volume, 1);
  EXPECT_EQ(speaker.calls, (Calls{"start", "", "end"}));
  EXPECT_EQ(ended, Calls{"up"});
  EXPECT_FALSE(player.IsPlaying());

  speaker.calls.clear();
  player.Play("round");
  // Two and a half rounds pass the quarter three times, at 0.25, 1.25 and 2.25.
  Step(2.5);
  EXPECT_EQ(object.Position().x, 0.5f);
  EXPECT_EQ(speaker.calls, (Calls{"quarter", "quarter", "quarter"}));
  player.Stop();
  // Setting the time of a stopped clip moves nothing by itself; the position stays at 0.5 through
  // the next frame.
  player.Find("round")->SetNormalizedTime(0);
  Step();
  EXPECT_EQ(object.Position().x, 0.5f);
  player.Sample(player.Find("up")->clip, 0.5f);
  EXPECT_EQ(speaker.volume, 0.5f);
  EXPECT_EQ(object.Position().x, 0.5f) << "what the other clip has moved stays";
  EXPECT_EQ(ended.size(), 1u);
}

TEST_F(ClipTest, PlaysAnewForWhoeverHearsOfItsEnd) {
  auto& speaker = object.Add<Speaker>();
  auto& player = object.Add<ClipPlayer>();
  player.clip = Read(R"({"curves": {".volume": [[0, 0], [1, 8]]}})");
  player.ended.SubscribeForever([this](const std::string&) {
    // Switching the object off and on inside the event starts the default clip again while the
    // player is still telling of its end. Half a second later the volume must be 4, halfway to 8.
    object.SetActive(false);
    object.SetActive(true);
  });
  Step(1);
  EXPECT_EQ(speaker.volume, 8);
  Step(0.5);
  EXPECT_EQ(speaker.volume, 4);
}

class StateMachineTest : public ClipTest {
 protected:
  StateMachineTest() {
    // The popup already exists here, but the machine enters its first state on a later step, so
    // "+Off" is still heard.
    machine.entered.SubscribeForever([this](const std::string& state) { calls.push_back("+" + state); });
    machine.exited.SubscribeForever([this](const std::string& state) { calls.push_back("-" + state); });
  }
  Calls Taken() { return std::exchange(calls, {}); }

  // Has to be declared before machine and speaker, which are taken from it. The transition to
  // Close names no "from", so it starts from any state, even from Off.
  SceneObject& popup = Make(R"json({"components": [{"type": "test.Speaker"}, {"type": "engine.StateMachine",
    "states": [
      {"name": "Off"},
      {"name": "Open", "clip": {"curves": {".volume": [[0, 0], [1, 10]]},
                                "events": [{"time": 1, "call": "Say(open)"}]}},
      {"name": "Idle", "clip": {"loops": true, "curves": {".volume": [[0, 10], [1, 10]]}}},
      {"name": "Close", "clip": {"curves": {".volume": [[0, 10], [1, 0]]}}}],
    "transitions": [
      {"from": "Off", "to": "Open", "trigger": "Open"}, {"from": "Open", "to": "Idle", "exitTime": 1},
      {"to": "Close", "trigger": "Close", "seconds": 0.5}, {"from": "Close", "to": "Off", "exitTime": 1}]}]})json");
  StateMachine& machine = popup.Get<StateMachine>();
  Speaker& speaker = popup.Get<Speaker>();
  Calls calls;
};

TEST_F(StateMachineTest, FollowsItsTriggers) {
  Step();
  EXPECT_TRUE(machine.Is("Off"));
  machine.SetTrigger("Open");
  Step(0.5);
  EXPECT_EQ(speaker.volume, 5);
  EXPECT_EQ(machine.CurrentState().normalizedTime, 0.5f);
  EXPECT_EQ(machine.CurrentState().length, 1);
  EXPECT_FALSE(machine.CurrentState().loops);
  // Open stands at 0.5 s and ends at 1 s, so 0.5 s of this frame go to Open and the other 1.25 s
  // to Idle, whose clip is 1 s long.
  Step(1.75);
  EXPECT_TRUE(machine.Is("Idle"));
  EXPECT_EQ(machine.CurrentState().normalizedTime, 1.25f) << "nothing of a long frame is lost";
  EXPECT_EQ(speaker.calls, Calls{"open"});

  machine.SetTrigger("Close");
  Step(0.25);
  EXPECT_TRUE(machine.Is("Close"));
  // 0.25 s into a transition of 0.5 s both clips have half the weight: Idle gives 10, and Close
  // has come down to 7.5 after a quarter of its second.
  EXPECT_FLOAT_EQ(speaker.volume, 0.5f * 10 + 0.5f * 7.5f);
  Step(0.5);
  // The transition is over, and Close alone stands at 0.75 s.
  EXPECT_FLOAT_EQ(speaker.volume, 2.5f);
  Step(0.5);
  EXPECT_EQ(Taken(), (Calls{"+Off", "-Off", "+Open", "-Open", "+Idle", "-Idle", "+Close", "-Close", "+Off"}));
  EXPECT_EQ(speaker.volume, 0) << "as it was before";
  machine.SetTrigger("Close");
  Step();
  EXPECT_EQ(Taken(), (Calls{"-Off", "+Close"}));
}

TEST_F(StateMachineTest, GoesOnAfterAnErrorOfWhoeverHearsOfIt) {
  ExpectException("no voice");
  machine.entered.SubscribeForever([](const std::string& state) {
    if (state == "Open") throw std::runtime_error("no voice");
  });
  machine.SetTrigger("Open");
  for (int frame = 0; frame < 3; ++frame) Step(0.5);
  EXPECT_TRUE(machine.Is("Idle"));
}

TEST_F(StateMachineTest, KeepsItsStateWhileSwitchedOff) {
  machine.SetTrigger("Open");
  Step(0.5);
  popup.SetActive(false);
  Step(3);
  EXPECT_EQ(machine.CurrentState().normalizedTime, 0.5f);
  const auto state = machine.CurrentState();
  // The rest of the clip, 1 * (1 - 0.5) = 0.5 s, brings the machine just to the exit time. Advance
  // works on an object that is switched off; a trigger set meanwhile is kept until frames reach
  // the machine again.
  machine.Advance(state.length * (1 - state.normalizedTime));
  EXPECT_TRUE(machine.Is("Idle")) << "moved on by hand";
  machine.SetTrigger("Close");
  EXPECT_TRUE(machine.Is("Idle"));
  popup.SetActive(true);
  Step(0.1);
  EXPECT_TRUE(machine.Is("Close"));
}

}  // namespace
}  // namespace engine
