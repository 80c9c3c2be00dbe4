/*
 * Turns ordinary C++ functions into methods that a window can list, fill in and call without
 * knowing their signatures. Registering wraps the function in a std::function, whose type yields
 * one parameter record per argument and the kind of result. The window writes values into those
 * records, and run later reads them back, converts them to the argument types and calls the
 * function. Methods are shared pointers, so a row can hold on to one while the repository grows.
 */
#pragma once
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "base/number_format.h"
#include "base/task.h"
#include "base/type_name.h"
#include "ui/elements/element_models.h"

namespace debug {

// Something that a tester can call, or a value that it gives.
struct DebugMethod {
  // Whatever was filled in last; nothing at first.
  using ParameterValue = std::variant<std::monostate, std::int32_t, float, bool, std::string>;
  // The type of example decides which field is drawn, while value holds the input and stays at
  // std::monostate until there is some.
  struct Parameter {
    std::string name;
    ParameterValue example;  // of its type; nothing if it can't be filled in
    std::string typeName;
    ParameterValue value{};
  };
  // Bool and Text results are values to show. Numbers count as Text, and a task counts as Nothing.
  enum class Gives { Nothing, Bool, Text };
  // Builds the rows itself.
  using Drawer = std::function<ui::elements::Elements()>;

  std::string category;
  std::string name;
  std::vector<Parameter> parameters{};
  Gives gives = Gives::Nothing;
  // Gets the method as an argument so that it reads the parameter values of the moment. Empty for
  // a method with a drawer, so check customDrawer before calling it.
  std::function<std::variant<std::monostate, bool, std::string>(const DebugMethod&)> run{};
  Drawer customDrawer{};
};

// All there are, in the order in which they came. They last as long as the process, and so does what was filled in.
//
//   methods.Register("Date", "Start on another day", [&](std::string date) { … }, {"date"});
class DebugMethodRepository {
 public:
  static DebugMethodRepository& Instance();

  // std::function has to deduce the signature, so overloaded functions and generic lambdas can't
  // be passed as they are.
  template <class Function>
  void Register(std::string category, std::string name, Function function,
                const std::vector<std::string>& parameterNames = {}) {
    Add(std::move(category), std::move(name), std::function(std::move(function)), parameterNames);
  }
  void RegisterDrawer(std::string category, std::string name, DebugMethod::Drawer drawer) {
    debugMethods_.push_back(std::make_shared<DebugMethod>(
        DebugMethod{.category = std::move(category), .name = std::move(name), .customDrawer = std::move(drawer)}));
  }

  const std::vector<std::shared_ptr<DebugMethod>>& DebugMethods() const { return debugMethods_; }

 private:
  template <class Result, class... Arguments>
  void Add(std::string category, std::string name, std::function<Result(Arguments...)> function,
           const std::vector<std::string>& parameterNames);

  std::vector<std::shared_ptr<DebugMethod>> debugMethods_;
};

// ---- How a function becomes a method

namespace detail {

// The type must match exactly: std::int32_t and float can be filled in, double and std::int64_t
// can't.
template <class T>
constexpr bool canBeFilledIn = boost::mp11::mp_contains<DebugMethod::ParameterValue, T>::value;

template <class T>
DebugMethod::Parameter ParameterOf(std::string name) {
  DebugMethod::ParameterValue example;
  // An int argument gets 0, a bool false and a string an empty text; other types leave the example
  // at std::monostate.
  if constexpr (canBeFilledIn<T>) example = T{};
  return {std::move(name), std::move(example), base::ShortNameOf(typeid(T))};
}

// For one that was never filled in.
void TellMissing(const std::string& parameterName);

template <class T>
T Convert(const DebugMethod::Parameter& parameter) {
  if constexpr (canBeFilledIn<T>)
    if (const auto* value = std::get_if<T>(&parameter.value)) return *value;
  // An empty string is a normal input, so a missing one passes without a warning; other types warn
  // and fall back to T{}.
  if constexpr (!std::is_same_v<T, std::string>) TellMissing(parameter.name);
  return T{};
}

template <class Result>
constexpr DebugMethod::Gives KindOf() {
  if constexpr (std::is_void_v<Result> || std::is_same_v<Result, base::Task<>>) return DebugMethod::Gives::Nothing;
  return std::is_same_v<Result, bool> ? DebugMethod::Gives::Bool : DebugMethod::Gives::Text;
}

}  // namespace detail

template <class Result, class... Arguments>
void DebugMethodRepository::Add(std::string category, std::string name, std::function<Result(Arguments...)> function,
                                const std::vector<std::string>& parameterNames) {
  DebugMethod method{.category = std::move(category), .name = std::move(name), .gives = detail::KindOf<Result>()};
  // The fold runs from left to right, so parameters stand in the order of the arguments. With
  // fewer names than arguments, at() throws and nothing is registered; surplus names are ignored.
  [&]<std::size_t... index>(std::index_sequence<index...> all) {
    (method.parameters.push_back(detail::ParameterOf<std::decay_t<Arguments>>(parameterNames.at(index))), ...);
    // Must not capture method, which is a local that is moved to the heap below.
    method.run = [function = std::move(function),
                  all](const DebugMethod& called) -> std::variant<std::monostate, bool, std::string> {
      const auto call = [&]<std::size_t... i>(std::index_sequence<i...>) -> Result {
        // Decaying turns const std::string& into std::string, which the variant can hold. The
        // order in which arguments are converted is unspecified, and so is that of their warnings.
        return function(detail::Convert<std::decay_t<Arguments>>(called.parameters[i])...);
      };
      if constexpr (std::is_void_v<Result>) {
        call(all);
        return {};
      } else if constexpr (std::is_same_v<Result, base::Task<>>) {
        // run returns without waiting for the task to finish.
        Detach(call(all));
        return {};
      } else if constexpr (std::is_same_v<Result, bool>) {
        return call(all);
      } else {
        // Turns the result into text, so an int 52 becomes "52".
        return base::FormatText("{0}", {call(all)});
      }
    };
  }(std::index_sequence_for<Arguments...>());
  debugMethods_.push_back(std::make_shared<DebugMethod>(std::move(method)));
}

}  // namespace debug
