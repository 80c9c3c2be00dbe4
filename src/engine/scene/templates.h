#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "base/record_json.h"
#include "engine/graphics/sprite.h"
#include "engine/scene/component_types.h"
#include "engine/scene/scene.h"

namespace engine {

// Everything that is wrong in a template, each line with its file and the path in it.
class TemplateError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Object trees as text: assets/templates/<Name>.json. An object has
//   name, active, position, rotation, scale, rect (see RectPlacement)
//   components    [{"type": "engine.Text", "enabled": true, and the described fields}]
//   children      [objects]
//   template      another template that this object begins as; components and children then come on top
//   set           {"Label.text": "Yes", ".clicked": "@.Close"}: fields of what the other template made
// "@" is the root of the file, "@Panel/Title" an object below it. Some templates are downloads: none can grow so large,
// for instance by holding others many times, that the program suffers.
class Templates {
 public:
  Templates(Scene& scene, const ComponentTypes& types, std::filesystem::path folder);
  ~Templates();

  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;
  // A template that is no file, for instance a download.
  void Add(std::string name, std::string_view text);
  // A picture that only these templates know, before the game's of that name.
  void AddPicture(std::string name, SpritePtr picture) { pictures_[std::move(name)] = std::move(picture); }

  // A copy as the last child of `parent`; its components are Created and Enabled inside the call if that is active.
  SceneObject& Instantiate(std::string_view name, SceneObject& parent);
  // A copy that isn't in the scene, for questions before copying; the next one that is instantiated is this one. Its
  // components are not Created; find those below it with Search::InactiveToo.
  SceneObject& Prototype(std::string_view name);

  const ComponentTypes& Types() const { return types_; }
  SpritePtr FindPicture(std::string_view name) const;

  // Builds every template there is; returns what is wrong.
  std::vector<std::string> Check();

 private:
  class Builder;
  struct Document;
  const Document& Read(std::string_view name);
  std::shared_ptr<SceneObject> Build(std::string_view name);

  Scene& scene_;
  const ComponentTypes& types_;
  std::filesystem::path folder_;
  std::map<std::string, std::unique_ptr<Document>, std::less<>> documents_;
  std::map<std::string, std::shared_ptr<SceneObject>, std::less<>> prototypes_;
  std::map<std::string, SpritePtr, std::less<>> pictures_;
};

// A template as the field of a component or a setting: its name. Empty means none.
struct Template {
  std::string name;

  Template() = default;
  Template(std::string named) : name(std::move(named)) {}
  Template(const char* named) : name(named) {}
  explicit operator bool() const { return !name.empty(); }
  friend bool operator==(const Template&, const Template&) = default;
};

SceneObject& Instantiate(const Template& original, SceneObject& parent);
SceneObject& Prototype(const Template& original);

}  // namespace engine

template <>
struct base::JsonForm<engine::Template> {
  static void Write(const engine::Template& value, Json& json, const JsonWriter&);
  static void Read(engine::Template& value, const Json& json, JsonReader& reader);
};
