/*
 * Picks the main provider by name: a stored override goes before the wanted mediation, and a name
 * that isn't registered gives way to the last registered one.
 */
#include "ads/providers/ad_provider_factory.h"

#include "ads/known/log.h"

namespace ads {

std::unique_ptr<AdProvider> AdProviderFactory::Create(const std::string& mediation) const {
  std::string names, defaultName;
  for (const auto& [name, make] : factories_) {
    names += (names.empty() ? "" : ", ") + name;
    defaultName = name;
  }
  LogInfo("Available ad providers: [{0}]", {names});
  auto name = preferences_.GetString("QLX_AdManager_AdProviderNameOverride", mediation);
  if (!factories_.contains(name)) {
    // An empty name is no mistake, so it falls back without an error.
    if (!name.empty()) LogError("Unknown AdProvider name \"{0}\". Falling back to \"{1}\"", {name, defaultName});
    name = defaultName;
  }
  LogInfo("Using AdProvider \"{0}\"", {name});
  return factories_.at(name)();
}

}  // namespace ads
