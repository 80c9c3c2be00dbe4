/*
 * Holds the latest settings for bid and trick hints and credits the player's inventory when they
 * promise something. Each update, whether loaded by `Init` or pushed by a source, is first
 * compared with the settings held so far and only then replaces them. Hints earned by
 * advertisements take their number from the same settings. Both ways end in `Receive`, which also
 * reports to analytics.
 */
#include "bots/game/hint_config_manager.h"

#include <string>

namespace bots {

HintConfigManager::HintConfigManager(BidSource& bidHintConfigSource, TrickSource& trickHintConfigSource,
                                     meta::IInventory& inventory, analytics::IAnalytics& analytics,
                                     meta::IInitialAmountReceiveChecker& initialAmountReceiveChecker)
    : bidHintConfigSource_(bidHintConfigSource),
      trickHintConfigSource_(trickHintConfigSource),
      inventory_(inventory),
      analytics_(analytics),
      initialAmountReceiveChecker_(initialAmountReceiveChecker) {
  bidUpdated_ = bidHintConfigSource_.Updated().Subscribe([this](auto& remote) { UpdateBidConfig(remote); });
  trickUpdated_ = trickHintConfigSource_.Updated().Subscribe([this](auto& remote) { UpdateTrickConfig(remote); });
}

void HintConfigManager::Init() {
  UpdateBidConfig(bidHintConfigSource_.Load().result);
  UpdateTrickConfig(trickHintConfigSource_.Load().result);
}

void HintConfigManager::UpdateBidConfig(const game::BidHintPowerUpConfig& remote) {
  // Must come before the assignment: the amount owed depends on the difference between the old
  // settings and the new.
  ReceiveInitialAmount(meta::ItemTypes::BidHint, bid_ ? &*bid_ : nullptr, remote);
  bid_ = remote;
}

void HintConfigManager::UpdateTrickConfig(const game::TrickHintPowerUpConfig& remote) {
  ReceiveInitialAmount(meta::ItemTypes::TrickHint, trick_ ? &*trick_ : nullptr, remote);
  trick_ = remote;
}

void HintConfigManager::ReceiveInitialAmount(std::string_view itemType, const game::IPowerUpConfig* current,
                                             const game::IPowerUpConfig& remote) {
  if (!remote.enabled || !remote.rewardedEnabled) return;
  // With settings already held, it is the first time if rewards were off until now. With none held
  // yet, as at startup, the checker tells whether this type was given before.
  const bool isFirst = current ? !current->rewardedEnabled : !initialAmountReceiveChecker_.Contains(itemType);
  if (isFirst) {
    Receive(itemType, remote.free, "seed");
    initialAmountReceiveChecker_.Add(itemType);
  } else if (current && remote.free > current->free) {
    // Only the increase is given: going from 3 free hints to 5 adds 2. A lower number takes
    // nothing back.
    Receive(itemType, remote.free - current->free, "seed");
  }
}

void HintConfigManager::ReceiveRewarded(std::string_view itemType) {
  const std::int32_t count = itemType == meta::ItemTypes::BidHint     ? BidHintPowerUpConfig().countPerAd
                             : itemType == meta::ItemTypes::TrickHint ? TrickHintPowerUpConfig().countPerAd
                                                                      : 0;
  // An unknown type or a count of zero changes nothing and sends no event.
  if (count != 0) Receive(itemType, count, "ad");
}

void HintConfigManager::Receive(std::string_view itemType, std::int32_t amount, const char* reason) {
  // The inventory comes first, since the event reports the balance after the change.
  const std::int64_t quantity = inventory_.Receive(itemType, amount);
  analytics_.SendItemTransitionEvent(std::to_string(amount), std::nullopt, std::string(itemType),
                                     std::to_string(quantity), reason);
}

}  // namespace bots
