#pragma once
#include <array>
#include <cstdint>
#include <string_view>

#include "base/event.h"

namespace meta {

// What the player can hold any number of.
struct ItemTypes {
  static constexpr std::string_view BidHint = "hint_bid";
  static constexpr std::string_view TrickHint = "hint_trick";
  static constexpr std::string_view Xp = "xp";
  static constexpr std::string_view ChangeHand = "change_hand";
  static constexpr std::string_view ReplayRound = "replay_round";
  static constexpr std::string_view PlayedCards = "played_cards";

  static constexpr std::array Types{BidHint, TrickHint, Xp, ChangeHand, ReplayRound, PlayedCards};
};

// The player's items, counted by type.
class IInventory {
 public:
  virtual ~IInventory() = default;

  virtual base::Event<std::string_view, std::int64_t>& OnItemQuantityChanged() = 0;  // type, new quantity

  virtual bool CanWithdraw(std::string_view type, std::int64_t amount) const = 0;
  // Both return the new quantity. Who asks for more than there is gets nothing.
  virtual std::int64_t Withdraw(std::string_view type, std::int64_t amount) = 0;
  virtual std::int64_t Receive(std::string_view type, std::int64_t amount) = 0;
  virtual void Set(std::string_view type, std::int64_t amount) = 0;
  virtual std::int64_t QuantityOf(std::string_view type) const = 0;
};

namespace InventoryHelper {
// Gives the player what a prize lists: items with a type and a quantity.
template <class Rewards>
void Claim(IInventory& inventory, const Rewards& rewards) {
  for (const auto& reward : rewards) inventory.Receive(reward.itemType, reward.quantity);
}
}  // namespace InventoryHelper

// Remembers for ever which types of items the player has been given to start with.
class IInitialAmountReceiveChecker {
 public:
  virtual ~IInitialAmountReceiveChecker() = default;
  virtual bool Contains(std::string_view itemType) const = 0;
  virtual void Add(std::string_view itemType) = 0;
};

// Whether an item may be used now, or must be earned first.
enum class RewardedItemCheckResult { Ok, NotEnoughItems };

}  // namespace meta
