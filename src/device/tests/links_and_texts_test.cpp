/*
 * Covers what reaches the app as text: links that open it, rewards as JSON, and translations.
 * Links come from the device, either as the launch address or while the app runs, and go to
 * subscribers as lists of pairs. Translations start from the built-in files; fetched ones are laid
 * over them and stored for the next run. Scripted web answers and records in memory take the place
 * of server and disk.
 */
#include <gmock/gmock.h>

#include "analytics/testing/recording_analytics.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "device/deeplinks/deeplinks.h"
#include "device/i_reward.h"
#include "device/localisation/localisation_service.h"
#include "engine/device/device.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"
#include "liveops/file_downloader.h"

namespace device {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Pair;

class DeeplinksTest : public base::testing::ContextTest {
 protected:
  std::function<void(const Deeplinks::Query&)> Remember() {
    return [this](const Deeplinks::Query& query) { heard_.push_back(query); };
  }
  engine::Device& Device() { return GetContext().Get<engine::Device>(); }

  analytics::testing::RecordingAnalytics analytics_;
  std::vector<Deeplinks::Query> heard_;
};

TEST_F(DeeplinksTest, TheFirstSubscriberGetsTheLinkThatStartedTheApp) {
  // Set before Deeplinks is created, as at a cold start. An escaped %26 becomes part of the value
  // instead of splitting it, + becomes a space, a repeated key is kept twice, and a key without =
  // has an empty value.
  Device().launchUrl = "velmor://open?gift=a%26b+c&gift=2&empty";
  Deeplinks links(analytics_);
  // A subscriber for warm links must not use up the launch link, nor cause the analytics event.
  const auto warm = links.WarmDeepLinkActivated().Subscribe([](const auto&) {});
  EXPECT_TRUE(analytics_.events.empty());
  const auto first = links.DeepLinkActivated().Subscribe(Remember());
  const auto second = links.DeepLinkActivated().Subscribe([](const auto&) {});
  ASSERT_EQ(heard_.size(), 1u);
  EXPECT_THAT(heard_[0], ElementsAre(Pair("gift", "a&b c"), Pair("gift", "2"), Pair("empty", "")));
  EXPECT_THAT(analytics_.Texts(), ElementsAre(HasSubstr("DeepLink_Opened")));

  // A link without a query is still delivered, as an empty list.
  Device().deepLinkActivated("https://velmor.test/play");
  ASSERT_EQ(heard_.size(), 2u);
  EXPECT_TRUE(heard_[1].empty());
}

TEST(RewardTest, KeepsLargeAmountsAndWhatItContains) {
  const base::Dialect dialect{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::LeftOut};
  const std::string text =
      R"({"id":1,"reward_type":"bundle","internal_id":"b","quantity":5000000000,"pre_discount_amount":0,)"
      R"("content":[{"id":2,"reward_type":"","internal_id":"","quantity":0,"pre_discount_amount":0}],)"
      R"("operation":{"type":"add","attributes":{"results_number":3}},"attributes":{"any":[1,"x"]}})";
  const auto reward = base::ReadText<Reward>(text, dialect);
  EXPECT_TRUE(reward);
  // Missing content stays missing instead of becoming an empty list, so it isn't written either.
  EXPECT_FALSE(reward.value.rewards->at(0).rewards);
  // Compares character by character, so the order of fields, zeros, empty strings and the
  // free-form attributes must survive too.
  EXPECT_EQ(base::WriteText(reward.value, dialect), text);
}

class LocalisationTest : public base::testing::ContextTest {
 protected:
  void SetUp() override { GetContext().Set<engine::IWeb>(web_); }

  foundation::testing::PersistentFolder folder_;
  std::shared_ptr<engine::testing::ScriptedWeb> web_ = std::make_shared<engine::testing::ScriptedWeb>();
  foundation::LoggerFactory loggers_;
  liveops::FileDownloader downloader_{loggers_};
  engine::Texts texts_{"assets/texts"};
  LocalisationService service_{texts_};
  foundation::testing::MemoryDataSource<LocalizationConfigInfo> source_;
  foundation::testing::MemoryDataSource<FetchedTexts::Text> stored_;
};

TEST_F(LocalisationTest, ALanguageStandsInForItsRegions) {
  EXPECT_THAT(service_.SupportedLanguageCodes(), ElementsAre("en", "de"));
  // A region without texts of its own takes those of its language. An unknown language takes the
  // current one: first English, German after the change below.
  EXPECT_EQ(service_.GetTranslation("common.yes", "de-AT"), "Ja");
  EXPECT_EQ(service_.GetTranslation("common.yes", "xx"), "Yes");
  service_.SetCurrentLanguageCode("de");
  EXPECT_EQ(service_.GetTranslation("common.yes", "xx"), "Ja");
  EXPECT_EQ(service_.GetTranslation("common.yes"), "Ja");
  EXPECT_EQ(service_.GetTranslation("no such text"), std::nullopt);
}

TEST_F(LocalisationTest, FetchedTextsReplaceTheBuiltInOnesAndStay) {
  service_.SetCurrentLanguageCode("de");
  HostLocalisationProxy proxy(source_);
  FetchedTexts fetched(texts_, proxy, downloader_, stored_);
  fetched.Initialize();
  // An empty record must not lead to a request.
  source_.Save({});  // the settings have no such record
  StepFor(0.2);
  EXPECT_TRUE(web_->requests.empty());

  const LocalizationConfigInfo info{{"https://host/texts.json"}};
  // Status 200 with a page instead of JSON, as a login portal sends it. The same address must be
  // fetched again at the next save, or the good answer would never be asked for.
  web_->Answer("texts", 200, "<html>Please log in</html>");
  source_.Save(info);
  StepFor(0.2);
  web_->Answer("texts", 200, R"({"de": {"common.yes": "Jawohl"}})");
  source_.Save(info);
  StepFor(0.2);
  EXPECT_EQ(service_.GetTranslation("common.yes"), "Jawohl");

  // No time passes in here, so the text can only come from what was stored. The FetchedTexts is
  // gone before Translate, so its texts must have been handed over to texts.
  const auto yesOfNextRun = [&] {
    engine::Texts texts("assets/texts");
    HostLocalisationProxy nextProxy(source_);
    FetchedTexts(texts, nextProxy, downloader_, stored_).Initialize();
    return texts.Translate("common.yes", {}, "de");
  };
  EXPECT_EQ(yesOfNextRun(), "Jawohl");
  // Without an address the stored texts no longer count, and the built-in one is back.
  source_.Save({});
  EXPECT_EQ(yesOfNextRun(), "Ja");
}

}  // namespace
}  // namespace device
