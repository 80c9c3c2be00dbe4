/*
 * Finds a text by its name without the ending; .json wins over .txt, and that over .csv.
 */
#include "engine/storage/resources.h"

#include <algorithm>

#include "engine/storage/files.h"

namespace engine {

std::optional<std::string> Resources::LoadText(std::string_view path) const {
  const std::filesystem::path name(path);
  // An absolute name would replace the folder when joined to it.
  if (name.empty() || name.is_absolute() || std::ranges::find(name, "..") != name.end()) return std::nullopt;
  for (const char* kind : {".json", ".txt", ".csv"}) {
    auto file = folder_ / name;
    file += kind;
    if (auto text = ReadFile(file)) return text;
  }
  return std::nullopt;
}

}  // namespace engine
