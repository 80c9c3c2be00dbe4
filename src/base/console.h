#pragma once
#include <cstddef>
#include <deque>
#include <exception>
#include <string>
#include <string_view>

#include "base/event.h"

namespace base {

enum class ConsoleLevel { Log, Warning, Error, Exception };

struct ConsoleLine {
  ConsoleLevel level;
  std::string text;
};

// Where the program's last words go: plain lines, and the errors that nobody awaited or caught. Readable by tests.
class Console {
 public:
  // Raised for every line, after it was kept.
  Event<const ConsoleLine&> written;

  void Log(std::string_view text) { Write(ConsoleLevel::Log, text); }
  void Warning(std::string_view text) { Write(ConsoleLevel::Warning, text); }
  void Error(std::string_view text) { Write(ConsoleLevel::Error, text); }
  void Exception(std::string_view text) { Write(ConsoleLevel::Exception, text); }
  // `where` tells what was going on, for instance the component's name.
  void Exception(const std::exception_ptr& error, std::string_view where = {});

  void Write(ConsoleLevel level, std::string_view text);

  // The last lines, oldest first. Of a very long one only the beginning is kept.
  const std::deque<ConsoleLine>& Lines() const { return lines_; }
  std::size_t Count(ConsoleLevel level) const;
  bool Contains(std::string_view part) const;
  void Clear() { lines_.clear(); }

  // Lines also go to the standard error stream.
  void EchoTo(bool standardError) { echo_ = standardError; }

 private:
  std::deque<ConsoleLine> lines_;
  bool echo_ = false;
};

std::string DescribeError(const std::exception_ptr& error);

}  // namespace base
