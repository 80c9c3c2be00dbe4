#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace foundation {

struct CommandLine {
  // What the program was started with for this option; nothing without it.
  static std::optional<std::string> Get(std::string_view argumentName);
};

}  // namespace foundation
