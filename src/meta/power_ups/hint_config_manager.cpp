/*
 * Runs one power-up manager for each kind of hint over the same services, and hands an ad's reward
 * to the one whose item type matches.
 */
#include "meta/power_ups/hint_config_manager.h"

namespace meta {

HintConfigManager::HintConfigManager(BidHints::Source& bidHintConfigSource, TrickHints::Source& trickHintConfigSource,
                                     PowerUpServices services)
    : bidHints_(bidHintConfigSource, {ItemTypes::BidHint, services, {.isSeededAnew = true}}),
      trickHints_(trickHintConfigSource, {ItemTypes::TrickHint, services, {.isSeededAnew = true}}) {}

void HintConfigManager::Init() {
  bidHints_.Init();
  trickHints_.Init();
}

void HintConfigManager::ReceiveRewarded(std::string_view itemType) {
  const auto receive = [&](auto& hints) {
    // With 0 items per ad, going on would still report a receipt of 0.
    if (itemType == hints.Items().Type() && hints.Config().countPerAd != 0) hints.ReceiveRewarded(itemType);
  };
  receive(bidHints_);
  receive(trickHints_);
}

}  // namespace meta
