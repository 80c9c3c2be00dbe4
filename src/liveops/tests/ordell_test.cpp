/*
 * Starts the Ordell client over a scripted web and reads what it sends and what its data sources
 * hold afterwards. Start builds and initializes a client, which on a phone sends the init request
 * at once, so a test sets zone, account, environment and queued answers beforehand. The answer is
 * then read as raw text from LoadInitContent or as a record from InitDataSource. Overrides in the
 * resources can take the place of the web altogether.
 */
#include "liveops/events/ordell.h"

#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/data/data_source_overrides.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"

namespace liveops::events {
namespace {

class OrdellTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    GetContext().Set<engine::IWeb>(web_);
    GetContext().Set<engine::IResources>(resources_);
    // The two addresses differ so that a request shows which environment was chosen.
    resources_->texts["OrdellAppData"] =
        R"({"server_url_production": "https://live", "server_url_staging": "https://test"})";
  }
  std::unique_ptr<Ordell> Start(Platform platform = Platform::Android) {
    auto ordell = std::make_unique<Ordell>(appInfo_, loggers_, platform);
    ordell->Initialize();
    return ordell;
  }
  bool HasLogged(const std::string& line) { return GetContext().Log().Contains(line); }

  std::shared_ptr<engine::testing::ScriptedWeb> web_ = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  foundation::LoggerFactory loggers_;
  foundation::testing::FakeAppInfoProvider appInfo_;
};

TEST_F(OrdellTest, TellsWhoAsks) {
  // Half an hour checks that the offset is written as -05:30:00 and not cut to whole hours.
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromHours(-5.5)));
  const auto first = Start();
  appInfo_.accountInfo = AccountInfo{"5B0C7E0E", {}};
  appInfo_.environment = foundation::Environment::Production;
  // Zone, account and environment change before any frame has passed, yet the first request must
  // show the old values: its body is put together inside Start.
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromHours(1)));
  const auto later = Start(Platform::Ios);
  Step();

  ASSERT_EQ(web_->requests.size(), 2u);
  const auto& request = web_->requests.front();
  EXPECT_EQ(request.verb + " " + request.url, "POST https://test/api/v3/init");
  // With no account known the member account_id is left out, not sent as null. The text is
  // compared whole, so the order of members counts as well.
  EXPECT_EQ(request.body, R"({"app_id":"app","install_id":"install-id","app_version":"1.2.0","platform":"android",)"
                          R"("language_code":"en","sdk_version":"1.0.0-rc.14","utc_offset":"-05:30:00",)"
                          R"("idfv":"device-id"})");
  ASSERT_EQ(request.headers.size(), 1u);
  EXPECT_EQ(request.headers.front().first, "Content-Type");
  EXPECT_EQ(web_->requests.back().url, "https://live/api/v3/init");
  EXPECT_EQ(web_->requests.back().body,
            R"({"app_id":"app","install_id":"install-id","account_id":"5B0C7E0E","app_version":"1.2.0",)"
            R"("platform":"ios","language_code":"en","sdk_version":"1.0.0-rc.14","utc_offset":"01:00:00",)"
            R"("idfv":"device-id"})");
}

TEST_F(OrdellTest, RemembersTheLastAnswer) {
  const std::string answer = R"({"events": [{"event_id": 7}], "more": 1})";
  web_->Answer("init", 200, answer);
  const auto ordell = Start();
  // The request is out, but no frame has brought the answer, so the source reports that it is
  // empty instead of giving an empty success.
  EXPECT_EQ(ordell->InitDataSource().Load().errorCode, foundation::ErrorCode::DataSourceEmpty);
  EXPECT_FALSE(ordell->InitializationTask().IsCompleted());
  // The text comes back unchanged, including the member "more", so nothing is lost by reading it
  // into a record.
  EXPECT_EQ(StepUntil(ordell->LoadInitContent()), answer);
  EXPECT_EQ(ordell->InitDataSource().Load().result.events->front().eventId, 7);

  web_->Answer("init", 503, "busy");
  // Loading through the source asks the server again. The failure takes the place of the good
  // answer: the HTTP status becomes the error code and the earlier events are gone.
  StepUntil(ordell->InitDataSource().LoadAsync());
  EXPECT_EQ(ordell->InitDataSource().Load().errorCode, 503);
  EXPECT_TRUE(ordell->InitDataSource().Load().result.IsEmpty());
  EXPECT_TRUE(HasLogged("Failed to load init response. Status code: 503"));
}

TEST_F(OrdellTest, BeginsWithoutAnAnswer) {
  const auto ordell = Start();
  // The wait ends even when the web fails, with no content, so a start that waits for it is not
  // held up.
  EXPECT_FALSE(StepUntil(ordell->LoadInitContent()));
}

TEST_F(OrdellTest, AsksForPhonesOnly) {
  const auto ordell = Start(Platform::Other);
  StepFor(1);
  EXPECT_TRUE(web_->requests.empty());
  // No request is made, so the task stays open, and whoever awaits it on such a platform would
  // keep waiting.
  EXPECT_FALSE(ordell->InitializationTask().IsCompleted());
  EXPECT_TRUE(HasLogged(
      "Current build platform (Other) is not supported. Please switch target build platform to IOS or Android."));
}

TEST_F(OrdellTest, GivesADevelopersAnswerInPlaceOfTheServers) {
  // The keys are full type names. Both kinds of override find the text "Fixed": folder and
  // extension are dropped from "Assets/Fixed.json" as from "Fixed.json".
  resources_->texts["DataSourceOverrides"] = R"({
    "liveops::events::InitResponse": {"is_enabled": true, "asset_path": "Assets/Fixed.json", "override_type": "data_asset"},
    "liveops::events::LoadEventsResponse": {"is_enabled": true, "asset_path": "Fixed.json", "override_type": "json_file"}})";
  resources_->texts["Fixed"] = R"({"events": [{"event_id": 9}]})";
  const auto ordell = Start();
  // Complete without a single frame, as nothing has to be fetched. That is also why Result can be
  // read right away below.
  EXPECT_TRUE(ordell->InitializationTask().IsCompleted());
  EXPECT_EQ(ordell->InitDataSource().Load().result.events->front().eventId, 9);
  EXPECT_EQ(ordell->EventsDataSource().LoadAsync().Result().result.events->front().eventId, 9);
  EXPECT_TRUE(web_->requests.empty());
}

}  // namespace
}  // namespace liveops::events
