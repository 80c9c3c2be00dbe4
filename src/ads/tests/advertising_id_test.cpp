/*
 * Follows an advertising id from a simulated phone through the plugin to the manager, which stores
 * and announces it. The phone answers at once from cached, after a lookup from found, or not at
 * all when isSilent is set; then a test sends the answer itself or lets the wait run out. The
 * manager's record is kept in memory, so saves can be counted.
 */
#include <gmock/gmock.h>

#include "ads/advertising_id/advertising_id_manager.h"
#include "ads/register_components.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"
#include "foundation/testing/memory_data_source.h"
#include "sdk/google_advertising_id.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// What the manager holds before its first fetch and after one that brings no usable answer.
constexpr auto nobody = AdvertisingIdConstants::ZeroAdvertisingId;

struct AdvertisingIdTest : engine::testing::EngineTest {
  AdvertisingIdTest() {
    RegisterComponents(GetEngine().Types());
    GetContext().Get<engine::Plugins>().Set<sdk::IGoogleAdvertisingIdPlugin>(phone);
    // Without a cached answer a fetch has to do a lookup; tests that want the short way set one.
    phone->cached.reset();
    manager.AdvertisingIdChanged().SubscribeForever([this](const std::string& id) { announced.push_back(id); });
  }
  // The wait is in milliseconds, so this is ten seconds.
  std::string Fetch(bool tellsOthers = true) { return StepUntil(manager.FetchAdvertisingId(10'000, tellsOthers)); }

  std::shared_ptr<sdk::SimulatedGoogleAdvertisingId> phone = std::make_shared<sdk::SimulatedGoogleAdvertisingId>();
  AndroidAdvertisingIdPlugin plugin;
  foundation::testing::MemoryDataSource<std::optional<std::string>> file;
  // Refers to the plugin and the file, so it has to be declared after both.
  AdvertisingIdManager manager{plugin, file};
  std::vector<std::string> announced;
};

TEST_F(AdvertisingIdTest, AnAnswerIsAnIdAndWhetherItsOwnerLimitsTracking) {
  // The id counts only when "false" follows the semicolon, in either spelling. A limit, a missing
  // part or an unknown word gives nobody.
  const std::pair<const char*, const char*> answers[] = {
      {"june;false", "june"}, {"june;False", "june"}, {"june;true", nobody},
      {"june;True", nobody},  {"june", nobody},       {"june;maybe", nobody},
  };
  for (const auto& [answer, id] : answers) {
    phone->cached = answer;
    const auto fetched = manager.FetchAdvertisingId(10'000, false);
    ASSERT_TRUE(fetched.IsCompleted()) << "the phone knew it already";
    EXPECT_EQ(fetched.Result(), id) << answer;
  }
  EXPECT_EQ(phone->lookups, 0);
  // With the cached answer no lookup ran, so the object that receives its result was never made.
  EXPECT_FALSE(Root().FindChild("AdvertisingIdPluginCallback"));
}

TEST_F(AdvertisingIdTest, AllWhoAskAtTheStartGetTheOneAnswer) {
  phone->isSilent = true;
  const auto first = manager.FetchAdvertisingId(10'000, false);
  // Joins the fetch already under way: the single message below completes both.
  const auto second = manager.FetchAdvertisingId(10'000, true);
  StepFor(9);
  EXPECT_FALSE(first.IsCompleted());
  GetEngine().SendMessage("AdvertisingIdPluginCallback", "OnSuccess", "june;false");
  EXPECT_EQ(StepUntil(first), "june");
  EXPECT_EQ(StepUntil(second), "june");
}

TEST_F(AdvertisingIdTest, AnotherIdIsStoredAndAnnounced) {
  EXPECT_EQ(manager.AdvertisingId(), nobody);
  phone->found = "june;false";
  EXPECT_EQ(Fetch(), "june");
  EXPECT_EQ(Fetch(), "june");
  // The second fetch brought the same id, so nothing is saved or announced again.
  EXPECT_EQ(file.saves, 1);
  EXPECT_THAT(announced, ElementsAre("june"));
  phone->found = "july;false";
  // Asked not to tell others, the fetch still stores the new id, which a second manager over the
  // same file then starts with.
  EXPECT_EQ(Fetch(false), "july");
  EXPECT_THAT(announced, ElementsAre("june"));
  EXPECT_EQ(AdvertisingIdManager(plugin, file).AdvertisingId(), "july");
}

TEST_F(AdvertisingIdTest, WithoutAnAnswerItIsNobody) {
  phone->found = "june;false";
  Fetch();
  phone->found.reset();
  EXPECT_EQ(Fetch(), nobody);
  phone->found = "june;false";
  Fetch();
  phone->isSilent = true;
  const auto fetched = manager.FetchAdvertisingId(1000, true);
  // The limit is 1000 milliseconds: at 0.9 seconds the fetch still waits, and soon after it ends
  // with nobody.
  StepFor(0.9);
  EXPECT_FALSE(fetched.IsCompleted());
  EXPECT_EQ(StepUntil(fetched), nobody);
  GetEngine().SendMessage("AdvertisingIdPluginCallback", "OnSuccess", "june;false");
  Step();
  EXPECT_EQ(manager.AdvertisingId(), nobody) << "the answer came too late";
  // One entry for each change: june found, no answer, june again, then the silent phone. The late
  // message adds none.
  EXPECT_THAT(announced, ElementsAre("june", nobody, "june", nobody));
}

// The fixture fails on coroutines left over.
TEST_F(AdvertisingIdTest, WhoWaitsForASilentPhoneGoesWithTheApp) {
  phone->isSilent = true;
  // The task is dropped while the lookup is pending; the end of the test has to take the waiting
  // coroutine with it.
  EXPECT_FALSE(manager.FetchAdvertisingId(10'000, true).IsCompleted());
}

TEST_F(AdvertisingIdTest, ABrokenPhoneFailsTheFetchAndKeepsTheId) {
  struct Broken final : sdk::IGoogleAdvertisingIdPlugin {
    // Having no cached id sends the fetch on to the call that throws.
    std::optional<std::string> GetCachedAdvertisingId() override { return std::nullopt; }
    void GetAdvertisingId() override { throw std::runtime_error("no such class"); }
  };
  phone->cached = "june;false";
  Fetch();
  GetContext().Get<engine::Plugins>().Set<sdk::IGoogleAdvertisingIdPlugin>(std::make_shared<Broken>());
  EXPECT_THROW(Fetch(), std::runtime_error);
  // A fetch that throws is not the same as one without an answer: id and record stay as they were,
  // and nobody isn't stored.
  EXPECT_EQ(manager.AdvertisingId(), "june");
  EXPECT_EQ(file.record, "june");
}

TEST_F(AdvertisingIdTest, ConsentIsToldAtEachRequest) {
  struct Listener : IAdvertisingIdAnalyticsEventListener {
    void OnAdvertisingIdConsentGranted() override { ++granted; }
    int granted = 0;
  } listener;
  manager.RegisterAnalyticsEventListener(&listener);
  // Asks twice because the listener is to be told at each request, not just the first. The id
  // plays no part, so nothing is announced.
  for (int i = 0; i < 2; ++i) {
    const auto answer = manager.Authorize();
    ASSERT_TRUE(answer.IsCompleted());
    EXPECT_EQ(answer.Result(), AuthorizationStatus::Authorized);
  }
  EXPECT_EQ(listener.granted, 2);
  EXPECT_THAT(announced, IsEmpty());
}

}  // namespace
}  // namespace ads
