/*
 * Keeps item amounts and marks of what was received in public containers, so that a test can fill
 * them and compare them directly. Withdraw, Receive and Set touch only the amounts, Contains and
 * Add only the marks. The keys are views, so the text behind a name must outlive the object.
 */
#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string_view>

#include "meta/i_inventory.h"

namespace bots::testing {

// An inventory that a test can look into.
class Items : public meta::IInventory, public meta::IInitialAmountReceiveChecker {
 public:
  base::Event<std::string_view, std::int64_t>& OnItemQuantityChanged() override { return changed_; }
  bool CanWithdraw(std::string_view type, std::int64_t amount) const override { return QuantityOf(type) >= amount; }
  // Does not look at the balance: 3 taken from 2 leaves -1, so CanWithdraw has to be asked first.
  std::int64_t Withdraw(std::string_view type, std::int64_t amount) override { return quantities[type] -= amount; }
  std::int64_t Receive(std::string_view type, std::int64_t amount) override { return quantities[type] += amount; }
  void Set(std::string_view type, std::int64_t amount) override { quantities[type] = amount; }
  std::int64_t QuantityOf(std::string_view type) const override {
    const auto found = quantities.find(type);
    return found == quantities.end() ? 0 : found->second;
  }
  bool Contains(std::string_view itemType) const override { return received.contains(itemType); }
  void Add(std::string_view itemType) override { received.insert(itemType); }

  std::map<std::string_view, std::int64_t> quantities;
  std::set<std::string_view> received;

 private:
  base::Event<std::string_view, std::int64_t> changed_;
};

}  // namespace bots::testing
