#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "ads/known/ads_config.h"
#include "ads/known/i_proxy.h"

namespace ads {

// Holds the present settings for everybody.
class AdsConfigManager {
 public:
  explicit AdsConfigManager(IRemoteConfigProxy& remoteConfig) : remoteConfig_(remoteConfig) {}

  // From now on it follows the remote settings.
  void Init();
  // Never null: without a section of their own the defaults hold. Keep the pointer to keep a part of them.
  const std::shared_ptr<const AdsConfig>& Config() const { return config_; }
  // There may be other settings now.
  base::Event<>& Updated() { return updated_; }

  // Seconds until a slot asks again after it has found no ad for the first time, the second …
  float GetRetryRequestTimeout(std::int32_t retryCount, const std::string& adSlot) const;

 private:
  void UpdateConfig();

  IRemoteConfigProxy& remoteConfig_;
  std::shared_ptr<const AdsConfig> config_ = std::make_shared<AdsConfig>();
  base::Event<> updated_;
  base::Subscription remoteConfigUpdated_;
};

}  // namespace ads
