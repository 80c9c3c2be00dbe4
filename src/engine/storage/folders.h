#pragma once
#include <filesystem>
#include <string_view>

namespace engine {

// Where things are on this device. All paths are absolute.
struct Folders {
  std::filesystem::path assets;      // what comes with the program
  std::filesystem::path sounds;      // made from the assets by the build; empty if it wasn't
  std::filesystem::path persistent;  // what the program keeps for itself

  std::filesystem::path Resources() const { return assets / "resources"; }
  std::filesystem::path Streaming() const { return assets / "streaming"; }

  // Looks upwards from the program, so that it runs from a build tree as well as installed. What the program keeps is
  // in the user's data folder ($XDG_DATA_HOME), under the app's name.
  static Folders Find(std::string_view app);
};

}  // namespace engine
