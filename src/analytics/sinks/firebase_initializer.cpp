/*
 * Asks the Firebase plugin for its dependency check and keeps the task, so that Init() starts
 * Check() once per object and hands everybody the same answer.
 */
#include "analytics/sinks/firebase_initializer.h"

#include "analytics/analytics_logger.h"
#include "base/context.h"
#include "engine/device/plugins.h"
#include "foundation/logger_factory.h"
#include "sdk/firebase.h"

namespace analytics {

FirebaseInitializer& FirebaseInitializer::Instance() { return base::Context::Current().Get<FirebaseInitializer>(); }

base::Task<bool> FirebaseInitializer::Init() {
  // A finished check stays here too, so a false is final for this object: nothing asks again.
  if (!check_) check_ = Check();
  return *check_;
}

base::Task<bool> FirebaseInitializer::Check() {
  auto& logger = GetAnalyticsLogger(foundation::LoggerFactory::Default());
  try {
    auto& firebase = base::Context::Current().Get<engine::Plugins>().Get<sdk::IFirebase>();
    const auto status = co_await firebase.CheckAndFixDependenciesAsync();
    if (auto* log = logger.Info()) log->Log("Firebase Initialized");
    co_return status == sdk::IFirebase::DependencyStatus::Available;
  } catch (const std::exception& error) {
    if (auto* log = logger.Error()) log->Log(std::string("Failed to initialize Firebase: ") + error.what());
  }
  // Reached after a caught exception, so whoever awaits gets false instead of the error.
  co_return false;
}

}  // namespace analytics
