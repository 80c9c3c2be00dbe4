#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <typeindex>

namespace foundation {

// Each level includes those before it.
enum class LogLevel : std::int32_t { Error, Warning, Info, Verbose };
BOOST_DESCRIBE_ENUM(LogLevel, Error, Warning, Info, Verbose)

class ILogHandler {
 public:
  virtual ~ILogHandler() = default;
  virtual void Log(std::string_view message) = 0;
};

// One handler per level, null while that level is off: ask before you make up the message.
class ILogger {
 public:
  virtual ~ILogger() = default;
  virtual ILogHandler* Error() = 0;
  virtual ILogHandler* Warning() = 0;
  virtual ILogHandler* Info() = 0;
  virtual ILogHandler* Verbose() = 0;
};

class LoggerSettings;

// Makes one logger for each prefix, which then lives as long as the factory: "[QLXSDK][Http] " for the tags "QLXSDK"
// and "Http", "[QLXSDK]<Ordell> " with a type.
class ILoggerFactory {
 public:
  using Tags = std::initializer_list<std::string_view>;

  virtual ~ILoggerFactory() = default;
  virtual LoggerSettings& Settings() = 0;
  virtual ILogger& GetLogger(Tags tags = {}) = 0;
  virtual ILogger& GetLogger(Tags tags, std::type_index type) = 0;
  template <class T>
  ILogger& GetLogger(Tags tags = {}) {
    return GetLogger(tags, typeid(T));
  }
};

namespace LoggingConstants {
// Leads the tags of all loggers but the game's own.
inline constexpr std::string_view SdkTag = "QLXSDK";
}  // namespace LoggingConstants

}  // namespace foundation
