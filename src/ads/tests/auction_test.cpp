/*
 * Runs two bidding ad providers against an auction served in memory and checks what they send and
 * which news they give. A request goes from the provider into a web that records it and then on to
 * the backend's door, which answers itself or through scripted answers. The fixture starts both
 * providers and turns their interstitial events into lines of one shared list. A load empties that
 * list, lets a little game time pass and takes the lines out again, so a test compares just the
 * news of its own step.
 */
#include <gmock/gmock.h>

#include "ads/providers/network_ad_providers.h"
#include "ads/register_components.h"
#include "ads/testing/fake_proxy.h"
#include "backend/door.h"
#include "base/number_format.h"
#include "engine/device/simulated_plugins.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "sdk/simulated_native_ads.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Pair;

// The game's own servers, with a look at what they are asked.
struct Servers final : engine::IWeb {
  // Filled before the door answers, so the last entry is the latest request even where the auction
  // fails.
  std::vector<engine::WebRequest> requests;
  engine::testing::ScriptedWeb others;
  // Built from the scripted web above, which must therefore be declared first. The clock it is
  // given returns the same default time at each call, so nothing here depends on the day of the
  // run.
  backend::Door door{others, std::make_shared<backend::Server>(), [] { return base::DateTime(); }};

  engine::WebCall Send(engine::WebRequest request) override {
    // The copy has to come first: the next line moves the request away.
    requests.push_back(request);
    return door.Send(std::move(request));
  }
};

struct AuctionTest : engine::testing::EngineTest {
  // The web and the settings are in place before the providers start. Both providers write into
  // the same list, so a test sees their news in the order in which it came.
  AuctionTest() {
    RegisterComponents(GetEngine().Types());
    GetContext().Set<engine::IWeb>(servers);
    proxy.remoteConfig.Apply(R"({"mediation_settings": {"liftoff": {"android_app_id": "velmor-liftoff-app"}}})");
    configManager.Init();
    // The list's type is spelled out because pointers to two different classes would not settle on
    // a common one by themselves.
    for (NativeBksAdProvider* provider : std::initializer_list<NativeBksAdProvider*>{&meta, &liftoff}) {
      auto& events = provider->adEvents.interstitial;
      events.loaded.SubscribeForever([this](const AdInfo& ad) { Note("loaded", ad); });
      events.shown.SubscribeForever([this](const AdInfo& ad) { Note("shown", ad); });
      events.failedToLoad.SubscribeForever([this](const ErrorInfo& error) {
        // The ending tells at which stage a load failed: an error from before the auction, such as
        // a missing token, carries no auction id.
        heard.push_back(error.message + (error.auctionId.empty() ? "" : ", after an auction"));
      });
      StepUntil(provider->Init());
    }
  }
  void Note(const std::string& what, const AdInfo& ad) {
    // At most four decimals and no trailing zeros: 0.0066 stays as it is and a revenue of nothing
    // becomes "0".
    heard.push_back(what + " " + base::FormatText("{0:0.####}", {ad.revenue}) +
                    (ad.auctionId.empty() ? "" : ", after an auction"));
  }
  // Hands the lines out and leaves the list empty, so news that comes later stands alone in it.
  // The default floor of 6 is what turns down the bid of 3 further down.
  std::vector<std::string> Load(AdProvider& provider, const std::string& unit, float floor = 6) {
    heard.clear();
    provider.Request(AdType::Interstitial, unit, floor, {});
    StepFor(0.2);
    return std::exchange(heard, {});
  }
  // The auction is held elsewhere.
  void Move(const std::string& address) {
    auto& options = GetContext().Get<engine::Plugins>().Get<engine::ICommandLinePlugin>();
    // The cast is to a reference, so any other kind of plugin would throw here instead of being
    // passed over.
    dynamic_cast<engine::SimulatedCommandLine&>(options).options["bksurl"] = address;
  }
  // With the names that are new each time.
  std::string LastBody(const std::string& id, const std::string& token) const {
    // Replaces the two values that change from run to run with those of the stored example. Both
    // sides are then printed with the same indentation, so the layout of the example file doesn't
    // matter.
    auto body = base::ParseJson(servers->requests.back().body).value;
    auto& bid = body["bidder_data"].front();
    // A UUID written with its dashes has 36 characters. This is checked before the id is
    // overwritten, since the comparison can't notice a bad one afterwards.
    EXPECT_EQ(bid["id"].get<std::string>().size(), 36U);
    bid["id"] = id;
    // The two bidders keep the token in different places. This is a reference into the body, so
    // the assignment below changes what is printed.
    auto& itsToken = bid.contains("user") ? bid["user"]["buyeruid"] : bid["imp"][0]["ext"]["vungle"]["bid_token"];
    itsToken = token;
    return body.dump(1);
  }

  std::shared_ptr<Servers> servers = std::make_shared<Servers>();
  // Shared with the simulated ads, so a test can change the network's mood after the providers
  // have started.
  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedNativeAds ads{network};
  testing::FakeProxy proxy;
  AdsConfigManager configManager{proxy.remoteConfig};
  MetaAdProvider meta{ads, proxy, GetPreferences()};
  LiftoffAdProvider liftoff{ads, proxy, configManager};
  std::vector<std::string> heard;
};

TEST_F(AuctionTest, EveryBidderIsAskedInItsOwnForm) {
  const auto expected = [](const char* name) {
    return engine::ReadJson<base::Json>("src/backend/tests/examples/" + std::string(name)).dump(1);
  };
  Load(meta, "4180012345_win");
  EXPECT_EQ(LastBody("7f3c1b52-90ad-4e6c-8a17-2f5d0c9e4b61", "simulated-token-17"), expected("auction_meta.json"));
  EXPECT_EQ(servers->requests.back().url, "https://staging.bidding.velmor.invalid/bks/auction");
  EXPECT_THAT(servers->requests.back().headers, ElementsAre(Pair("Content-Type", "application/json")));
  Load(liftoff, "evening_low");
  EXPECT_EQ(LastBody("c05e7d18-3b94-4f27-a6d1-88e2b7a3f90c", "simulated-token-18"), expected("auction_liftoff.json"));
  // The token has just been sent twice in request bodies, but it must not turn up in the log.
  EXPECT_FALSE(GetContext().Log().Contains("simulated-token"));

  // Both switches are turned after the provider has started, so they have to be looked up for each
  // load and not kept from the start.
  proxy.productionServerEnvironment = true;
  GetPreferences().SetInt(MetaAdProvider::IsInTestModePrefsKey, 1);
  Load(meta, "4180012345_win");
  EXPECT_EQ(servers->requests.back().url, "https://velmor.bidding.velmor.invalid/bks/auction");
  EXPECT_THAT(servers->requests.back().body, HasSubstr(R"("test":1)"));
  EXPECT_THAT(ads.shared->calls.back(), HasSubstr("as a test"));
  // The path of the given address is dropped and the auction's own is put in its place. The
  // address also wins over the production setting, which is still on.
  Move("https://other.invalid/path");
  Load(meta, "4180012345_win");
  EXPECT_EQ(servers->requests.back().url, "https://other.invalid/bks/auction");
}

TEST_F(AuctionTest, TheWinnersPriceIsWhatTheAdEarns) {
  EXPECT_THAT(Load(meta, "1_win"), ElementsAre("loaded 0.0066, after an auction"));
  // What the auction returned as payload has to reach the network's own load call.
  EXPECT_THAT(ads.shared->calls.back(), HasSubstr("load 1_win simulated-payload-1"));
  meta.Show(AdType::Interstitial, "1_win", [](bool) {});
  StepFor(0.2);
  EXPECT_THAT(heard, ElementsAre("shown 0.0066, after an auction"));
  // The same unit loses against the default floor in the next test; a floor of -1 lets its bid
  // through.
  EXPECT_THAT(Load(liftoff, "evening_low", -1), ElementsAre("loaded 0, after an auction")) << "any bid will do";
}

TEST_F(AuctionTest, EveryRequestHasAnAnswer) {
  // Announced ahead of the loads, because the exception comes up in the middle of them.
  ExpectException("Failed to deserialize response");
  const std::pair<const char*, const char*> cases[] = {
      {"evening_low", R"(Bidder made a bid for ad unit "evening_low" of 3 which was below the floor of 6)"},
      {"evening_none", "Bidder made no bids"},
      {"evening_empty", "Bid request failed"},
      {"evening_refused", "Bid request failed"},
      {"evening_down", "Bid request failed"},
      {"evening_broken", "Bid request failed"}};
  // Each failure gives exactly one line, and the auction id is there even when the request itself
  // failed.
  for (const auto& [unit, message] : cases)
    EXPECT_THAT(Load(liftoff, unit), ElementsAre(message + std::string(", after an auction")));
  // The 0.2 seconds of a load are too short for this answer. It comes during the next 30 and is
  // still a normal load.
  EXPECT_THAT(Load(liftoff, "evening_late"), IsEmpty());
  StepFor(30);
  EXPECT_THAT(heard, ElementsAre("loaded 0.0066, after an auction"));

  // Without a token there is nothing to bid with: the load fails before the auction, so the count
  // of requests stays and the message has no ending about one.
  const auto requests = servers->requests.size();
  network->mood.loadError = 3;
  EXPECT_THAT(Load(liftoff, "evening"), ElementsAre("Failed to get bidding token: The network is in a mood"));
  EXPECT_EQ(servers->requests.size(), requests);

  network->mood.loadError = 0;
  Move("https://other.invalid");
  // A successful answer of nothing but white space counts as no bid, not as a failed request.
  servers->others.Answer("other.invalid", 200, " \n");
  EXPECT_THAT(Load(liftoff, "evening"), ElementsAre("Bidder made no bids, after an auction"));
}

TEST_F(AuctionTest, ATokenThatNobodyAskedForChangesNothing) {
  ExpectException("OnTokenCollected");
  int tokens = 0;
  meta.tokenCollected.SubscribeForever([&](const BiddingTokenInfo&) { ++tokens; });
  // The message comes in as if from the native side while no load is waiting. The event is still
  // raised once, but no auction may follow from it.
  GetEngine().SendMessage("HalvesterMetaAdProviderCallbacks", "MessageFromNative",
                          R"({"action": "OnTokenCollected", "adUnitId": "1_win", "token": "x"})");
  StepFor(0.1);
  EXPECT_EQ(tokens, 1);
  EXPECT_THAT(servers->requests, IsEmpty());
}

}  // namespace
}  // namespace ads
