/*
 * Keeps the component types and operations that can be looked up by name. A type lies under its
 * type_index, and a second map leads from the name to that index; operations lie in lists by name.
 * Lookups without a match give null, but NameOf falls back to TypeName.
 */
#include "engine/scene/component_types.h"

#include <stdexcept>

namespace engine {

const base::Field* ComponentTypes::Type::FindField(std::string_view field) const {
  for (const auto& each : *fields)
    if (each.Name() == field) return &each;
  return nullptr;
}

void ComponentTypes::Add(std::type_index index, Type type) {
  if (!names_.emplace(type.name, index).second) throw std::logic_error("two components are called " + type.name);
  types_.emplace(index, std::move(type));
}

void ComponentTypes::AddOperations(std::vector<Operation> operations) {
  for (auto& operation : operations) operations_[operation.Name()].push_back(std::move(operation));
}

const ComponentTypes::Type* ComponentTypes::Find(std::string_view name) const {
  const auto found = names_.find(name);
  return found == names_.end() ? nullptr : &types_.at(found->second);
}

const ComponentTypes::Type* ComponentTypes::TypeOf(const Component& component) const {
  // The dynamic type counts: an unregistered derived class finds nothing, even if its base is
  // registered.
  const auto found = types_.find(typeid(component));
  return found == types_.end() ? nullptr : &found->second;
}

std::string ComponentTypes::NameOf(const Component& component) const {
  const auto* type = TypeOf(component);
  return type ? type->name : TypeName(typeid(component));
}

const Operation* ComponentTypes::FindOperation(const Component& component, std::string_view name) const {
  const auto found = operations_.find(name);
  if (found == operations_.end()) return nullptr;
  // Backwards, so that the later registration wins: with "Close" added for a base and then for a
  // derived class, a derived component gets the second, a plain base component the first.
  for (auto operation = found->second.rbegin(); operation != found->second.rend(); ++operation)
    if (operation->Fits(component)) return &*operation;
  return nullptr;
}

}  // namespace engine
