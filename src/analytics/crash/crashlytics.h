#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "analytics/i_crashlytics.h"
#include "base/task.h"
#include "foundation/i_logger.h"

namespace analytics {

// Takes notes to a service that reports crashes. It keeps its errors to itself.
class ICrashlyticsSink {
 public:
  virtual ~ICrashlyticsSink() = default;
  virtual void SetMetadata(const std::string& key, const std::string& value) = 0;
};

class Crashlytics final : public ICrashlytics {
 public:
  explicit Crashlytics(std::vector<std::unique_ptr<ICrashlyticsSink>> sinks) : sinks_(std::move(sinks)) {}
  void SetMetadata(const std::string& key, const std::string& value) override {
    for (const auto& sink : sinks_) sink->SetMetadata(key, value);
  }

 private:
  std::vector<std::unique_ptr<ICrashlyticsSink>> sinks_;
};

// A note waits until Firebase is there, and is lost if it can't be.
class FirebaseCrashlyticsSink final : public ICrashlyticsSink {
 public:
  explicit FirebaseCrashlyticsSink(foundation::ILoggerFactory& loggerFactory);
  void SetMetadata(const std::string& key, const std::string& value) override;

 private:
  foundation::ILogger& logger_;
};

class EngineCrashReportSink final : public ICrashlyticsSink {
 public:
  explicit EngineCrashReportSink(foundation::ILoggerFactory& loggerFactory);
  void SetMetadata(const std::string& key, const std::string& value) override;

 private:
  foundation::ILogger& logger_;
};

}  // namespace analytics
