/*
 * Drives popups through a navigation screen as a player would: a test pushes a popup, lets frames
 * pass, taps buttons or presses keys, then checks the answer task, the analytics events and the
 * navigation stack. Time moves through the step calls, so a wait before a tap gives the opening
 * animation time to finish. Later tests leave the player's view and check how templates are found
 * for popup classes, how a state machine governs opening and closing, how a tab bar holds its
 * screens, and in which order tween animations tell of their events.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "base/record_json.h"
#include "engine/device/native_plugins.h"
#include "engine/texts/texts.h"
#include "engine/ui/text.h"
#include "ui/animation.h"
#include "ui/localization_utils.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/popups/onboarding_complete_popup.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/screens/tab_bar_screen.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

using engine::Ref;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

class PopupsTest : public testing::UiTest {
 protected:
  // The texts go into the context before the navigation is made, and the fixture keeps its own
  // pointer so that a test can switch the language while a popup is open.
  PopupsTest() {
    texts_ = std::make_shared<engine::Texts>("assets/texts");
    GetContext().Set(texts_);
    navigation_ = testing::MakeNavigation(Root());
  }

  // The path must lead to an existing child, because the result of the search is dereferenced
  // unchecked.
  const engine::SceneObject& Child(const engine::SceneObject& object, std::string_view path) {
    return *object.FindChild(path);
  }
  std::string TextAt(const UIScreenWithoutIntent& popup, std::string_view path) {
    return Child(popup.Object(), path).Get<engine::Text>().text;
  }

  std::shared_ptr<engine::Texts> texts_;
  Ref<ResourcesNavigationScreen> navigation_;
};

TEST_F(PopupsTest, EveryConfirmationHandsBackTheAnswer) {
  // The popup is pushed inside the helper so that its close task can be taken before the tap. Half
  // a second covers the opening, and clearing the events after it leaves the caller with just
  // those that the tap caused.
  const auto ask = [&](auto push, const char* button, bool expected) {
    auto popup = push();
    const auto answer = popup->CloseTask();
    StepFor(0.5);
    analytics_.events.clear();
    TapOn(Child(popup->Object(), button));
    EXPECT_EQ(StepUntil(answer), expected);
    StepFor(0.1);
  };
  const auto pushGame = [&] { return navigation_->Push<AreYouSurePopupGamePopup>({analytics_, "Game_Screen"}); };
  ask(pushGame, "Panel/Buttons/Yes", true);
  // One tap on Yes must make exactly one event, and that event carries the interaction, the answer
  // and the name of the screen given in the intent.
  EXPECT_THAT(analytics_.Texts(),
              ElementsAre(::testing::AllOf(::testing::HasSubstr("Screen_Interaction"), ::testing::HasSubstr("apply"),
                                           ::testing::HasSubstr("Game_Screen"))));
  ask(pushGame, "Panel/Buttons/No", false);
  EXPECT_THAT(analytics_.Texts(), ElementsAre(::testing::HasSubstr("close")));
  ask([&] { return navigation_->Push<AreYouSurePopupStatsPopup>({analytics_, "Statistics"}); }, "Panel/Buttons/No",
      false);
  ask([&] { return navigation_->Push<MercyRulePopup>({analytics_, "Settings"}); }, "Panel/Buttons/Yes", true);
  ask([&] { return navigation_->Push<HardModePopup>({analytics_, "Settings"}); }, "Panel/Buttons/Yes", true);
  ask([&] { return navigation_->Push<WinningScore250Popup>({analytics_, "Settings"}); }, "Panel/Buttons/Yes", true);
  ask([&] { return navigation_->Push<WinningScore500Popup>({analytics_, "Settings"}); }, "Panel/Buttons/Yes", true);

  // The number in the intent has to reach the message: 50 ends up as "losing 50 points!".
  auto penalty = navigation_->Push<SandbagPenaltyPopup>(SandbagPenaltyPopupIntent(analytics_, "Settings", 50));
  EXPECT_THAT(TextAt(*penalty, "Panel/Message"), ::testing::EndsWith("a team losing 50 points!"));
}

// A second finger, the back key and impatience don't answer for the screen below.
TEST_F(PopupsTest, AnswersOnce) {
  // Two popups are stacked so that a tap can aim at the lower one while the upper one is closing.
  // The first answer wins: No, Close, Escape and the tap below come after Yes without a wait
  // between them, add no second event, and leave the lower popup open on top.
  auto below = navigation_->Push<AreYouSurePopupStatsPopup>({analytics_, "Statistics"});
  auto popup = navigation_->Push<AreYouSurePopupGamePopup>({analytics_, "Game_Screen"});
  StepFor(0.5);
  analytics_.events.clear();
  popup->OnYesButtonPressed();
  popup->OnNoButtonPressed();
  popup->Close();
  PressKey(engine::Key::Escape);
  TapOn(Child(below->Object(), "Panel/Buttons/Yes"));
  StepFor(0.5);
  EXPECT_EQ(analytics_.events.size(), 1u);
  EXPECT_EQ(navigation_->Top(), below.Get());
}

TEST_F(PopupsTest, ASimplePopupAsksInEveryLanguage) {
  std::vector<std::string> pressed;
  // The actions write into the shared list, so its final order shows which button each of the two
  // popups took its answer from.
  const auto intent = [&](bool hasNoButton) {
    return SimplePopupIntent{.hasNoButton = hasNoButton,
                             .title = "Hello",
                             .yesButtonTextKey = "common.yes",
                             .yesButtonAction = [&] { pressed.emplace_back("yes"); },
                             .noButtonAction = [&] { pressed.emplace_back("no"); }};
  };
  auto answer = navigation_->ShowPopup(intent(true));
  const Ref<UIScreenWithoutIntent> popup = navigation_->Top();
  EXPECT_EQ(TextAt(*popup, "Panel/Title"), "Hello");
  EXPECT_EQ(TextAt(*popup, "Panel/Buttons/Yes/Label"), "Yes");
  // The open popup must follow the change of language: its label turns from "Yes" to "Ja" without
  // being pushed again. The test raises the changed event itself after setting the language.
  texts_->SetCurrentLanguage("de");
  texts_->changed();
  EXPECT_EQ(TextAt(*popup, "Panel/Buttons/Yes/Label"), "Ja");
  // With a No button, the back key counts as No: the answer is false and the No action runs.
  PressKey(engine::Key::Escape);
  EXPECT_FALSE(StepUntil(answer));

  answer = navigation_->ShowPopup(intent(false));
  StepFor(0.5);
  EXPECT_FALSE(Child(navigation_->Top()->Object(), "Panel/Buttons/No").IsActive());
  // Without a No button, the same key stands for the one button left, so the answer is true and
  // the Yes action runs.
  PressKey(engine::Key::Escape);
  EXPECT_TRUE(StepUntil(answer));
  EXPECT_THAT(pressed, ElementsAre("no", "yes"));
}

// Stands in for the system's dialog. It records each title, with a mark if a No text was given,
// and gives no answer of its own, so the test decides when and in which order answers arrive.
struct ScriptedDialog : engine::INativePopupPlugin {
  std::vector<std::string> shown;
  void ShowPopup(std::string title, std::string, std::string, std::optional<std::string> no) override {
    shown.push_back(title + (no ? " with no" : ""));
  }
};

TEST_F(PopupsTest, AsksTheSystemsDialog) {
  int pressed = 0;
  const SimplePopupIntent intent{.hasNoButton = true, .title = "Really?", .yesButtonAction = [&] { ++pressed; }};
  // The Yes action runs here as well, which brings the counter to 1 before the scripted dialog
  // takes over.
  EXPECT_TRUE(StepUntil(navigation_->ShowPopup(intent, true))) << "the simulated one says yes";

  auto dialog = std::make_shared<ScriptedDialog>();
  GetContext().Get<engine::Plugins>().Set<engine::INativePopupPlugin>(dialog);
  // Both dialogs are shown at once, without the second waiting for the first. Answers then go to
  // the latest one first, like a stack.
  const auto first = navigation_->ShowPopup(intent, true);
  const auto second = navigation_->ShowPopup({.title = "Well", .yesButtonAction = [&] { ++pressed; }}, true);
  EXPECT_THAT(dialog->shown, ElementsAre("Really? with no", "Well"));
  // Answers come in as a message to a named receiver, the way the platform's callback sends them,
  // and a short wait lets the task finish.
  const auto answer = [&](const char* operation) {
    GetEngine().SendMessage("NativePopupAndroidCallback", operation, "");
    StepFor(0.05);
  };
  // This cancel belongs to the second dialog. It has no No button, so its Yes action still runs
  // and the counter goes from 1 to 2, though the result of the task is false.
  answer("OnCancelAction");
  EXPECT_FALSE(first.IsCompleted());
  EXPECT_FALSE(second.Result());
  EXPECT_EQ(pressed, 2) << "the only button there was";
  // The next cancel answers the first dialog with No. The OK after it finds no dialog waiting and
  // changes neither the result nor the counter.
  answer("OnCancelAction");
  answer("OnOkAction");
  EXPECT_FALSE(first.Result());
  EXPECT_EQ(pressed, 2);
}

// The popup fades in within a second and later closes without a tap. While another popup covers
// it, it stays: after four seconds both are still on the stack. Once the cover is closed, half a
// second is enough for both to be gone.
TEST_F(PopupsTest, TheCongratulationGoesByItself) {
  auto popup = navigation_->Push<OnboardingCompletePopup>();
  EXPECT_EQ(popup->mainContainerCanvasGroup->alpha, 0);
  StepFor(1);
  EXPECT_EQ(popup->mainContainerCanvasGroup->alpha, 1);
  auto over = navigation_->Push<AreYouSurePopupGamePopup>({analytics_, "Game_Screen"});
  StepFor(4);
  EXPECT_EQ(navigation_->Stack().size(), 2u);
  over->Close();
  StepFor(0.5);
  EXPECT_THAT(navigation_->Stack(), IsEmpty());
}

TEST_F(PopupsTest, PopupsOpenAndCloseInTheirTime) {
  auto& popup = Make(R"({"rect": {}, "components": [
    {"type": "ui.PopupAnimationController", "mainContainer": "@Main", "backgroundContainer": "@Back"}],
    "children": [{"name": "Main", "rect": {}, "components": [{"type": "engine.CanvasGroup"}]},
                 {"name": "Back", "rect": {}, "components": [{"type": "engine.CanvasGroup"}]}]})");
  // Making the opening animation already sets the start values, before a frame has passed: both
  // groups are invisible and the main one is enlarged to 1.1. The background leads the way:
  // halfway through the 0.4 seconds it is above 0.9 while the main part is still below 0.2.
  // Closing takes half as long.
  const auto& controller = popup.Get<PopupAnimationController>();
  const auto& back = *controller.backgroundContainer;
  const auto& main = *controller.mainContainer;
  const auto opening = controller.OpenAnimation();
  EXPECT_NEAR(opening->Length(), 0.4, 1e-6);
  EXPECT_EQ(main.alpha + back.alpha, 0);
  EXPECT_FLOAT_EQ(main.Object().Scale().x, 1.1f);
  StepFor(0.2);
  EXPECT_LT(main.alpha, 0.2f);
  EXPECT_GT(back.alpha, 0.9f);
  StepUntil(opening->Ended());
  EXPECT_EQ(main.alpha, 1);
  const auto closing = controller.CloseAnimation();
  EXPECT_NEAR(closing->Length(), 0.2, 1e-6);
  StepUntil(closing->Ended());
  EXPECT_EQ(main.alpha + back.alpha, 0);
}

// Negative numbers start with the true minus sign, not the hyphen of the keyboard, and German puts
// a comma before the decimals: -87.5 becomes "−87,5".
TEST_F(PopupsTest, NumbersAreWrittenAsThePlayerDoes) {
  auto* number = LocalizationUtils::GetLocalizedNumber;
  EXPECT_EQ(number(-34, "F0"), "−34");
  EXPECT_EQ(number(87.5, "F1"), "87.5");
  texts_->SetCurrentLanguage("de");
  EXPECT_EQ(number(-87.5, "F1"), "−87,5");
}

// ---- Templates

TEST_F(PopupsTest, FindsTemplatesByTheNamesOfTheClasses) {
  std::ifstream file("assets/settings/screen_template_names.json");
  std::stringstream text;
  text << file.rdbuf();
  auto [names, problems] = base::ReadText<ScreenTemplateNamesContainer>(text.str());
  EXPECT_THAT(problems, IsEmpty());
  // A second entry for the same class goes to the end of the list. The lookup must still answer
  // "SimplePopup", so a later duplicate doesn't override the earlier entry.
  names.screenTemplateNameConfigs.push_back({"SimplePopup", "Darkener"});
  UiScreenTemplateProviderFromResources provider(names);
  EXPECT_EQ(provider.GetTemplateFor<SimplePopup>().name, "SimplePopup");
  // A derived class doesn't inherit the template of its base; without an entry of its own it gets
  // none.
  struct Unknown : SimplePopup {};
  EXPECT_FALSE(provider.GetTemplateFor<Unknown>());

  // The check covers all templates of the engine, so its results are narrowed to state machine
  // mistakes in templates that are listed for a popup class.
  for (const auto& mistake : CheckTemplates(GetEngine().Templates()))
    for (const auto& [type, name] : names.screenTemplateNameConfigs)
      if (type.ends_with("Popup") && mistake.starts_with(name + ".json: The state machine")) ADD_FAILURE() << mistake;
}

// A template that could never close closes at once, and the check of all templates finds it.
TEST_F(PopupsTest, AStateMachineOpensAndClosesItsScreen) {
  // The argument is the state that follows Close. "Off" ends the cycle, while "Idle" leads back
  // into it, so the screen would never reach the state that means closed.
  const auto machine = [](std::string_view last) {
    return R"({"components": [{"type": "ui.SimplePopup"}, {"type": "engine.StateMachine",
      "states": [{"name": "Off"}, {"name": "Opening", "clip": {"length": 0.5}}, {"name": "Idle"}, {"name": "Close",
        "clip": {"length": 0.5}}],
      "transitions": [{"from": "Off", "to": "Opening", "trigger": "Open"},
                      {"from": "Opening", "to": "Idle", "exitTime": 1},
                      {"from": "Idle", "to": "Close", "trigger": "Close"},
                      {"from": "Close", "to": ")" +
           std::string(last) + R"(", "exitTime": 1}]}]})";
  };
  auto& templates = GetEngine().Templates();
  templates.Add("Good", machine("Off"));
  templates.Add("Endless", machine("Idle"));
  // Each call installs a fresh factory with a single template, so the same class opens with the
  // state machine under test.
  const auto open = [&](const char* name) {
    auto factory = std::make_shared<UIScreenFactory>();
    factory->screenTemplates = {name};
    navigation_->SetScreenTemplateProvider(factory);
    return navigation_->Push<SimplePopup>({});
  };
  // Both clips last 0.5 seconds. At 0.8 the opening is over and the machine idles; 0.3 after Close
  // the popup still exists, and at 0.8 it is destroyed, which empties the reference.
  auto good = open("Good");
  StepFor(0.8);
  EXPECT_TRUE(good->Object().Get<engine::StateMachine>().Is("Idle"));
  good->Close();
  StepFor(0.3);
  EXPECT_TRUE(good);
  StepFor(0.5);
  EXPECT_FALSE(good);

  auto endless = open("Endless");
  StepFor(0.8);
  endless->Close();
  // Far less than the 0.5 seconds of the closing clip: the popup is gone without playing it, input
  // works again, and the log names the reason.
  StepFor(0.05);
  EXPECT_FALSE(endless);
  EXPECT_TRUE(navigation_->InputEnabled());
  EXPECT_TRUE(GetContext().Log().Contains("doesn't lead to the state Off"));
  EXPECT_NE(templates.Prototype("Endless").Get<SimplePopup>().Mistake(), "");
  EXPECT_EQ(templates.Prototype("Good").Get<SimplePopup>().Mistake(), "");
}

// A tab bar with three popups as its tabs, each told apart by its title.
class Book : public TabBarScreen<EmptyIntent> {
 public:
  void SetupTabs() override {
    for (const char* name : {"one", "two", "three"}) PushTab<SimplePopup>({.title = name});
  }
};
// Book has no members of its own; naming the base makes the described members of the tab bar
// reachable through it.
BOOST_DESCRIBE_STRUCT(Book, (TabBarScreen<EmptyIntent>), ())

TEST_F(PopupsTest, ATabBarShowsOneOfItsScreens) {
  // The type is registered under its name before a template that uses this name is added.
  GetEngine().Types().Add<Book>("test.Book");
  GetEngine().Templates().Add("Book", R"({"components": [{"type": "test.Book", "content": "@"}]})");
  UIScreenFactory::Instance()->screenTemplates = {"Darkener", "SimplePopup"};
  auto bar = navigation_->Push<Book>();
  const auto active = [&] {
    std::vector<bool> all;
    for (const auto& tab : bar->Tabs()) all.push_back(tab->Object().IsActiveSelf());
    return all;
  };
  // The first tab is shown without being selected. Selecting index 2 switches the others off, and
  // the tabs have the bar as their parent instead of taking places on the navigation stack.
  EXPECT_THAT(active(), ElementsAre(true, false, false));
  bar->SelectTab(2);
  EXPECT_THAT(active(), ElementsAre(false, false, true));
  EXPECT_EQ(navigation_->Stack().size(), 1u);
  EXPECT_EQ(bar->Tabs()[0]->Parent(), bar.Get());
}

// ---- Animations

TEST_F(PopupsTest, AnimationsTellTheirEndOnce) {
  std::vector<std::string> told;
  // Subscribes before playing, so that the start isn't missed.
  const auto listen = [&](TweenAnimation& animation) {
    animation.onStart.SubscribeForever([&] { told.emplace_back("start"); });
    animation.onComplete.SubscribeForever([&] { told.emplace_back("complete"); });
    animation.onKill.SubscribeForever([&] { told.emplace_back("kill"); });
    animation.Play();
  };
  DelayAnimation whole(0.5), killed(0.5), finished(0.5);
  listen(whole);
  // A pause stops the clock: a full second passes without ending an animation of half a second.
  whole.Pause();
  StepFor(1);
  EXPECT_FALSE(whole.IsPlaying());
  whole.Resume();
  StepUntil(whole.WaitForCompletion());
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("start", "complete", "kill"));
  listen(killed);
  Step();
  // The first kill decides. Without completion there is no "complete", and the second call, which
  // asks for it, adds nothing. Waiting for a killed animation still ends.
  killed.Kill(false);
  killed.Kill(true);
  StepUntil(killed.WaitForCompletion());
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("start", "kill"));
  listen(finished);
  Step();
  // Killing with completion tells "complete" before "kill", at once and without another frame.
  finished.Kill(true);
  EXPECT_THAT(told, ElementsAre("start", "complete", "kill"));
}

}  // namespace
}  // namespace ui
