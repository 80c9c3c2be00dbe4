/*
 * Drives the ad screens through a real scene and a simulated network, with templates cut down to
 * the parts the code refers to. Each test shows an ad, lets frames or seconds pass and then looks
 * at the reported news and at what is left in the scene. The fixture registers the component types
 * before it adds the templates that name them.
 */
#include "sdk/ad_display.h"

#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/testing/engine_test.h"
#include "engine/ui/button.h"
#include "sdk/ad_screen.h"
#include "sdk/register_components.h"

namespace sdk {
namespace {

using ::testing::ElementsAre;

// Both screens without their looks.
constexpr auto screen = R"({"name": "Advertisement", "rect": {"size": [1080, 1920]},
  "components": [{"type": "sdk.AdScreen", "tips": "@Tips", "title": "@Text", "advice": "@Text", "reason": "@Text",
                  "seconds": "@Text", "ring": "@Ring", "reward": "@Reward", "progress": "@Reward/Progress"}],
  "children": [
    {"name": "Tips", "children": [{"name": "tip_nil"}, {"name": "tip_bags", "active": false}]},
    {"name": "Text", "rect": {}, "components": [{"type": "engine.Text"}, {"type": "engine.LocalizedText"}]},
    {"name": "Ring", "rect": {}, "components": [{"type": "engine.Picture"}]},
    {"name": "Reward", "rect": {"size": [500, 20]}, "children": [{"name": "Progress", "rect": {}}]}]})";
constexpr auto banner = R"({"name": "AdvertisementBanner", "rect": {"size": [1080, 2340]},
  "components": [{"type": "sdk.AdBanner", "strip": "@Strip"}],
  "children": [{"name": "Strip", "rect": {"size": [960, 150]}}]})";

struct AdDisplayTest : engine::testing::EngineTest {
  AdDisplayTest() {
    RegisterComponents(GetEngine().Types());
    GetEngine().Templates().Add("Advertisement", screen);
    GetEngine().Templates().Add("AdvertisementBanner", banner);
    network->display = std::make_shared<AdDisplay>();
    // With no frames of loading, an ad can be shown right after the load is asked for.
    network->mood.framesToLoad = 0;
  }
  void Show(AdFormat format) {
    // The reports of the load are dropped, so news holds just what the showing brings.
    network->Load(format, "unit", [](const AdReport&) {});
    network->Show(format, "unit", [this](const AdReport& report) { news.push_back(report.news); });
  }
  // Valid only while an ad is on the screen; where none may be left, the tests look for the
  // component themselves.
  AdScreen& Ad() { return *Root().FindBelow<AdScreen>(); }

  std::shared_ptr<AdNetwork> network = std::make_shared<AdNetwork>();
  std::vector<AdNews> news;
};

TEST_F(AdDisplayTest, AnAdClosesItselfAfterFiveSecondsAndHasEarnedItsReward) {
  // Stops the game's time, to show that the ad's seconds run on without it.
  GetEngine().Time().timeScale = 0;
  Show(AdFormat::Rewarded);
  StepFor(2.5);
  // Half of the five seconds is left, 2.5, which is shown rounded up as 3; the bar is at half of
  // its 500.
  EXPECT_EQ(Ad().seconds->text, "3");
  EXPECT_NEAR(Ad().progress->Size().x, 250, 10);
  Ad().Click();
  // Makes 4.9 seconds in all, just before the end. The click has been reported, but has not closed
  // the ad.
  StepFor(2.4);
  EXPECT_THAT(news, ElementsAre(AdNews::RevenuePaid, AdNews::Clicked));
  // Past five seconds now: the reward comes before the news that the ad is hidden.
  StepFor(0.2);
  EXPECT_THAT(news, ElementsAre(AdNews::RevenuePaid, AdNews::Clicked, AdNews::RewardReceived, AdNews::Hidden));
  EXPECT_EQ(Root().FindBelow<AdScreen>(), nullptr);
}

TEST_F(AdDisplayTest, ClosedEarlierItEarnsNothing) {
  Show(AdFormat::Rewarded);
  // One second short of the reward.
  StepFor(4);
  int heard = 0;
  // Counts the presses that reach the interface's own listeners; the ad should take this one
  // first.
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++heard; });
  PressKey(engine::Key::Escape);
  Step();
  EXPECT_THAT(news, ElementsAre(AdNews::RevenuePaid, AdNews::Hidden));
  EXPECT_EQ(heard, 0) << "the key was for the ad";
}

TEST_F(AdDisplayTest, EachAdHasItsTip) {
  for (const auto* tip : {"tip_nil", "tip_bags"}) {
    Show(AdFormat::Interstitial);
    EXPECT_FALSE(Ad().reward->IsActive());
    // Exactly the expected tip is visible, so the second round also proves that the first tip was
    // hidden again.
    for (const auto& picture : Ad().tips->Children()) EXPECT_EQ(picture->IsActive(), picture->Name() == tip);
    Ad().Close();
    Step();
  }
}

TEST_F(AdDisplayTest, TheFirstTipOfTheNextDayIsAnother) {
  const auto firstTip = [this] {
    // A new network each time, so that a different tip can't come merely from the first one having
    // been used.
    network = std::make_shared<AdNetwork>();
    std::string tip;
    network->Load(AdFormat::Rewarded, "unit", [&](const AdReport& report) { tip = report.ad.creativeIdentifier; });
    Step();
    return tip;
  };
  const auto today = firstTip();
  Clock().Set(Clock().UtcNow().AddDays(1));
  EXPECT_NE(firstTip(), today);
}

TEST_F(AdDisplayTest, ABannerIsAsHighAsTheRoomThatIsKeptFree) {
  int clicks = 0;
  const auto show = [&] {
    network->display->ShowBanner(BannerPlace::BottomCenter, [&] { ++clicks; });
    return Root().FindBelow<AdBanner>();
  };
  // The strip may be scaled as well as sized, so only the product is the height seen.
  const auto height = [](const AdBanner& shown) { return shown.strip->Size().y * shown.strip->Scale().y; };
  auto* shown = show();
  // That is 168.75, or 1.125 times the 150 that the template gives the strip.
  EXPECT_FLOAT_EQ(height(*shown), 1080 * 50 / 320.F);
  // A pivot at 0 holds the strip by its lower edge, as befits the bottom of the screen.
  EXPECT_EQ(shown->strip->RectInParent().pivot.y, 0);
  shown->Click();
  EXPECT_EQ(clicks, 1);

  // At this density the same screen counts as a tablet, and the next banner is 100 high instead of
  // 168.75.
  GetContext().Get<engine::Device>().Facts().dpi = 160;
  EXPECT_TRUE(network->display->IsTablet());
  network->display->HideBanner();
  // Lets the hidden banner leave the scene, so that the search in show finds the new one.
  Step();
  EXPECT_FLOAT_EQ(height(*show()), 100);
  network->display->HideBanner();
  Step();
  EXPECT_EQ(Root().FindBelow<AdBanner>(), nullptr);
}

}  // namespace
}  // namespace sdk
