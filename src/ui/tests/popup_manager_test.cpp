/*
 * Starts an app several times with popups that wait for an answer, and checks which of them the
 * manager shows, in what order, and which counts it saves. Settings and counts live in memory
 * sources of the fixture, so they outlast each manager that StartApp makes, as stored data
 * outlasts a run. A popup notes that it is shown and then stays open until the test sets its
 * completion, which lets a test stop a pass between two popups. The remaining tests cover requests
 * for a store review and the choice of a text when translations are lacking.
 */
#include "ui/popups/popup_manager.h"

#include <gmock/gmock.h>

#include "base/record_json.h"
#include "engine/device/native_plugins.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/memory_data_source.h"
#include "ui/popups/localization_helper.h"
#include "ui/popups/rate_us_popup.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

using foundation::testing::MemoryDataSource;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

class PopupManagerTest : public testing::UiTest {
 protected:
  // Stays open until it is answered.
  struct TestPopup : Popup {
    TestPopup(PopupManagerTest& itsTest, std::string itsName)
        : Popup(&itsTest.config), test(itsTest), name(std::move(itsName)) {}
    std::string Name() const override { return name; }
    foundation::ILogger& Logger() const override { return GetPopupsLogger<TestPopup>(test.loggers); }
    base::Task<> Show(std::string source) override {
      test.shown.push_back(name + " at " + source);
      return answered.Get();
    }
    PopupManagerTest& test;
    std::string name;
    base::Completion<> answered;
  };

  PopupManagerTest() { loggers.Settings().SetLogLevel(foundation::LogLevel::Info); }

  // Replaces the whole record. The text uses snake case and the fields camel case, so the dialect
  // has to be given. It goes before StartApp, because app starts are counted according to the
  // settings in force at that time.
  void Configure(std::string_view text) {
    config.record = base::ReadText<PopupTriggerConfig>(text, {.names = base::Dialect::SnakeCase}).value;
  }
  // A start of the app, with its popups as the modules bring them.
  void StartApp() {
    manager = std::make_unique<PopupManager>(counters, config, loggers);
    // Registered in another order than the settings name them, which shows that the order of
    // showing comes from the settings.
    for (const char* name : {"Rate_Us", "GDPR"}) {
      popups[name] = std::make_shared<TestPopup>(*this, name);
      manager->RegisterPopup(popups[name]);
    }
    manager->IncrementAppStartCount();
    // The second call within one start must not count: after three starts the saved counts are 3,
    // not 6.
    manager->IncrementAppStartCount();
  }
  std::vector<std::string> Taken() { return std::exchange(shown, {}); }

  foundation::LoggerFactory loggers;
  MemoryDataSource<PopupTriggerConfig> config;
  MemoryDataSource<PopupsData> counters;
  std::vector<std::string> shown;
  std::map<std::string, std::shared_ptr<TestPopup>> popups;
  // Declared last and so destroyed first, since it was given the counters, the settings and the
  // loggers above.
  std::unique_ptr<PopupManager> manager;
};

TEST_F(PopupManagerTest, ShowsWhatIsDueInTheOrderOfTheSettings) {
  // One fulfilled condition is enough, and it is fulfilled when both counts are in its lists. At
  // the second start GDPR fails the first condition, as 2 is not in [1], but meets the second with
  // 2 in [1, 2] and 0 in [0]. "Nobody" has no popup and is passed over with a log entry.
  Configure(R"({"order": ["Nobody", "GDPR", "Rate_Us"], "triggers": {
    "GDPR": {"conditions": [{"app_starts": [1]}, {"app_starts": [1, 2], "game_starts": [0]}]},
    "Rate_Us": {"conditions": [{"app_starts": [2], "game_starts": [0, 1]}]}}})");
  StartApp();
  auto pass = manager->ShowPopups("App_Start");
  EXPECT_THAT(Taken(), ElementsAre("GDPR at App_Start"));
  popups["GDPR"]->answered.Set();
  StepUntil(pass);
  EXPECT_THAT(Taken(), IsEmpty());
  EXPECT_TRUE(GetContext().Log().Contains("[QLXSDK][Popups]<PopupManager> Popup \"Nobody\" is not registered"));
  EXPECT_TRUE(GetContext().Log().Contains("AppStart: 1 in [1, 2], GameStart: 0 in [0]"));

  StartApp();
  pass = manager->ShowPopups("App_Start");
  EXPECT_THAT(Taken(), ElementsAre("GDPR at App_Start"));
  // Rate_Us is due as well, but even a full second does not bring it up while GDPR is unanswered.
  StepFor(1);
  EXPECT_THAT(Taken(), IsEmpty()) << "one after the other";
  popups["GDPR"]->answered.Set();
  Step();
  EXPECT_THAT(Taken(), ElementsAre("Rate_Us at App_Start"));
  popups["Rate_Us"]->answered.Set();
  StepUntil(pass);
  manager->IncrementGameStartCount();
  StepUntil(manager->ShowPopups("Game_Start"));
  // With one game started, GDPR fails because 1 is not in [0]. Rate_Us still fits, with app start
  // 2 in [2] and game start 1 in [0, 1].
  EXPECT_THAT(Taken(), ElementsAre("Rate_Us at Game_Start"));

  StartApp();
  StepUntil(manager->ShowPopups("App_Start"));
  EXPECT_THAT(Taken(), IsEmpty()) << "counts are exact";
  EXPECT_EQ(base::WriteText(counters.record, {.names = base::Dialect::SnakeCase}),
            R"({"app_starts_since_registration":{"Rate_Us":3,"GDPR":3}})");
}

TEST_F(PopupManagerTest, CountsOnlyWhatIsConfigured) {
  // This start has no settings at all and must neither fail nor show anything.
  StartApp();
  StepUntil(manager->ShowPopups("App_Start"));
  Configure(R"({"order": ["GDPR", "Rate_Us"], "triggers": {"GDPR": {"conditions": []}, "Rate_Us": null}})");
  StartApp();
  StepUntil(manager->ShowPopups("App_Start"));
  EXPECT_THAT(shown, IsEmpty());
  // The entry exists, since GDPR is registered, but stays at 0: without a condition its app starts
  // are not counted.
  EXPECT_EQ(counters.record.appStartsSinceRegistration.at("GDPR"), 0);
  EXPECT_EQ(counters.saves, 2);
}

TEST_F(PopupManagerTest, AFailingPopupEndsThePass) {
  Configure(R"({"order": ["GDPR", "Rate_Us"], "triggers": {
    "GDPR": {"conditions": [{"app_starts": [1], "game_starts": [0]}]},
    "Rate_Us": {"conditions": [{"app_starts": [1], "game_starts": [0]}]}}})");
  StartApp();
  const auto pass = manager->ShowPopups("App_Start");
  // The error passes from the popup through the pass to whoever waits for it. Rate_Us was due too,
  // but its turn never comes, so just one popup was shown.
  popups["GDPR"]->answered.SetError(std::make_exception_ptr(std::runtime_error("lost")));
  EXPECT_THROW(StepUntil(pass), std::runtime_error);
  EXPECT_EQ(shown.size(), 1u);
}

TEST_F(PopupManagerTest, ADeveloperSetsTheCounts) {
  Configure(R"({"order": ["GDPR"], "triggers": {"GDPR": {"conditions": [{"app_starts": [7], "game_starts": [6]}]}}})");
  StartApp();
  manager->SetAppStartCount("GDPR", 7);
  // The increment that follows makes it 6, which together with app start 7 meets the condition.
  manager->SetGameStartCount(5);
  manager->IncrementGameStartCount();
  Detach(manager->ShowPopups("Game_Start"));
  EXPECT_THAT(shown, ElementsAre("GDPR at Game_Start"));
  const int saves = counters.saves;
  // An unknown name is logged and changes nothing, so nothing is saved either.
  manager->SetAppStartCount("Nobody", 1);
  EXPECT_EQ(counters.saves, saves);
  EXPECT_TRUE(GetContext().Log().Contains("Popup \"Nobody\" is not registered"));
  manager->SetAllAppStartCount(2);
  // Rate_Us is registered but not part of these settings, and is reached all the same.
  EXPECT_EQ(counters.record.appStartsSinceRegistration.at("Rate_Us"), 2);
  // Answers the popup so that the detached pass can end before the test does.
  popups["GDPR"]->answered.Set();
  Step();
}

// ---- The store's question

struct SlowStore : engine::IReviewPlugin {
  int requests = 0;
  void RequestReview(std::string, std::string) override {
    if (++requests == 1) throw std::runtime_error("no store");
  }
};

TEST_F(PopupManagerTest, EveryRequestForAReviewIsAnswered) {
  RateUsPopup popup(&config, loggers, NativeReviewPlugin::Create());
  // The test has not set a plugin yet, and Show comes to an end without an answer being sent.
  StepUntil(popup.Show("simulated"));

  // Set after the popup was made, and used by it nonetheless: the plugin is looked up when a
  // review is requested.
  GetContext().Get<engine::Plugins>().Set<engine::IReviewPlugin>(std::make_shared<SlowStore>());
  EXPECT_THROW(Detach(popup.Show("failing")), std::runtime_error);
  Step();
  // Both requests are open at once. Each message answers one of them, the older first, whatever
  // its text says.
  const auto first = popup.Show("first"), second = popup.Show("second");
  const auto answer = [&] {
    GetEngine().SendMessage("NativeReviewCallback", "OnComplete", "whatever");
    StepFor(0.05);
  };
  answer();
  EXPECT_TRUE(first.IsCompleted());
  EXPECT_FALSE(second.IsCompleted());
  answer();
  EXPECT_TRUE(second.IsCompleted());
  // The object that receives the store's message is gone once no request is waiting.
  EXPECT_FALSE(GetScene().FindObject("NativeReviewCallback"));
}

// ---- Texts

TEST_F(PopupManagerTest, TextsFallBackUntilThereIsOne) {
  struct Texts : device::ILocalisationService {
    std::map<std::string, std::string> texts{
        {"title", "Titel"}, {"remote de", "Fern"}, {"untranslated", "untranslated"}};
    std::string CurrentLanguageCode() const override { return "en"; }
    std::optional<std::string> GetTranslation(const std::string& key, const std::string& code) const override {
      // A text for a given language is stored under the key, a space and the code, as in "remote
      // de"; without a code the key stands alone.
      const auto found = texts.find(code.empty() ? key : key + " " + code);
      return found == texts.end() ? std::nullopt : std::optional(found->second);
    }
  } texts;
  struct Device : foundation::IDeviceInfoProvider {
    float Dpi() const override { return 1; }
    std::int32_t ScreenWidth() const override { return 1; }
    std::int32_t ScreenHeight() const override { return 1; }
    float StatusBarHeightInPixels() const override { return 0; }
    float ScaleFactor() const override { return 1; }
    float NativeScaleFactor() const override { return 1; }
    // Differs from the current language of the texts, so the results show which of the two was
    // asked. The other values merely complete the interface.
    std::string LanguageCode() const override { return "de"; }
    foundation::MemoryInfo MemoryInfo() const override { return {}; }
  } device;
  const LocalizationHelper helper(texts, device);
  // With the flag set, the remote key is looked up in the device's language and "remote de" is
  // found. Without it there is no text for "remote", and the ordinary key "title" supplies one.
  EXPECT_EQ(helper.GetLocalizedString("title", "remote", true, "?"), "Fern");
  EXPECT_EQ(helper.GetLocalizedString("title", "remote", false, "?"), "Titel");
  EXPECT_EQ(helper.GetLocalizedString("title", "", true, "?"), "Titel");
  // A translation that equals its key counts as none, so the given default is used.
  EXPECT_EQ(helper.GetLocalizedString("untranslated", "", false, "?"), "?");
  EXPECT_EQ(helper.GetLocalizedString("untranslated", "", false, ""), "untranslated");
  EXPECT_EQ(helper.GetLocalizedString("missing", "", true, ""), "");
}

}  // namespace
}  // namespace ui
