#pragma once
#include <functional>
#include <memory>
#include <string>

#include "ads/providers/ad_provider.h"
#include "base/ordered_map.h"
#include "engine/i_preferences.h"

namespace ads {

// Makes the main provider: the one that the settings want, unless a tester wants another one.
class AdProviderFactory {
 public:
  using Make = std::function<std::unique_ptr<AdProvider>()>;

  explicit AdProviderFactory(const engine::IPreferences& preferences) : preferences_(preferences) {}

  // The last one is made where nobody wants anything.
  void Register(const std::string& name, Make make) { factories_.Set(name, std::move(make)); }
  std::unique_ptr<AdProvider> Create(const std::string& mediation) const;

 private:
  const engine::IPreferences& preferences_;
  base::OrderedMap<std::string, Make> factories_;
};

}  // namespace ads
