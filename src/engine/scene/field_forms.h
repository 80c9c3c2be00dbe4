#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "base/event.h"
#include "base/record_json.h"
#include "engine/scene/ref.h"
#include "engine/scene/scene_object.h"

// How the fields of components that no other record has are read from a template: references and events.

namespace engine {

class Templates;

// What the fields of a template are read for.
struct TemplateRoot {
  SceneObject* object = nullptr;  // "@"
  const Templates* templates = nullptr;
};

// "@Panel/Title". Notes a problem and returns nothing if it leads nowhere.
SceneObject* ResolveObject(const base::Json& json, base::JsonReader& reader);
// "@Panel.Open(rules)", or a list of such texts: what to call when the event is raised, with the event's own argument
// where the text gives none.
using BoundOperation = std::function<void(const std::string&)>;
std::vector<BoundOperation> ResolveOperations(const base::Json& json, base::JsonReader& reader);

template <class T>
T ArgumentFrom(const std::string& text) {
  if constexpr (std::is_same_v<T, std::string>) {
    return text;
  } else if constexpr (std::is_enum_v<T>) {
    return base::EnumFromText<T>(text).value_or(T{});
  } else {
    return base::ReadText<T>(text).value;
  }
}

template <class T>
std::string ArgumentText(const T& value) {
  if constexpr (std::is_convertible_v<T, std::string>) {
    return value;
  } else if constexpr (std::is_enum_v<T>) {
    return base::EnumText(value);
  } else if constexpr (std::is_arithmetic_v<T>) {
    return base::WriteText(value);
  } else {
    return {};
  }
}

}  // namespace engine

template <class T>
struct base::JsonForm<engine::Ref<T>> {
  static void Write(const engine::Ref<T>&, Json&, const JsonWriter&) {}
  static void Read(engine::Ref<T>& ref, const Json& json, JsonReader& reader) {
    auto* object = engine::ResolveObject(json, reader);
    if (!object) return;
    if constexpr (std::is_same_v<T, engine::SceneObject>) {
      ref = object;
    } else if (auto* found = object->template Find<T>()) {
      ref = found;
    } else {
      reader.Fail(object->Path() + " has no component of the type " + engine::TypeName(typeid(T)));
    }
  }
};

template <class... Args>
struct base::JsonForm<base::Event<Args...>> {
  static void Write(const Event<Args...>&, Json&, const JsonWriter&) {}
  static void Read(Event<Args...>& event, const Json& json, JsonReader& reader) {
    for (auto& operation : engine::ResolveOperations(json, reader))
      event.SubscribeForever([operation](Args... args) {
        if constexpr (sizeof...(Args) == 1)
          operation(engine::ArgumentText(args)...);
        else
          operation({});
      });
  }
};
