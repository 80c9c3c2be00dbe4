/*
 * Moves the items of one type in and out of the inventory and sends an event for each move, with
 * the balance that the inventory returned.
 */
#include "meta/power_ups/power_up.h"

#include <utility>

namespace meta {

void PowerUpItems::ReceiveInitialAmount(const IPowerUpConfig* current, const IPowerUpConfig& remote) {
  if (!remote.enabled || !remote.rewardedEnabled) return;
  auto& checker = services_.initialAmountReceiveChecker;
  const bool startsToCount = current && !current->rewardedEnabled;
  // The settings are first seen with no current ones, so starting the app is not a switch from off
  // to on and cannot by itself repeat the full grant.
  if (!checker.Contains(type_) || (traits_.isSeededAnew && startsToCount)) {
    Receive(remote.free, traits_.seedReason);
    checker.Add(type_);
  } else if (current && current->rewardedEnabled && remote.free > current->free) {
    // A rise from 3 to 5 gives 2 more; a fall takes nothing back.
    Receive(remote.free - current->free, traits_.seedReason);
  }
}

void PowerUpItems::ReceiveRewarded(std::int32_t amount) { Receive(amount, "ad"); }

void PowerUpItems::Spend(bool unlimited) {
  Tell("-1", unlimited ? "null" : std::to_string(services_.inventory.Withdraw(type_, 1)), "in_game");
}

void PowerUpItems::Receive(std::int32_t amount, const std::string& reason) {
  Tell(std::to_string(amount), std::to_string(services_.inventory.Receive(type_, amount)), reason);
}

void PowerUpItems::Tell(std::string amount, std::string balance, std::string reason) const {
  services_.analytics.SendItemTransitionEvent(std::move(amount), traits_.placement, std::string(type_),
                                              std::move(balance), std::move(reason));
}

}  // namespace meta
