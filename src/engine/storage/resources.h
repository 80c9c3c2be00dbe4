#pragma once
#include <filesystem>

#include "engine/i_resources.h"

namespace engine {

// Texts and data in a folder. Each answer is a fresh copy that goes with whoever asked for it.
class Resources final : public IResources {
 public:
  explicit Resources(std::filesystem::path folder) : folder_(std::move(folder)) {}
  std::optional<std::string> LoadText(std::string_view path) const override;

 private:
  std::filesystem::path folder_;
};

}  // namespace engine
