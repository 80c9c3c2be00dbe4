/*
 * Keeps the latest lines in memory, echoes them to standard error if asked, and tells the
 * listeners of `written`. All levels and both forms of Exception end in Write.
 */
#include "base/console.h"

#include <algorithm>
#include <cstdio>

namespace base {

namespace {
constexpr std::size_t keptLines = 1000;
constexpr std::size_t longestLine = 100'000;  // some repeat whatever a server has sent
// Indexed by ConsoleLevel, so both must keep the same order.
constexpr const char* prefixes[] = {"", "warning: ", "error: ", "exception: "};
}  // namespace

void Console::Write(ConsoleLevel level, std::string_view text) {
  if (lines_.size() == keptLines) lines_.pop_front();
  // A copy of its own: listeners get this one, which stays valid even if they clear the console or
  // write more lines.
  const ConsoleLine line{level, std::string(text.substr(0, longestLine))};
  lines_.push_back(line);
  if (echo_) std::fprintf(stderr, "%s%.*s\n", prefixes[static_cast<int>(level)], int(text.size()), text.data());
  written.Raise(line);
}

void Console::Exception(const std::exception_ptr& error, std::string_view where) {
  std::string text(where);
  if (!text.empty()) text += ": ";
  Exception(text + DescribeError(error));
}

std::size_t Console::Count(ConsoleLevel level) const {
  return std::count_if(lines_.begin(), lines_.end(), [&](const auto& line) { return line.level == level; });
}

bool Console::Contains(std::string_view part) const {
  return std::any_of(lines_.begin(), lines_.end(),
                     [&](const auto& line) { return line.text.find(part) != std::string::npos; });
}

std::string DescribeError(const std::exception_ptr& error) {
  // Rethrowing a null pointer is undefined, so it is answered beforehand.
  if (!error) return "no error";
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown error";
  }
}

}  // namespace base
