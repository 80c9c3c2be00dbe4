/*
 * Plays through the menus as a player would: a screen is pushed onto the navigation stack, objects
 * on it are found by path and tapped, time is stepped, and then labels, recorded analytics, the
 * save and the stack are compared with what is expected. The screens of a test share one set of
 * services, so what one popup stores is there for the next. Two further fixtures add a game that
 * listens to the settings, and a simulated store for ratings. Sent and Told empty what they read,
 * so each call covers just the time since the one before.
 */
#include <gmock/gmock.h>

#include "base/json.h"
#include "engine/device/device.h"
#include "engine/device/native_plugins.h"
#include "engine/device/simulated_plugins.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "engine/ui/scroll_view.h"
#include "foundation/logger_factory.h"
#include "game/flow/game_actions.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/screens/rate_us_flow.h"
#include "meta/testing/menu_services.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/register_components.h"
#include "ui/testing/navigation.h"

namespace meta {
namespace {

using game::GameConfig;
using game::ScoreTarget;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// Opens every menu and touches what is on it, as the player does.
class MenusTest : public engine::testing::EngineTest {
 protected:
  MenusTest() {
    // Texts and component types come first and the navigation last, so that whatever is pushed on
    // it later finds both.
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    // The table puts the faces of the cards together.
    GetEngine().Graphics().Art().Add("cards/ace_of_hearts", "<svg viewBox='0 0 250 350'></svg>");
    navigation_ = ui::testing::MakeNavigation(Root());
  }

  // Steps half a second so that the opening is over before anything is touched, then drops the
  // events recorded so far. A test that wants to see the events of the opening has to push the
  // screen itself.
  template <class TScreen>
  engine::Ref<TScreen> Open(typename TScreen::IntentType intent) {
    const auto screen = navigation_->Push<TScreen>(std::move(intent));
    StepFor(0.5);
    services_.analytics.events.clear();
    return screen;
  }
  // Searches below the topmost screen, so the same path means something else once a question lies
  // on top: "Panel/Buttons/No" then belongs to the question. The result is dereferenced unchecked,
  // so the path must exist.
  const engine::SceneObject& Find(std::string_view path) { return *navigation_->Top()->Object().FindChild(path); }
  // The 0.4 seconds let the effect of the tap, such as a closing popup, come to its end. Use TapOn
  // with a shorter step to look at something halfway.
  void Touch(std::string_view path) {
    TapOn(Find(path));
    StepFor(0.4);
  }
  std::string TextAt(std::string_view path) { return Find(path).Get<engine::Text>().text; }
  // Empties the record as it reads, so a second call in a row returns nothing. Call it and drop
  // the result to forget what led up to a step.
  std::vector<std::string> Sent() {
    auto texts = services_.analytics.Texts();
    services_.analytics.events.clear();
    return texts;
  }

  testing::MenuServices services_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
};

// ---- All of them

TEST_F(MenusTest, NoTextIsCutOnAnyScreenInAnyLanguage) {
  // Measures each text of the top screen against the object that holds it, with one unit of
  // tolerance for rounding, and then pops the screen so that the next one starts on an empty
  // stack.
  const auto check = [&](const std::string& where) {
    StepFor(0.5);
    for (auto* text : navigation_->Top()->Object().FindAllBelow<engine::Text>()) {
      const auto needed = text->Layout().Size(), room = text->Object().Size();
      EXPECT_TRUE(needed.x <= room.x + 1 && needed.y <= room.y + 1) << where << ": " << text->Object().Path();
    }
    Detach(navigation_->Pop());
    StepFor(0.5);
  };
  // Three sizes in two languages with six views each make 36 checks. Size and language are set
  // before a screen is pushed, so that it is laid out with both from the start.
  for (const engine::Vector2 size : {engine::Vector2{1080, 2340}, {1536, 2048}, {540, 1170}})
    for (const std::string language : {"en", "de"}) {
      Screen().Resize(size);
      GetContext().Get<engine::Texts>().SetCurrentLanguage(language);
      const auto on = " on " + std::to_string(int(size.x)) + " " + language;
      navigation_->Push<SettingsPopup>(services_.Settings());
      check("settings" + on);
      navigation_->Push<StatsPopup>(services_.Statistics(ScoreTarget::Target250, false));
      check("statistics" + on);
      navigation_->Push<VelmorGdprPopup>(services_.AskForConsent());
      check("consent" + on);
      navigation_->Push<WelcomeToVelmorPopup>(services_.Welcome());
      check("welcome" + on);
      navigation_->Push<RateUsFlowScreen>(services_.Rating());
      check("rating" + on);
      // The feedback form is part of the rating screen, so it has to be switched to before it can
      // be measured. The check before this one saw the same screen with its faces.
      navigation_->Push<RateUsFlowScreen>(services_.Rating())->animationController->ToggleInputField(true);
      check("feedback" + on);
    }
}

// ---- Settings

// A game that writes down what it is told.
class SettingsTest : public MenusTest,
                     public game::IActionHandler<game::CardSortingChangeResult>,
                     public game::IActionHandler<game::ScoreTargetChangeResult>,
                     public game::IActionHandler<game::HardModeEnabledChangeResult>,
                     public game::IActionHandler<game::ConfigChangeActionResult> {
 protected:
  SettingsTest() {
    auto& config = *game_->config;
    // These values are set before the config for the services is made from this one below, so both
    // begin with a target of 250 and hand changes on.
    config.Set(GameConfig::ScoreKey, ScoreTarget::Target250);
    config.Set(GameConfig::ChangeHandKey, true);
    game_->Register(std::make_shared<game::CardSortingChangedAction>());
    game_->Register(std::make_shared<game::ScoreTargetChangedAction>());
    game_->Register(std::make_shared<game::HardModeEnabledChangedAction>());
    game_->Register(std::make_shared<game::ConfigChangeAction>(*game_));
    // The fixture itself is the handler. Each of the four results it listens to ends up as one
    // short text in told_, in the order of arrival.
    game_->actions.RegisterHandler(*this);
    services_.gameConfig = std::make_shared<game::Config>(config);
    services_.actions = {game_, &game_->actions};
  }
  void Handle(const game::CardSortingChangeResult&) override { told_.emplace_back("card sorting"); }
  void Handle(const game::ScoreTargetChangeResult&) override { told_.emplace_back("score target"); }
  void Handle(const game::HardModeEnabledChangeResult&) override { told_.emplace_back("hard mode"); }
  void Handle(const game::ConfigChangeActionResult& result) override {
    // A config change doesn't say here which key it was for, so the text reports how blind nil
    // stands after it, whatever was changed.
    told_.push_back(result.config->Get<bool>(GameConfig::BlindNilKey) ? "blind nil on" : "blind nil off");
  }

  engine::Ref<SettingsPopup> OpenSettings() { return Open<SettingsPopup>(services_.Settings()); }
  // Hands out the list and leaves an empty one behind, so each call tells what came since the
  // last.
  std::vector<std::string> Told() { return std::exchange(told_, {}); }

  static constexpr std::string_view rows = "Area/Panel/Rows/Content/";
  std::string Row(std::string_view name) { return std::string(rows) + std::string(name); }
  // How the switches stand.
  std::string Switches(const SettingsPopup& popup) {
    // One digit per switch, in the order of the list below, then the card order and the target.
    // "10110000 low 250" means sounds, tram and hand changes on, the other five off, low cards
    // first, playing to 250.
    std::string all;
    for (const auto& toggle :
         {popup.soundEnabled, popup.hapticFeedbackToggle, popup.tramToggle, popup.changeHandPowerUpEnabledToggle,
          popup.mercyRule, popup.sandbagPenalty, popup.blindNil, popup.hardModeToggle})
      all += toggle->IsOn() ? '1' : '0';
    return all + (popup.cardSorting->IsOn() ? " high " : " low ") + (popup.winScore->IsOn() ? "500" : "250");
  }

  // Built before the body of the constructor runs, which already fills its config and registers
  // actions on it.
  std::shared_ptr<game::Game> game_ = std::make_shared<game::Game>(std::make_shared<game::Config>());
  std::vector<std::string> told_;
};

// Some switches report at once and others when the window closes. Sounds, vibration and hand
// changes send their events on the touch; blind nil, card order and autocomplete wait for Done.
// The game hears of the card order at once but of blind nil at the end.
TEST_F(SettingsTest, KeepsWhatThePlayerSwitches) {
  auto popup = OpenSettings();
  EXPECT_EQ(Switches(*popup), "10110000 low 250");
  EXPECT_EQ(TextAt("Area/Panel/Footer/Version"), "V.1.0.0 (1)");
  Touch(Row("Sounds/Toggle"));
  Touch(Row("Vibration/Toggle"));
  Touch(Row("ChangeHand/Toggle"));
  Touch(Row("CardOrder/TabSwitch/Right"));
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("sounds"), HasSubstr("haptics"), HasSubstr("change_hand")));
  EXPECT_THAT(Told(), ElementsAre("card sorting"));
  EXPECT_EQ(TextAt(Row("CardOrder/Texts/Note")), "From the ace to the two");
  Touch(Row("Autocomplete/Toggle"));
  Touch(Row("BlindNil/Toggle"));
  EXPECT_THAT(Sent(), IsEmpty());
  Touch("Area/Panel/Close/Done");
  // The reference turns false once the popup is gone, which is how these tests see that a window
  // has closed.
  EXPECT_FALSE(popup);
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("blind_nil"), HasSubstr("high_first"), HasSubstr("autocomplete")));
  EXPECT_THAT(Told(), ElementsAre("blind nil on"));
  EXPECT_THAT(services_.newGames, IsEmpty());

  // After a restart.
  const testing::MenuServices later(services_.save.Data());
  // A second set of services made from the saved data alone stands for the next start of the app.
  EXPECT_TRUE(later.settings.HapticEnabled());
  popup = OpenSettings();
  // Compared with "10110000" the five touched switches have flipped: sounds, tram and hand changes
  // went off, vibration and blind nil went on. The third digit belongs to the Autocomplete row.
  EXPECT_EQ(Switches(*popup), "01000010 high 250");

  Touch(Row("MercyRule/Toggle"));
  Touch("Panel/Buttons/No");
  // Ends the engine while the settings are still open and Done was not touched. The changed rule
  // must reach the save all the same.
  GetEngine().Shutdown();
  EXPECT_TRUE(testing::MenuServices(services_.save.Data()).settings.MercyRuleEnabled()) << "the window was closed";
}

// Whether a new game is offered depends on the running game, not on the touch: a rule that now
// differs from it brings the question, and one that is put back to its value doesn't.
TEST_F(SettingsTest, AChangedRuleOffersANewGame) {
  auto popup = OpenSettings();
  const auto answer = [&](const char* row, const char* button) {
    Touch(Row(row));
    // Two screens on the stack are the settings and the question above them. Without a question
    // nothing more is touched, since the button's path would not be found on the settings.
    const bool isAsked = navigation_->Stack().size() == 2;
    if (isAsked) Touch(std::string("Panel/Buttons/") + button);
    return isAsked;
  };
  // The running game plays to 250. Going to 500 asks, touching 500 again changes nothing, going
  // back to 250 matches the game, and going to 500 once more asks again.
  EXPECT_TRUE(answer("WinningScore/TabSwitch/Right", "No"));
  EXPECT_EQ(TextAt(Row("SandbagPenalty/Texts/Note")), "Every 6th bag costs 100 points");
  EXPECT_FALSE(answer("WinningScore/TabSwitch/Right", "No"));
  EXPECT_FALSE(answer("WinningScore/TabSwitch/Left", "No"));
  EXPECT_TRUE(answer("WinningScore/TabSwitch/Right", "No"));

  Touch(Row("SandbagPenalty/Toggle"));
  EXPECT_THAT(TextAt("Panel/Message"), HasSubstr("100 points"));
  Touch("Panel/Buttons/No");
  EXPECT_TRUE(answer("MercyRule/Toggle", "No"));
  EXPECT_FALSE(answer("MercyRule/Toggle", "No")) << "as in the running game";
  // Forgets the events of the answers so far, so that the last check sees what is sent from the
  // yes onwards.
  Sent();
  EXPECT_TRUE(answer("HardMode/Toggle", "Yes"));
  // The yes closes the question and then the settings below it, which takes a little longer than
  // one Touch waits.
  StepFor(0.3);
  EXPECT_FALSE(popup);
  EXPECT_THAT(services_.newGames, ElementsAre("Settings"));
  EXPECT_EQ(services_.settings.ScoreTarget(), ScoreTarget::Target500);
  EXPECT_TRUE(services_.settings.SandBagPenaltyEnabled()) << "what was answered with no counts for the next game";
  EXPECT_FALSE(services_.settings.MercyRuleEnabled());
  EXPECT_TRUE(services_.settings.HardModeEnabled());
  // The target went back and forth several times, but the game is told once of the difference that
  // remains, 250 to 500. Mercy rule and penalty bring no message here.
  EXPECT_THAT(Told(), ElementsAre("score target", "hard mode"));
  EXPECT_THAT(Sent(), ::testing::IsSupersetOf({HasSubstr("original_value: 250"), HasSubstr("hard")}));
}

TEST_F(SettingsTest, LeadsToOtherPlaces) {
  OpenSettings();
  // Touched twice on purpose: the support desk opens once, and one event is sent for it.
  Touch("Area/Panel/Buttons/Help");
  Touch("Area/Panel/Buttons/Help");
  EXPECT_EQ(services_.supportDesk.opened, 1);
  Touch("Area/Panel/Footer/Terms");
  Touch("Area/Panel/Footer/Privacy");
  EXPECT_THAT(GetContext().Get<engine::Device>().OpenedUrls(), ElementsAre(HasSubstr("/terms"), HasSubstr("/privacy")));
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("ZenDesk"), HasSubstr("t&c"), HasSubstr("privacy_policy")));
  Touch("Area/Panel/Buttons/Statistics");
  EXPECT_TRUE(dynamic_cast<StatsPopup*>(navigation_->Top()));
}

TEST_F(SettingsTest, ShowsOnlyWhatThereIs) {
  auto intent = services_.Settings();
  // Takes away what the optional rows depend on: vibration and autocomplete by their flags, hand
  // changes with the missing config and actions. The panel must shrink to fit, and closing must
  // work without a game to tell.
  intent.isHapticEnabled = intent.isTramSettingEnabled = false;
  intent.gameConfig = nullptr;
  intent.actionRegistry = nullptr;
  auto popup = Open<SettingsPopup>(intent);
  for (const char* row : {"Vibration", "Autocomplete", "ChangeHand"}) EXPECT_FALSE(Find(Row(row)).IsActive()) << row;
  EXPECT_LT(Find("Area/Panel").Size().y, 1600);
  Touch("Area/Panel/Close/Done");
  EXPECT_FALSE(popup);
  EXPECT_THAT(Sent(), IsEmpty());
}

// ---- Statistics

TEST_F(MenusTest, StatisticsShowOneTargetAndDifficulty) {
  auto& statistics = services_.statistics;
  // Two rounds of 80 and 95 give an average of 87.5 and a best of 95. Both met their team bid,
  // hence 100%, and the single finished game was won, hence "1 (100%)".
  for (const int score : {80, 95})
    statistics.Add(ScoreTarget::Target500, {.roundScore = score, .teamBidMet = true, .hardModeEnabled = true});
  statistics.Add({.scoreTarget = ScoreTarget::Target500, .won = true, .finished = true, .hardModeEnabled = true});
  auto popup = Open<StatsPopup>(services_.Statistics(ScoreTarget::Target500, true));
  EXPECT_EQ(popup->gamesWon->text, "1 (100%)");
  EXPECT_EQ(popup->averageScore->text, "87.5");
  EXPECT_EQ(popup->bestScore->text, "95");
  EXPECT_EQ(popup->teamBidsMet->label->text, "100%");
  // The left tabs show the other target and the other difficulty, for which nothing was recorded.
  // The three labels joined are "0 (0%)", "0" and "0".
  Touch("Panel/Tabs/Score/Left");
  Touch("Panel/Tabs/Mode/Left");
  EXPECT_EQ(popup->gamesWon->text + popup->averageScore->text + popup->bestScore->text, "0 (0%)00");
  Touch("Panel/Tabs/Score/Right");
  Touch("Panel/Tabs/Mode/Right");
  EXPECT_EQ(popup->gamesWon->text, "1 (100%)");
  // Leaves the difficulty on the other tab before resetting. The event names the tab in view, yet
  // a yes also clears the won game recorded under hard mode, so the reset goes beyond the tab.
  Touch("Panel/Tabs/Mode/Left");

  Touch("Panel/Buttons/Reset");
  EXPECT_THAT(services_.analytics.Texts().back(), HasSubstr("Statistics_Medium_Level"));
  Touch("Panel/Buttons/No");
  EXPECT_EQ(statistics.GetAllWonGamesCount(), 1);
  Touch("Panel/Buttons/Reset");
  Touch("Panel/Buttons/Yes");
  EXPECT_EQ(statistics.GetAllWonGamesCount(), 0);
  EXPECT_TRUE(popup->scoreTabsToggle->IsOn() && popup->modeTabsToggle->IsOn()) << "back where it was opened";
  EXPECT_EQ(popup->gamesPlayed->text, "0");
  Touch("Panel/Buttons/Reset");
  EXPECT_THAT(services_.analytics.Texts().back(), HasSubstr("Staistics_Hard_Level"));
  // Escape answers the question like a no. The events up to here are then dropped, so that closing
  // the statistics is seen to send exactly one.
  PressKey(engine::Key::Escape);
  StepFor(0.4);
  Sent();
  Touch("Panel/Buttons/Done");
  EXPECT_FALSE(popup);
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("close")));
}

// ---- Consent and welcome

TEST_F(MenusTest, ConsentIsAskedForWhereTheLawWantsIt) {
  // Gives one popup, GDPR, and one trigger for it, the counts 1 and 0. That is why {1, 0} below
  // can match and {2, 0} can't.
  foundation::testing::MemoryDataSource<ui::PopupTriggerConfig> config({{"GDPR"}, {{"GDPR", {{{{1}, {0}}}}}}});
  VelmorNativeGdprPopup entry(&config, services_.consent, *navigation_, services_.analytics,
                              foundation::LoggerFactory::Default());
  EXPECT_FALSE(entry.ShouldShow({1, 0}));
  // Until the preferences say that the rules apply, even matching counts don't bring the popup up.
  VelmorNativeGdprPopup::AssumeItApplies(GetPreferences());
  EXPECT_TRUE(entry.ShouldShow({1, 0}));
  EXPECT_FALSE(entry.ShouldShow({2, 0}));
  // A refusal doesn't settle the matter: the popup is still due at the same counts. Agreeing,
  // further down, ends it.
  services_.consent.DenyGdprConsent();
  EXPECT_TRUE(entry.ShouldShow({1, 0}));

  const auto shown = entry.Show("App_Start");
  StepFor(1.5);
  // Neither a touch beside the buttons nor Escape may answer for the player. The task is still
  // open afterwards, and no link was followed.
  Tap({540, 2200});
  PressKey(engine::Key::Escape);
  EXPECT_THAT(GetContext().Get<engine::Device>().OpenedUrls(), IsEmpty());
  Touch("Panels/Android/Links/Privacy/Text");
  Touch("Panels/Android/Links/Terms/Text");
  EXPECT_THAT(GetContext().Get<engine::Device>().OpenedUrls(), ElementsAre(HasSubstr("/privacy"), HasSubstr("/terms")));
  EXPECT_FALSE(shown.IsCompleted());
  Touch("Panels/Android/Button");
  EXPECT_TRUE(shown.IsCompleted());
  EXPECT_FALSE(entry.ShouldShow({1, 0}));
  EXPECT_FALSE(GetContext().Get<engine::Device>().limitsUserTracking);
  // Following the links sends no event of its own, so viewing and agreeing stand directly next to
  // each other.
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("GDPR_View"), HasSubstr("GDPR_Consent")));
}

// With the settings that the app brings along.
TEST_F(MenusTest, ANewPlayerIsAskedForConsentOnceAndLaterForARating) {
  const auto shipped = engine::ReadJson<base::Json>("assets/resources/RemoteConfig.json");
  const base::Dialect dialect{.names = base::Dialect::SnakeCase};
  // The triggers and the rating counts come from the shipped file, so a change to its values can
  // make this test fail without any change to the code.
  foundation::testing::MemoryDataSource<ui::PopupTriggerConfig> config(
      base::FromJson<ui::PopupTriggerConfig>(shipped["popups"], dialect).value);
  services_.rateUsConfig.record = base::FromJson<RateUsFlowConfig>(shipped["custom_rate_us_flow"], dialect).value;
  foundation::testing::MemoryDataSource<ui::PopupsData> counters;
  VelmorNativeGdprPopup::AssumeItApplies(GetPreferences());
  auto& loggers = foundation::LoggerFactory::Default();

  // Each pass is one start of the app with a new manager, while counters, save and consent live
  // outside the loop and carry over. The first start shows the consent. Each start adds one win,
  // and the third win brings the rating.
  for (int start = 1; start <= 3; ++start) {
    services_.rateUs.ApplyRemoteConfig();
    ui::PopupManager manager(counters, config, loggers);
    manager.RegisterPopup(std::make_shared<VelmorRateUsPopup>(&config, loggers, ui::NativeReviewPlugin::Create(),
                                                              services_.save, services_.rateUs));
    manager.RegisterPopup(std::make_shared<VelmorNativeGdprPopup>(&config, services_.consent, *navigation_,
                                                                  services_.analytics, loggers));
    manager.IncrementAppStartCount();
    const auto pass = manager.ShowPopups("App_Start");
    StepFor(1.5);
    EXPECT_EQ(navigation_->Stack().size(), start == 1 ? 1u : 0u) << start;
    if (start == 1) Touch("Panels/Android/Button");
    // On the later starts nothing is shown, and the pass must then end by itself. On the first it
    // ends once the button is touched.
    EXPECT_TRUE(pass.IsCompleted());

    const auto game = std::make_shared<game::Game>(std::make_shared<game::Config>());
    game::GameResult won({});
    won.SetWinner(0);
    services_.rateUs.OnEventHandler({*game, won});
    Detach(RateUsFlowExt::ShowPopupsFlow(services_.rateUs, *navigation_, &services_.supportDesk, services_.analytics));
    EXPECT_EQ(navigation_->Stack().size(), start == 3 ? 1u : 0u) << start;
  }
}

TEST_F(MenusTest, TheWelcomeRemembersTheAnswer) {
  for (const bool isWatched : {true, false}) {
    // Pushed directly and not through Open, because the events of the opening are part of what is
    // compared below.
    auto popup = navigation_->Push<WelcomeToVelmorPopup>(services_.Welcome());
    // Taken while the popup is still open, since its result is read after the popup has gone.
    const auto answer = popup->CloseTask();
    StepFor(0.5);
    // Escape must not count as an answer: the popup has to be there still for the touch that
    // follows.
    PressKey(engine::Key::Escape);
    Touch(isWatched ? "Panel/Buttons/Watch" : "Panel/Buttons/Skip");
    EXPECT_EQ(answer.Result(), isWatched);
    EXPECT_TRUE(services_.save.Get<bool>("wecome_popup_shown"));
    EXPECT_EQ(services_.save.TryGet<bool>("wecome_popup_result"), isWatched);
    EXPECT_THAT(Sent(), ElementsAre(HasSubstr("popup_tutorial"), HasSubstr("Tutorial"),
                                    HasSubstr(isWatched ? "start_tutorial" : "skip_tutorial_on_popup")));
  }
}

// ---- Rating

class RatingTest : public MenusTest {
 protected:
  RatingTest() {
    // The first ask is due after 3 wins and later ones after 5 more. The services were built
    // before this record was filled, so they take it over with ApplyRemoteConfig.
    services_.rateUsConfig.record = {
        .triggerWinCount = 3, .cooldownWinCount = 5, .customPopupCap = 0, .nativePopupCap = 0};
    services_.rateUs.ApplyRemoteConfig();
  }
  // Whether an ask is due after so many wins.
  bool Win(int count) {
    // Winner 0 counts as a win for the player. The answer is the state after the last of these
    // games, so Win(4) doesn't tell whether an ask was due in between.
    for (int i = 0; i < count; ++i) Finish(0);
    return services_.rateUs.WillShowRateUs();
  }
  void Finish(int winner) {
    game::GameResult result({});
    result.SetWinner(winner);
    services_.rateUs.OnEventHandler({*game_, result});
  }
  base::Task<bool> Ask() {
    // The two seconds cover the opening with its wave of light over the faces. The task that comes
    // back completes when the flow is closed.
    const auto closed =
        RateUsFlowExt::ShowPopupsFlow(services_.rateUs, *navigation_, &services_.supportDesk, services_.analytics);
    StepFor(2);
    return closed;
  }
  int StoreRequests() { return simulated_->requests; }

  std::shared_ptr<game::Game> game_ = std::make_shared<game::Game>(std::make_shared<game::Config>());
  // Set up right after the base fixture, whose context holds the plugins, so the simulated store
  // is in place before any test asks for a review.
  std::shared_ptr<engine::SimulatedReview> simulated_ = [] {
    auto store = std::make_shared<engine::SimulatedReview>();
    base::Context::Current().Get<engine::Plugins>().Set<engine::IReviewPlugin>(store);
    return store;
  }();
};

TEST_F(RatingTest, AsksAfterWinsAndWithinItsCaps) {
  // A lost game doesn't count towards the three: two wins after it are too few, and the third
  // makes the ask due.
  Finish(1);
  EXPECT_FALSE(Win(2));
  EXPECT_TRUE(Win(1));
  auto& device = GetContext().Get<engine::Device>().Facts();
  device.reachability = engine::Reachability::None;
  EXPECT_FALSE(Win(4)) << "it waits for the network, and counts nothing meanwhile";
  device.reachability = engine::Reachability::LocalNetwork;
  EXPECT_EQ(services_.rateUs.State().winCount, 0);

  // Closing with the cross and choosing Later have the same effect. Four wins are too few for the
  // next ask and the fifth brings it, until three have been shown. The caps of 0 don't forbid
  // these three.
  for (int shown = 1; shown <= 3; ++shown) {
    const auto closed = Ask();
    Touch(shown == 2 ? "Panel/Close" : "Panel/Rating/Buttons/Later");
    EXPECT_TRUE(closed.IsCompleted());
    EXPECT_FALSE(Win(4));
    EXPECT_EQ(Win(1), shown < 3) << "three times, if the store never asked";
  }
  const testing::MenuServices later(services_.save.Data());
  EXPECT_EQ(later.rateUs.State().customShownCounter, 3);
}

TEST_F(RatingTest, ACountOfNothingIsNeverDue) {
  services_.rateUsConfig.record = {};
  services_.rateUs.ApplyRemoteConfig();
  EXPECT_FALSE(Win(10));
}

TEST_F(RatingTest, WhoLovesItIsSentToTheStore) {
  Win(3);
  // The result isn't needed here, so the task is detached. What happened is read from the stack,
  // the store and the support desk.
  Detach(Ask());
  const auto& faces = navigation_->Top()->Object().Get<RateUsFlowScreen>().toggles;
  for (const auto& face : faces) EXPECT_FALSE(face->IsOn()) << "as before the wave of light";
  Touch("Panel/Rating/Buttons/Submit");
  EXPECT_EQ(navigation_->Stack().size(), 1u) << "nothing to send yet";
  Touch("Panel/Rating/Faces/Terrible");
  TapOn(Find("Panel/Rating/Faces/Great"));
  // A tenth of a second catches the face while it grows, where Touch would wait 0.4. Great is the
  // third face and Terrible the first, which goes off when another is chosen.
  StepFor(0.1);
  EXPECT_GT(faces[2]->face->Object().Scale().x, 1) << "it grows at once";
  EXPECT_FALSE(faces[0]->IsOn());
  // Touching the chosen face again must not switch it off.
  Touch("Panel/Rating/Faces/Great");
  EXPECT_TRUE(faces[2]->IsOn());
  Touch("Panel/Rating/Buttons/Submit");
  EXPECT_THAT(navigation_->Stack(), IsEmpty());
  EXPECT_EQ(StoreRequests(), 1);
  EXPECT_FALSE(Win(20));
  EXPECT_THAT(services_.supportDesk.feedback, IsEmpty());
}

TEST_F(RatingTest, WhoDoesntMaySayWhy) {
  Win(3);
  Detach(Ask());
  Touch("Panel/Rating/Faces/Okay");
  Touch("Panel/Rating/Buttons/Submit");
  // Going back keeps the chosen face, so the second Submit leads to the form without choosing
  // anew.
  Touch("Panel/Feedback/Back");
  EXPECT_TRUE(Find("Panel/Rating").IsActive());
  Touch("Panel/Rating/Buttons/Submit");
  Touch("Panel/Feedback/Field");
  GetEngine().Input().Type("Too dark");
  Step();
  EXPECT_FALSE(Find("Panel/Feedback/Field/Scrollbar").IsActive());
  // Enter adds lines and doesn't send. One line fits the field without a scrollbar, and twelve
  // more need it.
  for (int line = 0; line < 12; ++line) PressKey(engine::Key::Enter);
  EXPECT_TRUE(Find("Panel/Feedback/Field/Scrollbar").IsActive());
  Sent();
  Touch("Panel/Feedback/Send");
  // Compared by a part of the text, since the empty lines follow what was typed.
  EXPECT_THAT(services_.supportDesk.feedback, ElementsAre(HasSubstr("Okay: Too dark")));
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("Custom_Rate_Us_Feedback")));
  EXPECT_FALSE(Win(20)) << "the player has said enough";
}

TEST_F(RatingTest, ClosingTheFormSendsTheRatingAlone) {
  Win(3);
  Detach(Ask());
  Touch("Panel/Rating/Faces/Terrible");
  Touch("Panel/Rating/Buttons/Submit");
  Touch("Panel/Feedback/Field");
  // The first Escape just leaves the text field. The second closes the form, which sends the face
  // with nothing after the colon.
  PressKey(engine::Key::Escape);
  EXPECT_THAT(services_.supportDesk.feedback, IsEmpty()) << "that ended the writing";
  PressKey(engine::Key::Escape);
  EXPECT_THAT(services_.supportDesk.feedback, ElementsAre("Terrible: "));
  StepFor(0.4);
  EXPECT_THAT(navigation_->Stack(), IsEmpty());
}

TEST_F(RatingTest, TheRemoteQuestionComesOnceAndOnlyWithoutThisOne) {
  foundation::testing::MemoryDataSource<ui::PopupTriggerConfig> config({{"Rate_Us"}, {{"Rate_Us", {{{{3}, {1}}}}}}});
  VelmorRateUsPopup popup(&config, foundation::LoggerFactory::Default(), ui::NativeReviewPlugin::Create(),
                          services_.save, services_.rateUs);
  EXPECT_TRUE(popup.ShouldShow({3, 1}));
  // While the rating flow is enabled it takes the place of this popup, although the counts match.
  // Switching it off brings the popup back, until it has been shown once.
  services_.rateUsConfig.record.enabled = true;
  services_.rateUs.ApplyRemoteConfig();
  EXPECT_FALSE(popup.ShouldShow({3, 1}));
  services_.rateUsConfig.record.enabled = false;
  services_.rateUs.ApplyRemoteConfig();
  StepUntil(popup.Show("Game_Start"));
  EXPECT_FALSE(popup.ShouldShow({3, 1}));
}

// ---- Played cards

TEST_F(MenusTest, ShowsTheCardsThatAreStillOut) {
  auto& table = Root().AddChild("Table");
  table.SetRectInParent(engine::RectPlacement::Filling());
  table.Add<engine::Canvas>();
  table.Add<engine::InputReceiver>();
  // The table lies behind the navigation, so that the popup is drawn over it and gets the touches
  // first.
  table.MoveToBack();
  auto& darkener = engine::Instantiate("TableDarkener", table).Get<ui::DarkenerController>();
  std::vector<game::Card> cards{game::Card::AceOfHearts(), game::Card::TwoOfHearts(), game::Card::KingOfSpades()};
  auto popup = navigation_->Push<PlayedCardsPopup>({cards, darkener, services_.analytics});
  StepFor(0.5);
  const auto& panel = *popup->screenController;
  // A card that is still out is told by its bright paper. Places run from the two at 0 to the ace
  // at 12, so the king is at 11.
  const auto isMarked = [](const SuitRow& row, std::size_t index) {
    return row.Cards()[index]->Object().Get<SmallCard>().paperColor.r > 0.9f;
  };
  EXPECT_TRUE(isMarked(*panel.hearts, 12) && isMarked(*panel.hearts, 0) && isMarked(*panel.spades, 11));
  EXPECT_FALSE(isMarked(*panel.hearts, 11) || isMarked(*panel.clubs, 0));
  EXPECT_EQ(panel.hearts->count->text, "2");
  EXPECT_EQ(popup->ScreenShownEvent()->screenName, "Played_Cards_Popup");

  const auto closed = popup->CloseTask();
  // Unlike the consent, this popup closes on a touch outside its panel, and the table must be
  // bright again afterwards.
  Tap({540, 2200});
  StepFor(0.5);
  EXPECT_TRUE(closed.IsCompleted()) << "a touch beside it";
  EXPECT_FALSE(darkener.IsDarkenerActive());
  EXPECT_THAT(Sent(), ElementsAre(HasSubstr("close")));

  popup = Open<PlayedCardsPopup>({cards, darkener, services_.analytics});
  Touch("Panel/Close");
  StepFor(0.5);
  EXPECT_FALSE(popup);
  // A rank without a place among the 13 must throw, and not give an index beyond the row.
  EXPECT_THROW(RemainingCardsScreenController::RankToIndex(game::Rank(14)), std::out_of_range);
}

}  // namespace
}  // namespace meta
