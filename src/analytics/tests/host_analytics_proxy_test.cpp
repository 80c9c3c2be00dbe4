/*
 * Drives a HostAnalyticsProxy with a scripted web, a folder on the disk and frames stepped by
 * hand. The tests hold it to three rules: it waits for the game server's token, counts a batch as
 * taken on a clear answer alone, and sends nothing before the event counter is on the disk.
 * IsTaken sends one batch and steps until it is settled, and Stored reads the record as it lies on
 * the disk.
 */
#include "analytics/host_analytics_proxy.h"

#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "engine/testing/scripted_web.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"

namespace analytics {
namespace {

class HostAnalyticsProxyTest : public base::testing::ContextTest {
 protected:
  // Runs after the members are built, so the connection and the proxy exist before this web can be
  // found in the context.
  HostAnalyticsProxyTest() { GetContext().Set<engine::IWeb>(web); }

  bool IsTaken(std::string body) {
    const auto sent = proxy.SendAnalyticsEventsAsync(std::move(body));
    StepUntil([&] { return sent.IsCompleted(); });
    try {
      // Throws what went wrong while sending; a refusal shows itself as an exception, not as a
      // value.
      sent.Result();
      return true;
    } catch (const std::exception&) {
      return false;
    }
  }
  std::string Stored() const { return engine::ReadFile(folder.Path() / "Analytics/AnalyticsData.json").value_or(""); }

  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  foundation::testing::PersistentFolder folder;
  foundation::testing::FakeAppInfoProvider appInfo;
  foundation::DeviceInfoProvider device;
  foundation::SystemDateTimeProvider dateTime;
  foundation::testing::MemoryDataSource<AnalyticsRemoteConfig> config;
  foundation::testing::MemoryDataSource<HostFirebaseConfig> firebaseConfig;
  foundation::BackgroundDataSource<HostAnalyticsData> data{HostAnalyticsProxy::DataPath};
  foundation::EngineHttpConnection connection{"http://server/api/v4/"};
  // Built from the members above, so it has to be declared after them.
  HostAnalyticsProxy proxy{appInfo,        device, dateTime,   config,
                           firebaseConfig, data,   connection, foundation::LoggerFactory::Default()};
};

TEST_F(HostAnalyticsProxyTest, WaitsForTheToken) {
  const auto init = proxy.InitCallTask();
  StepFor(1);
  EXPECT_FALSE(init.IsCompleted());
  appInfo.gameServerToken = "token";
  Step();
  EXPECT_TRUE(init.IsCompleted());
}

TEST_F(HostAnalyticsProxyTest, OnlyAClearYesCounts) {
  web->Answer("http://server/api/v4/events/log", 200, "{}");
  EXPECT_TRUE(IsTaken("batch"));
  EXPECT_EQ(web->requests.back().body, "batch");
  // A success code is not enough: 204 is refused, and so is a 200 with a web page, as a hotel's
  // network may give. The line break before the page must not hide it.
  web->Answer("events/log", 204);
  EXPECT_FALSE(IsTaken("batch"));
  web->Answer("events/log", 200, "\n<html>Welcome to our hotel!</html>");
  EXPECT_FALSE(IsTaken("batch"));
  web->Answer("events/log", 500);
  EXPECT_FALSE(IsTaken("batch"));
  EXPECT_FALSE(IsTaken("batch")) << "there is no network";

  // An unanswered request is given up after 60 seconds of frame time.
  const double start = GetContext().Frames().realTime;
  web->NeverAnswer("events/log");
  EXPECT_FALSE(IsTaken("batch"));
  EXPECT_NEAR(GetContext().Frames().realTime - start, 60, 0.1);
}

TEST_F(HostAnalyticsProxyTest, TheCounterIsOnTheDiskBeforeItsIdsGoUp) {
  EXPECT_EQ(proxy.GetAnalyticsData().eventCounter, 0);
  proxy.SetAnalyticsData({"round", 7});
  const auto sent = proxy.SendAnalyticsEventsAsync("batch");
  // The record is written first, so the call itself asks nothing of the web yet. Were the request
  // to go out earlier, a kill in between could leave the disk with a counter older than the ids
  // already sent.
  EXPECT_TRUE(web->requests.empty());
  web->Answer("events/log", 200);
  StepUntil([&] { return !web->requests.empty(); });
  EXPECT_NE(Stored().find("\"event_counter\": 7"), std::string::npos);
  StepUntil(sent);
}

TEST_F(HostAnalyticsProxyTest, ABatchWaitsForADiskThatTakesTheCounter) {
  const auto obstacle = folder.Path() / "Analytics/AnalyticsData.json.temp";
  // A folder with something in it stands where the temporary file should go, so the record can't
  // be written.
  std::filesystem::create_directories(obstacle / "full");
  ExpectException("can't write the file");
  proxy.SetAnalyticsData({"round", 7});
  EXPECT_FALSE(IsTaken("batch"));
  EXPECT_FALSE(IsTaken("batch"));
  EXPECT_TRUE(web->requests.empty());
  std::filesystem::remove_all(obstacle);
  web->Answer("events/log", 200);
  // There was no new SetAnalyticsData: the counter from before the failures is still waiting to be
  // written.
  EXPECT_TRUE(IsTaken("batch"));
  EXPECT_NE(Stored().find("\"event_counter\": 7"), std::string::npos);
}

TEST_F(HostAnalyticsProxyTest, StartsAfreshWithoutItsRecord) {
  engine::WriteFile(folder.Path() / "Analytics/AnalyticsData.json", "{");
  ExpectException("AnalyticsData.json");
  // Meets the broken record while it is constructed; it logs the failure and does not throw.
  const HostAnalyticsProxy another(appInfo, device, dateTime, config, firebaseConfig, data, connection,
                                   foundation::LoggerFactory::Default());
  EXPECT_TRUE(GetContext().Log().Contains("Failed to load analytics data from storage. Error code: 200"));
}

}  // namespace
}  // namespace analytics
