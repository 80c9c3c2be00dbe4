/*
 * Keeps the current ad settings in step with the remote ones and works out from them how long a
 * slot waits before it asks again.
 */
#include "ads/rules/ads_config_manager.h"

#include <algorithm>

#include "ads/known/log.h"
#include "foundation/data/json_serializer.h"
#include "foundation/logger_factory.h"

namespace ads {

namespace {

// Whatever the settings say, nobody is asked in every frame.
constexpr float shortestRetryDelay = 1;  // seconds

}  // namespace

void AdsConfigManager::Init() {
  // Subscribed before the first reading, so that no change falls in between.
  remoteConfigUpdated_ = remoteConfig_.Updated().Subscribe([this] { UpdateConfig(); });
  UpdateConfig();
}

void AdsConfigManager::UpdateConfig() {
  config_ = remoteConfig_.AdsConfig();
  if (!config_) config_ = std::make_shared<AdsConfig>();
  if (foundation::Log::Logger().Verbose())
    LogVerbose("AdsConfig:\n {0}", {foundation::JsonSerializer::ToText(*config_, true)});
  // Comes last, so that listeners who call Config() find the new settings.
  updated_();
}

float AdsConfigManager::GetRetryRequestTimeout(std::int32_t retryCount, const std::string& adSlot) const {
  RefreshSettings settings{config_->refreshPeriod, config_->refreshPeriodIncrementValue,
                           config_->refreshPeriodMaxValue};
  for (const auto* slots : {&config_->interstitialAdSlots, &config_->rewardedAdSlots}) {
    if (!*slots) continue;
    const auto found = (*slots)->adSlots.find(adSlot);
    if (found == (*slots)->adSlots.end() || !found->second.periodRefreshSettings) continue;
    settings = *found->second.periodRefreshSettings;
    break;
  }
  // With period 5, increment 10 and maximum 30, the tries wait 5, 15, 25, then 30 seconds. The
  // shortest delay is applied after the maximum and wins over it.
  const auto delay = settings.period + settings.periodIncrementValue * static_cast<float>(retryCount - 1);
  return std::max(std::min(delay, settings.periodMaxValue), shortestRetryDelay);
}

}  // namespace ads
