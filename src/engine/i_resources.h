#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The assets built into the app, by path and without extension. A missing one is no error.
class IResources {
 public:
  virtual ~IResources() = default;
  virtual std::optional<std::string> LoadText(std::string_view path) const = 0;
};

}  // namespace engine
