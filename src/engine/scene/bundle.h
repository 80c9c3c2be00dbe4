#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/templates.h"

namespace engine {

// Templates and the drawings that only they have, in one document that can be sent to a program:
// {"name": "winter", "templates": {"WinterOffer": {…}}, "pictures": {"winter/snow": "<svg …"}}
struct PackedBundle {
  std::string name;
  std::string hash;
  std::string text;
};

// Of a folder with the bundle's name: its templates (*.json) and drawings (*.svg).
PackedBundle PackBundle(const std::filesystem::path& folder);
// 32 hexadecimal digits.
std::string HashOfBundle(std::string_view text);

// Its templates may use those of the game, but only components of these types, which must outlive them. What it brings
// is known to them alone and goes with them. Throws TemplateError if the text is no bundle.
std::unique_ptr<Templates> OpenBundle(std::string_view text, const ComponentTypes& types);

}  // namespace engine
