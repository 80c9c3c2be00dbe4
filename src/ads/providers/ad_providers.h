#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "ads/providers/ad_provider.h"

namespace ads {

// All sources of ads, in the order in which they start. The first one is the main provider, which also has the banner.
class AdProviders {
 public:
  void Add(std::unique_ptr<AdProvider> provider) { all_.push_back(std::move(provider)); }
  // Null if nobody has this name.
  AdProvider* Find(const std::string& name) const {
    const auto found = std::ranges::find(all_, name, [](const auto& provider) { return provider->Name(); });
    return found == all_.end() ? nullptr : found->get();
  }
  AdProvider* Main() const { return all_.empty() ? nullptr : all_.front().get(); }

  auto begin() const { return all_.begin(); }
  auto end() const { return all_.end(); }

 private:
  std::vector<std::unique_ptr<AdProvider>> all_;
};

}  // namespace ads
