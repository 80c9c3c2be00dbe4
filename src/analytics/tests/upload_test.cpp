/*
 * Drives the sink that stores events in a queue and posts them in batches, with a fake proxy that
 * records the posts and a folder made for the test. SendEvent gives an event its id and queues it,
 * and stepping the time lets the sink post what waits. StartApp puts a new sink over the same
 * proxy and file, which stands for a restart, while the proxy keeps the event counter, the token
 * and the posts. Around this the tests change one thing at a time: the delays, the proxy's answer,
 * the bytes in the file or the room on the disk.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "analytics/bytes.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/upload/binary_queue.h"
#include "analytics/upload/halvester_analytics_sink.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "base/testing/full_disk.h"
#include "engine/device/device.h"
#include "engine/storage/files.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/persistent_folder.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using Ids = std::vector<int>;

class UploadTest : public base::testing::ContextTest {
 protected:
  // The members below are initialised before this body runs, so the folder and the proxy exist
  // when the first sink is made.
  UploadTest() { StartApp(); }

  // What was on its way is gone, as after a kill.
  void StartApp() {
    // The old sink has to go first. Sinks that live at the same time share one queue, so a new one
    // made beside it would not be a restart.
    sink = nullptr;
    sink = std::make_unique<HalvesterAnalyticsSink>(proxy);
    sink->Initialize();
  }
  // Sending doesn't post by itself; a test has to let time pass or start the app again to see a
  // post.
  void Send(std::string name, int times = 1) {
    for (int i = 0; i < times; ++i) sink->SendEvent({.name = name});
  }
  // Of the events in each post.
  std::vector<Ids> Posts() const {
    // A post that the proxy refused is in the list too, so an id can stand in several posts.
    std::vector<Ids> posts;
    for (const auto& post : proxy->posts) {
      posts.emplace_back();
      const auto body = base::ParseJson(post).value;
      for (const auto& event : body.at("events")) posts.back().push_back(event["id"]);
    }
    return posts;
  }
  // The same name as the sink uses, as the tests read, damage and measure the file directly.
  std::filesystem::path File() const { return folder.Path() / "new_qlx_analytics_binary_queue"; }

  foundation::testing::PersistentFolder folder;
  std::shared_ptr<testing::FakeAnalyticsProxy> proxy = std::make_shared<testing::FakeAnalyticsProxy>();
  std::unique_ptr<HalvesterAnalyticsSink> sink;
};

TEST_F(UploadTest, SpeaksAsTheCollectorExpects) {
  auto& device = GetContext().Get<engine::Device>().Facts();
  device.reachability = engine::Reachability::CarrierNetwork;
  // The quotation mark checks that the token is escaped in the body.
  proxy->token = "a\"b";
  sink->SendEvent({.name = "Screen_Shown",
                   .data = {{"screen_name", "Round_end"},
                            {"argument_value", true},
                            {"subgame", nullptr},
                            {"session_number", std::int32_t(3)},
                            {"created_at", "2026-01-15T18:42:09.1823377Z"}},
                   .payload = {{"value_string", nullptr}, {"value_float", 1180.0f}}});
  // Being offline is noted when an event is sent, not when it is posted. The network is back
  // before the post, yet the second event still says "offline":true.
  device.reachability = engine::Reachability::None;
  // An int64 session number isn't taken and becomes 0, while the int32 above arrives as 3. Without
  // a created_at the event gets the time of the clock.
  sink->SendEvent({.name = "App_Start", .data = {{"argument_value", 5}, {"session_number", std::int64_t(3)}}});
  device.reachability = engine::Reachability::CarrierNetwork;
  StepFor(0.1);
  // The text is compared as a whole, so the order of the keys, the spaces and the nulls for absent
  // values all count.
  EXPECT_THAT(
      proxy->posts,
      ElementsAre(
          R"({ "wifi" : false, "token" : "a\"b", "events" : [)"
          R"({"id":1,"name":"Screen_Shown","game_type":null,"screen_name":"Round_end","argument_type":null,)"
          R"("argument_value":"True","subgame":null,"payload":{"value_string":null,"value_float":1180.0},)"
          R"("created_at":"2026-01-15T18:42:09.1823377Z","app_version":"1.0.0","offline":false,"session_id":3}, )"
          R"({"id":2,"name":"App_Start","game_type":null,"screen_name":null,"argument_type":null,)"
          R"("argument_value":"5","subgame":null,"payload":null,)"
          R"("created_at":"2026-01-15T12:00:00.0000000Z","app_version":"1.0.0","offline":true,"session_id":0}] })"));
}

TEST_F(UploadTest, EventsThatFollowEachOtherCloselyTravelTogether) {
  // In milliseconds: a batch waits 1 second during the first 10 seconds of a run and 5 seconds
  // after that.
  proxy->config = {.analyticsBatchingStartupDuration = 10'000,
                   .analyticsBatchingDelay = 5'000,
                   .analyticsBatchingDelayStartup = 1'000};
  proxy->token = std::nullopt;
  Send("Ad_Impression_Banner");
  StepFor(3);
  EXPECT_TRUE(Posts().empty()) << "a banner waits for company";
  // Sent at 3 seconds, this starts the wait, and the batch is due at 4. The banner before it
  // started none.
  Send("First");
  StepFor(0.5);
  proxy->token = "token";
  StepFor(0.4);
  // Sent at 3.9 seconds, these join the batch without putting it off: at 4.1 seconds all four are
  // posted together.
  Send("Second", 2);
  EXPECT_TRUE(Posts().empty());
  StepFor(0.2);
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2, 3, 4}));
  StepFor(10);
  // It is now 14.1 seconds, past the startup time, so the longer delay holds: nothing at 19.0
  // seconds, a post at 19.2.
  Send("Later");
  StepFor(4.9);
  EXPECT_EQ(Posts().size(), 1u);
  StepFor(0.2);
  EXPECT_EQ(Posts().size(), 2u);
}

TEST_F(UploadTest, WhatWasRefusedGoesUpAgain) {
  proxy->acceptsEvents = false;
  Send("Event", 2);
  StepFor(1);
  Send("Event");
  // After a refusal the sink pauses for about 30 seconds, and a new event doesn't shorten that. At
  // 29 seconds there is still one post; at 31 the second carries the new event too.
  StepFor(28);
  EXPECT_EQ(Posts().size(), 1u);
  StepFor(2);
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2}, Ids{1, 2, 3}));

  proxy->posts.clear();
  proxy->token = std::nullopt;  // earlier runs' events don't wait for it
  StartApp();
  // Posted by the start itself, before any time has passed.
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2, 3}));
  proxy->acceptsEvents = true;
  StepFor(31);
  EXPECT_EQ(Posts().size(), 2u);
  StartApp();
  EXPECT_EQ(Posts().size(), 2u) << "what was taken is gone from the file";
}

TEST_F(UploadTest, ALongQueueGoesUpInBatches) {
  proxy->token = std::nullopt;
  // Without a token these wait in the queue, and the next start finds them there: 120 events make
  // posts of 50, 50 and 20.
  Send("Event", 120);
  StartApp();
  std::vector<std::size_t> sizes;
  for (const auto& ids : Posts()) sizes.push_back(ids.size());
  EXPECT_THAT(sizes, ElementsAre(50, 50, 20));
  EXPECT_EQ(Posts()[2].back(), 120);
}

TEST_F(UploadTest, NoIdComesTwiceAfterAKill) {
  proxy->acceptsEvents = false;
  Send("Event", 5);
  proxy->data.eventCounter = 3;  // was killed before the counter was on the disk
  StartApp();
  Send("Event");
  // The file holds ids up to 5, so the start has to raise the counter from 3 to 5. Otherwise the
  // new event would be a second number 4.
  EXPECT_EQ(proxy->data.eventCounter, 6);
}

TEST_F(UploadTest, DamagedRecordsCostOnlyThemselves) {
  proxy->acceptsEvents = false;
  Send("Event", 2);
  // Lets go of the file, so that the test can open the queue itself.
  sink = nullptr;
  {
    BinaryQueue queue(File());
    queue.Initialize();
    std::string good;
    // Each record overwrites the one before, so this ends as the record of event 2, the pattern
    // for some of the damaged ones.
    queue.ForEach([&](std::string_view record) { good = record; });
    // Six broken records follow the two good ones: one too short, two with an empty object, one
    // with another first byte, one with its JSON cut off and one with a misspelt key. Each costs
    // one error in the log.
    queue.Add("\1");
    queue.Add("\1\2{}");
    queue.Add("\1\3{}");
    queue.Add("\2" + good.substr(1));
    queue.Add("\1" + Bytes("{\"id\":6"));
    good.replace(good.find("offline"), 7, "offlinE");
    // Both replacements keep the length, so the key and the id are the sole differences from the
    // good record.
    queue.Add(good.replace(good.find("\"id\":2"), 6, "\"id\":8"));
  }
  proxy->acceptsEvents = true;
  StartApp();
  EXPECT_THAT(Posts().back(), ElementsAre(1, 2));
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Error), 6u);
  Send("Event");
  Step(), Step();
  // Even the damaged record with id 8 counts as used, so the next id is 9.
  EXPECT_THAT(Posts().back(), ElementsAre(9));
}

TEST_F(UploadTest, AFileThatCantBeReadMakesRoomForANewOne) {
  sink = nullptr;
  std::ofstream(File()) << "rubbish";
  StartApp();
  // Keeps the event in the new file until the next start, which shows that this file can be read
  // again.
  proxy->token = std::nullopt;
  Send("Event");
  StartApp();
  EXPECT_THAT(Posts(), ElementsAre(Ids{1}));
  EXPECT_EQ(engine::ReadFile(File().string() + ".unreadable"), "rubbish");
}

TEST_F(UploadTest, WithoutADiskEventsLiveInMemory) {
  sink = nullptr;
  std::filesystem::remove_all(folder.Path());
  // A plain file in the folder's place makes it impossible to create the queue beneath it.
  std::ofstream(folder.Path()) << "no folder";
  ExpectException("a new event queue");
  StartApp();
  Send("Event", 2);
  StepFor(0.1);
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2}));
}

TEST_F(UploadTest, WhatAFullDiskDoesntTakeWaitsItsTurnInMemory) {
  proxy->acceptsEvents = false;
  ExpectException("the event queue");
  {
    // The file can't grow beyond its present size, and 120 names of 1000 letters need at least
    // 120,000 bytes, so a part of them has to stay in memory.
    const base::testing::FullDisk disk(std::filesystem::file_size(File()));
    Send(std::string(1000, 'a'), 120);
  }
  // The disk has room again, but these ten must queue behind the events in memory, or the order of
  // the ids would break.
  Send("Event", 10);
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Exception), 1u);
  StepFor(31);  // until the next batch, which finds room for them
  proxy->posts.clear();
  proxy->acceptsEvents = true;
  StartApp();
  // All 130 events were in the file by the restart: 50, 50 and 30.
  ASSERT_EQ(Posts().size(), 3u);
  EXPECT_EQ(Posts().front().front(), 1);
  EXPECT_EQ(Posts().back().back(), 130);
}

TEST_F(UploadTest, ALongQueueIsLookedThroughWhileEventsCome) {
  proxy->acceptsEvents = false;
  Send(std::string(50'000, 'a'), 30);
  proxy->posts.clear();
  // As after a kill before the counter was saved. That ids up to 30 are taken is known once the
  // file has been looked through.
  proxy->data.eventCounter = 10;
  proxy->acceptsEvents = true;
  for (int start = 0; start < 2; ++start) {
    StartApp();
    // Sent while the start is still busy with about 1.5 million bytes, so nothing is posted yet.
    // The two events of the two starts follow the 30 old ones as 31 and 32.
    Send("Event");
    EXPECT_TRUE(Posts().empty());
  }
  StepFor(0.1);
  ASSERT_EQ(Posts().size(), 1u);
  EXPECT_EQ(Posts()[0].size(), 32u) << "a kill meanwhile has cost none";
  EXPECT_EQ(Posts()[0].back(), 32);
  EXPECT_EQ(std::filesystem::file_size(File()), 102'440u) << "once it is empty, it is short again";
}

TEST_F(UploadTest, ADamagedSpotCostsNothingThatComesLater) {
  proxy->acceptsEvents = false;
  Send("Event", 10);
  sink = nullptr;
  auto bytes = engine::ReadFile(File()).value();
  bytes[bytes.find("\"id\":6") - 5] = '\x7f';  // the length of its record
  engine::WriteFile(File(), bytes);
  StartApp();
  Send("Event");
  proxy->posts.clear();
  proxy->acceptsEvents = true;
  StartApp();
  // With the length of record 6 gone, the way to records 7 to 10 is lost as well. Event 11 was
  // written after the damage was found, where the next start can read it.
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2, 3, 4, 5, 11}));
}

TEST_F(UploadTest, AnErrorBeforeTheUploadDoesntEndThemAll) {
  struct Moody : testing::FakeAnalyticsProxy {
    AnalyticsRemoteConfig GetConfigData() override {
      // Fails on the first call and works from then on.
      if (std::exchange(fails, false)) throw std::runtime_error("no settings today");
      return config;
    }
    bool fails = true;
  };
  proxy = std::make_shared<Moody>();
  StartApp();
  ExpectException("no settings today");
  Send("Event");
  StepFor(0.1);
  EXPECT_TRUE(Posts().empty());
  // The first event stayed in the queue when the upload failed, and the next one takes it along.
  Send("Event");
  StepFor(0.1);
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2}));
}

TEST_F(UploadTest, ThereIsOneQueueForAllSinks) {
  HalvesterAnalyticsSink second(proxy);
  second.Initialize();
  Send("Event");
  second.SendEvent({.name = "Event"});
  StepFor(0.1);
  EXPECT_THAT(Posts(), ElementsAre(Ids{1, 2}));
  struct Other : testing::FakeAnalyticsProxy {};
  // While the fixture's sinks hold the queue, one with another proxy is refused at construction.
  EXPECT_THROW(HalvesterAnalyticsSink(std::make_shared<Other>()), std::logic_error);
}

TEST_F(UploadTest, TellsWhatItTakes) {
  // The sink tells of its events at this level, so it has to be let through before one is sent.
  foundation::LoggerFactory::Default().Settings().SetLogLevel(foundation::LogLevel::Info);
  sink->SendEvent({.name = "Screen_Shown", .data = {{"screen_name", "Settings"}}, .payload = {{"count", 1}}});
  const auto& log = GetContext().Log();
  EXPECT_TRUE(log.Contains("[QLXSDK][Analytics]<HalvesterAnalyticsSink> Event \"Screen_Shown\" offline: False"));
  EXPECT_TRUE(log.Contains("Data: {\"screen_name\":\"Settings\"}"));
  EXPECT_TRUE(log.Contains("Payload: {\"count\":1}"));
}

}  // namespace
}  // namespace analytics
