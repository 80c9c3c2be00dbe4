/*
 * Covers the game's own film ads, first the provider by itself and then the whole path through the
 * ad manager. Settings written as JSON name the films, a fake proxy stands in for the downloads,
 * and applying settings fetches or deletes films. A request then picks a film and a show puts a
 * video canvas on screen, which stays until it is closed. The later tests play a real film of one
 * second in the game and watch the close button, the banner and the end of the show.
 */
#include <gmock/gmock.h>

#include "ads/direct/video_canvas.h"
#include "ads/register_components.h"
#include "ads/testing/fake_ad_provider.h"
#include "ads/testing/fake_proxy.h"
#include "ads/velmor_ad_manager.h"
#include "engine/device/device.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/stuck_sound_card.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

// It takes a second.
constexpr auto film = "src/engine/tests/films/vp9_with_sound.webm";

struct DirectAdsTest : engine::testing::EngineTest {
  DirectAdsTest() {
    RegisterComponents(GetEngine().Types());
    // Three addresses lead to the same local film, so tests tell the ads apart by id and not by
    // picture.
    for (const char* name : {"a", "b", "c"}) proxy.downloads[name] = film;
  }
  // The second text lands behind the list of creatives, still inside the interstitials' settings,
  // so it has to begin with a comma.
  static std::string Creatives(const std::string& creatives, const std::string& more = "") {
    return R"({"enable_banners": true, "ad_request_refresh_period": 1,
               "halvester_ads": {"interstitials": {"creatives": [)" +
           creatives + "]" + more + "}}}";
  }
  // The id is also the film's address, which is how it matches a key of the downloads. Further
  // settings begin with a comma here too.
  static std::string Creative(const std::string& id, const std::string& more = "") {
    return R"({"id": ")" + id + R"(", "video_url": ")" + id + "\"" + more + "}";
  }

  testing::FakeProxy proxy;
};

// ---- Which film

struct HalvesterAdProviderTest : DirectAdsTest {
  // Listens before any settings arrive, so no early news is lost. Loads leave the film's id and
  // failures their message, both in one list.
  void Start(const std::string& config) {
    configManager.Init();
    provider.adEvents.interstitial.loaded.SubscribeForever(
        [this](const AdInfo& ad) { heard.push_back(ad.creativeId); });
    provider.adEvents.rewarded.loaded.SubscribeForever([this](const AdInfo& ad) { heard.push_back(ad.creativeId); });
    for (const auto type : {AdType::Interstitial, AdType::RewardedVideo})
      provider.adEvents[type].failedToLoad.SubscribeForever(
          [this](const ErrorInfo& error) { heard.push_back(error.message); });
    Apply(config);  // while other providers start
    StepUntil(provider.Init());
    StepFor(0.1);
  }
  // The short wait lets the films that the settings name arrive.
  void Apply(const std::string& config) {
    proxy.remoteConfig.Apply(config);
    StepFor(0.1);
  }
  // What becomes of so many requests.
  std::vector<std::string> Request(int count, AdType type = AdType::Interstitial) {
    // No step runs between the requests and the return, so this relies on the provider answering
    // within the call.
    heard.clear();
    for (int i = 0; i < count; ++i) provider.Request(type, "unit", -1, {});
    return heard;
  }
  VideoCanvas* Canvas() { return Root().FindBelow<VideoCanvas>(); }

  AdsConfigManager configManager{proxy.remoteConfig};
  AnalyticsHelper analytics{proxy.analytics};
  AdStats stats{GetPreferences()};
  PublisherSignals signals{configManager, stats};
  Banner banner{configManager, analytics, proxy};
  // Built from the members above, so their order matters.
  HalvesterAdProvider provider{configManager, proxy, banner, {configManager, analytics, stats, signals}};
  std::vector<std::string> heard;
};

TEST_F(HalvesterAdProviderTest, TheFilmsTakeTurns) {
  // Two of the five can't be played, one for want of an address and one for want of a download.
  // They take no turn, so the fourth request is back at "a".
  Start(Creatives(Creative("a") + R"(, {"id": "without a film"}, {"id": "missing", "video_url": "missing"}, )" +
                  Creative("b") + "," + Creative("c")));
  EXPECT_EQ(provider.Unit(AdType::Interstitial)->Settings().adUnit.AdUnitId(), "halvester_interstitial");
  EXPECT_THAT(Request(4), ElementsAre("a", "b", "c", "a"));
  // Nothing has been shown yet, hence "null". The request still uses up a turn: it takes "b", and
  // the next interstitial gets "c".
  EXPECT_THAT(Request(1, AdType::RewardedVideo), ElementsAre("null")) << "it names the film shown last";
  EXPECT_THAT(Request(1), ElementsAre("c")) << "both kinds share the turns";
}

TEST_F(HalvesterAdProviderTest, OrComeAsOftenAsTheirProbabilitySays) {
  const auto weighted = [](int a, int b) {
    return Creatives(Creative("a", R"(, "probability": )" + std::to_string(a)) + "," +
                         Creative("b", R"(, "probability": )" + std::to_string(b)),
                     R"(, "enable_probability": true)");
  };
  Start(weighted(1, 3));
  const auto all = Request(400);
  // Weights of 1 and 3 give "b" three quarters of 400 requests, which is 300. The standard
  // deviation is about 8.7, so a margin of 40 practically never fails by chance.
  EXPECT_NEAR(double(std::ranges::count(all, "b")), 300, 40);
  Apply(weighted(0, 0));
  // With no weight anywhere the choice falls on the first film each time.
  EXPECT_EQ(std::ranges::count(Request(20), "a"), 20);
}

TEST_F(HalvesterAdProviderTest, WhatTheSettingsNameNoMoreGoes) {
  Start(Creatives(Creative("a") + "," + Creative("b")));
  EXPECT_THAT(Request(1), ElementsAre("a"));
  // "a" was already chosen by the request above when the settings drop it. Its file is deleted,
  // and the show below has to make do with "b".
  Apply(Creatives(Creative("b")));
  EXPECT_THAT(proxy.downloads, ElementsAre(Pair("b", film), Pair("c", film))) << "the last was never fetched";
  provider.Show(AdType::Interstitial, "unit", [](bool) {});
  EXPECT_TRUE(Canvas()) << "another one is chosen";
  Canvas()->RequestClose();

  Apply("{}");
  EXPECT_THAT(proxy.downloads, ElementsAre(Pair("c", film)));
  EXPECT_FALSE(provider.Unit(AdType::Interstitial)->IsConfigured());
  EXPECT_THAT(Request(1), ElementsAre("No suitable creative available"));
  bool hasEnded = false;
  // A show without a film still calls back, and does so before it returns; otherwise whoever waits
  // for its end would wait forever.
  provider.Show(AdType::Interstitial, "unit", [&](bool) { hasEnded = true; });
  EXPECT_TRUE(hasEnded);
}

TEST_F(HalvesterAdProviderTest, ASessionHasOnlySoManyInterstitials) {
  // Two rounds of request and show use up the limit of 2, so the third request is refused.
  // Rewarded videos don't fall under it, and a new session starts the count again.
  Start(Creatives(Creative("a"), R"(, "per_session_impression_limit": 2)"));
  for (int i = 0; i < 2; ++i) {
    EXPECT_THAT(Request(1), ElementsAre("a"));
    provider.Show(AdType::Interstitial, "unit", [](bool) {});
    Canvas()->RequestClose();
    Step();
  }
  EXPECT_THAT(Request(1), ElementsAre("Session impression limit reached"));
  EXPECT_THAT(Request(1, AdType::RewardedVideo), ElementsAre("a"));
  proxy.sessionStarted();
  EXPECT_THAT(Request(1), ElementsAre("a"));
}

TEST_F(HalvesterAdProviderTest, OnlyAFilmThatPlaysEarnsItsReward) {
  // A file that exists but is no film: the download succeeds and the failure shows up only when it
  // is played.
  proxy.downloads["b"] = "assets/settings/colors.json";
  Start(Creatives(Creative("a") + "," + Creative("b")));
  std::vector<std::string> news;
  auto& events = provider.adEvents.rewarded;
  events.hidden.SubscribeForever([&](const AdInfo& ad) { news.push_back("hidden " + ad.creativeId); });
  events.failedToDisplay.SubscribeForever([&](const ErrorInfo& error) { news.push_back(error.message); });
  for (int i = 0; i < 2; ++i) {
    Request(1, AdType::RewardedVideo);
    provider.Show(AdType::RewardedVideo, "unit",
                  [&](bool isRewarded) { news.emplace_back(isRewarded ? "yes" : "no"); });
    StepFor(0.5);
    // A damaged film may have taken its canvas away already, so there isn't always one to close.
    if (Canvas()) Canvas()->RequestClose();
    Step();
  }
  // Closing "a" halfway through its one second still earns the reward. "b" reports its failure
  // first, is then hidden like any other and earns nothing.
  EXPECT_THAT(news, ElementsAre("hidden a", "yes", "The film is damaged or cut short", "hidden b", "no"));
  EXPECT_THAT(Request(2), ElementsAre("a", "a")) << "the other one is fetched anew, some time";
}

// ---- In the game

struct FilmShowTest : DirectAdsTest {
  FilmShowTest() {
    // The manager owns the provider it gets from here; the test keeps a plain pointer to see what
    // it was asked. That pointer is null until the manager calls this factory.
    manager.providerFactory.Register("max", [this] {
      auto provider = std::make_unique<testing::FakeAdProvider>();
      max = provider.get();
      return provider;
    });
  }
  // The second film that the game shows; the first request comes before anything is there.
  void Start(float closeDelay) {
    proxy.remoteConfig.Apply(
        Creatives(Creative("a", R"(, "redirect_url": "https://velmor.example/a", "close_button_delay_time": )" +
                                    std::to_string(closeDelay))));
    StepUntil(game.Init({}));
    GetContext().PassRealTime(10);
    StepFor(1.1);
    game.ShowBanner();
    max->asked.clear();
    show = game.ShowInterstitial("game_end");
    Step();
  }
  VideoCanvas& Canvas() { return *Root().FindBelow<VideoCanvas>(); }
  // The button is part of the canvas from the beginning and becomes active when closing is
  // allowed.
  bool CanBeClosed() { return Canvas().closeButton->Object().IsActive(); }

  AdManager manager{proxy, GetPreferences()};
  AdsPreferences adsPreferences{GetPreferences()};
  VelmorAdManager game{manager, adsPreferences, proxy.analytics};
  testing::FakeAdProvider* max = nullptr;
  AdShowResult show;
};

TEST_F(FilmShowTest, AFilmStaysUntilThePlayerClosesIt) {
  Start(0.5);
  ASSERT_TRUE(show.wasShown);
  EXPECT_EQ(show.adInfo, (AdInfo{"halvester_interstitial", "", "halvester", "a", 0}));
  EXPECT_THAT(max->asked, ElementsAre("hide banner"));
  // A tap on the film itself opens its link and doesn't close it.
  Tap({540, 1000});
  EXPECT_THAT(GetContext().Get<engine::Device>().OpenedUrls(), ElementsAre("https://velmor.example/a"));
  // The delay is 0.5 seconds: at about 0.4 the button is still missing, at about 0.9 it is there.
  StepFor(0.4);
  EXPECT_FALSE(CanBeClosed());
  StepFor(0.5);
  ASSERT_TRUE(CanBeClosed());
  // The film has long been over by now, but its end alone doesn't end the show.
  StepFor(3);
  EXPECT_FALSE(show.task.IsCompleted());
  TapOn(Canvas().closeButton->Object());
  EXPECT_TRUE(StepUntil(show.task));
  EXPECT_EQ(Root().FindBelow<VideoCanvas>(), nullptr);
  EXPECT_THAT(max->asked, ElementsAre("hide banner", "show banner -1"));
}

TEST_F(FilmShowTest, ItCanBeClosedAtItsEndAtTheLatest) {
  // The delay of 60 seconds is far longer than the film, so the film's end at one second has to
  // bring the button.
  Start(60);
  StepFor(0.9);
  EXPECT_FALSE(CanBeClosed());
  // Too early, so the key does nothing: the canvas is still there afterwards. The same key closes
  // the film below, once the button is active.
  PressKey(engine::Key::Escape);
  StepFor(0.3);
  EXPECT_TRUE(CanBeClosed());
  // Switched off while the film is up, so the decision about the banner has to be made at the end
  // of the show and not at its start.
  adsPreferences.SetAdsEnabled(false);
  PressKey(engine::Key::Escape);
  EXPECT_THAT(max->asked, ElementsAre("hide banner")) << "nobody wants the banner any more";
  EXPECT_TRUE(StepUntil(show.task));
}

TEST_F(FilmShowTest, ItCanBeClosedAlsoWhereNoSoundDrivesIt) {
  // Must be set before the audio starts, because SDL looks the driver up when it opens the sound.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  GetContext().Get<engine::Audio>().Start();
  Step();
  engine::testing::StopTakingSound();
  Start(1);
  // With the sound stuck, the film's end can't be told by it. The button comes anyway, somewhere
  // around four seconds after the start, though delay and film last one second each.
  StepFor(3.8);
  EXPECT_FALSE(CanBeClosed());
  StepFor(0.5);
  EXPECT_TRUE(CanBeClosed());
}

TEST_F(FilmShowTest, ItEndsAlsoWhereTheBannerCantComeBack) {
  ExpectException("no place for it");
  Start(0);
  // Subscribed after the start, which shows the banner itself. So it throws when the banner
  // returns after the film, and even then the show must finish and the canvas must go.
  game.onBannerShown.SubscribeForever([](BannerPosition) { throw std::runtime_error("no place for it"); });
  StepFor(0.5);
  TapOn(Canvas().closeButton->Object());
  EXPECT_TRUE(StepUntil(show.task));
  EXPECT_EQ(Root().FindBelow<VideoCanvas>(), nullptr);
}

}  // namespace
}  // namespace ads
