/*
 * Turns a runtime type into a readable name without its namespaces.
 */
#pragma once
#include <boost/core/demangle.hpp>
#include <string>
#include <typeindex>

namespace base {

// "XpConfig" for meta::XpConfig.
inline std::string ShortNameOf(std::type_index type) {
  const auto name = boost::core::demangle(type.name());
  // Looks only before '<', so "a::Box<b::C>" gives "Box<b::C>", not "C>".
  const auto space = name.substr(0, name.find('<')).rfind("::");
  return space == name.npos ? name : name.substr(space + 2);
}

}  // namespace base
