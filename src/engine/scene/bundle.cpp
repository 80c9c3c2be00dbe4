/*
 * Packs a folder of templates and drawings into one JSON text and opens such a text again as
 * Templates. PackBundle writes the text and takes the hash from exactly that text; OpenBundle
 * parses it, adds the templates and then reads the drawings.
 */
#include "engine/scene/bundle.h"

#include <set>

#include "base/json.h"
#include "base/sha256.h"
#include "engine/engine.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

base::Json Parse(std::string_view text, const std::string& where) {
  auto [json, problems] = base::ParseJson(text);
  if (!problems.empty()) throw TemplateError(where + ": " + base::TextOf(problems));
  // A structured binding isn't moved by a plain return, so without this the whole document would
  // be copied.
  return std::move(json);
}

// Of all drawings in a bundle together, in canvas units: four whole screens.
constexpr float largestArea = 4 * 1080 * 1920;

}  // namespace

PackedBundle PackBundle(const std::filesystem::path& folder) {
  const std::string name = folder.filename();
  base::Json bundle{{"name", name}, {"templates", base::Json::object()}, {"pictures", base::Json::object()}};
  // Sorted, so that the same files always give the same hash.
  const std::filesystem::directory_iterator files(folder);
  for (const auto& path : std::set<std::filesystem::path>(begin(files), end(files))) {
    const std::string stem = path.stem();
    if (path.extension() == ".json") bundle["templates"][stem] = Parse(ReadFile(path).value_or(""), path);
    // Pictures carry the bundle's name, templates don't: snow.svg in the folder winter becomes
    // winter/snow. Files with other extensions are left out.
    if (path.extension() == ".svg") bundle["pictures"][name + "/" + stem] = ReadFile(path).value_or("");
  }
  auto text = base::WriteJson(bundle);
  auto hash = HashOfBundle(text);
  return {name, std::move(hash), std::move(text)};
}

// The first half of the 64 digits of a SHA-256.
std::string HashOfBundle(std::string_view text) { return base::Sha256Text(text).substr(0, 32); }

std::unique_ptr<Templates> OpenBundle(std::string_view text, const ComponentTypes& types) {
  auto& engine = Engine::Current();
  auto templates = std::make_unique<Templates>(engine.Scene(), types, engine.Assets() / "templates");
  const auto bundle = Parse(text, "a bundle");
  // Missing keys and values of the wrong type surface as TemplateError too, so callers need to
  // catch only that.
  try {
    for (const auto& [name, tree] : bundle.at("templates").items()) templates->Add(name, base::WriteJson(tree));
    float area = 0;
    for (const auto& [name, drawing] : bundle.at("pictures").items()) {
      const auto picture = engine.Graphics().Art().ReadDrawing(drawing.get<std::string>());
      area += picture->size.x * picture->size.y;
      // The sum counts, not the single drawing: four of 1080 by 1920 just fit, and anything beyond
      // them throws.
      if (area > largestArea) throw TemplateError("the drawings are too large");
      templates->AddPicture(name, picture);
    }
  } catch (const std::exception& error) {
    throw TemplateError(std::string("a bundle: ") + error.what());
  }
  return templates;
}

}  // namespace engine
