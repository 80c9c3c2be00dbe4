/*
 * Makes loggers that put a prefix before each message and write it to the console log of the
 * current context. The public GetLogger methods build the prefix and meet in the private one,
 * which keeps one logger per prefix. A logger refers to the factory's settings and asks them for
 * the level at each call, so it must not outlive the factory. The functions of Log use one logger
 * per context, which SetLogger can replace.
 */
#include "foundation/logger_factory.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <typeinfo>

#include "base/context.h"
#include "base/record_json.h"
#include "base/type_name.h"
#include "engine/device/native_plugins.h"
#include "foundation/app/command_line.h"

namespace foundation {

namespace {

using base::ConsoleLevel;

// A name in any letter case, or a number.
std::optional<LogLevel> ParseLogLevel(std::string text) {
  // Brings the text into the enumerators' form: "WARNING" becomes "Warning".
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  text[0] = char(std::toupper(static_cast<unsigned char>(text[0])));
  const auto level = base::EnumFromText<LogLevel>(text);
  // The range check turns away numbers that no level has: 0 to 3 pass, 7 gives nothing.
  return level && *level >= LogLevel::Error && *level <= LogLevel::Verbose ? level : std::nullopt;
}

bool IsBlank(std::string_view text) {
  return std::ranges::all_of(text, [](unsigned char c) { return std::isspace(c); });
}

void Write(ILogHandler* handler, std::string_view message) {
  if (handler) handler->Log(message);
}

// Starts with the default factory's logger without tags, whose prefix is empty.
struct CommonLogger {
  ILogger* logger = &LoggerFactory::Default().GetLogger();
};
ILogger*& Common() { return base::Context::Current().Get<CommonLogger>().logger; }

}  // namespace

LoggerSettings::LoggerSettings() {
  if (const auto argument = CommandLine::Get("qlxloglevel").value_or(""); !argument.empty()) {
    override_ = ParseLogLevel(argument);
    // Written straight to the console, as loggers depend on these settings, which are still being
    // built.
    base::Context::Current().Log().Log(
        (override_ ? "[QLXSDK] Using --qlxloglevel override \"" : "[QLXSDK] Unknown --qlxloglevel argument \"") +
        argument + "\"");
  }
  // Also without an argument, so that the native side learns the initial level.
  TellNativeServices();
}

void LoggerSettings::SetLogLevel(foundation::LogLevel level) {
  logLevel_ = level;
  TellNativeServices();
}

void LoggerSettings::TellNativeServices() const {
  // Sends what LogLevel() reports, not the bare `logLevel_`, which an override may differ from.
  base::Context::Current().Get<engine::Plugins>().Get<engine::ILogPlugin>().SetLogLevel(int(LogLevel()));
}

class LoggerFactory::EngineLogger final : public ILogger {
 public:
  EngineLogger(const LoggerSettings& settings, const std::string& prefix, std::type_index loggedType)
      : type(loggedType),
        settings_(settings),
        handlers_{Handler(prefix, ConsoleLevel::Error), Handler(prefix, ConsoleLevel::Warning),
                  Handler(prefix, ConsoleLevel::Log)} {}

  ILogHandler* Error() override { return If(LogLevel::Error, handlers_[0]); }
  ILogHandler* Warning() override { return If(LogLevel::Warning, handlers_[1]); }
  ILogHandler* Info() override { return If(LogLevel::Info, handlers_[2]); }
  // Shares the handler of Info, so both appear at the console's Log level; they differ just in
  // when they are on.
  ILogHandler* Verbose() override { return If(LogLevel::Verbose, handlers_[2]); }

  const std::type_index type;

 private:
  class Handler final : public ILogHandler {
   public:
    Handler(std::string prefix, ConsoleLevel level) : prefix_(std::move(prefix)), level_(level) {}
    void Log(std::string_view message) override {
      base::Context::Current().Log().Write(level_, prefix_ + std::string(message));
    }

   private:
    std::string prefix_;
    ConsoleLevel level_;
  };

  // Relies on the order of the enum: at Warning (1), Error (0) and Warning get their handlers,
  // while Info (2) gets null.
  ILogHandler* If(LogLevel level, Handler& handler) { return settings_.LogLevel() >= level ? &handler : nullptr; }

  const LoggerSettings& settings_;
  std::array<Handler, 3> handlers_;
};

// Defined here because destroying the owned loggers needs the complete EngineLogger.
LoggerFactory::LoggerFactory() = default;
LoggerFactory::~LoggerFactory() = default;

LoggerFactory& LoggerFactory::Default() { return base::Context::Current().Get<LoggerFactory>(); }

// typeid(void) stands for "no type" in the check of the private overload.
ILogger& LoggerFactory::GetLogger(Tags tags) { return GetLogger(CreateFullPrefix(tags), typeid(void)); }

ILogger& LoggerFactory::GetLogger(Tags tags, std::type_index type) {
  return GetLogger(CreateFullPrefix(tags, base::ShortNameOf(type)), type);
}

ILogger& LoggerFactory::GetLogger(std::string prefix, std::type_index type) {
  auto& logger = loggers_[prefix];
  if (!logger) logger = std::make_unique<EngineLogger>(settings_, prefix, type);
  // Types with the same short name get the same prefix. The second one fails here instead of
  // sharing the logger of the first.
  if (logger->type != type) throw std::bad_cast();
  return *logger;
}

// Blank tags are left out: {"QLXSDK", " "} gives "[QLXSDK] ". With neither tags nor a type the
// prefix stays empty, without the space.
std::string LoggerFactory::CreateFullPrefix(Tags tags, std::string_view typeName) {
  std::string prefix;
  for (const auto tag : tags)
    if (!IsBlank(tag)) prefix.append("[").append(tag).append("]");
  if (!typeName.empty()) prefix.append("<").append(typeName).append(">");
  return prefix.empty() ? prefix : prefix + " ";
}

ILogger& Log::Logger() { return *Common(); }
// Keeps just the address, so the logger has to live as long as it is in use here.
void Log::SetLogger(ILogger& logger) { Common() = &logger; }
void Log::Error(std::string_view message) { Write(Logger().Error(), message); }
void Log::Warning(std::string_view message) { Write(Logger().Warning(), message); }
void Log::Info(std::string_view message) { Write(Logger().Info(), message); }
void Log::Verbose(std::string_view message) { Write(Logger().Verbose(), message); }

}  // namespace foundation
