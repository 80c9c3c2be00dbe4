#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/i_logger.h"

namespace foundation {

// Decides for all loggers which levels are on. The option "qlxloglevel" of the command line overrides every other
// level.
class LoggerSettings {
 public:
  LoggerSettings();

  foundation::LogLevel LogLevel() const { return override_.value_or(logLevel_); }
  void SetLogLevel(foundation::LogLevel level);

 private:
  void TellNativeServices() const;

  foundation::LogLevel logLevel_ = LogLevel::Error;
  std::optional<foundation::LogLevel> override_;
};

// Writes to the console.
class LoggerFactory final : public ILoggerFactory {
 public:
  LoggerFactory();
  ~LoggerFactory() override;

  // The one that everybody uses.
  static LoggerFactory& Default();

  LoggerSettings& Settings() override { return settings_; }
  ILogger& GetLogger(Tags tags = {}) override;
  // Throws std::bad_cast if another type of the same short name has this prefix already.
  ILogger& GetLogger(Tags tags, std::type_index type) override;
  using ILoggerFactory::GetLogger;

  // "[QLXSDK][Http] " or "[QLXSDK]<Ordell> "; blank tags don't count.
  static std::string CreateFullPrefix(Tags tags, std::string_view typeName = {});

 private:
  class EngineLogger;
  ILogger& GetLogger(std::string prefix, std::type_index type);

  LoggerSettings settings_;
  std::map<std::string, std::unique_ptr<EngineLogger>> loggers_;
};

// For code that has no logger of its own. It writes without a prefix, until another logger takes over.
struct Log {
  static ILogger& Logger();
  static void SetLogger(ILogger& logger);
  static void Error(std::string_view message);
  static void Warning(std::string_view message);
  static void Info(std::string_view message);
  static void Verbose(std::string_view message);
};

}  // namespace foundation
