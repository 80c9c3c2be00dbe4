#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/i_save.h"
#include "meta/i_inventory.h"

namespace meta {

// The player's items in the save, each type under a key of its own. What the player has none of has no key.
class Inventory : public IInventory {
 public:
  explicit Inventory(game::ISave& save);

  base::Event<std::string_view, std::int64_t>& OnItemQuantityChanged() override { return changed_; }

  bool CanWithdraw(std::string_view type, std::int64_t amount) const override { return QuantityOf(type) >= amount; }
  std::int64_t Withdraw(std::string_view type, std::int64_t amount) override;
  std::int64_t Receive(std::string_view type, std::int64_t amount) override;
  // Silent about types that the player has already, and about their end.
  void Set(std::string_view type, std::int64_t amount) override;
  std::int64_t QuantityOf(std::string_view type) const override;

 private:
  void Store(std::string_view type, std::int64_t quantity);
  std::int64_t Change(std::string_view type, std::int64_t quantity);

  game::ISave& save_;
  std::map<std::string, std::int64_t, std::less<>> quantities_;
  base::Event<std::string_view, std::int64_t> changed_;
};

class InitialAmountReceiveChecker : public IInitialAmountReceiveChecker {
 public:
  explicit InitialAmountReceiveChecker(game::ISave& save);

  bool Contains(std::string_view itemType) const override;
  void Add(std::string_view itemType) override;

 private:
  game::ISave& save_;
  std::vector<std::string> received_;
};

}  // namespace meta
