/*
 * Passes notes for crash reports on to Firebase and to the engine. Both sinks end in Note, which
 * looks up the plugin at each call and turns exceptions into log lines. The engine's sink does so
 * at once, while Firebase's starts a task that first waits for FirebaseInitializer.
 */
#include "analytics/crash/crashlytics.h"

#include "analytics/sinks/firebase_initializer.h"
#include "base/context.h"
#include "engine/device/plugins.h"
#include "sdk/crash_reports.h"

namespace analytics {
namespace {

template <class Sink>
foundation::ILogger& GetCrashlyticsLogger(foundation::ILoggerFactory& factory) {
  return factory.GetLogger<Sink>({foundation::LoggingConstants::SdkTag, "Crashlytics"});
}

template <class Service>
void Note(foundation::ILogger& logger, void (Service::*note)(const std::string&, const std::string&),
          const std::string& key, const std::string& value) {
  // Covers the lookup of the plugin as well as the call, so a failure in either ends in the log
  // and not at the caller.
  try {
    (base::Context::Current().Get<engine::Plugins>().Get<Service>().*note)(key, value);
  } catch (const std::exception& error) {
    if (auto* log = logger.Error())
      log->Log("Failed to set metadata for key '" + key + "' and value '" + value + "' with error: " + error.what());
  }
}

// The logger lives as long as the program.
base::Task<> NoteInFirebase(foundation::ILogger* logger, std::string key, std::string value) {
  // The task has its own copies of key and value, since the caller's strings may be gone when it
  // resumes.
  if (co_await FirebaseInitializer::Instance().Init())
    Note(*logger, &sdk::IFirebaseCrashlytics::SetCustomKey, key, value);
}

}  // namespace

FirebaseCrashlyticsSink::FirebaseCrashlyticsSink(foundation::ILoggerFactory& loggerFactory)
    : logger_(GetCrashlyticsLogger<FirebaseCrashlyticsSink>(loggerFactory)) {}

void FirebaseCrashlyticsSink::SetMetadata(const std::string& key, const std::string& value) {
  // Nobody waits for the task. It gets the logger's address and not the sink, so the sink needn't
  // outlive it.
  Detach(NoteInFirebase(&logger_, key, value));
}

EngineCrashReportSink::EngineCrashReportSink(foundation::ILoggerFactory& loggerFactory)
    : logger_(GetCrashlyticsLogger<EngineCrashReportSink>(loggerFactory)) {}

void EngineCrashReportSink::SetMetadata(const std::string& key, const std::string& value) {
  Note(logger_, &sdk::ICrashReportHandler::SetUserMetadata, key, value);
}

}  // namespace analytics
