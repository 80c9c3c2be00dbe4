/*
 * Keeps the item counts in a map and writes each change through to the save. Lookups read the map
 * alone, and Store is the one place that alters both after loading; Change adds the event. A type
 * without an entry counts as 0. The second class keeps a saved list of item types in the same
 * manner.
 */
#include "meta/inventory.h"

#include <algorithm>
#include <limits>

#include "game/vocabulary.h"

namespace meta {
namespace {

constexpr auto receivedKey = "ReceivedConfigs";

}  // namespace

Inventory::Inventory(game::ISave& save) : save_(save) {
  for (auto type : ItemTypes::Types)
    if (auto quantity = save_.Get<std::int64_t>(game::SaveKeys::ItemQuantityKey(type)); quantity > 0)
      quantities_.emplace(type, quantity);
}

std::int64_t Inventory::Withdraw(std::string_view type, std::int64_t amount) {
  auto quantity = QuantityOf(type);
  if (quantity == 0) return 0;
  // Asking for too much leaves the count as it was: of 3 items, a request for 5 leaves 3, one for
  // 2 leaves 1. The event is raised in both cases.
  return Change(type, quantity < amount ? quantity : quantity - amount);
}

// Servers say how much: whatever that is, it takes nothing away.
std::int64_t Inventory::Receive(std::string_view type, std::int64_t amount) {
  const auto quantity = QuantityOf(type), room = std::numeric_limits<std::int64_t>::max() - quantity;
  // Limiting the amount to the room left keeps the sum from overflowing.
  return Change(type, quantity + std::clamp<std::int64_t>(amount, 0, room));
}

void Inventory::Set(std::string_view type, std::int64_t amount) {
  // Going from 0 to 5 raises the event through Receive; going from 5 to 8 only stores.
  if (amount >= 1 && QuantityOf(type) == 0)
    Receive(type, amount);
  else
    Store(type, std::max<std::int64_t>(amount, 0));
}

std::int64_t Inventory::QuantityOf(std::string_view type) const {
  auto found = quantities_.find(type);
  return found == quantities_.end() ? 0 : found->second;
}

void Inventory::Store(std::string_view type, std::int64_t quantity) {
  auto key = game::SaveKeys::ItemQuantityKey(type);
  if (quantity == 0) {
    quantities_.erase(std::string(type));
    save_.Remove(key);
  } else {
    save_.Set(key, quantities_[std::string(type)] = quantity);
  }
}

std::int64_t Inventory::Change(std::string_view type, std::int64_t quantity) {
  Store(type, quantity);
  // Raised after Store, so listeners that ask QuantityOf already see the new count.
  changed_.Raise(type, quantity);
  return quantity;
}

InitialAmountReceiveChecker::InitialAmountReceiveChecker(game::ISave& save)
    : save_(save), received_(save.Get<std::vector<std::string>>(receivedKey)) {}

bool InitialAmountReceiveChecker::Contains(std::string_view itemType) const {
  return std::ranges::count(received_, itemType) > 0;
}

void InitialAmountReceiveChecker::Add(std::string_view itemType) {
  if (!Contains(itemType)) received_.emplace_back(itemType);
  save_.Set(receivedKey, received_);
}

}  // namespace meta
