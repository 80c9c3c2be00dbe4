/*
 * Finds the program's folders by climbing from its own place, and the user's from the environment.
 */
#include "engine/storage/folders.h"

#include <cstdlib>
#include <string>

namespace engine {

namespace {

std::filesystem::path FindAbove(std::filesystem::path folder, std::string_view app, std::string_view name) {
  while (true) {
    // From /usr/bin, the assets of an installed program are found one step up, in /usr/share, then
    // the app's name, then assets.
    for (const auto& candidate : {folder / name, folder / "share" / app / name})
      if (std::filesystem::is_directory(candidate)) return candidate;
    // The root is its own parent; there the search ends with an empty path.
    if (folder == folder.parent_path()) return {};
    folder = folder.parent_path();
  }
}

std::filesystem::path UserData() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return data;
  const char* home = std::getenv("HOME");
  return std::filesystem::absolute(home && *home ? home : ".") / ".local/share";
}

}  // namespace

Folders Folders::Find(std::string_view app) {
  const auto program = std::filesystem::canonical("/proc/self/exe").parent_path();
  return {FindAbove(program, app, "assets"), FindAbove(program, app, "sounds"), UserData() / app / "files"};
}

}  // namespace engine
