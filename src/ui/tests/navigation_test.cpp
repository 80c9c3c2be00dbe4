/*
 * Opens, replaces and closes screens on a navigation stack and checks the order of the calls they
 * get, which of them stay switched on, and that the input comes back. Page writes each call to one
 * global list, and its intent tells it to fail or to wait. Calls takes that list and empties it,
 * while Names shows the stack as it stands. Opening and closing usually take 0.1 seconds, so a
 * test looks before that time to see a change under way and steps further to see it done. The last
 * test mixes all these operations at random.
 */
#include <gmock/gmock.h>

#include "base/json.h"
#include "engine/movement/clip_player.h"
#include "engine/ui/interface.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/popups/onboarding_complete_popup.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

using engine::Ref;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Shared by the pages of all tests; the fixture's constructor empties it, so that no test sees the
// calls of another.
std::vector<std::string> calls;

// Tells what is done to it, and does what it is told.
struct PageIntent {
  std::string name = "Page";
  bool failsToLoad = false;
  bool failsToClose = false;
  // When set, the closing animation waits for this instead of a fixed time. The page does not own
  // it, so the test has to provide it for as long as it is waited for.
  base::Completion<>* closing = nullptr;
};

class Page : public UIScreen<PageIntent> {
 public:
  // Pages alive at the moment, sheets included, since their construction runs through Page as
  // well. Zero at the end of a test means that none was left behind.
  static inline int count = 0;
  Page() { ++count; }
  ~Page() override { --count; }

  base::Task<> StartOpenAnimation() override {
    calls.push_back("open");
    return base::Delay(0.1);
  }
  void OnScreenLoading() override { calls.push_back("load " + Intent().name); }
  base::Task<> LoadScreenAsync() override {
    if (Intent().failsToLoad) throw std::runtime_error("no data");
    co_return;
  }
  void OnScreenLoaded() override { calls.push_back("loaded"); }
  void OnScreenLoadFailed() override { calls.push_back("failed"); }
  void OnSuspend() override {
    UIScreen::OnSuspend();
    calls.push_back("suspend " + Intent().name);
  }
  void OnResume() override {
    UIScreen::OnResume();
    calls.push_back("resume " + Intent().name);
  }
  void OnClose() override { calls.push_back("close " + Intent().name); }
  // Notes the call before choosing how to end, so "animate" is on the list even when the closing
  // fails. The end is an exception, the completion set by the test, or 0.1 seconds.
  base::Task<> StartCloseAnimation() override {
    calls.push_back("animate " + Intent().name);
    if (Intent().failsToClose) throw std::runtime_error("no way out");
    if (Intent().closing) co_return co_await Intent().closing->Get();
    co_await base::Delay(0.1);
  }
  void CloseWith(bool result) {
    // Set before closing begins, so that the result is in place whenever the close task completes.
    closeTaskResult = result;
    Close();
  }
};
BOOST_DESCRIBE_STRUCT(Page, (UIScreen<PageIntent>), ())

// Another class, so that both kinds can be told apart.
class Sheet : public Page {};
BOOST_DESCRIBE_STRUCT(Sheet, (Page), ())

class NavigationTest : public testing::UiTest {
 protected:
  // A push finds its template by the screen's class, so both classes are registered as types and
  // get a template of the same name. A class without one makes Push throw. The sheet is
  // transparent and the page is not, which decides whether the screens below stay switched on.
  NavigationTest() {
    calls.clear();
    GetEngine().Types().Add<Page>("test.Page");
    GetEngine().Types().Add<Sheet>("test.Sheet");
    const std::string_view rect = R"("rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]}, )";
    const auto add = [&](std::string name, std::string_view screen) {
      GetEngine().Templates().Add(name, "{" + std::string(rect) + R"("components": [{"type": "engine.Picture"}, )" +
                                            std::string(screen) + "]}");
    };
    add("Page", R"({"type": "test.Page"})");
    add("Sheet", R"({"type": "test.Sheet", "transparent": true})");
    navigation_ = testing::MakeNavigation(Root());
    Step();
  }

  // The Ref does not keep the screen alive: it turns false once the screen is gone, and tests use
  // that to see that it was destroyed.
  Ref<Page> Push(std::string name) { return navigation_->Push<Page>({.name = std::move(name)}); }
  Ref<Sheet> PushSheet(std::string name) { return navigation_->Push<Sheet>({.name = std::move(name)}); }
  std::vector<std::string> Calls() { return std::exchange(calls, {}); }
  // Gives the names from the bottom of the stack to its top. The cast fits both classes, since a
  // Sheet is a Page.
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const auto& screen : navigation_->Stack()) names.push_back(dynamic_cast<Page&>(*screen).Intent().name);
    return names;
  }
  // Input can be held back in three places: the navigation's own switch, the blocker object and
  // the receiver. All three have to be open, or a lock left in one of them would go unnoticed.
  bool IsTouchable() const {
    return navigation_->InputEnabled() && !navigation_->uiBlocker->IsActiveSelf() &&
           navigation_->Object().Get<engine::InputReceiver>().IsEnabled();
  }

  Ref<ResourcesNavigationScreen> navigation_;
};

TEST_F(NavigationTest, LeadsScreensThroughTheirLives) {
  auto first = Push("first");
  EXPECT_THAT(Calls(), ElementsAre("open", "load first", "loaded"));
  auto second = PushSheet("second");
  EXPECT_THAT(Calls(), ElementsAre("suspend first", "open", "load second", "loaded"));
  EXPECT_TRUE(first->IsSuspended());
  EXPECT_EQ(first->Object().Get<engine::Canvas>().sorting.order, 100);
  EXPECT_EQ(second->Object().Get<engine::Canvas>().sorting.order, 200);

  // Taken while the screen exists, because second is empty once the closing is over.
  const auto answer = second->CloseTask();
  second->CloseWith(true);
  // first is not resumed yet: that happens when the animation of second has ended, and until then
  // the input is held back.
  EXPECT_THAT(Calls(), ElementsAre("close second", "animate second"));
  EXPECT_FALSE(IsTouchable());
  EXPECT_TRUE(StepUntil(answer));
  EXPECT_THAT(Calls(), ElementsAre("resume first"));
  EXPECT_TRUE(IsTouchable());
  EXPECT_FALSE(second);
  // The sorting order follows the place in the stack, 100 for the first and 200 for the second.
  // With second gone, third gets 200 again and not 300.
  EXPECT_EQ(PushSheet("third")->Object().Get<engine::Canvas>().sorting.order, 200);
}

// Stands for whoever waits for a screen's answer and then opens another. Its parameters are passed
// by value because the coroutine goes on after the call has returned, and references could by then
// lead nowhere.
base::Task<> PushAfter(Ref<NavigationScreen> navigation, Ref<Page> closing) {
  co_await closing->CloseTask();
  navigation->Push<Page>({.name = "next"});
}

TEST_F(NavigationTest, ResumesTheScreenBelowBeforeWhoeverWaitedOpensTheNext) {
  Push("first");
  auto second = PushSheet("second");
  Detach(PushAfter(navigation_, second));
  Calls();
  second->Close();
  StepFor(0.2);
  // first is resumed and then suspended again by the push. If the waiting coroutine ran earlier,
  // first would be resumed while "next" already lay above it.
  EXPECT_THAT(Calls(), ElementsAre("close second", "animate second", "resume first", "suspend first", "open",
                                   "load next", "loaded"));
}

TEST_F(NavigationTest, SwitchesOffWhatAnOpaqueScreenHides) {
  auto bottom = Push("bottom"), middle = Push("middle");
  auto sheet = PushSheet("sheet");
  // bottom stays on while middle is still opening above it and goes off once that is done. middle
  // stays on under the sheet, which is transparent.
  EXPECT_TRUE(bottom->Object().IsActiveSelf());
  StepFor(0.2);
  EXPECT_FALSE(bottom->Object().IsActiveSelf());
  EXPECT_TRUE(middle->Object().IsActiveSelf());

  auto top = Push("top");
  StepFor(0.2);
  EXPECT_FALSE(middle->Object().IsActiveSelf());
  EXPECT_FALSE(sheet->Object().IsActiveSelf());
  // What top has hidden is on again as soon as it begins to close, not when its animation ends.
  // bottom stays off, since middle still covers it.
  top->Close();
  EXPECT_TRUE(middle->Object().IsActiveSelf());
  EXPECT_TRUE(sheet->Object().IsActiveSelf());
  EXPECT_FALSE(bottom->Object().IsActiveSelf());

  // A sheet takes the place of an opaque screen that is still opening.
  StepFor(0.2);
  Push("opening");
  // "opening" would have switched off middle at the end of its animation. The sheet replaces it
  // before that, so the switch must no longer happen.
  navigation_->Replace<Sheet>({.name = "instead"});
  StepFor(0.3);
  EXPECT_TRUE(middle->Object().IsActiveSelf());
}

// What moves on a hidden screen has arrived when that is seen again.
TEST_F(NavigationTest, FinishesTheMovementsOfHiddenScreens) {
  auto bottom = Push("bottom");
  auto& moving = bottom->Object().AddChild("Moving");
  auto& player = moving.Add<engine::ClipPlayer>();
  // The curve ends at x = 100. That value on an object already switched off shows that the
  // movement was taken to its end and not stopped on the way.
  const auto clip = base::ParseJson(R"({"name": "Slide", "curves": {".position.x": [[0, 0], [60, 100]]}})");
  player.Add(base::FromJson<engine::ClipPtr>(clip.value).value);
  player.Play("Slide");
  Push("top");
  StepFor(0.3);
  EXPECT_FALSE(moving.IsActive());
  EXPECT_FLOAT_EQ(moving.Position().x, 100);
}

TEST_F(NavigationTest, EveryWayToAnotherScreenClosesWhatItLeaves) {
  Push("a"), Push("b"), PushSheet("c"), Push("d");
  // Closes d and stops at c, the topmost sheet, which stays.
  navigation_->PopTo<Sheet>();
  EXPECT_THAT(Names(), ElementsAre("a", "b", "c"));
  Calls();
  navigation_->Replace<Page>({.name = "e"});
  // c goes without an "animate", and b gets no "resume" in between, because "e" takes the place
  // above it at once.
  EXPECT_THAT(Calls(), ElementsAre("close c", "suspend b", "open", "load e", "loaded"));
  auto next = navigation_->NavigateTo<Page>({.name = "f"});
  // The new screen is opened when the closing of e is over, so for a while the stack holds two.
  EXPECT_THAT(Names(), ElementsAre("a", "b"));
  StepUntil(next);
  EXPECT_THAT(Names(), ElementsAre("a", "b", "f"));
  Calls();
  navigation_->PopEverything(false);
  // Only a, the last one, is resumed and animated; f and b close without either.
  EXPECT_THAT(Calls(), ElementsAre("close f", "close b", "resume a", "close a", "animate a"));
  StepFor(0.2);
  EXPECT_THAT(Names(), IsEmpty());
  EXPECT_EQ(Page::count, 0);
  // With an empty stack there is nothing to pop, and the task must come to an end all the same.
  StepUntil(navigation_->Pop());
}

TEST_F(NavigationTest, ClosesScreensThatFailToClose) {
  ExpectException("no way out");
  Push("first");
  auto second = navigation_->Push<Page>({.name = "second", .failsToClose = true});
  const auto closed = second->CloseTask();
  Detach(navigation_->Pop());
  Step();
  // The failed animation counts as finished: the close task completes, the screen is destroyed and
  // the input is released. The exception is still reported, as announced in the first line of the
  // test.
  EXPECT_TRUE(closed.IsCompleted());
  EXPECT_FALSE(second);
  EXPECT_TRUE(IsTouchable());

  // Its animation ends with the object that somebody else destroys.
  base::Completion<> never;
  auto third = navigation_->Push<Page>({.name = "third", .closing = &never});
  third->Close();
  // From here on nobody can set the completion that the animation was given, and the input must
  // come back nevertheless.
  never = {};
  Step();
  EXPECT_TRUE(IsTouchable());
}

TEST_F(NavigationTest, KeepsAScreenThatFailsToLoad) {
  ExpectException("no data");
  navigation_->Push<Page>({.name = "empty", .failsToLoad = true});
  // OnScreenLoadFailed takes the place of OnScreenLoaded, and the screen stays on the stack.
  EXPECT_THAT(Calls(), ElementsAre("open", "load empty", "failed"));
  EXPECT_EQ(navigation_->Stack().size(), 1u);
}

TEST_F(NavigationTest, FailsBeforeAnythingChangesWithoutATemplate) {
  // No template is registered for this class. Push has to find that out before it suspends first,
  // or the stack would be left with a suspended screen on top.
  struct Unknown : Page {};
  Push("first");
  Calls();
  EXPECT_THROW(navigation_->Push<Unknown>({}), std::runtime_error);
  EXPECT_THAT(Calls(), IsEmpty());
  EXPECT_THAT(Names(), ElementsAre("first"));
}

TEST_F(NavigationTest, AScreenThatWasToldNothingSaysSo) {
  // Made directly from the template and not by a push, so the page was never given an intent.
  EXPECT_THROW(engine::Instantiate("Page", Root()).Get<Page>().Intent(), std::logic_error);
}

TEST_F(NavigationTest, LeavesByTheBackKey) {
  Push("first"), PushSheet("second");
  {
    // The lock lasts until the closing brace. While it holds, Escape leaves the stack as it is.
    const InputLock lock(*navigation_, "autocomplete");
    PressKey(engine::Key::Escape);
    EXPECT_THAT(Names(), ElementsAre("first", "second"));
  }
  PressKey(engine::Key::Escape);
  EXPECT_THAT(Names(), ElementsAre("first"));
  // second has left the stack but is still animating. This key must not go through to first.
  PressKey(engine::Key::Escape);
  EXPECT_THAT(Names(), ElementsAre("first")) << "while the other closes";
  StepFor(0.2);
  // The input is free again after the step above, so it is this flag alone that keeps the screen.
  navigation_->Top()->androidBackClosesScreen = false;
  PressKey(engine::Key::Escape);
  EXPECT_THAT(Names(), ElementsAre("first"));
}

// Whatever is opened, closed and interrupted, nothing stays behind.
TEST_F(NavigationTest, NeverLosesTheInput) {
  auto& random = GetContext().Randomness();
  std::vector<Ref<Page>> screens;
  for (int turn = 0; turn < 10000; ++turn) {
    const auto pick = [&](int count) { return random.Next(count); };
    // Five of twelve cases open a screen, so the stack has something to work on. Clearing it comes
    // up in a quarter of one case, about once in 48 turns, which lets it grow in between.
    switch (pick(12)) {
      case 0:
      case 1:
      case 2:
        screens.push_back(Push("page"));
        break;
      case 3:
      case 4:
        screens.push_back(PushSheet("sheet"));
        break;
      case 5:
        Detach(navigation_->Pop(pick(2) == 0));
        break;
      case 6:
        if (auto* top = navigation_->Top()) top->Close();
        break;
      case 7:
        navigation_->PopTo<Sheet>(pick(2) == 0);
        break;
      case 8:
        screens.push_back(navigation_->Replace<Page>({.name = "replacing"}));
        break;
      case 9:
        Detach(navigation_->NavigateTo<Sheet>({.name = "next"}));
        break;
      case 10:
        if (pick(4) == 0) navigation_->PopEverything(pick(2) == 0);
        break;
      case 11:
        // Somebody destroys a screen behind the navigation's back.
        if (!screens.empty() && pick(4) == 0)
          if (auto* screen = screens[std::size_t(pick(int(screens.size())))].Get()) screen->Object().Destroy();
        break;
    }
    if (pick(3) == 0) PressKey(engine::Key::Escape);
    // Half of the turns run no frame, so their operations meet within one. The others step by at
    // most 0.09 seconds, less than an animation, so the next turn often finds one still running.
    if (pick(2) == 0) Step(pick(10) * 0.01);
    // Drops the screens that are gone, so that the list does not grow with dead entries from which
    // case 11 would pick.
    std::erase_if(screens, [](const auto& screen) { return !screen; });
  }
  // Lets whatever is under way come to an end, then clears the stack and gives the last animation
  // its time as well. The checks below would otherwise meet a screen that is still closing.
  StepFor(0.5);
  navigation_->PopEverything();
  StepFor(0.5);
  EXPECT_TRUE(IsTouchable());
  EXPECT_THAT(Names(), IsEmpty());
  EXPECT_THAT(navigation_->content->Children(), IsEmpty());
  EXPECT_EQ(Page::count, 0);
}

}  // namespace
}  // namespace ui
