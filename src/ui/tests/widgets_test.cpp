/*
 * Drives the widgets through simulated frames and touches and checks what they show and whom they
 * tell. Each fixture test builds a widget from a named template or from inline JSON, acts on it by
 * touch or by direct calls, and steps time before it reads the result. Time moves only through the
 * step helpers, so an expectation placed before a step checks what must happen at once, and one
 * after it checks what an animation has reached. Event handlers add to local counters or strings,
 * which show the number and the order of the calls. Durations are mostly read from the widget
 * itself, so that a changed template still gets enough time.
 */
#include "device/i_haptic_feedback_provider.h"
#include "engine/ui/picture.h"
#include "ui/animation.h"
#include "ui/tests/ui_test.h"
#include "ui/widgets/ad_button.h"
#include "ui/widgets/control_animation.h"
#include "ui/widgets/darkener_controller.h"
#include "ui/widgets/event_view.h"
#include "ui/widgets/radio_button.h"
#include "ui/widgets/surface.h"
#include "ui/widgets/toggle_switch.h"
#include "ui/widgets/tooltip.h"
#include "ui/widgets/tooltip_controller.h"
#include "ui/widgets/ui_state.h"
#include "ui/widgets/value_label.h"

namespace ui {
namespace {

// Every test gets its own screen, with a canvas and an input receiver, below which MakeWidget puts
// its templates.
class WidgetsTest : public testing::UiTest {
 protected:
  WidgetsTest() { screen_.Add<engine::InputReceiver>(); }

  // In the middle of the screen, ready to be touched.
  template <class T>
  T& MakeWidget(const char* name) {
    // The step lets the new widget live through one frame before a test touches it or reads its
    // place.
    auto& widget = engine::Instantiate(name, screen_).Get<T>();
    Step();
    return widget;
  }
  // A frame later, and with some room for the frame that starts a sequence.
  void StepThrough(double seconds) { StepFor(seconds + 0.05); }

 private:
  // A default initializer runs before the constructor's body, so the canvas is there when the body
  // adds the InputReceiver. The lambda is needed because a reference must be bound at once, while
  // the canvas has to be added first.
  engine::SceneObject& screen_ = [this]() -> engine::SceneObject& {
    auto& screen = Root().AddChild("Screen");
    screen.Add<engine::Canvas>();
    return screen;
  }();
};

// Stands in for the device, so that a test can count the pulses a widget asks for.
struct CountingHaptics : device::IHapticFeedbackProvider {
  void TriggerButtonHaptic() override { ++count; }
  int count = 0;
};

// Clips name what they move only by its path, so a mistake shows when they play.
TEST_F(WidgetsTest, TheGalleryShowsTheWholeFamily) {
  // Half a second gives the clips of the gallery time to play and to log the paths they can't
  // find.
  const auto& gallery = engine::Instantiate("WidgetGallery", Root());
  StepFor(0.5);
  // The search gives npos when the phrase is missing, so any line that holds it fails and is
  // printed.
  for (const auto& line : GetContext().Log().Lines())
    EXPECT_EQ(line.text.find("which isn't there"), line.text.npos) << line.text;

  // The first switcher below the gallery. A click on its "On" child must hide that child and show
  // "Off".
  const auto& sound = gallery.FindBelow<UIStateSwitcher>()->Object();
  sound.FindChild("On")->Get<stagework::Button>().Click();
  EXPECT_TRUE(sound.FindChild("Off")->IsActive());
  EXPECT_FALSE(sound.FindChild("On")->IsActive());
}

TEST_F(WidgetsTest, AButtonGoesDownInTheFrameOfTheTouch) {
  const auto haptics = std::make_shared<CountingHaptics>();
  GetContext().Set<device::IHapticFeedbackProvider>(haptics);
  auto& button = MakeWidget<stagework::Button>("GoldButton");
  int clicks = 0;
  // The handler refers to a local of the test, which therefore has to outlive the last touch of
  // the button.
  button.clicked.SubscribeForever([&](stagework::IClickable&) { ++clicks; });
  const auto& surface = button.Object().Get<Surface>();
  Press(PointOf(button.Object()));
  // No step stands between the touch and this check: the surface must know of the press already.
  EXPECT_TRUE(surface.isPressed);
  Release(PointOf(button.Object()));
  EXPECT_FALSE(surface.isPressed);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(haptics->count, 1);

  // It may go while it is down: nobody hears of the release then.
  const auto place = PointOf(button.Object());
  Press(place);
  button.Object().SetActive(false);
  // The button is inactive here and misses the release, so it has to forget the press by itself.
  Release(place);
  button.Object().SetActive(true);
  StepFor(0.2);
  EXPECT_FALSE(surface.isPressed);

  // The second argument asks for the change at once: after a single frame the amount is exactly 1,
  // and the tap that follows must not count as a click.
  button.SetInteractive(false, true);
  Step();
  EXPECT_EQ(surface.disabledAmount, 1);
  TapOn(button.Object());
  EXPECT_EQ(clicks, 1);
  // Without that argument the amount moves gradually from 1 to 0, and after 0.05 seconds it must
  // lie strictly between them.
  button.SetInteractive(true);
  StepFor(0.05);
  EXPECT_TRUE(surface.disabledAmount > 0 && surface.disabledAmount < 1);  // it doesn't flash up
}

TEST_F(WidgetsTest, ARadioButtonIsSwitchedOffOnlyFromOutside) {
  auto& button = MakeWidget<BidRadioButton>("BidRadioButton");
  std::string told;
  button.checked.SubscribeForever([&](ICheckable&, bool isOn) { told += isOn ? "on " : "off "; });
  // Both taps tell "on ", since a tap on a checked button leaves it checked and still tells.
  // SetChecked(false) adds "off ", and the last call, with false as its fourth argument, adds
  // nothing.
  TapOn(button.Object());
  TapOn(button.Object());
  button.SetChecked(false);
  Step();
  button.SetChecked(true, true, true, false);
  Step();
  EXPECT_EQ(told, "on on off ");
  button.SetHint(true);
  StepFor(0.2);
  EXPECT_TRUE(button.Object().Get<Surface>().isSuggested);
  button.PulseHighlight();
  // The pulse needs a moment to become visible, so only a lower bound for its alpha is checked.
  StepFor(0.3);
  EXPECT_GT(button.pulseHighlight->graphic->color.a, 0.1f);
  button.StopPulseHightlight();
  EXPECT_FALSE(button.pulseHighlight->Object().IsActive());
}

TEST_F(WidgetsTest, AHighlightHasOneAnimation) {
  auto& object = Make(R"({"rect": {}, "components": [{"type": "engine.Picture"},
    {"type": "ui.Highlightable", "graphic": "@", "fadeInDuration": 0.2, "fadeOutDuration": 0.2}]})");
  auto& highlight = object.Get<Highlightable>();
  const auto& color = highlight.graphic->color;
  // The fade-out is played straight after Init, inside the stepping, and the object must be
  // inactive once StepUntil returns.
  highlight.Init();
  StepUntil([&] {
    highlight.FadeOut()->Play();
    return true;
  });
  EXPECT_FALSE(object.IsActive());

  const auto pulse = highlight.Pulse();
  // A second request gives back the same sequence, so two pulses can't work against each other on
  // one colour.
  EXPECT_EQ(highlight.Pulse(), pulse);
  pulse->Play();
  StepThrough(1);
  EXPECT_TRUE(object.IsActive() && pulse->IsPlaying());
  highlight.FadeOut()->Play();
  // Checked without a step: playing the fade-out must stop the pulse at once, or both would write
  // the same alpha.
  EXPECT_FALSE(pulse->IsPlaying());
  StepThrough(0.2);
  EXPECT_FALSE(object.IsActive());
  highlight.Highlight()->Play();
  StepThrough(0.3);
  EXPECT_FLOAT_EQ(color.a, 1);
}

TEST_F(WidgetsTest, APowerUpShowsItsNumberOrThatAnAdEarnsOne) {
  auto& button = MakeWidget<AdButton>("TableButton");
  // Zero and a negative count look alike: "AD" as the text, the mark shown and the counter hidden.
  for (const auto& [count, text] : {std::pair(3, "3"), std::pair(0, "AD"), std::pair(-1, "AD")}) {
    button.SetCounter(count);
    EXPECT_EQ(button.label->text, text);
    EXPECT_EQ(button.counter->IsActive(), count > 0);
    EXPECT_EQ(button.adMark->IsActive(), count <= 0);
  }
  // The last count was -1, so 2 is a rise and the counter starts enlarged. StepThrough(1) lasts
  // 1.05 seconds, longer than the default greetingTime of 0.8, so the scale is back at exactly 1.
  button.SetCounter(2);
  EXPECT_GT(button.counter->Scale().x, 1) << "an ad has earned them";
  StepThrough(1);
  EXPECT_EQ(button.counter->Scale().x, 1);
  // Switched off instantly, the badge must be scaled to nothing after one frame.
  button.SetAdEnabled(false, true);
  Step();
  EXPECT_EQ(button.Object().FindChild("Badge")->Scale().x, 0);
}

TEST_F(WidgetsTest, TabsTellOnlyOfChanges) {
  auto& tabs = MakeWidget<ToggleController>("TabSwitch");
  std::string told;
  tabs.toggled.SubscribeForever([&](bool isOn) { told += isOn ? "right " : "left "; });
  // Init(true) sets the right tab silently, and ToggleTab(true) then changes nothing. Of the two
  // calls with false only the first is a change, which leaves "left " as all that was told.
  tabs.Init(true);
  tabs.ToggleTab(true);
  EXPECT_TRUE(tabs.rightActiveTab->IsActive() && !tabs.leftActiveTab->IsActive());
  tabs.ToggleTab(false);
  tabs.ToggleTab(false);
  EXPECT_TRUE(tabs.leftActiveTab->IsActive() && !tabs.rightActiveTab->IsActive());
  EXPECT_EQ(told, "left ");

  const auto haptics = std::make_shared<CountingHaptics>();
  GetContext().Set<device::IHapticFeedbackProvider>(haptics);
  // A tap on the other tab must be felt once, whatever number of parts listen to it.
  TapOn(*tabs.Object().FindChild("Right"));
  EXPECT_EQ(haptics->count, 1);
}

// ---- Controls that clips move

TEST_F(WidgetsTest, AButtonOfClipsComesUpWhenTheFingerSlidesOff) {
  auto& button = MakeWidget<HalvesterButton>("ClipButton");
  const auto place = PointOf(button.Object());
  // Steps 0.2 seconds before it reads, so each check sees where the clip has taken the scale.
  // Calling it therefore moves time on.
  const auto scale = [&] {
    StepThrough(0.15);
    return button.Object().Scale().x;
  };
  Press(place);
  EXPECT_LT(scale(), 1);
  // The finger leaves the button but stays down: the button comes up. Back on the button it goes
  // down again, without a new press.
  MoveTo(place + engine::Vector2{0, 400});
  EXPECT_EQ(scale(), 1);
  MoveTo(place);
  EXPECT_LT(scale(), 1);
  Release(place);
  EXPECT_EQ(scale(), 1);
  Press(place);
  // Switched off and on in the middle of a press, the button sets up its resting looks again, and
  // the late release must not change them.
  button.Object().SetActive(false);
  button.Object().SetActive(true);
  EXPECT_EQ(scale(), 1);
  Release(place);
  EXPECT_EQ(scale(), 1);

  // The disabled clip waits for the length of the pressed clip, hence the longer step. A press
  // afterwards plays nothing, because ButtonAnimation ignores presses while the button can't be
  // used.
  button.SetInteractable(false);
  StepThrough(0.3);
  EXPECT_EQ(button.Object().Get<engine::CanvasGroup>().alpha, 0.5f);
  Press(place);
  EXPECT_EQ(scale(), 1);
}

TEST_F(WidgetsTest, AToggleOfClipsShowsFirstItsStateAndThenWhetherItCanBeUsed) {
  auto& toggle = MakeWidget<HalvesterToggle>("ClipToggle");
  const auto& alpha = toggle.Object().Get<engine::CanvasGroup>().alpha;
  // The knob stands at -28 when the toggle is off and at 28 when it is on.
  EXPECT_EQ(toggle.Object().FindChild("Knob")->AnchoredPosition().x, -28);
  TapOn(toggle.Object());
  // Comes right after the tap, so the clip of the new state is still under way. After 0.25 seconds
  // the knob has arrived and alpha is still 1; after 0.5 the disabled clip has played too.
  toggle.SetInteractable(false);
  StepThrough(0.2);
  EXPECT_EQ(toggle.Object().FindChild("Knob")->AnchoredPosition().x, 28);
  EXPECT_EQ(alpha, 1);
  StepThrough(0.2);
  EXPECT_EQ(alpha, 0.5f);
  // Shown again, it is as it was.
  toggle.Object().SetActive(false);
  // Being enabled again samples the clips of the present state, so the knob is in place without a
  // step.
  toggle.Object().SetActive(true);
  EXPECT_EQ(toggle.Object().FindChild("Knob")->AnchoredPosition().x, 28);
}

TEST_F(WidgetsTest, ANumberCountsToItsNewValueAndTellsTheWholeChange) {
  auto& label = *engine::Instantiate("WidgetGallery", Root()).FindBelow<HalvesterValueLabel>();
  const auto& text = label.Object().Get<engine::Text>().text;
  const auto& change = label.notificationLabel->label->text;
  int changes = 0;
  label.onValueChanged.SubscribeForever([&] { ++changes; });
  Step();
  // Without the second argument the text changes at once and onValueChanged stays silent.
  label.SetValue(1'234'567);
  // Digits get cells of 0.6em and the separators narrower ones of 0.3em, so the number keeps its
  // width while it counts.
  EXPECT_EQ(text, "<mspace=0.6em>1<mspace=0.3em>,<mspace=0.6em>234<mspace=0.3em>,<mspace=0.6em>567");
  EXPECT_EQ(changes, 0);

  // Turned off so that the later texts can be compared without tags.
  label.monospaceFont = false;
  label.SetValue(1'234'577, true);
  StepFor(0.1);
  EXPECT_GT(label.CurrentValue(), 1'234'567);
  EXPECT_LT(label.CurrentValue(), 1'234'577);
  EXPECT_EQ(change, "+10");
  // This comes while the first count still runs. The change is measured from the value before
  // both: 1,234,582 less 1,234,567 is 15, not the 5 since the last target.
  label.SetValue(1'234'582, true);
  EXPECT_EQ(change, "+15");
  StepThrough(label.duration);
  EXPECT_EQ(text, "1,234,582");
  // onValueChanged tells of the steps on the way, not only of the end.
  EXPECT_GT(changes, 5);

  label.SetValue(0, true);
  EXPECT_EQ(change, "-1234582");
  // Ends the running count: the text must be "0" one frame later, not after the whole duration.
  label.SetTargetValue();
  Step();
  EXPECT_EQ(text, "0");

  label.SetValue(9, true);
  // Switching the label off interrupts the count. Shown again, it must have the target already,
  // with no step in between.
  label.Object().SetActive(false);
  label.Object().SetActive(true);
  EXPECT_EQ(text, "9");
}

// ---- Screens of events

TEST_F(WidgetsTest, BadgesHangWhereTheyBelong) {
  // Remembers only the name of the parent it was given; a null parent is kept as "nowhere".
  struct Badge : IBadge {
    explicit Badge(std::string where) : orientation(std::move(where)) {}
    std::string Orientation() const override { return orientation; }
    void SetParent(engine::SceneObject* parent) override { place = parent ? parent->Name() : "nowhere"; }
    std::string orientation, place;
  };
  const auto& layout = *engine::Instantiate("WidgetGallery", Root()).FindBelow<BadgesLayout>();
  // Orientations are matched with their case, so "Left" finds no place, and neither does an empty
  // one.
  for (const auto& [orientation, place] :
       {std::pair("left", "Left"), {"right", "Right"}, {"top", "Top"}, {"Left", "nowhere"}, {"", "nowhere"}}) {
    Badge badge(orientation);
    layout.Add(badge);
    EXPECT_EQ(badge.place, place);
  }
}

TEST_F(WidgetsTest, AnEventsScreenCanBeTouchedWhileItIsOpen) {
  auto& view = Make(R"({"name": "Event", "components": [
      {"type": "ui.VisualObject", "groups": [{"states": [{"id": "closed"}, {"id": "open"}]}]},
      {"type": "ui.BaseEventView", "opened": [{"crossFade": "open"}], "closed": [{"crossFade": "closed"}]},
      {"type": "ui.VisualObjectUpdater"}]})")
                   .Get<BaseEventView>();
  Step();
  // Closed first, so that the opening starts from a known state.
  StepUntil(view.CloseAsync());
  const auto opening = view.OpenAsync();
  // Interaction begins only when the opening has completed, but it ends as soon as the closing
  // starts, while that is still running.
  EXPECT_FALSE(view.IsInteractive());
  StepUntil(opening);
  EXPECT_TRUE(view.IsInteractive());
  const auto closing = view.CloseAsync();
  EXPECT_FALSE(view.IsInteractive());
  EXPECT_FALSE(closing.IsCompleted());

  // Nobody waits for this opening, and the closing overtakes it. It must not make the view
  // interactive when it ends.
  base::Detach(view.OpenAsync());
  StepUntil(view.CloseAsync());
  EXPECT_FALSE(view.IsInteractive());
}

TEST(BaseKeyValueContainerTest, GivesTheFirstValueOfAKey) {
  // The key is there twice, and the earlier entry wins. A missing key gives the int's default
  // value, 0.
  const BaseKeyValueContainer<std::string, int> prizes{{{"gold", 3}, {"gold", 4}}};
  EXPECT_EQ(prizes.Get("gold"), 3);
  EXPECT_EQ(prizes.Get("silver"), 0);
}

// ---- Tooltips

TEST_F(WidgetsTest, TheNewestAnimationOfATooltipDecides) {
  auto& tooltip = MakeWidget<Tooltip>("Tooltip");
  int shows = 0;
  tooltip.onShow.SubscribeForever([&] { ++shows; });
  tooltip.Init("{[BID]} of {[BID]}");
  tooltip.SetParameter("BID", "4");
  // The text has no such placeholder, so this parameter must leave it as it is. BID stands there
  // twice, and both places are filled.
  tooltip.SetParameter("OTHER", "5");
  const auto show = tooltip.ShowTooltip();
  show->Play();
  // Shown again while the first showing still plays, the tooltip must not tell onShow a second
  // time.
  tooltip.ShowTooltip()->Play();
  EXPECT_EQ(shows, 1);
  StepFor(0.1);
  EXPECT_EQ(tooltip.tooltipText->text, "4 of 4");
  const float alpha = tooltip.canvasGroup->alpha;
  EXPECT_GT(alpha, 0);
  // Hiding ends the showing that is under way and starts from the alpha reached so far, so the
  // tooltip must not grow brighter first.
  tooltip.HideTooltip()->Play();
  Step();
  EXPECT_FALSE(show->IsPlaying());
  EXPECT_LE(tooltip.canvasGroup->alpha, alpha);
  StepThrough(tooltip.hideDuration);
  EXPECT_FALSE(tooltip.Object().IsActive());
}

TEST_F(WidgetsTest, ASlidingTooltipClosesByItselfOrEarlier) {
  auto& tooltip = MakeWidget<TooltipController>("PowerUpTooltip");
  EXPECT_FALSE(tooltip.OpenTooltip(3));
  auto& power = tooltip.Object().Get<PowerupTooltipController>();
  power.ftue = "First time";
  power.connectionLost = "No connection";
  power.ShowFtue();
  // Once the slide is over, the open tooltip rests at a y of exactly 0.
  StepThrough(tooltip.tooltipAnimationDuration);
  EXPECT_TRUE(tooltip.IsTooltipOpen());
  EXPECT_EQ(tooltip.tooltipRect->AnchoredPosition().y, 0);
  power.ShowConnectionLost();  // closes it instead
  EXPECT_EQ(power.tooltipText->text, "First time") << "while it fades";
  StepThrough(tooltip.tooltipAnimationDuration);
  EXPECT_FALSE(tooltip.IsTooltipOpen());

  tooltip.ToggleTooltip(false);
  // StepThrough adds 0.05, so this stops 0.15 seconds before the delay is over. The next one goes
  // 0.2 seconds past the end of the closing slide.
  StepThrough(tooltip.tooltipAnimationDuration + tooltip.autoCloseDelay - 0.2);
  EXPECT_TRUE(tooltip.IsTooltipOpen());
  StepThrough(tooltip.tooltipAnimationDuration + 0.3);
  EXPECT_FALSE(tooltip.IsTooltipOpen() || tooltip.tooltipRect->IsActive());

  // A tap anywhere closes it early, which doesn't shorten the next time.
  tooltip.ToggleTooltip(false);
  StepThrough(1);
  Tap({540, 60});
  StepThrough(tooltip.tooltipAnimationDuration);
  EXPECT_FALSE(tooltip.IsTooltipOpen());
  tooltip.ToggleTooltip(false);
  // Measured from the new opening and 0.15 seconds short of the full delay. A timer left over from
  // the opening before would have closed it by now.
  StepThrough(tooltip.autoCloseDelay - 0.2);
  EXPECT_TRUE(tooltip.IsTooltipOpen());

  // A second tap while it goes doesn't take the next one along.
  Tap({540, 60});
  StepThrough(0.1);
  Tap({540, 60});
  StepThrough(0.1);
  EXPECT_FALSE(tooltip.IsTooltipOpen());
  tooltip.ToggleTooltip(false);
  // A quarter of a second is enough for a leftover of the second tap to close the tooltip again,
  // which must not happen.
  StepThrough(0.2);
  EXPECT_TRUE(tooltip.IsTooltipOpen());
}

TEST_F(WidgetsTest, TheDarkenerTellsOfTapsWhileItIsThere) {
  auto& darkener = MakeWidget<DarkenerController>("TableDarkener");
  int taps = 0;
  // The handle keeps the listener subscribed. Replacing it with an empty one below ends that, so
  // the second tap isn't counted.
  auto listener = darkener.AddDarkenerButtonListener([&] { ++taps; });
  darkener.ShowDarkener();
  darkener.ShowRadialGlow(0.1f);
  StepThrough(darkener.backgroundFadeDuration);
  EXPECT_TRUE(darkener.IsDarkenerActive());
  EXPECT_EQ(darkener.darkenerCanvasGroup->alpha, 1);
  TapOn(darkener.Object());
  listener = {};
  TapOn(darkener.Object());
  EXPECT_EQ(taps, 1);
  // Hiding the darkener must take the radial glow away with it.
  darkener.HideDarkener();
  StepThrough(darkener.backgroundFadeDuration);
  EXPECT_FALSE(darkener.IsDarkenerActive() || darkener.radialGlow->Object().IsActive());
}

TEST_F(WidgetsTest, WhatIsDestroyedBeforeItsAnimationPlaysIsLeftAlone) {
  auto& tooltip = MakeWidget<Tooltip>("Tooltip");
  // The sequence is made here but played only after its tooltip has been destroyed.
  const auto show = tooltip.ShowTooltip();
  // These two are already moving when their objects go. There is nothing left to compare, so the
  // test passes if the frames after that run through.
  MakeWidget<TooltipController>("PowerUpTooltip").ToggleTooltip(false);
  MakeWidget<DarkenerController>("TableDarkener").ShowDarkener();
  Root().DestroyChildren();
  Step();
  show->Play();
  StepFor(0.1);
}

TEST_F(WidgetsTest, AStateShowsWhatBelongsToIt) {
  auto& object = Make(R"({"rect": {}, "children": [{"name": "Open", "rect": {}}, {"name": "Both", "rect": {}},
      {"name": "Closed", "rect": {}}]})");
  const auto child = [&](const char* name) { return engine::Ref(object.FindChild(name)); };
  UIState<std::string> state;
  state.keys = {"open", "closed"};
  // Each value holds the objects of its state, then the clip that brings it in and the one that
  // takes it out. "Both" belongs to two states, so it must survive the change from one to the
  // other.
  state.values = {{{child("Open"), child("Both")}, nullptr, nullptr},
                  {{child("Closed"), child("Both")}, nullptr, nullptr}};
  int changes = 0;
  // "open" and the first "closed" are changes. The second "closed" is the state already shown and
  // "torn" isn't a key, so the count stays at 2 and "closed" remains.
  for (const char* key : {"open", "closed", "closed", "torn"}) state.SetState(key, nullptr, [&] { ++changes; });
  EXPECT_EQ(changes, 2);
  EXPECT_FALSE(child("Open")->IsActive());
  EXPECT_TRUE(child("Closed")->IsActive() && child("Both")->IsActive());
}

TEST_F(WidgetsTest, ANewerStateEndsTheClipsOfTheOlder) {
  auto& player = Make(R"({"components": [{"type": "engine.ClipPlayer"}]})").Get<engine::ClipPlayer>();
  const auto clip = [](std::string name) {
    auto made = std::make_shared<engine::Clip>();
    made->name = std::move(name);
    // Longer than the 0.1 seconds that state 2 gets below, so state 3 comes while the older clips
    // are still going.
    made->length = 0.4f;
    return made;
  };
  UIState<int> state;
  state.keys = {1, 2, 3};
  state.values = {{{}, clip("in 1"), clip("out 1")}, {{}, clip("in 2"), nullptr}, {{}, clip("in 3"), nullptr}};
  std::string told;
  for (const int key : {1, 2, 3}) {
    // The key is captured by value because the callback may run after the loop has moved on.
    state.SetState(key, &player, [&told, key] { told += std::to_string(key); });
    StepFor(key == 1 ? 1.1 : 0.1);
  }
  StepFor(1.1);
  // Each callback ran once and in order, also that of state 2, which was overtaken. Its clip is
  // gone from the player, while that of state 3 is there.
  EXPECT_EQ(told, "123");
  EXPECT_FALSE(player.Find("in 2"));
  EXPECT_TRUE(player.Find("in 3"));
}

}  // namespace
}  // namespace ui
