#pragma once
#include <boost/type_index.hpp>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "base/record_json.h"
#include "base/type_name.h"
#include "foundation/i_validatable.h"
#include "liveops/i_config_info.h"

namespace liveops {

// Where one type of record stands in the remote settings document, and how it is read.
struct RemoteConfigDefinition {
  std::type_index configType;
  std::string typeName;  // with its namespace
  std::string key;       // a dotted path; empty for the whole document
  bool isRequired = false;
  std::function<std::shared_ptr<void>(const base::Json& section, base::Problems& problems)> read;
  std::function<void(const void* config, foundation::ValidationResult& result)> validate;
  bool isConfigInfo = false;  // it wants to know where its file is, not what it says

  std::string ShortName() const { return base::ShortNameOf(configType); }
};

// All records that the remote settings deliver, in the order of their first registration.
class RemoteConfigRegistry {
 public:
  // A later registration of a type replaces the earlier one.
  template <class T>
  void Add(std::string key, bool isRequired = false) {
    RemoteConfigDefinition definition{typeid(T),
                                      boost::typeindex::type_id<T>().pretty_name(),
                                      std::move(key),
                                      isRequired,
                                      Read<T>,
                                      Validate<T>,
                                      std::is_base_of_v<ConfigInfo, T>};
    for (auto& known : definitions_)
      if (known.configType == definition.configType) return void(known = std::move(definition));
    definitions_.push_back(std::move(definition));
  }

  const std::vector<RemoteConfigDefinition>& ConfigDefinitions() const { return definitions_; }
  // None if there is no such type.
  const RemoteConfigDefinition* Find(std::type_index configType) const {
    for (const auto& definition : definitions_)
      if (definition.configType == configType) return &definition;
    return nullptr;
  }

 private:
  template <class T>
  static std::shared_ptr<void> Read(const base::Json& section, base::Problems& problems) {
    auto reading = base::FromJson<T>(section, {.names = base::Dialect::SnakeCase});
    problems = std::move(reading.problems);
    return std::make_shared<T>(std::move(reading.value));
  }
  template <class T>
  static void Validate(const void* config, foundation::ValidationResult& result) {
    if constexpr (foundation::Validatable<T>) static_cast<const T*>(config)->Validate(result);
  }

  std::vector<RemoteConfigDefinition> definitions_;
};

}  // namespace liveops
