/*
 * Puts "[Stagework] " before each message and hands it to the log of whichever context is current
 * at that moment, as a plain message, a warning or an error; no console is kept between calls.
 */
#pragma once
#include <string>
#include <string_view>

#include "base/context.h"

namespace ui::stagework {

// The messages of this library.
struct Logger {
  static std::string GetFormattedMessage(std::string_view message) { return "[Stagework] " + std::string(message); }
  static void Log(std::string_view message) { Console().Log(GetFormattedMessage(message)); }
  static void LogWarning(std::string_view message) { Console().Warning(GetFormattedMessage(message)); }
  static void LogError(std::string_view message) { Console().Error(GetFormattedMessage(message)); }

 private:
  static base::Console& Console() { return base::Context::Current().Log(); }
};

}  // namespace ui::stagework
