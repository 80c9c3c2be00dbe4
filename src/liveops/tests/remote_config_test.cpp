/*
 * Follows settings documents from the app, the web, the cache and a developer's overrides until
 * they are records that the game can read. A fetched document is first checked as a whole, then
 * waits, and counts only once ApplyFetchedConfig is called; it is also stored for the next start.
 * A section may instead name a file, which is downloaded apart and replaces the built-in values
 * when it arrives. The fixture is itself the analytics listener and collects successes and
 * failures in told_. Restart builds a new provider over the same folder, as the next start of the
 * app would.
 */
#include <gmock/gmock.h>

#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/persistent_folder.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_data_source.h"
#include "liveops/remote_config_provider.h"

namespace liveops {

// The records stand outside the unnamed namespace, and error messages name them in full, as
// liveops::HintConfig. A macro for Boost.Describe has to stand in the namespace of its type.
struct HintConfig {
  std::int32_t free = 0;
  // A negative number makes the whole document invalid, not just this record.
  void Validate(foundation::ValidationResult& result) const { result.NotNegative("Free", free); }
};
BOOST_DESCRIBE_STRUCT(HintConfig, (), (free))

struct SpeedConfig {
  std::int32_t speed = 0;
};
BOOST_DESCRIBE_STRUCT(SpeedConfig, (), (speed))

struct TextsInfo : ConfigInfo {};
BOOST_DESCRIBE_STRUCT(TextsInfo, (ConfigInfo), ())

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

class RemoteConfigTest : public base::testing::ContextTest, public IRemoteConfigAnalyticsEventListener {
 protected:
  void SetUp() override {
    GetContext().Set<engine::IWeb>(web_);
    GetContext().Set<engine::IResources>(resources_);
    // The path leads through nested members, and true marks the section as required: a document
    // without it is refused.
    registry_.Add<TextsInfo>("configs.texts", true);
    registry_.Add<HintConfig>("hints");
    // An empty path reads the record from the document itself, so "speed" is a member at the top.
    registry_.Add<SpeedConfig>("");
    resources_->texts["RemoteConfig"] = R"({"configs": {"texts": {"url": ""}}, "hints": {"free": 2}, "speed": 1})";
    Restart();
  }

  void Restart() {
    // The new provider is complete before the assignment destroys the old one.
    provider_ = std::make_unique<OverridableRemoteConfigProvider>(
        loggers_, registry_, RemoteConfigProvider::AppSources(loggers_, downloader_));
    // Comes before Initialize, so that trouble with the cache can be heard too.
    provider_->RegisterAnalyticsEventListener(this);
    provider_->Initialize();
  }
  void Fetch(const std::string& members) {
    // Adds the required texts section, so a test only writes the members it cares about. Broken
    // members give a broken document, which one test uses.
    provider_->HandleFetchedConfig(R"({"configs": {"texts": {"url": "http://host/texts"}}, )" + members + "}");
  }
  std::int32_t Free() {
    const auto hints = provider_->Get<HintConfig>();
    // Validate lets no negative number through, so -1 can only mean that there is no record.
    return hints ? hints->free : -1;
  }

  // Keeps only the length of the hash, so a test needn't know the hash of its document.
  void OnConfigSaved(Text hash) override { told_.push_back("saved " + std::to_string(hash.size())); }
  void OnConfigSaveFailed(Text errorMessage) override { told_.push_back(errorMessage); }
  void OnConfigLoadFailed(std::string_view, Text errorMessage, Url) override { told_.push_back(errorMessage); }
  void OnConfigValidationFailed(std::string_view type, Text errorMessage, Url) override {
    told_.push_back(std::string(type) + ": " + errorMessage);
  }

  foundation::testing::PersistentFolder folder_;
  std::shared_ptr<engine::testing::ScriptedWeb> web_ = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  foundation::LoggerFactory loggers_;
  FileDownloader downloader_{loggers_};
  RemoteConfigRegistry registry_;
  std::unique_ptr<OverridableRemoteConfigProvider> provider_;
  std::vector<std::string> told_;
};

TEST_F(RemoteConfigTest, AFetchedDocumentCountsWhenAppliedAndAtTheNextStart) {
  EXPECT_EQ(Free(), 2);
  RemoteConfigDataSource<HintConfig> hints(*provider_, HintConfig{7});
  std::vector<std::int32_t> updates;
  hints.Updated().SubscribeForever([&](const HintConfig& config) { updates.push_back(config.free); });
  const auto loading = hints.LoadAsync();

  Fetch(R"("hints": {"free": 3}, "speed": 5)");
  Fetch(R"("hints": {"free": 4}, "speed": 6)");
  // Both documents have been accepted, but the game still sees the settings it started with until
  // they are applied.
  EXPECT_EQ(Free(), 2);
  EXPECT_FALSE(loading.IsCompleted());
  int late = 0;
  provider_->ConfigFetched().SubscribeForever([&] { ++late; });
  // Whoever subscribes after the fetch is told at once, and once only, though two documents came.
  EXPECT_EQ(late, 1);

  provider_->ApplyFetchedConfig();
  EXPECT_EQ(Free(), 4);
  EXPECT_EQ(StepUntil(loading).result.free, 4);
  EXPECT_EQ(provider_->Get<TextsInfo>()->url, "http://host/texts");
  // Storing the document takes until the next frame. Only the applied one is stored, so the list
  // holds one entry.
  Step();
  EXPECT_THAT(told_, ElementsAre("saved 64"));

  Restart();
  EXPECT_EQ(Free(), 4);
  EXPECT_EQ(provider_->Get<SpeedConfig>()->speed, 6);
  // The 3 of the first document was replaced before it was applied, so nobody ever heard of it.
  EXPECT_THAT(updates, ElementsAre(4));
}

TEST_F(RemoteConfigTest, WithoutItsSectionARecordHasItsDefault) {
  RemoteConfigDataSource<HintConfig> hints(*provider_), withDefault(*provider_, HintConfig{7});
  Fetch(R"("speed": 5)");
  provider_->ApplyFetchedConfig();
  // The app's own document has hints with 2, but the fetched one replaces it entirely. The missing
  // section falls back to the default of the data source and not to the app's value.
  EXPECT_EQ(withDefault.Load().result.free, 7);
  EXPECT_FALSE(withDefault.Load().IsError());
  EXPECT_EQ(hints.Load().errorCode, foundation::ErrorCode::DataSourceEmpty);
}

TEST_F(RemoteConfigTest, OneWrongSectionVoidsTheDocument) {
  const auto applied = provider_->FetchedConfigAppliedTask();
  // The cases fail at three stages: a value breaks a rule, a value has the wrong type, and the
  // text ends too early. The first two also set speed to 9, which must not get through.
  const std::pair<std::string, std::string> cases[] = {
      {R"("hints": {"free": -1}, "speed": 9)", "HintConfig validation failed:\n  Free is negative"},
      {R"("hints": {"free": "many"}, "speed": 9)", "deserialization failed: free: "},
      {R"("hints": )", "The document is no JSON"},
  };
  for (const auto& [members, error] : cases) {
    Fetch(members);
    provider_->ApplyFetchedConfig();
    EXPECT_THAT(told_.back(), HasSubstr(error));
  }
  // Goes around Fetch, which would add the required section that is to be missing here.
  provider_->HandleFetchedConfig("{}");
  EXPECT_EQ(told_.back(), "remote: TextsInfo validation failed: TextsInfo is null (must be not null).");
  provider_->HandleFetchedConfig(std::nullopt);
  EXPECT_EQ(told_.back(), "remote: Fetched config is null");
  // Still the app's value, so no part of a refused document was used, and applying had nothing to
  // apply.
  EXPECT_EQ(provider_->Get<SpeedConfig>()->speed, 1);
  EXPECT_FALSE(applied.IsCompleted());
}

TEST_F(RemoteConfigTest, ADamagedCacheGivesWayToWhatCameWithTheApp) {
  const auto cache = folder_.Path() / "RemoteConfig/RemoteConfig.json";
  // The first text is proper JSON without the required section, the second is cut off in the
  // middle. Either way the file is deleted, so the next start doesn't stumble over it again.
  for (const char* text : {R"({"hints": {"free": 9}})", R"({"configs": {"te)"}) {
    engine::WriteFile(cache, text);
    Restart();
    EXPECT_EQ(Free(), 2);
    EXPECT_FALSE(std::filesystem::exists(cache));
  }
  // With neither cache nor built-in document the provider still starts, and has no records.
  resources_->texts.clear();
  Restart();
  EXPECT_EQ(Free(), -1);
}

TEST_F(RemoteConfigTest, ADocumentCountsEvenIfItCannotBeStored) {
  // A plain file where the folder belongs makes every attempt to store fail.
  engine::WriteFile(folder_.Path() / "RemoteConfig", "where the folder should be");
  Fetch(R"("hints": {"free": 3})");
  provider_->ApplyFetchedConfig();
  StepFor(0.1);
  EXPECT_EQ(Free(), 3);
  EXPECT_THAT(told_, ElementsAre("Save failed with the error code: 300"));
}

TEST_F(RemoteConfigTest, ASectionMayBeAFileOfItsOwn) {
  resources_->texts["BuiltInConfigs/hints"] = R"({"free": 1})";
  std::vector<std::int32_t> updates;
  provider_->ConfigUpdatedForType().SubscribeForever([&](std::type_index type) {
    // Reads the value inside the callback, so the new settings must already be in place when it is
    // called.
    if (type == typeid(HintConfig)) updates.push_back(Free());
  });
  const auto name = [&](const char* file) {
    Fetch(std::string(R"("hints": {"url": "http://host/)") + file + "\"}");
    provider_->ApplyFetchedConfig();
  };
  name("a.json");
  EXPECT_EQ(Free(), 1) << "the built-in copy, until the file is there";
  const auto loading = provider_->Load<HintConfig>();
  // One request has failed for want of an answer and the next has not been sent. The page queued
  // now serves that next one.
  StepFor(0.9);
  EXPECT_EQ(web_->requests.size(), 1u);
  web_->Answer("a.json", 200, "<html>Please log in</html>");
  StepFor(1);
  // The file arrived but is no settings file, so the wait ends with the built-in 1 instead of
  // going on.
  EXPECT_EQ(StepUntil(loading)->free, 1);
  EXPECT_THAT(told_.back(), HasSubstr("remote: liveops::HintConfig deserialization failed"));

  web_->Answer("a.json", 200, R"({"free": 5})");
  name("a.json");
  StepFor(0.2);
  // The failed download told nobody anything, because the built-in 1 was still in force.
  EXPECT_THAT(updates, ElementsAre(1, 5)) << "what was no settings file is fetched anew";

  // The good file was kept on disk, so the value is there at once, and naming the same url again
  // sends no request.
  Restart();
  EXPECT_EQ(Free(), 5);
  const auto requests = web_->requests.size();
  name("a.json");
  StepFor(2);
  EXPECT_EQ(web_->requests.size(), requests);
}

TEST_F(RemoteConfigTest, WithoutItsFileASectionIsAsItCameWithTheApp) {
  Fetch(R"("hints": {"url": "http://host/a.json"})");
  provider_->ApplyFetchedConfig();
  // There is no built-in copy of this section here, so the 2 from the app's own document stands in
  // for it.
  EXPECT_EQ(Free(), 2);
  web_->Answer("a.json", 200, "<html>Please log in</html>");
  EXPECT_EQ(StepUntil(provider_->Load<HintConfig>())->free, 2);
}

TEST_F(RemoteConfigTest, ASectionMayComeBackToItsFile) {
  RemoteConfigDataSource<HintConfig> hints(*provider_);
  std::vector<std::int32_t> updates;
  hints.Updated().SubscribeForever([&](const HintConfig& config) { updates.push_back(config.free); });
  // One answer is enough for both visits to the url: the third document finds the file already
  // stored.
  web_->Answer("a.json", 200, R"({"free": 5})");
  for (const auto* section : {R"("hints": {"url": "http://host/a.json"})", R"("hints": {"free": 3})",
                              R"("hints": {"url": "http://host/a.json"})"}) {
    Fetch(section);
    provider_->ApplyFetchedConfig();
    StepFor(0.1);
  }
  EXPECT_THAT(updates, ElementsAre(5, 3, 5)) << "nobody hears of a file that isn't there yet";
}

TEST_F(RemoteConfigTest, TheFileThatWasNamedLastCounts) {
  const auto name = [&](const std::string& file) {
    // An additional empty manifest_url must not keep the section from being taken as a file.
    Fetch(R"("hints": {"url": "http://host/)" + file + R"(", "manifest_url": ""})");
    provider_->ApplyFetchedConfig();
  };
  // A file name of 252 characters that gets no answer. The load that waits for it ends once the
  // file named after it has arrived.
  name("a." + std::string(250, 'j'));
  const auto loading = provider_->Load<HintConfig>();
  StepFor(0.5);
  web_->Answer("b.json", 200, R"({"free": 6})");
  name("b.json");
  StepFor(0.5);
  EXPECT_TRUE(loading.IsCompleted());
  EXPECT_EQ(Free(), 6);

  // File c is named and then given up for b, which is already stored. Its answer comes only
  // afterwards, and 3 seconds leave room for a retry that would wrongly bring the 7.
  name("c.json");
  StepFor(0.5);
  name("b.json");
  web_->Answer("c.json", 200, R"({"free": 7})");
  StepFor(3);
  EXPECT_EQ(Free(), 6) << "the one before is not waited for any longer";
}

TEST_F(RemoteConfigTest, WhoWaitsForAFileThatNeverComesGoesWithTheApp) {
  for (int time = 0; time < 2; ++time) {
    Fetch(R"("hints": {"url": "http://host/a.json"})");
    provider_->ApplyFetchedConfig();
  }
  // The load is still waiting when the fixture is taken down, and the same file was named twice
  // before. The test has to end cleanly all the same.
  const auto loading = provider_->Load<HintConfig>();
  StepFor(0.5);
  EXPECT_FALSE(loading.IsCompleted());
}

TEST_F(RemoteConfigTest, WhoFailsWithNewSettingsCostsNobodyTheirs) {
  ExpectException("no such rule");
  int heard = 0;
  const auto fail = [&](std::type_index) {
    ++heard;
    throw std::runtime_error("no such rule");
  };
  provider_->ConfigUpdatedForType().SubscribeForever(fail);
  provider_->ConfigUpdated().SubscribeForever([&] { ++heard; });
  Fetch(R"("hints": {"free": 3}, "speed": 5)");
  provider_->ApplyFetchedConfig();
  // The failing callback is called for each of the three records in spite of its exceptions, and
  // the common event still follows: 3 + 1 is 4.
  EXPECT_EQ(heard, 4) << "three records, and all of them together";
}

TEST_F(RemoteConfigTest, OverridesReplaceWholeMembers) {
  provider_->OverrideConfig(R"({"hints": {"free": 11}, "speed": 3})");
  EXPECT_EQ(Free(), 11);
  // This document has no hints, so the 11 afterwards can only come from the override laid over it.
  // The speed of 5 gives way to 3 in the same manner.
  Fetch(R"("speed": 5)");
  provider_->ApplyFetchedConfig();
  EXPECT_EQ(provider_->Get<SpeedConfig>()->speed, 3);
  Step();
  provider_->OverrideConfig("no JSON");
  EXPECT_EQ(Free(), 11) << "stored with the document";
}

}  // namespace
}  // namespace liveops
