/*
 * Serves texts from a map in memory instead of files; a path that isn't in it gives nullopt.
 */
#pragma once
#include <map>
#include <string>

#include "engine/i_resources.h"

namespace engine::testing {

struct MemoryResources final : IResources {
  std::map<std::string, std::string, std::less<>> texts;

  std::optional<std::string> LoadText(std::string_view path) const override {
    const auto found = texts.find(path);
    return found == texts.end() ? std::nullopt : std::optional(found->second);
  }
};

}  // namespace engine::testing
