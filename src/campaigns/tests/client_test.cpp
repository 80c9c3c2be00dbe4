/*
 * Runs the live-ops client against a web whose answers are scripted beforehand, while the tests
 * move time forward step by step. They check the JSON that was sent, how often each path was
 * asked, and what the host gets back. Calling Start again within a test stands for a new launch
 * that finds what the earlier client stored. Scripted answers are used up in order, so the
 * sequence of Answer calls matters as much as their content.
 */
#include "campaigns/tests/client_test.h"

#include "base/waits.h"
#include "campaigns/creatives/lasting_creative_loader.h"
#include "campaigns/data_cache.h"
#include "campaigns/triggers/triggers.h"
#include "campaigns/triggers/triggers_facade.h"
#include "campaigns/triggers/undisplayed_creatives_tracker.h"
#include "engine/device/device.h"
#include "foundation/logger_factory.h"

namespace campaigns {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

std::vector<std::string> Keys(const base::Json& request) {
  std::vector<std::string> keys;
  for (const auto& trigger : request["triggers"]) keys.push_back(trigger["key"]);
  return keys;
}

// Comparing text also pins the order of the fields and the way numbers are written.
std::string Text(const base::Json& json) { return base::WriteJson(json); }

// ---- Who plays

TEST_F(ClientTest, TellsWhoPlays) {
  // Set before Start, because the request builder takes the offset once, when it is constructed.
  // Minus 300 minutes is sent as "-05:00:00".
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromMinutes(-5 * 60)));
  GetContext().Get<engine::Device>().Facts().systemLanguage = "zh-Hant-TW";
  Start();
  liveOps->SetUserId("ANNA");
  // The level is raised between the two names, so that one log shows both cases: the first id
  // stays out of it and the second is written.
  foundation::LoggerFactory::Default().Settings().SetLogLevel(foundation::LogLevel::Verbose);
  liveOps->SetUserId("JUNE");
  EXPECT_FALSE(GetContext().Log().Contains("ANNA"));
  EXPECT_TRUE(GetContext().Log().Contains(R"([QLXLiveOps] UserId "JUNE")"));
  // Every attempt builds its request anew, so the second announcement carries the id that was set
  // in the meantime.
  StepUntil([&] { return Asked("/api/v2/init") == 2; });
  const auto& request = web->requests.back();
  EXPECT_EQ(request.url, "https://live.test/api/v2/init");
  EXPECT_EQ(request.verb, "POST");
  EXPECT_THAT(request.headers, ElementsAre(std::pair("Content-Type", "application/json")));
  EXPECT_EQ(request.body,
            R"({"app_id":"com.velmor.game","install_id":"5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43","account_id":"JUNE",)"
            R"("app_version":"1.0.0","platform":"android","language_code":"zh-Hant","sdk_version":"3.8.0",)"
            R"("utc_offset":"-05:00:00","idfv":"00000000-0000-4000-8000-000000000001","attributes":[],)"
            R"("triggers":null})");
}

// Attributes are stored until an answer confirms them, and only the values that were really sent
// may be dropped. The late answer opens a gap in which a value changes while its request is under
// way.
TEST_F(ClientTest, ForgetsOnlyWhatTheServiceKnows) {
  const auto attributes = [&] { return Text(Said("/api/v2/init")["attributes"]); };
  Start();
  // Doesn't fit into 32 bits, so it shows that large counts survive storing and sending.
  liveOps->SetAttribute("total_wins", 5'000'000'000);
  liveOps->SetAttribute("current_level", 7);
  web->Answer("init", 200, "{}", 5);
  Start();
  EXPECT_EQ(attributes(), R"([{"key":"total_wins","arguments":{"value":5000000000}},)"
                          R"({"key":"current_level","arguments":{"value":7}}])");
  // The request under way says 7. Its answer clears total_wins, but current_level is 8 by then and
  // has to be sent again.
  liveOps->SetAttribute("current_level", 8);
  StepUntil(announced);
  Start();
  EXPECT_EQ(attributes(), R"([{"key":"current_level","arguments":{"value":8}}])");

  liveOps->SetUserId("JUNE");
  liveOps->SetUserId("JUNE");
  Start();
  EXPECT_EQ(Said("/api/v2/init")["attributes"].size(), 1u) << "what was said before the player had a name is theirs";
  // Going from one name to another drops the attributes, since they belong to the player before.
  // Setting the same name twice, as above, keeps them.
  liveOps->SetUserId("OTTO");
  Start();
  EXPECT_THAT(Said("/api/v2/init")["attributes"], IsEmpty());
}

// ---- When the service doesn't answer as it should

TEST_F(ClientTest, AnnouncesThePlayerUntilTheServiceAnswers) {
  ExpectException("Failed to deserialize response");
  web->Answer("init", 500, R"({"catalog": null})");
  web->Answer("init", 204);
  web->Answer("init", 200, "null");
  web->Answer("init", 200, "<html>Welcome to our hotel!</html>");
  web->Answer("init", 422, R"({"error": "There is no such app"})");
  web->Answer("init", 404, "<html>Welcome to our hotel!</html>");
  web->NeverAnswer("init");
  web->Answer("init", 200, R"({"catalog": {"id": 5}, "debug": {"base_host_override": "file:///etc/hosts"
}
})");
  Start();
  std::vector<int> waits;
  // A reference, so that it follows the clock as the loop steps on.
  const double& now = GetContext().Frames().realTime;
  for (double last = now; !announced.IsCompleted(); Step(0.1)) {
    // One more request than there are waits means that no new attempt has been made yet. Once
    // there is one, the whole seconds since the last are noted, and the cast cuts off what the
    // steps of 0.1 add.
    if (Asked("/api/v2/init") == int(waits.size()) + 1) continue;
    waits.push_back(int(now - last));
    last = now;
  }
  // The seventh attempt is the silent one: 60 seconds until it is given up and 7 * 5 = 35 of pause
  // make 95.
  EXPECT_THAT(waits, ElementsAre(5, 10, 15, 20, 25, 30, 95)) << "a silent service is given up after a minute";
  // Only the two HTML bodies can't be parsed. The bodies with 500 and 422 are valid JSON and fail
  // by their status, without an exception.
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Exception), 2u) << "both hotels";
  EXPECT_EQ(liveOps->Shop()->id, 5);

  web->Answer("init", 200, R"({"catalog": {"id": 6}, "debug": {"base_host_override": "http://127.0.0.1:8081/"}})");
  StepUntil(Start());
  EXPECT_EQ(liveOps->Shop()->id, 6);
  Detach(liveOps->LoadEvents());
  // The host named in the answer to the announcement is used by the requests that follow it.
  EXPECT_EQ(web->requests.back().url, "http://127.0.0.1:8081/api/v2/events/current");
}

// Without the text resources there is no address, and Start fails. The calls after it must still
// be accepted without throwing, and nothing may be sent however much time passes.
TEST_F(ClientTest, WithoutAnAddressItOnlyRemembers) {
  ExpectException("has no address");
  resources->texts.clear();
  EXPECT_TRUE(Start().IsFailed());
  liveOps->SetUserId("JUNE");
  liveOps->SetAttribute("current_level", 7);
  liveOps->Trigger({"level_up"});
  Pass(10);
  EXPECT_THAT(web->requests, IsEmpty());
}

// An unsupported platform isn't an error: Start completes at once, leaves a line in the log and
// sends nothing.
TEST_F(ClientTest, StaysSilentOnOtherPlatforms) {
  EXPECT_TRUE(Start(Platform::Other).IsCompleted());
  EXPECT_THAT(web->requests, IsEmpty());
  EXPECT_TRUE(GetContext().Log().Contains("Current build platform (Other) is not supported."));
}

// ---- Triggers

TEST_F(ClientTest, LosesNoTriggerWheneverItIsKilled) {
  Start();
  liveOps->Trigger({"first", {{"count", 5}, {"name", "queen"}}});
  liveOps->Trigger({"second"});
  StartAndAnnounce();
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("first", "second"));
  EXPECT_EQ(Text(Said("/api/v1/campaigns")["triggers"][0]["arguments"]), R"({"count":5,"name":"queen"})");

  web->Answer("campaigns", 200, "{}", 5);
  StartAndAnnounce();
  liveOps->Trigger({"third"});
  // This client isn't announced, so it sends no triggers itself. The answer to the earlier request
  // belongs to a client that has ended, and may not release anything.
  Start();  // the answer comes too late
  Pass(10);
  web->Answer("campaigns", 200, "{}");
  StartAndAnnounce();
  // Gives the answer time to arrive, so that the triggers are released before the next launch.
  StepFor(1);
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("first", "second", "third"));
  const int asked = Asked("/api/v1/campaigns");
  StartAndAnnounce();
  EXPECT_EQ(Asked("/api/v1/campaigns"), asked) << "all have arrived";
}

// The first trigger leaves at once and alone. The second comes while that request is under way, so
// it joins the queue and goes along with the first at the next attempt.
TEST_F(ClientTest, SendsWhatWaitsTogetherUntilItHasArrived) {
  StartAndAnnounce();
  web->Answer("campaigns", 500);
  web->Answer("campaigns", 500);
  const auto first = liveOps->Trigger({"first"}).task;
  const auto second = liveOps->Trigger({"second"}).task;
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("first"));
  Pass(3);
  EXPECT_EQ(Asked("/api/v1/campaigns"), 2) << "there is a pause after a failure";
  EXPECT_FALSE(first.IsCompleted());
  web->Answer("campaigns", 200, "{}");
  // One answer releases both, since as many triggers are taken from the queue as the request held.
  StepUntil(second);
  EXPECT_TRUE(first.IsCompleted());
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("first", "second"));
}

TEST_F(ClientTest, TellsWhatHappensAlsoWhenTheDiskTakesNothing) {
  ExpectException("can't write the file");
  // A file takes the place of the folder, so nothing can be written below it. The trigger must
  // then go out from memory.
  engine::WriteFile(folder.Path() / "LiveOps", "where the folder should be");
  StartAndAnnounce();
  web->Answer("campaigns", 200, "{}");
  StepUntil(liveOps->Trigger({"hello"}).task);
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("hello"));
}

// Creatives are acknowledged with a trigger, and here the service answers every acknowledgement
// with more creatives. The client has to keep thanking, but with pauses.
TEST_F(ClientTest, ThanksForCreativesButNotWithoutEnd) {
  StartAndAnnounce();
  std::vector<std::string> order;
  liveOps->creativeModelReceived.SubscribeForever(
      [&](const CreativeModel& model) { order.push_back(std::to_string(model.id)); });
  const auto wait = [](base::Task<> sent, std::vector<std::string>& seen) -> base::Task<> {
    co_await sent;
    seen.push_back("sent");
  };
  // More answers than the client can use up in this time, so the limit below comes from its own
  // pauses.
  for (int i = 0; i < 20; ++i) web->Answer("campaigns", 200, R"({"creatives": [{"id": 101}, {"id": 102}]})");
  StepUntil(wait(liveOps->Trigger({"hello"}).task, order));
  Step();
  // Whoever waits for a trigger goes on first, because the handler lets a frame pass between
  // releasing the triggers and handing on the answer.
  EXPECT_THAT(order, ElementsAre("sent", "101", "102"));
  EXPECT_EQ(Text(Said("/api/v1/campaigns")["triggers"]),
            R"([{"key":"creative_received","arguments":{"ids":[101,102]}}])");
  StepFor(5);
  // One request for "hello", one for the first thanks without a pause, and then one a second for
  // five seconds: 1 + 1 + 5 = 7.
  EXPECT_LE(Asked("/api/v1/campaigns"), 7);
}

TEST_F(ClientTest, AHostThatFailsCostsNoCreative) {
  ExpectException("no place for it");
  StartAndAnnounce();
  // Takes any arguments, so that the same function can fail in both events.
  const auto fail = [](auto&...) { throw std::runtime_error("no place for it"); };
  liveOps->creativeModelReceived.SubscribeForever(fail);
  liveOps->LastingCreativeLoader().lastingCreativeModelsAvailable.SubscribeForever(fail);
  web->Answer("campaigns", 200, R"({"creatives": [{"id": 101}], "lasting_creatives": []})");
  liveOps->Trigger({"hello"});
  StepFor(0.1);
  EXPECT_THAT(Keys(Said("/api/v1/campaigns")), ElementsAre("creative_received")) << "said when they are on their way";
}

// Pins the exact keys, argument names and order that the service receives.
TEST_F(ClientTest, HasTheServicesOwnWordsForWhatHappens) {
  // Half a minute into 2024 is 1704067230 in seconds since 1970, the "ts" of the app_open case.
  Clock().Set(base::DateTime::Utc(2024, 1, 1, 0, 0, 30));
  const auto item = JSON::Deserialize<ShopItem>(R"({"price": {"value": 2.99}, "sale": {"price": {"value": 1.99}}})");
  const std::pair<Trigger, const char*> cases[] = {
      {AppInstallTrigger(5), R"({"key":"app_install","arguments":{"ts":5}})"},
      {AppOpenTrigger(), R"({"key":"app_open","arguments":{"ts":1704067230}})"},
      {SequentialOfferCreativeActionTrigger(104, "offers", 4, 4, 1),
       R"({"key":"creative_action","arguments":)"
       R"({"id":104,"layout_internal_name":"offers","position":4,"index":4,"iteration":1}})"},
      {CreativeDismissedTrigger(103), R"({"key":"creative_dismissed","arguments":{"id":103}})"},
      {PiggyOptInTrigger(201), R"({"key":"piggy_opt_in","arguments":{"id":201}})"},
      {PiggyBreakSuccessTrigger(201), R"({"key":"piggy_break_success","arguments":{"id":201}})"},
      {PaymentSuccessTrigger(2.99f, "aids", "t-90417", 7001),
       R"({"key":"payment_success","arguments":)"
       R"({"price":2.99,"section":"aids","transaction_id":"t-90417","catalog_product_id":7001}})"},
      {ShopItemPaymentSuccessTrigger("aids", item),
       R"({"key":"payment_success","arguments":{"price":1.99,"section":"aids"}})"}};
  for (const auto& [trigger, text] : cases) EXPECT_EQ(base::WriteText(trigger, Wire), text);
}

// A bought item yields one trigger for the payment and one for its chests. Only the content of
// type "gacha_box" counts, so the hints add none, and two equal chests make one trigger with a
// quantity of 2.
TEST_F(ClientTest, TellsOfTheChestsInAPurchase) {
  StartAndAnnounce();
  const auto item = JSON::Deserialize<ShopItem>(R"({"product": {"content": [
      {"uuid": "chest_tier_1", "item_type": "gacha_box", "quantity": 2}, {"uuid": "hint_trick", "quantity": 5}]}})");
  TriggersFacadeProxy shop(liveOps->TriggersFacade());
  // A second client that hands its triggers to the first through the proxy, which is why they turn
  // up in the first one's requests.
  const auto host = std::make_shared<LiveOps>(LiveOps::Setup{.appId = "com.velmor.game", .triggersFacade = &shop});
  host->Trigger(ShopItemPaymentSuccessTrigger("chests", item));
  host->Destroy();
  EXPECT_EQ(Text(Said("/api/v1/campaigns")["triggers"]),
            R"([{"key":"payment_success","arguments":{"price":0.0,"section":"chests"}},)"
            R"({"key":"gacha_chest_received","arguments":{"chest_uid":"chest_tier_1","quantity":2}}])");
}

// Creatives left in the cache from an earlier launch are reported as dismissed, each of them once.
TEST_F(ClientTest, TellsOnceWhatWasNeverShown) {
  EngineLiveOpsLogger logger(false);
  FileDataCache<CreativesCache> cache(logger, folder.Path() / "LiveOps/creatives.json");
  cache.CacheData(JSON::Deserialize<CreativesCache>(R"({"creatives": [{"id": 103}, {"id": 104}]})"));
  StartAndAnnounce();
  UndisplayedCreativesTracker tracker(*liveOps, logger, liveOps->TriggersFacade(), cache, announced);
  // The second pass must find nothing left. This test scripts no answer for the triggers, so they
  // stay queued and a repeated one would show in the last request.
  for (int start = 0; start < 2; ++start) StepUntil(tracker.TrackUndisplayedCreatives());
  Pass(3);
  EXPECT_EQ(Text(Said("/api/v1/campaigns")["triggers"]), R"([{"key":"creative_dismissed","arguments":{"id":103}},)"
                                                         R"({"key":"creative_dismissed","arguments":{"id":104}}])");
}

// ---- What the host asks for

TEST_F(ClientTest, AsksForTheShopWhenAllElseHasBeenSaid) {
  // The shop from an earlier launch. It is what an early call gets, marked as not freshly loaded,
  // while the announcement is still unanswered.
  engine::WriteFile(folder.Path() / "LiveOps/shop.json", R"({"id": 4})");
  web->Answer("init", 200, R"({"catalog": {"id": 5}})", 5);
  Start();
  const auto early = StepUntil(liveOps->LoadShopAsync());
  EXPECT_EQ(early.shop->id, 4);
  EXPECT_FALSE(early.requestWasSuccessful);
  StepUntil(announced);

  // Keeps a trigger request under way for five seconds. Both loads have to wait for it, so no
  // catalogue has been asked for after one step.
  web->Answer("campaigns", 200, "{}", 5);
  liveOps->Trigger({"hello"});
  std::vector<base::Task<ShopResult>> loads;
  for (const int id : {6, 7}) {
    web->Answer("catalog", 200, R"({"catalog": {"id": )" + std::to_string(id) + "}}", 3);
    loads.push_back(liveOps->LoadShopAsync());
  }
  Step();
  EXPECT_EQ(Asked("catalog"), 0);
  const auto first = StepUntil(loads[0]);
  loads.push_back(liveOps->LoadShopAsync());  // finds no network, and doesn't overtake the second
  EXPECT_EQ(first.shop->id, 6);
  EXPECT_EQ(StepUntil(loads[1]).shop->id, 7);
  const auto last = StepUntil(loads[2]);
  // No answer is left for the third load, so it gets the shop of the second and says that its own
  // request failed.
  EXPECT_EQ(last.shop->id, 7);
  EXPECT_FALSE(last.requestWasSuccessful);
  EXPECT_EQ(Asked("catalog"), 3);
}

TEST_F(ClientTest, GivesTheLastEventsWhileTheServiceIsAway) {
  // Zero stands for no feed, and none of the scripted events has that id.
  const auto idOf = [](const std::optional<EventsCurrentResponse>& feed) { return feed ? feed->events->at(0).id : 0; };
  web->Answer("init", 200, R"({"events": [{"event_id": 1}]})");
  Start();
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 1) << "they come with the announcement";
  StepUntil(announced);
  web->Answer("events/current", 200, R"({"events": [{"event_id": 2}]})");
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 2);
  // There is no further answer from here on, so these calls fall back on the feed that was kept.
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 2);
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 2);

  const int asked = Asked("events/current");
  Pass(10);
  EXPECT_LE(Asked("events/current"), asked + 10) << "it asks again once a second, however many wait";
  web->Answer("events/current", 200, R"({"events": [{"event_id": 3}]})");
  Pass(5);
  const int answered = Asked("events/current");
  Pass(10);
  EXPECT_EQ(Asked("events/current"), answered);

  // The kept feed outlives the client: event 3 is there before the new one has been answered.
  Start();
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 3);
  // A null in the announcement clears the kept feed, so the client doesn't fall back on event 3.
  web->Answer("init", 200, R"({"events": null})");
  StepUntil(Start());
  EXPECT_EQ(idOf(StepUntil(liveOps->LoadEvents())), 0);
}

// The second argument says whether to try again. The first call gives up after its 404, while the
// second takes the 500, tries again and gets the 200.
TEST_F(ClientTest, OpensChestsEachCallItsOwn) {
  Start();
  web->Answer("open_chests", 404);
  web->Answer("open_chests", 500);
  web->Answer("open_chests", 200, R"({"events": []})");
  const auto once = liveOps->OpenChestAsync({{"a", 1}, {"b", 2}}, false);
  const auto again = liveOps->OpenChestAsync({{"c", 3}}, true);
  // The second call is still waiting for its turn, so the last request is the first call's, with
  // the later chest in front.
  EXPECT_EQ(Text(Said("open_chests")["chests"]),
            R"([{"chest_jwt":"b","earned_at":2},{"chest_jwt":"a","earned_at":1}])");
  EXPECT_FALSE(StepUntil(once));
  EXPECT_TRUE(GetContext().Log().Contains("OpenChestsRequestHandler failed with http status code NotFound."));
  EXPECT_TRUE(StepUntil(again));
  EXPECT_EQ(Text(Said("open_chests")["chests"]), R"([{"chest_jwt":"c","earned_at":3}])");
}

TEST_F(ClientTest, CanEndAtAnyMoment) {
  // The steps widen as the time grows: 0, 1, 2 up to 8, then 10, 12, 14, 16, 19. That tries the
  // early moments closely and the later ones more sparsely.
  for (int tenths = 0; tenths < 70; tenths += 1 + tenths / 8) {
    for (const char* path : {"init", "campaigns", "catalog", "piggy_banks", "events/current", "open_chests"})
      if (tenths % 3 > 0) web->Answer(path, 200, "{}", 1 + tenths % 5);
    Start();
    // The second round finds requests of the first still under way, so that calls waiting for
    // their turn are cut off as well.
    for (int i = 0; i < 2; ++i) {
      liveOps->Trigger({"hello"});
      Detach(liveOps->LoadShopAsync());
      Detach(liveOps->LoadPiggyBankCreativesAsync());
      Detach(liveOps->LoadEvents());
      Detach(liveOps->OpenChestAsync({{"a", 1}}, true));
      Step(0.1);
    }
    for (int i = 0; i < tenths; ++i) Step(0.1);
    Kill();
    const auto asked = web->requests.size();
    // Long enough for pauses and waiting calls to run out. None of them may send anything once the
    // client has ended.
    Pass(100);
    EXPECT_EQ(web->requests.size(), asked) << "after " << tenths;
  }
}

}  // namespace
}  // namespace campaigns
