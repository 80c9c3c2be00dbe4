/*
 * Drives the user interface with simulated fingers, keys and time, and checks what is hit, which
 * events are told, how things are laid out and how controls react. The fixture builds canvases and
 * graphics under the scene's root, and its listeners and many button handlers write into one
 * shared list of notes that Taken reads and empties. A test usually builds its objects, calls Step
 * so that they are laid out, sends input and compares the notes or the state. Many expected
 * numbers follow from a canvas of 1080 by 2340 units with positions counted from the parent's
 * centre.
 */
#include "engine/device/device.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fading.h"
#include "engine/ui/interface.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/picture.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

namespace engine {
namespace {

using Notes = std::vector<std::string>;

// Writes down every touch.
struct Listener : Component, IPressHandler, IOverHandler, IClickHandler, IDragHandler {
  // Borrowed from the fixture. Note uses it unchecked, so it has to be set before the first touch
  // arrives, as Listen does.
  Notes* notes = nullptr;
  void Note(const std::string& what) { notes->push_back(Name() + " " + what); }
  void PointerPressed(const PointerEvent&) override { Note("pressed"); }
  void PointerReleased(const PointerEvent&) override { Note("released"); }
  void PointerEntered(const PointerEvent&) override { Note("entered"); }
  void PointerExited(const PointerEvent&) override { Note("exited"); }
  void PointerClicked(const PointerEvent&) override { Note("clicked"); }
  void DragBegan(const PointerEvent&) override { Note("drag began"); }
  void DragEnded(const PointerEvent&) override { Note("drag ended"); }
};

class UiTest : public testing::EngineTest {
 protected:
  // The canvas fills its parent and sorts by its own value instead of the parent's, since
  // overridesSorting is set. It also gets its own InputReceiver, because without one the graphics
  // on it are drawn but can't be touched.
  SceneObject& MakeCanvas(SceneObject& parent, std::string name, Sorting sorting = {}) {
    auto& object = parent.AddChild(std::move(name));
    object.SetRectInParent(RectPlacement::Filling());
    auto& canvas = object.Add<Canvas>();
    canvas.sorting = sorting;
    canvas.overridesSorting = true;
    object.Add<InputReceiver>();
    return object;
  }
  // Adds the object as the last child, so it lies in front of the siblings put there before. The
  // position is the distance from the parent's centre, which is why things put without one are
  // found at middle.
  template <class T = Picture>
  T& Put(SceneObject& parent, std::string name, Vector2 size = {200, 100}, Vector2 position = {}) {
    auto& object = parent.AddChild(std::move(name));
    object.SetRectInParent({.position = position, .size = size});
    return object.Add<T>();
  }
  // The listener must sit on the same object as the component, as touches are told to the
  // components of the object that was hit.
  Listener& Listen(Component& component) {
    auto& listener = component.Object().Add<Listener>();
    listener.notes = &notes;
    return listener;
  }
  // Hits are ordered from front to back, so the first is the one a finger would reach. An empty
  // name means that nothing was hit.
  std::string TopAt(Vector2 point) {
    const auto hits = GetEngine().Interface().Pointer().HitsAt(point);
    return hits.empty() ? "" : hits.front().graphic->Name();
  }
  // Emptying the list while reading it lets each comparison see just what happened since the one
  // before.
  Notes Taken() { return std::exchange(notes, {}); }

  // Half of 1080 by 2340, the size of the canvas in these tests.
  const Vector2 middle{540, 1170};
  Notes notes;
};

// ---- Order

TEST_F(UiTest, TouchesWhatIsDrawnOnTop) {
  auto& root = MakeCanvas(Root(), "Root", {SortingLayer::Ui, 0});
  Put(root, "Back");
  Put(root, "Front");
  auto& popup = MakeCanvas(root, "Popup", {SortingLayer::Ui, 100});
  Put(popup, "Panel", {800, 800});
  auto& lifted = MakeCanvas(root, "Lifted", {SortingLayer::Overlay, 0});
  Put(lifted, "Aid");
  // One Step lays everything out. The later changes to sorting and receivers must show in HitsAt
  // without another one.
  Step();
  EXPECT_EQ(TopAt(middle), "Aid");
  const auto hits = GetEngine().Interface().Pointer().HitsAt(middle);
  // From the front: Aid, Panel, Front, Back. Their canvases are sorted by layer first and then by
  // number, and within one canvas later siblings come first.
  ASSERT_EQ(hits.size(), 4u);
  EXPECT_EQ(hits[0].sorting, (Sorting{SortingLayer::Overlay, 0}));
  EXPECT_EQ(hits[3].graphic->Name(), "Back");

  lifted.Get<InputReceiver>().SetEnabled(false);
  EXPECT_EQ(TopAt(middle), "Panel");
  popup.Get<Canvas>().sorting.layer = SortingLayer::BackgroundUi;
  EXPECT_EQ(TopAt(middle), "Front");
  popup.Get<Canvas>().sorting.layer = SortingLayer::Ui;
  // Without a sorting of its own, Popup counts as part of Root. It is still above Front because it
  // is a later sibling, until MoveToBack changes that.
  popup.Get<Canvas>().overridesSorting = false;
  EXPECT_EQ(popup.Get<Canvas>().ShownAt(), (Sorting{SortingLayer::Ui, 0}));
  EXPECT_EQ(TopAt(middle), "Panel");
  popup.MoveToBack();
  EXPECT_EQ(TopAt(middle), "Front");
  // Back and Front lose their receiver with this, so they can't be hit although they are still
  // drawn.
  root.Get<InputReceiver>().Destroy();
  EXPECT_EQ(TopAt(middle), "Panel") << "it has a receiver of its own";
  popup.Get<Canvas>().SetEnabled(false);
  EXPECT_EQ(TopAt(middle), "");
}

TEST_F(UiTest, GroupsAndMasksLetTouchesThrough) {
  auto& root = MakeCanvas(Root(), "Root");
  Put(root, "Behind", {600, 600});
  auto& window = Put(root, "Window").Object();
  window.Add<Mask>();
  auto& group = window.Add<CanvasGroup>();
  Put(window, "Content", {600, 600});
  Step();
  EXPECT_EQ(TopAt(middle), "Content");
  // Window reaches 100 units to each side of the middle and Content 300. At 150 the finger is
  // therefore inside Content but outside the mask, and goes through to Behind.
  EXPECT_EQ(TopAt(middle + Vector2{150, 0}), "Behind");
  group.blocksTouches = false;
  EXPECT_EQ(TopAt(middle), "Behind");
}

TEST_F(UiTest, WhatComesAndGoesFades) {
  auto& root = MakeCanvas(Root(), "Root");
  Put(root, "Behind");
  auto& part = Put(root, "Above").Object();
  Step();
  // Show makes the object untouchable at once and fades it afterwards. It takes between 0.1 and
  // 0.2 seconds, and the CanvasGroup read below has been added by Show itself.
  Show(part, false);
  EXPECT_EQ(TopAt(middle), "Behind") << "though one still sees it";
  StepFor(0.1);
  auto& looks = part.Get<CanvasGroup>();
  EXPECT_TRUE(looks.alpha > 0 && looks.alpha < 1);
  Show(part);
  StepFor(0.2);
  EXPECT_EQ(TopAt(middle), "Above") << "it has come back meanwhile";
  EXPECT_EQ(looks.alpha, 1);

  // Switched off directly, the object still has an alpha of 1. Show must begin from low again, or
  // it would pop up instead of fading in.
  part.SetActive(false);
  Show(part);
  Step();
  EXPECT_LT(looks.alpha, 0.5f) << "however it had gone";
  StepFor(0.2);
  // Once it has faded out, the object is also made inactive, so it costs no layout or touches.
  Show(part, false);
  StepFor(0.2);
  EXPECT_FALSE(part.IsActive());
}

TEST_F(UiTest, WhatFadesAwayIsOnlySeen) {
  auto& root = MakeCanvas(Root(), "Root");
  Put(root, "Behind");
  auto& above = Put(root, "Above");
  Step();
  // FadeAway destroys the object in the end, so the plain reference to it would dangle. A Ref
  // turns null and can be asked.
  const Ref<SceneObject> looks = above.Object();
  FadeAway(Listen(above));
  EXPECT_EQ(TopAt(middle), "Behind");
  StepFor(0.1);
  ASSERT_TRUE(looks);
  EXPECT_TRUE(looks->Get<CanvasGroup>().alpha > 0 && looks->Get<CanvasGroup>().alpha < 1);
  StepFor(0.1);
  EXPECT_FALSE(looks);

  // No Step comes between putting it there and fading it, so it was never drawn. There is nothing
  // to fade, and it goes with the next Step.
  auto& unseen = Put(root, "Unseen");
  const Ref<SceneObject> nothing = unseen.Object();
  FadeAway(unseen);
  Step();
  EXPECT_FALSE(nothing);
}

// ---- Touches

TEST_F(UiTest, TellsOfATouchInOrder) {
  auto& root = MakeCanvas(Root(), "Root");
  auto& a = Put(root, "A");
  Listen(a);
  // Label lies right under the finger and has no handler, so the touch must climb to its parent A.
  Put(a.Object(), "Label", {50, 50});
  Put(root, "B", {200, 100}, {0, 400});
  Step();
  Tap(middle);
  EXPECT_EQ(Taken(), (Notes{"A entered", "A pressed", "A released", "A clicked", "A exited"}));

  // After 40 units the finger is still on A, which reaches 100 to each side, so the release counts
  // as a click although a drag has begun.
  Drag(middle, middle + Vector2{40, 0});
  EXPECT_EQ(Taken(),
            (Notes{"A entered", "A pressed", "A drag began", "A released", "A clicked", "A drag ended", "A exited"}));
  // Now the finger ends on B. A hears of the exit and gets no click, but release and drag end
  // still go to A, where the press was.
  Drag(middle, middle + Vector2{0, 400});
  EXPECT_EQ(Taken(), (Notes{"A entered", "A pressed", "A exited", "A drag began", "A released", "A drag ended"}));

  // Press and move come without a Step between them. Their events must be handled one after the
  // other, not merged into the last position.
  GetEngine().Input().Press(middle);
  GetEngine().Input().Move(middle + Vector2{0, 400});
  Release(middle + Vector2{0, 400});
  Step();
  EXPECT_EQ(Taken(), (Notes{"A entered", "A pressed", "A exited", "A drag began", "A released", "A drag ended"}))
      << "however quick the finger was";

  // A second finger does nothing, also when it stays alone.
  Press(middle);
  GetEngine().Input().Press(middle, 1);
  Step();
  Release(middle);
  // Throws away the first finger's notes, so that only the second finger's release is judged.
  Taken();
  GetEngine().Input().Release(middle, 1);
  Step();
  EXPECT_EQ(Taken(), Notes{});
}

TEST_F(UiTest, SurvivesHandlersThatFailOrDestroyTheirControl) {
  auto& root = MakeCanvas(Root(), "Root");
  // The handler destroys the object that is just calling it, once later and once immediately. The
  // second is the harder case, as the button is gone before its event returns.
  for (const bool atOnce : {false, true}) {
    auto& picture = Put(root, "A");
    const Ref<Button> button = picture.Object().Add<Button>();
    button->clicked.SubscribeForever([&, atOnce] {
      notes.push_back("clicked");
      atOnce ? button->Object().DestroyNow() : button->Object().Destroy();
    });
    // Both rounds tap the same place. Without this pause the tap could count as the second of a
    // double tap on another button and be swallowed.
    StepFor(0.3);
    Tap(middle);
    EXPECT_FALSE(button);
    EXPECT_EQ(Taken(), Notes{"clicked"});
  }
  Put(root, "Bad").Object().Add<Button>().clicked.SubscribeForever([] { throw std::runtime_error("no luck"); });
  StepFor(0.3);
  Tap(middle);
  // An exception in a handler must not leave the frame. It is caught and reported with the path of
  // the object, which is expected here.
  ExpectException("Scene/Root/Bad");
}

// What a click closes uncovers something else, and what it opens lies in front.
TEST_F(UiTest, TheSecondTapOfADoubleTapHitsNothingElse) {
  auto& root = MakeCanvas(Root(), "Root");
  Put(root, "Behind").Object().Add<Button>().clicked.SubscribeForever([&] { notes.push_back("behind"); });
  auto& front = Put(root, "Front").Object();
  front.Add<Button>().clicked.SubscribeForever([&] {
    notes.push_back("front");
    // The third tap closes Front, so the fourth falls on Behind, which was just uncovered. It came
    // too soon after a tap on something else and is ignored; after 0.3 seconds the place works
    // again.
    if (notes.size() == 3) front.Destroy();
  });
  Step();
  for (int tap = 0; tap < 4; ++tap) Tap(middle);
  EXPECT_EQ(Taken(), (Notes{"front", "front", "front"})) << "one button hears as many as come";
  StepFor(0.3);
  Tap(middle);
  EXPECT_EQ(Taken(), Notes{"behind"});

  // The slider is put over the place just tapped and reacts to the press already, so presses need
  // the same protection as clicks. The tap 100 units to the right is still on the slider, which
  // reaches 200, but far enough away to count as new.
  auto& slider = Put(root, "Slider", {400, 60}).Object().Add<Slider>();
  slider.changed.SubscribeForever([&](float) { notes.push_back("slider"); });
  Tap(middle);
  EXPECT_EQ(Taken(), Notes{}) << "nor what hears a press";
  Tap(middle + Vector2{100, 0});
  EXPECT_EQ(Taken(), Notes{"slider"}) << "another place is meant";
}

TEST_F(UiTest, TellsOfTheBackKeyOnce) {
  int pressed = 0;
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++pressed; });
  PressKey(Key::Escape);
  Step();
  EXPECT_EQ(pressed, 1);
}

TEST_F(UiTest, WhateverCameLastHearsTheBackKeyFirst) {
  struct Above : Component, IBackHandler {
    bool takes = true;
    int heard = 0;
    // True means that the key was used up here, and neither older handlers nor backPressed hear of
    // it.
    bool BackPressed() override {
      ++heard;
      return takes;
    }
  };
  int pressed = 0;
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++pressed; });
  // Place stands before Lower in the tree, so Upper does too, yet it was added last. The test thus
  // tells order of arrival from order in the tree.
  auto& place = Root().AddChild("Place");
  auto& lower = Root().AddChild("Lower").Add<Above>();
  auto& upper = place.AddChild("Upper").Add<Above>();
  PressKey(Key::Escape);
  EXPECT_EQ(lower.heard, 0);
  upper.takes = lower.takes = false;
  // Now both refuse, so the key passes Upper, then Lower, and reaches backPressed for the first
  // time.
  PressKey(Key::Escape);
  EXPECT_EQ(upper.heard, 2);
  EXPECT_EQ(lower.heard, 1);
  EXPECT_EQ(pressed, 1);
}

// ---- Layout

TEST_F(UiTest, LaysOutRowsColumnsAndGrids) {
  auto& root = MakeCanvas(Root(), "Root");
  auto& row = Put<RowLayout>(root, "Row", {1000, 200});
  // The first and third numbers are the left and right sides, so 1000 - 50 = 950 units are free in
  // width. Above and below take 50 together, which leaves the height of 150.
  row.padding = {20, 10, 30, 40};
  row.spacing = 5;
  row.horizontal = HorizontalAlignment::Right;
  row.fillsHeight = true;
  auto& fixed = Put(row.Object(), "Fixed").Object();
  auto& wishing = Put<LayoutElement>(row.Object(), "Wishing");
  wishing.preferredWidth = 300;
  // The object's left edge, measured from the row's centre; the row itself goes from -500 to 500.
  auto left = [](const SceneObject& object) { return object.Position().x + object.Area().x; };
  Step();
  EXPECT_EQ(fixed.Size(), Vector2(200, 150));
  EXPECT_EQ(wishing.Object().Size(), Vector2(300, 150));
  EXPECT_EQ(left(wishing.Object()), 500 - 30 - 300);
  EXPECT_EQ(left(fixed), 500 - 30 - 300 - 5 - 200);

  // A flexible element takes what the others leave: 1000 less 50 padding, 5 spacing and 200 for
  // Fixed, which is 745.
  wishing.flexibleWidth = 1;
  Step();
  EXPECT_EQ(wishing.Object().Size().x, 1000 - 50 - 5 - 200);
  // An inactive child takes neither room nor spacing, so 950 are left. The wish for 2000 is cut
  // down to that, which the minimum of 100 permits.
  fixed.SetActive(false);
  wishing.preferredWidth = 2000;
  wishing.minWidth = 100;
  Step();
  EXPECT_EQ(wishing.Object().Size().x, 950) << "never more than there is";

  auto& column = Put<ColumnLayout>(root, "Column", {500, 50});
  column.padding = {0, 10, 0, 10};
  column.fillsWidth = true;
  column.Object().Add<ContentFitter>();
  auto& text = Put<Text>(column.Object(), "Text");
  text.text = "one line";
  auto& grid = Put<GridLayout>(column.Object(), "Grid");
  grid.cellSize = {120, 80};
  grid.spacing = {10, 10};
  for (int i = 0; i < 5; ++i) Put(grid.Object(), std::to_string(i));
  // Lays out at once, without waiting for a Step.
  RebuildLayout(column.Object());
  const float line = text.Object().Size().y;
  EXPECT_GT(line, 42);
  EXPECT_EQ(text.Object().Size().x, 500);
  // Three cells of 120 with two gaps of 10 need 380; a fourth would need 510, more than 500. Five
  // cells thus make two rows: 80 + 10 + 80 = 170.
  EXPECT_EQ(grid.Object().Size(), Vector2(500, 170));
  EXPECT_NEAR(column.Object().Size().y, 20 + line + 170, 0.01f);
  // The fourth cell opens the second row. The 120 units left over are shared between both sides,
  // so its centre is 60 + 60 from the left and 80 + 10 + 40 from the top.
  EXPECT_EQ(grid.Object().Children()[3]->AnchoredPosition(), Vector2(60 + 60, -90 - 40));

  text.text = "so many words that they can't stand in one line of this column";
  Step();
  EXPECT_GE(text.Object().Size().y, 2 * line);
  EXPECT_NEAR(column.Object().Size().y, 20 + text.Object().Size().y + 170, 0.01f);

  text.text = "one line";
  // A width just 0.3 below what the line wants is where measuring and drawing could disagree about
  // a break. The layout must reserve the height that is really drawn.
  column.Object().SetSize({text.PreferredSize().x - 0.3f, 50});
  Step();
  EXPECT_EQ(text.Object().Size().y, text.Layout().Size().y) << "as high as it is drawn";

  wishing.like = row.Object();  // which asks it in turn
  // Nothing is compared here: the check is that Step returns although the two sizes depend on each
  // other.
  Step();
}

TEST_F(UiTest, KeepsClearOfNotches) {
  auto& area = MakeCanvas(Root(), "Root").AddChild("Area");
  area.SetRectInParent({});
  area.Add<SafeArea>();
  EXPECT_EQ(area.Size(), Vector2(1080, 2340));
  Screen().Resize({540, 1170});
  // The screen and the device's facts are set separately and have to agree. At 540 pixels for 1080
  // units a pixel is two units, so the safe 1100 pixels become 2200. Margins of 20 below and 50
  // above move the centre down by 15 pixels, or 30 units.
  auto& facts = base::Context::Current().Get<Device>().Facts();
  facts.pixelSize = {540, 1170};
  facts.safeArea = {0, 20, 540, 1100};
  Step();
  EXPECT_EQ(area.Size(), Vector2(1080, 2200));
  EXPECT_EQ(area.AnchoredPosition().y, -30);
}

TEST_F(UiTest, AThinLineIsSeenInASmallWindow) {
  auto& line = Put(MakeCanvas(Root(), "Root"), "Line", {200, 2});
  // 270 pixels for 1080 units make a pixel four units wide, so a line of two units would cover
  // half a pixel and could vanish. It is drawn four units thick instead.
  Screen().Resize({270, 585});
  const auto thickness = [&] {
    Step();
    const auto& vertices = Screen().LastFrame().vertices;
    EXPECT_EQ(vertices.size(), 4u);
    EXPECT_NEAR(Distance(vertices[0].position, vertices[1].position), 200, 0.01f);
    return Distance(vertices[0].position, vertices[2].position);
  };
  EXPECT_NEAR(thickness(), 4, 0.01f) << "a pixel";
  line.Object().SetScale({1, 0.01f, 1});
  EXPECT_NEAR(thickness(), 0.02f, 0.01f) << "it only begins to grow";
}

TEST_F(UiTest, TextsFollowTheLanguage) {
  auto& texts = base::Context::Current().Get<Texts>();
  texts.Add("en", {{"ROUND", "Round {[NUMBER]}"}});
  auto& text = Put<Text>(MakeCanvas(Root(), "Root"), "Text");
  auto& localized = text.Object().Add<LocalizedText>();
  localized.SetTerm("ROUND");
  localized.SetParameter("NUMBER", "3");
  EXPECT_EQ(text.text, "Round 3");
  // Replaces the wording under the same key. After changed is called, the text is made anew with
  // the parameter given earlier, and no Step is needed.
  texts.Add("en", {{"ROUND", "Deal {[NUMBER]}"}});
  texts.changed();
  EXPECT_EQ(text.text, "Deal 3");
}

// ---- Controls

TEST_F(UiTest, ControlsShowTheirStateInTheSameFrame) {
  auto& root = MakeCanvas(Root(), "Root");
  auto& picture = Put(root, "A");
  auto& button = picture.Object().Add<Button>();
  int clicks = 0;
  button.clicked.SubscribeForever([&] { ++clicks; });
  Step();
  Press(middle);
  EXPECT_EQ(button.CurrentState(), Selectable::State::Pressed);
  EXPECT_LT(picture.tint.r, 1);
  EXPECT_LT(picture.Object().Scale().x, 1);
  Release(middle);
  // One long frame of a second, enough for tint and size to return completely.
  Step(1);
  EXPECT_EQ(picture.tint, white);
  EXPECT_NEAR(picture.Object().Scale().x, 1, 1e-5f);
  EXPECT_EQ(clicks, 1);

  // The group is on Root, so it reaches the button from above: the button turns half transparent
  // and ignores taps.
  auto& group = root.Add<CanvasGroup>();
  group.isInteractable = false;
  Step(1);
  Step(1);
  EXPECT_EQ(picture.tint.a, 0.5f);
  Tap(middle);
  EXPECT_EQ(clicks, 1);
  group.isInteractable = true;
  Tap(middle);
  EXPECT_EQ(clicks, 2);
  button.clicked.UnsubscribeAll();
  Tap(middle);
  EXPECT_EQ(clicks, 2);
}

TEST_F(UiTest, ATapTurnsAToggleOnAndOff) {
  auto& toggle = Put(MakeCanvas(Root(), "Root"), "A", {200, 100}).Object().Add<Toggle>();
  toggle.changed.SubscribeForever([this](bool on) { notes.push_back(on ? "on" : "off"); });
  // Set without an event, otherwise the notes would begin with "on".
  toggle.SetOnSilently(true);
  Step();
  for (int tap = 0; tap < 2; ++tap) TapOn(toggle.Object());
  EXPECT_EQ(Taken(), (Notes{"off", "on"}));
}

TEST_F(UiTest, SlidersFollowTheFinger) {
  auto& root = MakeCanvas(Root(), "Root");
  auto& slider = Put(root, "Slider", {400, 60}).Object().Add<Slider>();
  auto& handle = Put(slider.Object(), "Handle", {60, 0}).Object();
  slider.handle = handle;
  slider.maximum = 10;
  slider.wholeNumbers = true;
  std::vector<float> values;
  slider.changed.SubscribeForever([&](float value) { values.push_back(value); });
  // Whole numbers round 2.4 to 2, and the silent setter adds nothing to values.
  slider.SetValueSilently(2.4f);
  EXPECT_EQ(slider.value, 2);
  Step();
  // The press in the middle of the slider gives 5. The finger ends 200 units beyond the right end,
  // where the value stays at 10 and must not be told again.
  Drag(middle, middle + Vector2{400, 0}, 2);
  EXPECT_EQ(values, (std::vector<float>{5, 10}));
  EXPECT_EQ(handle.Position().x, 200);
}

TEST_F(UiTest, ScrollsWithInertiaAndElasticEnds) {
  auto& root = MakeCanvas(Root(), "Root");
  auto& view = Put(root, "View", {400, 500}).Object().Add<ScrollView>();
  auto& content = Put(view.Object(), "Content", {400, 1500}).Object();
  auto& button = Put(content, "Button", {400, 1500}).Object().Add<Button>();
  button.clicked.SubscribeForever([&] { notes.push_back("clicked"); });
  view.content = content;
  view.Object().Add<Mask>();
  // 1 is the top. The content is 1500 high in a view of 500, so its centre then lies 250 - 750 =
  // -500 from the view's.
  view.SetVerticalPosition(1);
  EXPECT_EQ(content.Position().y, -500);
  Step();

  Drag(middle, middle + Vector2{0, 200});
  EXPECT_EQ(Taken(), Notes{}) << "a list that is pulled takes the finger from its buttons";
  // Of the 1000 units that can be scrolled the finger moved 200, hence about 0.8.
  const float letGo = view.NormalizedPosition().y;
  EXPECT_NEAR(letGo, 0.8f, 0.05f);
  for (int i = 0; i < 30; ++i) Step();
  EXPECT_LT(view.NormalizedPosition().y, letGo - 0.02f) << "it goes on";

  view.SetVerticalPosition(1);
  Press(middle);
  // Pulls downwards although the list is at its top. Following the finger fully would give nearly
  // 1.3, so a value below 1.2 shows that it resists, and after the release it springs back to 1.
  MoveTo(middle - Vector2{0, 50});
  MoveTo(middle - Vector2{0, 300});
  EXPECT_GT(view.NormalizedPosition().y, 1.05f);
  EXPECT_LT(view.NormalizedPosition().y, 1.2f) << "it resists";
  Release(middle - Vector2{0, 300});
  for (int i = 0; i < 120; ++i) Step();
  EXPECT_NEAR(view.NormalizedPosition().y, 1, 1e-4f);

  // The pointer is still 300 below the middle, outside the view, which reaches 250. Over the view,
  // one notch moves by 0.16, or 160 of the 1000 units.
  GetEngine().Input().Scroll(-1);
  Step();
  EXPECT_NEAR(view.NormalizedPosition().y, 1, 1e-4f) << "the pointer is elsewhere";
  GetEngine().Input().Move(middle);
  GetEngine().Input().Scroll(-1);
  Step();
  EXPECT_NEAR(view.NormalizedPosition().y, 0.84f, 1e-3f);
}

}  // namespace
}  // namespace engine
