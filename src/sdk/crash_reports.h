#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/context.h"
#include "sdk/write_down.h"

// Services that catch what goes wrong in an app and send it to its makers, with all that the app has noted by then.
namespace sdk {

// A part of Firebase.
class IFirebaseCrashlytics {
 public:
  virtual ~IFirebaseCrashlytics() = default;
  virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
  static std::shared_ptr<IFirebaseCrashlytics> Simulated();
};

// Comes with the engine.
class ICrashReportHandler {
 public:
  virtual ~ICrashReportHandler() = default;
  virtual void SetUserMetadata(const std::string& key, const std::string& value) = 0;
  static std::shared_ptr<ICrashReportHandler> Simulated();
};

// Reports every error in the exception log. What was noted keeps its last value.
struct SimulatedCrashReports {
  using Notes = std::map<std::string, std::string>;
  struct Report {
    std::string error;
    Notes notes;
  };

  Notes notes;
  std::vector<Report> reports;

 private:
  static constexpr std::size_t mostReports = 10;  // each with all the notes

  base::Subscription written_ = base::Context::Current().Log().written.Subscribe([this](const base::ConsoleLine& line) {
    if (line.level == base::ConsoleLevel::Exception) WriteDown(reports, {line.text, notes}, mostReports);
  });
};

struct SimulatedFirebaseCrashlytics final : IFirebaseCrashlytics, SimulatedCrashReports {
  void SetCustomKey(const std::string& key, const std::string& value) override { notes[key] = value; }
};

struct SimulatedCrashReportHandler final : ICrashReportHandler, SimulatedCrashReports {
  void SetUserMetadata(const std::string& key, const std::string& value) override { notes[key] = value; }
};

inline std::shared_ptr<IFirebaseCrashlytics> IFirebaseCrashlytics::Simulated() {
  return std::make_shared<SimulatedFirebaseCrashlytics>();
}

inline std::shared_ptr<ICrashReportHandler> ICrashReportHandler::Simulated() {
  return std::make_shared<SimulatedCrashReportHandler>();
}

}  // namespace sdk
