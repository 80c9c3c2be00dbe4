/*
 * Turns JSON texts into object trees, and the references in them into pointers and callbacks. Read
 * parses a text and keeps it; Build runs a Builder over it in two passes, first all objects and
 * components, then the queued field values, and returns a tree that is not yet in the scene.
 * Instantiate hands such a tree to a parent, taking a waiting prototype if there is one. During
 * the second pass the context's TemplateRoot tells the resolving functions below what "@" means.
 * Mistakes in the content are gathered and thrown together; a cycle, too large a template or
 * unparsable text throws at once.
 */
#include "engine/scene/templates.h"

#include <algorithm>
#include <deque>

#include "base/context.h"
#include "base/json.h"
#include "engine/engine.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

// The fields that an object has besides those of its components.
struct ObjectFields {
  std::string name;
  bool active;
  Vector3 position, rotation, scale;
  RectPlacement rect;
};
// The member names listed here are the JSON keys. A member left out of the list would be reported
// as something an object doesn't have.
BOOST_DESCRIBE_STRUCT(ObjectFields, (), (name, active, position, rotation, scale, rect))

const base::Field* FindObjectField(std::string_view name) {
  for (const auto& field : base::FieldsOf<ObjectFields>())
    if (field.Name() == name) return &field;
  return nullptr;
}

// Of one template with all that it holds; the game's own reach a tenth of each.
constexpr int mostObjects = 5000, deepest = 100;
// In bytes of JSON text, 2,097,152, summed over every use of a file and not just over the
// different files.
constexpr std::size_t longest = 1 << 21;

// Code relies on every enumerator being one.
constexpr base::Dialect fieldDialect{.onlyEnumerators = true};

}  // namespace

struct Templates::Document {
  base::Json tree;
  std::size_t length;
};

// Makes all objects and components of a template first, then sets their fields, so that references lead to everything.
class Templates::Builder {
 public:
  explicit Builder(Templates& templates) : templates_(templates) {}

  void BuildFile(std::string_view name, SceneObject& object) {
    // Compares only with the files still open around this one: a template may stand twice side by
    // side, but A within B within A throws.
    for (const File* open = file_; open; open = open->outer)
      if (open->name == name) throw TemplateError(open->name + ".json: contains itself");
    file_ = &files_.emplace_back(std::string(name), &object, file_);
    const auto& [tree, length] = templates_.Read(name);
    length_ += length;
    BuildObject(tree, object);
    file_ = file_->outer;
  }

  // Call once, after BuildFile. Each setting gets the root of the file that wrote it: if Dialog
  // holds Button, "@" in Button's file is the button, but in Dialog's "set" it is the dialog.
  // Settings run in the order they were queued, so the last value for a field wins.
  void SetFields() {
    auto& root = base::Context::Current().Get<TemplateRoot>();
    const auto outer = root;
    for (const auto& setting : settings_) {
      file_ = setting.file;
      root = {file_->root, &templates_};
      Set(setting);
    }
    root = outer;
    if (!problems_.empty()) throw TemplateError(problems_);
  }

 private:
  // One use of a template: a file held twice has two of these, each with its own root.
  struct File {
    std::string name;
    SceneObject* root;
    const File* outer;
  };
  // A value waiting for the second pass. It points into the kept document and the new tree and
  // owns neither, so that document must not be replaced before SetFields is done.
  struct Setting {
    const File* file;
    SceneObject* object;
    Component* component;  // none: the first that has such a field
    std::string_view field;
    const base::Json* value;
  };

  void Fail(const std::string& path, const std::string& message) {
    if (!problems_.empty()) problems_ += '\n';
    problems_ += file_->name + ".json: " + path + ": " + message;
  }
  void Fail(const std::string& path, const base::Problems& problems) {
    for (const auto& problem : problems) {
      // An index joins without a dot: "Panel.items" and "[2]" give "Panel.items[2]", while "size"
      // gives "Panel.items.size".
      const bool isMember = !problem.path.empty() && problem.path[0] != '[';
      Fail(path + (isMember ? "." : "") + problem.path, problem.message);
    }
  }
  // "Panel/Title" within the file.
  std::string PathOf(const SceneObject& object) const {
    // The climb ends only here, so the object must be the root of the file in file_ or lie below
    // it.
    if (&object == file_->root) return "";
    const auto parent = PathOf(*object.Parent());
    return parent.empty() ? object.Name() : parent + "/" + object.Name();
  }

  void BuildObject(const base::Json& json, SceneObject& object) {
    // An object that begins as another template passes here twice, for itself and as that file's
    // root, and counts twice in both limits. Length grows with each use: a file of 300,000 bytes
    // throws at its seventh use at the latest, since 2,100,000 is above the limit.
    if (++objects_ > mostObjects || ++depth_ > deepest || length_ > longest)
      throw TemplateError(file_->name + ".json: too large");
    BuildParts(json, object);
    --depth_;
  }

  void BuildParts(const base::Json& json, SceneObject& object) {
    if (!json.is_object()) return Fail(PathOf(object), "expected an object");
    if (const auto original = json.find("template"); original != json.end()) {
      const auto name = original->is_string() ? original->get<std::string>() : "";
      if (!templates_.Has(name)) return Fail(PathOf(object), "no template is called \"" + name + "\"");
      // Before the loop, wherever the key stands, so that "set" finds the objects made by the
      // template, and settings from here are queued after the template's own and overrule them.
      BuildFile(name, object);
    }
    for (const auto& [key, value] : json.items()) {
      if (key == "components") {
        for (const auto& component : value) BuildComponent(component, object);
      } else if (key == "children") {
        for (const auto& child : value) BuildChild(child, object);
      } else if (key == "set") {
        for (const auto& [target, given] : value.items()) BuildSetting(target, given, object);
      } else if (key != "template" && !FindObjectField(key)) {
        Fail(PathOf(object), "an object has no \"" + key + "\"");
      }
    }
    // The template's file has already set these on the same object; what is given here replaces
    // that, and the rest stays.
    SetObjectFields(object, json);
  }

  void BuildChild(const base::Json& json, SceneObject& parent) {
    std::string name = "Object";
    // The later key wins: {"template": "Button", "name": "Ok"} starts as "Ok", without the name as
    // "Button", and with neither as "Object".
    for (const char* key : {"template", "name"})
      if (json.is_object() && json.contains(key) && json[key].is_string()) name = json[key];
    BuildObject(json, parent.AddChild(name));
  }

  void BuildComponent(const base::Json& json, SceneObject& object) {
    const auto given = json.is_object() ? json.find("type") : json.end();
    // Null when the type is missing or isn't a string, so both end in the message below, as an
    // unknown type does.
    const auto* name = given != json.end() ? given->get_ptr<const std::string*>() : nullptr;
    const auto* type = name ? templates_.types_.Find(*name) : nullptr;
    if (!type) return Fail(PathOf(object), "no component has the type " + (given != json.end() ? given->dump() : ""));
    Component& component = object.Attach(type->make());
    for (const auto& [key, value] : json.items()) {
      // An "enabled" that is no boolean is queued like any field, and is reported there if the
      // component has no such field.
      if (key == "enabled" && value.is_boolean())
        component.SetEnabled(value);
      else if (key != "type")
        settings_.push_back({file_, &object, &component, key, &value});
    }
  }

  void BuildSetting(std::string_view target, const base::Json& value, SceneObject& object) {
    // The last dot parts object and field: "Label.text" is the field text of Label, and ".clicked"
    // leaves an empty path, which is this object itself. Without a dot there is no target, and it
    // fails.
    const auto dot = target.rfind('.');
    auto* child = dot == target.npos ? nullptr : object.FindChild(target.substr(0, dot));
    if (child) return settings_.push_back({file_, child, nullptr, target.substr(dot + 1), &value});
    const auto path = PathOf(object);
    Fail(path + (path.empty() || target.starts_with('.') ? "" : "/") + std::string(target), "leads to no object");
  }

  // Those that are given here.
  void SetObjectFields(SceneObject& object, const base::Json& json) {
    // Starts from the present values, so that fields which aren't given are written back
    // unchanged.
    ObjectFields fields{object.Name(),     object.IsActiveSelf(),
                        object.Position(), object.Rotation(),
                        object.Scale(),    object.HasRect() ? object.RectInParent() : RectPlacement()};
    for (const auto& [key, value] : json.items())
      if (const auto* field = FindObjectField(key))
        if (const auto problems = field->Set(&fields, value); !problems.empty())
          Fail(PathOf(object) + "." + key, problems);
    object.SetName(fields.name);
    object.SetActive(fields.active);
    if (json.contains("position")) object.SetPosition(fields.position);
    object.SetRotation(fields.rotation);
    object.SetScale(fields.scale);
    // Without the test, an object that has no rectangle would be handed the default one.
    if (json.contains("rect")) object.SetRectInParent(fields.rect);
  }

  void Set(const Setting& setting) {
    const auto& types = templates_.types_;
    const auto path = [&] { return PathOf(*setting.object) + "." + std::string(setting.field); };
    // With a component given, only that one is asked; otherwise the first that has the field takes
    // the value, and later ones with the same field are left alone.
    for (const auto& component : setting.object->Components()) {
      if (setting.component && setting.component != component.get()) continue;
      const auto* type = types.TypeOf(*component);
      const auto* field = type ? type->FindField(setting.field) : nullptr;
      if (!field) continue;
      const auto problems = field->Set(type->record(*component), *setting.value, fieldDialect);
      return problems.empty() ? void() : Fail(path(), problems);
    }
    // Components go first, so a component's field hides an object's field of the same name. The
    // braces make a JSON object with this one member.
    if (!setting.component && FindObjectField(setting.field))
      return SetObjectFields(*setting.object, {{std::string(setting.field), *setting.value}});
    Fail(path(),
         setting.component ? types.NameOf(*setting.component) + " has no such field" : "no component has such a field");
  }

  Templates& templates_;
  // A deque, because settings, file_ and outer hold pointers to its elements, which emplace_back
  // would move in a vector.
  std::deque<File> files_;
  const File* file_ = nullptr;
  std::vector<Setting> settings_;
  std::string problems_;
  int objects_ = 0, depth_ = 0;
  std::size_t length_ = 0;
};

Templates::Templates(Scene& scene, const ComponentTypes& types, std::filesystem::path folder)
    : scene_(scene), types_(types), folder_(std::move(folder)) {}

Templates::~Templates() = default;

// The error_code overload makes a name that the system can't look up count as absent instead of
// throwing. Added templates are found before the rules for file names apply.
bool Templates::Has(std::string_view name) const {
  if (documents_.contains(name)) return true;
  // Names may come from a remote configuration: they stay within the folder.
  std::error_code tooLong;
  return !name.empty() && name.find("..") == name.npos && !name.starts_with('/') &&
         std::filesystem::is_regular_file(folder_ / (std::string(name) + ".json"), tooLong);
}

std::vector<std::string> Templates::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, document] : documents_) names.push_back(name);
  if (std::filesystem::is_directory(folder_))
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder_))
      if (file.path().extension() == ".json")
        names.push_back(file.path().lexically_relative(folder_).replace_extension().generic_string());
  // A file that was already read is in both sources; unique drops only neighbours, so the sort
  // must come first.
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

// Parses before it changes anything: after a mistake the former document and prototype are still
// there. A success drops the prototype, which was built from the old text.
void Templates::Add(std::string name, std::string_view text) {
  auto [json, problems] = base::ParseJson(text);
  if (!problems.empty()) throw TemplateError(name + ".json: " + base::TextOf(problems));
  prototypes_.erase(name);
  documents_[std::move(name)] = std::make_unique<Document>(std::move(json), text.size());
}

// The reference survives the reading of further templates during a build, as each Document has its
// own allocation; adding the same name again ends it.
const Templates::Document& Templates::Read(std::string_view name) {
  const auto found = documents_.find(name);
  if (found != documents_.end()) return *found->second;
  const auto text = Has(name) ? ReadFile(folder_ / (std::string(name) + ".json")) : std::nullopt;
  if (!text) throw TemplateError("no template is called \"" + std::string(name) + "\"");
  Add(std::string(name), *text);
  return *documents_.find(name)->second;
}

// If either pass throws, the half-made tree goes with the shared pointer and never reaches the
// scene.
std::shared_ptr<SceneObject> Templates::Build(std::string_view name) {
  auto object = scene_.MakeDetached(std::string(name));
  Builder builder(*this);
  builder.BuildFile(name, *object);
  builder.SetFields();
  return object;
}

SceneObject& Templates::Instantiate(std::string_view name, SceneObject& parent) {
  const auto prototype = prototypes_.find(name);
  // extract takes the prototype out of the map, so the next call builds a new tree instead of
  // moving this one to another parent.
  const auto object = prototype != prototypes_.end() ? prototypes_.extract(prototype).mapped() : Build(name);
  object->SetParent(parent, Keep::LocalPlacement);
  return *object;
}

// Repeated calls give the same object until it is instantiated or its template is added anew.
SceneObject& Templates::Prototype(std::string_view name) {
  auto found = prototypes_.find(name);
  if (found == prototypes_.end()) found = prototypes_.emplace(name, Build(name)).first;
  return *found->second;
}

SpritePtr Templates::FindPicture(std::string_view name) const {
  if (const auto own = pictures_.find(name); own != pictures_.end()) return own->second;
  auto& art = Engine::Current().Graphics().Art();
  return art.Has(name) ? art.Get(name) : nullptr;
}

// One entry for each template that fails, though an entry may have several lines. The trees are
// dropped at once, but the parsed documents stay.
std::vector<std::string> Templates::Check() {
  std::vector<std::string> mistakes;
  for (const auto& name : Names()) {
    try {
      Build(name);
    } catch (const std::exception& error) {
      mistakes.emplace_back(error.what());
    }
  }
  return mistakes;
}

SceneObject& Instantiate(const Template& original, SceneObject& parent) {
  return Engine::Current().Templates().Instantiate(original.name, parent);
}

SceneObject& Prototype(const Template& original) { return Engine::Current().Templates().Prototype(original.name); }

// ---- Fields

SceneObject* ResolveObject(const base::Json& json, base::JsonReader& reader) {
  const auto* root = base::Context::Current().Get<TemplateRoot>().object;
  const auto text = json.is_string() ? json.get<std::string>() : "";
  if (!root || !text.starts_with('@')) {
    reader.FailExpecting("a reference like \"@Panel/Title\"", json);
    return nullptr;
  }
  auto* found = root->FindChild(text.substr(1));
  if (!found) reader.Fail("\"" + text + "\" leads to no object");
  return found;
}

namespace {

BoundOperation ResolveOperation(const std::string& text, base::JsonReader& reader) {
  const auto bracket = text.find('(');
  // Searches backwards from the bracket, so that dots in the argument don't count:
  // "@Panel.Open(a.b)" still splits before Open.
  const auto dot = text.rfind('.', bracket);
  if (dot == text.npos || (bracket != text.npos && !text.ends_with(')'))) {
    reader.Fail("expected an operation like \"@Panel.Open\" or \"@Panel.Open(rules)\"");
    return {};
  }
  auto* object = ResolveObject(text.substr(0, dot), reader);
  if (!object) return {};
  const auto& types = base::Context::Current().Get<TemplateRoot>().templates->Types();
  // In "@Panel.Open(rules)" the dot is at 6 and the bracket at 11, so the name has 11 - 6 - 1 = 4
  // letters and the argument 18 - 11 - 2 = 5.
  const auto name = text.substr(dot + 1, bracket == text.npos ? text.npos : bracket - dot - 1);
  std::optional<std::string> argument;
  if (bracket != text.npos) argument = text.substr(bracket + 1, text.size() - bracket - 2);
  for (const auto& component : object->Components())
    if (const auto* operation = types.FindOperation(*component, name))
      return [operation, target = Ref<Component>(*component), argument](const std::string& given) {
        // Does nothing once the component is gone. A written argument replaces the one given by
        // the caller, even the empty one of "Open()".
        if (target) operation->Call(*target, argument.value_or(given));
      };
  reader.Fail("no component of " + object->Path() + " has the operation " + name);
  return {};
}

}  // namespace

std::vector<BoundOperation> ResolveOperations(const base::Json& json, base::JsonReader& reader) {
  std::vector<BoundOperation> operations;
  // A single text is treated as a list of one. Entries that fail are reported and left out; the
  // others keep their order.
  const auto texts = json.is_array() ? json : base::Json::array({json});
  for (const auto& text : texts) {
    if (!text.is_string()) {
      reader.FailExpecting("an operation", text);
    } else if (auto operation = ResolveOperation(text.get<std::string>(), reader)) {
      operations.push_back(std::move(operation));
    }
  }
  return operations;
}

}  // namespace engine

void base::JsonForm<engine::Template>::Write(const engine::Template& value, Json& json, const JsonWriter&) {
  json = value.name;
}

void base::JsonForm<engine::Template>::Read(engine::Template& value, const Json& json, JsonReader& reader) {
  if (!json.is_string()) return reader.FailExpecting("the name of a template", json);
  value.name = json.get<std::string>();
  // An empty name passes as none; any other must exist now, so that a misspelling shows when the
  // field is read and not when it is first instantiated.
  if (value && !engine::Engine::Current().Templates().Has(value.name))
    reader.Fail("no template is called \"" + value.name + "\"");
}
