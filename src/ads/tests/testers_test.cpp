/*
 * Walks through the testers' tools on a simulated engine: fake ads that stand in for real ones, a
 * draggable button, and the debug screen it opens. The fixture starts a real ad manager over one
 * scripted provider, so a touch runs through the interface into the manager and comes back as
 * text, a stored preference or a call to the provider. Nothing moves by itself; the tests step the
 * engine to let tasks finish, labels refresh and timers run out.
 */
#include <gmock/gmock.h>

#include "ads/debug_screen/debug_screen.h"
#include "ads/debug_screen/debug_screen_overlay.h"
#include "ads/fake/fake_ad_screen.h"
#include "ads/register_components.h"
#include "ads/testing/fake_ad_provider.h"
#include "ads/testing/fake_proxy.h"
#include "engine/device/device.h"
#include "engine/device/simulated_plugins.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "ui/register_components.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

// What testers see, over a main provider that the test plays.
struct TestersTest : engine::testing::EngineTest {
  // The order matters: the component types, the provider factory and the settings must be in place
  // before the manager starts, for it builds its provider and slots from them.
  TestersTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    manager.providerFactory.Register("max", [this] {
      auto provider = std::make_unique<testing::FakeAdProvider>();
      // Only a look at the provider. Ownership goes to the manager, so the pointer is good as long
      // as the manager keeps it.
      max = provider.get();
      return provider;
    });
    proxy.debugMode = true;
    // Only interstitials have slots here, so a ready rewarded video can come from the fake ads
    // alone. The first switch lets such a video take the place of an interstitial.
    proxy.remoteConfig.Apply(R"({"ads_enable_rewarded_instead_interstitial": true, "interstitial_adslots": {"adslots": {
        "a": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "ca-app-pub-1234567890123456/9876543210"}}]},
        "b": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "b"}}]},
        "c": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "c"}}]}}}})");
    StepUntil(manager.Init());
    Step();
  }
  // Plays the provider's report that an ad has loaded. A unit that is never reported stays in
  // loading.
  void Load(const std::string& unit, double revenue) {
    max->adEvents.interstitial.loaded({unit, "", "Lamplight", "tip", revenue});
  }
  // Gives the ids in the order of preference. The payload, if there is one, receives the reason
  // when another type was swapped in.
  std::vector<std::string> Chosen(AdType type, Payload* payload = nullptr) {
    std::vector<std::string> ids;
    for (const auto& unit : manager.Supply().selectors[type]->Select(payload)) ids.push_back(unit->AdUnitId());
    return ids;
  }
  FakeAdScreen* Ad() { return Root().FindBelow<FakeAdScreen>(); }
  // The path starts at the screen's own object and must name an existing child. The steps
  // afterwards give the touch time to take effect.
  void Touch(const engine::Component& screen, const std::string& path) {
    TapOn(*screen.Object().FindChild(path));
    StepFor(0.3);
  }

  testing::FakeProxy proxy;
  // Built from the proxy above it, and the reference to the fake ads below points into it, so
  // these lines must keep their order.
  AdManager manager{proxy, GetPreferences()};
  FakeAdProvider& fake = manager.FakeAds();
  testing::FakeAdProvider* max = nullptr;
};

// ---- Fake ads

TEST_F(TestersTest, FakeAdsComeFirstForTestersWhoWantThem) {
  // Taken before the fake ads are switched on, to compare with at the end.
  const auto usual = Chosen(AdType::Interstitial);
  fake.SetEnabled(true);
  Payload payload;
  EXPECT_EQ(Chosen(AdType::Interstitial, &payload).front(), "fake_interstitial_adunit");
  EXPECT_THAT(Chosen(AdType::RewardedVideo), ElementsAre("fake_rewarded_adunit"));
  // A fake interstitial is no swap, so the payload stays empty.
  EXPECT_EQ(payload, Payload());
  // Without this a new fake ad would replace the expired one, and there would be no gap for the
  // rewarded video to fill.
  fake.SetAutoLoad(false);
  fake.isExpired.interstitial = true;
  // An ad that has expired is dropped only when somebody checks.
  manager.Supply().CheckIfAdsExpired();
  EXPECT_EQ(Chosen(AdType::Interstitial, &payload).front(), "fake_rewarded_adunit");
  EXPECT_EQ(payload, (Payload{{"swap_reason", "no_fill"}}));
  // Losing the tester's status is enough. The fake ads are still enabled, but they are no longer
  // offered.
  proxy.debugMode = false;
  EXPECT_EQ(Chosen(AdType::Interstitial), usual) << "whatever was switched on earlier";
}

TEST_F(TestersTest, AFakeAdGoesTheWholeWay) {
  fake.SetEnabled(true);
  auto result = manager.Shows().Show(AdType::RewardedVideo, "aid");
  Step();
  EXPECT_EQ(Ad()->adType->text, "Fake RewardedVideo");
  EXPECT_EQ(Ad()->placement->text, "Placement: aid");
  // A click leaves the ad open and the result pending; only closing it settles the matter, as
  // false without the reward.
  Touch(*Ad(), "Message/Click");
  EXPECT_FALSE(result.task.IsCompleted());
  Touch(*Ad(), "Message/CloseWithoutReward");
  EXPECT_FALSE(StepUntil(result.task));
  EXPECT_EQ(Ad(), nullptr);
  EXPECT_TRUE(fake.Unit(AdType::RewardedVideo)->IsLoaded()) << "the next one";

  // The ad loaded before this can still be shown, but no other follows it.
  fake.SetAutoLoad(false);
  result = manager.Shows().Show(AdType::RewardedVideo, "aid");
  Step();
  Touch(*Ad(), "Message/Close");
  EXPECT_TRUE(StepUntil(result.task));
  EXPECT_FALSE(fake.Unit(AdType::RewardedVideo)->IsLoaded());
  // Both shows report revenue, also the one closed without a reward, and at a price of zero.
  EXPECT_THAT(proxy.revenues, ElementsAre("0 USD fake fake fake_rewarded_adunit rewardedVideo",
                                          "0 USD fake fake fake_rewarded_adunit rewardedVideo"));
}

TEST_F(TestersTest, AnExpiredFakeAdIsReplacedAfterASecond) {
  fake.isExpired.interstitial = true;
  // Coming back from the background makes the manager look for expired ads.
  proxy.applicationPaused(false);
  EXPECT_FALSE(fake.Unit(AdType::Interstitial)->IsLoaded());
  StepFor(1.1);
  EXPECT_TRUE(fake.Unit(AdType::Interstitial)->IsLoaded());
}

// ---- The testers' screen

TEST_F(TestersTest, OnlyTestersSeeTheScreen) {
  // The cast is to a reference, so it throws at once if the engine runs with another command line.
  auto& options = dynamic_cast<engine::SimulatedCommandLine&>(
      GetContext().Get<engine::Plugins>().Get<engine::ICommandLinePlugin>());
  DebugScreenOverlayDraggableButton::CreateOverlay(manager);
  // Without the option no button is made, even for a tester.
  EXPECT_FALSE(GetScene().Find<DebugScreenOverlayDraggableButton>());
  options.options = {{"adoverlay", ""}, {"adoverlay_position", "centerright"}};
  DebugScreenOverlayDraggableButton::CreateOverlay(manager);
  const auto& button = GetScene().Find<DebugScreenOverlayDraggableButton>()->Object();
  Step();
  const auto place = PointOf(button);
  EXPECT_FLOAT_EQ(place.x, 1080 - 60);

  proxy.debugMode = false;
  // The status is asked for at the touch, not just when the button is made. The button stays, and
  // the log tells why nothing opened.
  TapOn(button);
  EXPECT_FALSE(Root().FindBelow<DebugScreen>());
  EXPECT_TRUE(GetContext().Log().Contains("Not an internal test user"));
  proxy.debugMode = true;
  // A move of 6 already counts as dragging and opens nothing, while the move of 4 at the end is
  // still a tap.
  Drag(place, place - engine::Vector2{6, 0});
  EXPECT_FALSE(Root().FindBelow<DebugScreen>());
  Drag(place, place - engine::Vector2{300, 100});
  EXPECT_FALSE(Root().FindBelow<DebugScreen>());
  // The button ends up where the pointer let it go.
  EXPECT_NEAR(PointOf(button).x, place.x - 300, 1);
  Drag(PointOf(button), PointOf(button) + engine::Vector2{4, 0});
  EXPECT_TRUE(Root().FindBelow<DebugScreen>());
}

TEST_F(TestersTest, TheScreenShowsWhatIsReadyAndShowsItWhenTouched) {
  // The dearer ad is listed first, so this one takes row 0 and "c" row 1. Unit "b" is never
  // loaded, which leaves the third row hidden.
  Load("ca-app-pub-1234567890123456/9876543210", 0.003);
  Load("c", 0.002);
  DebugScreen::Show(manager);
  StepFor(1.1);
  auto& screen = *Root().FindBelow<DebugScreen>();
  const auto& ads = *screen.interstitials;
  EXPECT_EQ(screen.packageVersionText->text, "Version: 5.6.1-rc.3 Adquill 20.0.0-rc.12");
  EXPECT_EQ(screen.primaryMediationText->text, "Primary mediation: max");
  EXPECT_EQ(screen.timeNowText->text, "12:00:01");
  // Long ids are shortened to the first three characters, four from the middle and the last five.
  // A short one like "c" is shown whole.
  EXPECT_EQ(ads.adUnits[0]->text, "Mediation: max\nAdUnit: ca-..1234..43210\nNetwork: Lamplight");
  EXPECT_THAT(ads.adUnits[1]->text, HasSubstr("AdUnit: c\n"));
  EXPECT_FALSE(ads.adUnits[2]->Object().IsActive()) << "it is still loading";
  EXPECT_EQ(screen.rewardedVideos->adUnits[0]->text, "No ad cached");

  // Forgets the loading requests, so that only the call to display is left to compare.
  max->asked.clear();
  screen.interstitials->ShowAdUnit(1);
  EXPECT_THAT(max->asked, ElementsAre("display c"));
  const auto began = screen.timeCounterBeforeShowText->text;
  StepFor(2);
  // The scripted provider does not close an ad by itself. The show ends when it says so, 2 seconds
  // later, and the second counter must therefore be at least 1.9 ahead of the first.
  max->TellHidden(AdType::Interstitial, AdInfo::Empty("c"));
  Step();
  EXPECT_GT(std::stod(screen.timeCounterAfterShowText->text), std::stod(began) + 1.9);
  screen.Close();
  Step();
}

TEST_F(TestersTest, TheBackKeyClosesWhatLiesOnTop) {
  int heard = 0;
  // Listens in the game's place, behind the ad and the screen.
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++heard; });
  fake.SetEnabled(true);
  DebugScreen::Show(manager);
  StepFor(0.1);
  Root().FindBelow<DebugScreen>()->rewardedVideos->ShowAdUnit(0);
  Step();
  ASSERT_TRUE(Ad());
  // One press closes one layer: first the ad, then the screen under it. Neither press may reach
  // the listener.
  PressKey(engine::Key::Escape);
  Step();
  EXPECT_FALSE(Ad());
  EXPECT_TRUE(Root().FindBelow<DebugScreen>());
  PressKey(engine::Key::Escape);
  Step();
  EXPECT_FALSE(Root().FindBelow<DebugScreen>());
  EXPECT_EQ(heard, 0) << "nothing is left for the game";
}

TEST_F(TestersTest, TheScreenSteersWhatTestersMaySteer) {
  fake.SetEnabled(true);
  DebugScreen::Show(manager);
  StepFor(0.5);
  auto& screen = *Root().FindBelow<DebugScreen>();
  EXPECT_TRUE(screen.fakeAdsEnabledToggle->IsOn() && screen.fakeAdsAutoLoadToggle->IsOn());
  // The two fake ad toggles are on and go off with the click, while the other three go on.
  for (const auto& toggle : {screen.fakeAdsEnabledToggle, screen.fakeAdsAutoLoadToggle, screen.freqRulesToggle,
                             screen.metaTestModeToggle, screen.mediationLogsToggle})
    toggle->Click();
  // What the toggles change is read after some steps, not right after the click.
  StepFor(1);
  EXPECT_FALSE(fake.IsEnabled() || fake.AutoLoad());
  EXPECT_TRUE(manager.DebugLogsEnabled());
  EXPECT_EQ(GetPreferences().GetInt("QLX_AdManager_RulesBypassEnabled"), 1);
  EXPECT_EQ(GetPreferences().GetInt("QLX_AdManager_Meta_IsInTestMode"), 1);

  screen.ToggleBannerAd();
  EXPECT_EQ(screen.toggleBannerAdsText->text, "Hide Banner");
  EXPECT_EQ(screen.interstitials->fakeAdLabel->text, "Expire Fake Ad Interstitial");
  // One button with two jobs, and its label tells which comes next. A fake ad is still loaded, so
  // this press lets it expire. The check then drops it, and as loading by itself is off, the
  // button offers to load one.
  screen.interstitials->LoadOrExpireFakeAd();
  manager.Supply().CheckIfAdsExpired();
  StepFor(1);
  EXPECT_EQ(screen.interstitials->fakeAdLabel->text, "Load Fake Ad Interstitial");

  screen.IdfaButtonPressed();
  Step();
  EXPECT_EQ(screen.infoText->text, "IDFA status updated");
  // With an id present the same button also copies it to the clipboard. Before, without one, it
  // only reported on the status.
  proxy.idfa.id = "somebody";
  screen.IdfaButtonPressed();
  Step();
  EXPECT_TRUE(screen.infoText->Object().IsActive());
  EXPECT_EQ(GetContext().Get<engine::Device>().Clipboard(), "somebody");
  // The message goes away by itself after about a second.
  StepFor(1.1);
  EXPECT_FALSE(screen.infoText->Object().IsActive());
}

}  // namespace
}  // namespace ads
