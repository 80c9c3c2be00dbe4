#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string_view>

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

}  // namespace foundation
