#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>

#include "base/ordered_map.h"
#include "liveops/i_remote_config_provider.h"
#include "liveops/i_remote_config_registry.h"

namespace liveops {

// What a document says, by record type and in the order of the registry.
struct ProcessedConfigs {
  using Configs = base::OrderedMap<std::type_index, IRemoteConfigProvider::Config<void>>;
  using ConfigInfos = base::OrderedMap<std::type_index, ConfigInfo>;

  Configs configs;          // null where a type has no section
  ConfigInfos configInfos;  // sections that are files of their own
};

template <class T>
struct RemoteConfigResult {
  T value{};
  std::optional<std::string> errorMessage{};

  bool IsError() const { return errorMessage.has_value(); }
  static RemoteConfigResult Success(T value) { return {std::move(value)}; }
  static RemoteConfigResult Error(std::string message) { return {{}, std::move(message)}; }
};

struct RemoteConfigProcessor {
  // One section that is wrong makes the whole document wrong.
  static RemoteConfigResult<ProcessedConfigs> ProcessConfigs(std::string_view text,
                                                             const RemoteConfigRegistry& registry, bool validate);

  // Null if it can't be read; `error` then says why.
  static IRemoteConfigProvider::Config<void> Read(const RemoteConfigDefinition& definition, const base::Json& section,
                                                  std::string& error);
  // Empty if nothing is wrong with the record.
  static std::string Validate(const RemoteConfigDefinition& definition, const void* config);
};

}  // namespace liveops
