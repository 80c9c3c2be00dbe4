#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "base/record_json.h"
#include "engine/scene/component.h"
#include "engine/scene/field_forms.h"

namespace engine {

// Something that a component can do, known by its name. A template binds events to it ("@Panel.Open" or, with an
// argument, "@Panel.Open(rules)"), and messages call it.
class Operation {
 public:
  template <class C, class R, class... Args>
  Operation(std::string name, R (C::*method)(Args...)) : name_(std::move(name)) {
    static_assert(sizeof...(Args) <= 1, "an operation takes one argument at most");
    call_ = [method](Component& component, const std::string& argument) {
      auto* target = dynamic_cast<C*>(&component);
      if (target && method) (target->*method)(ArgumentFrom<std::decay_t<Args>>(argument)...);
      return target != nullptr;
    };
    fits_ = [](const Component& component) { return dynamic_cast<const C*>(&component) != nullptr; };
  }

  const std::string& Name() const { return name_; }
  bool Fits(const Component& component) const { return fits_(component); }
  void Call(Component& component, const std::string& argument = {}) const { call_(component, argument); }

 private:
  std::string name_;
  std::function<bool(Component&, const std::string&)> call_;
  bool (*fits_)(const Component&);
};

// All components that templates can name, each in one line:
//
//   types.Add<SimplePopup>("ui.SimplePopup", {{"Close", &SimplePopup::Close}});
//
// Operations also hold for everything derived from their class; an interface or a base class names its own by
// AddOperations. Fields come from the description of the type, which names described bases too.
class ComponentTypes {
 public:
  struct Type {
    std::string name;
    std::unique_ptr<Component> (*make)();
    const std::vector<base::Field>* fields;
    void* (*record)(Component&);

    const base::Field* FindField(std::string_view field) const;
  };

  template <class T>
  void Add(std::string name, std::vector<Operation> operations = {}) {
    static_assert(boost::describe::has_describe_members<T>::value, "describe it: BOOST_DESCRIBE_STRUCT(T, (), (…))");
    Add(typeid(T), {std::move(name), [] { return std::unique_ptr<Component>(std::make_unique<T>()); },
                    &base::FieldsOf<T>(), [](Component& component) -> void* { return static_cast<T*>(&component); }});
    AddOperations(std::move(operations));
  }
  void AddOperations(std::vector<Operation> operations);

  const Type* Find(std::string_view name) const;
  const Type* TypeOf(const Component& component) const;
  // The registered name, or the compiler's.
  std::string NameOf(const Component& component) const;
  // The latest that fits: that of the most derived class.
  const Operation* FindOperation(const Component& component, std::string_view name) const;

 private:
  void Add(std::type_index index, Type type);

  std::unordered_map<std::type_index, Type> types_;
  std::map<std::string, std::type_index, std::less<>> names_;
  std::map<std::string, std::vector<Operation>, std::less<>> operations_;
};

}  // namespace engine
