/*
 * Checks that notes and logged exceptions reach two crash services, Firebase and the engine's own,
 * through one sink for each. The fixture registers simulated plugins, and the tests decide when
 * Firebase's dependency check ends and how. Until it ends well, Firebase gets no notes, while the
 * engine's handler doesn't wait for it.
 */
#include "analytics/crash/crashlytics.h"

#include <gmock/gmock.h>

#include "base/testing/context_test.h"
#include "engine/device/plugins.h"
#include "foundation/logger_factory.h"
#include "sdk/crash_reports.h"
#include "sdk/firebase.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

// The check stays open until a test sets the status, so a test can act while Firebase isn't ready
// yet.
struct SlowFirebase final : sdk::IFirebase {
  base::Completion<DependencyStatus> status;
  base::Task<DependencyStatus> CheckAndFixDependenciesAsync() override { return status.Get(); }
  void SetAnalyticsCollectionEnabled(bool) override {}
  void LogEvent(const std::string&, Parameters) override {}
  void SetUserProperty(const std::string&, const std::string&) override {}
};

struct BrokenHandler final : sdk::ICrashReportHandler {
  void SetUserMetadata(const std::string&, const std::string&) override { throw std::runtime_error("full"); }
};

struct CrashlyticsTest : base::testing::ContextTest {
  template <class Plugin, class Interface>
  std::shared_ptr<Plugin> Use() {
    auto plugin = std::make_shared<Plugin>();
    GetContext().Get<engine::Plugins>().Set<Interface>(plugin);
    return plugin;
  }
  // Built with push_back, since a vector can't take unique_ptrs from a braced list, which would
  // have to copy them. The sinks then belong to Crashlytics.
  static std::vector<std::unique_ptr<ICrashlyticsSink>> Sinks(foundation::ILoggerFactory& loggers) {
    std::vector<std::unique_ptr<ICrashlyticsSink>> sinks;
    sinks.push_back(std::make_unique<FirebaseCrashlyticsSink>(loggers));
    sinks.push_back(std::make_unique<EngineCrashReportSink>(loggers));
    return sinks;
  }

  // The plugins stand above crashlytics so that they are registered before the sinks are made.
  std::shared_ptr<SlowFirebase> firebase = Use<SlowFirebase, sdk::IFirebase>();
  std::shared_ptr<sdk::SimulatedFirebaseCrashlytics> firebaseReports =
      Use<sdk::SimulatedFirebaseCrashlytics, sdk::IFirebaseCrashlytics>();
  std::shared_ptr<sdk::SimulatedCrashReportHandler> engineReports =
      Use<sdk::SimulatedCrashReportHandler, sdk::ICrashReportHandler>();
  foundation::LoggerFactory loggers;
  Crashlytics crashlytics{Sinks(loggers)};
};

// Notes set while Firebase isn't ready are kept and handed over later, with the last value for
// each key. A report holds the notes as they were when the exception was logged, so "network", set
// afterwards, is in Firebase's notes but in neither report.
TEST_F(CrashlyticsTest, AReportHasAllNotesAsTheyStand) {
  crashlytics.SetMetadata("ad_type", "banner");
  crashlytics.SetMetadata("ad_type", "rewarded");
  EXPECT_THAT(firebaseReports->notes, IsEmpty());
  firebase->status.Set(sdk::IFirebase::DependencyStatus::Available);
  Step();
  GetContext().Log().Exception("out of cards");
  ExpectException("out of cards");
  crashlytics.SetMetadata("network", "Lamplight");
  for (const auto* reports : {&engineReports->reports, &firebaseReports->reports}) {
    ASSERT_EQ(reports->size(), 1u);
    EXPECT_EQ(reports->front().error, "out of cards");
    EXPECT_THAT(reports->front().notes, ElementsAre(Pair("ad_type", "rewarded")));
  }
  EXPECT_EQ(firebaseReports->notes.size(), 2u);
}

TEST_F(CrashlyticsTest, OldReportsMakeRoomForNewOnes) {
  for (int i = 0; i < 100; ++i) GetContext().Log().Exception("out of cards " + std::to_string(i));
  ExpectException("out of cards");
  // The handler keeps a limited number of reports. The newest must be among them, so it is the old
  // ones that go.
  EXPECT_LT(engineReports->reports.size(), 100u);
  EXPECT_EQ(engineReports->reports.back().error, "out of cards 99");
}

TEST_F(CrashlyticsTest, OneServiceDoesntNeedTheOther) {
  // The sinks already exist at this point, yet the engine's one meets the new handler, so it must
  // look the plugin up no earlier than its first use.
  Use<BrokenHandler, sdk::ICrashReportHandler>();
  firebase->status.Set(sdk::IFirebase::DependencyStatus::Available);
  // The handler's exception must end in the log: if it left SetMetadata, the test would fail here.
  // The note reaches Firebase without a Step, since the check has already ended.
  crashlytics.SetMetadata("idfv", "me");
  EXPECT_THAT(firebaseReports->notes, ElementsAre(Pair("idfv", "me")));
  EXPECT_TRUE(
      GetContext().Log().Contains("[QLXSDK][Crashlytics]<EngineCrashReportSink> Failed to set metadata for key "
                                  "'idfv' and value 'me' with error: full"));
}

TEST_F(CrashlyticsTest, WithoutFirebaseOnlyTheEngineKnows) {
  firebase->status.Set(sdk::IFirebase::DependencyStatus::UnavailableMissing);
  crashlytics.SetMetadata("ad_type", "banner");
  EXPECT_THAT(firebaseReports->notes, IsEmpty());
  EXPECT_THAT(engineReports->notes, ElementsAre(Pair("ad_type", "banner")));
  // A phone without Firebase is an ordinary case and must not be logged as an error.
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Error), 0u);
}

}  // namespace
}  // namespace analytics
