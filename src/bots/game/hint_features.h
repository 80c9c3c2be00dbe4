#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "analytics/i_analytics.h"
#include "game/app/feature_settings.h"
#include "game/flow/game_actions.h"
#include "game/kernel/game.h"
#include "meta/i_inventory.h"

// The hints that the player may ask for. Each is paid for with an item, unless the settings make it free.
namespace bots {

enum class BidHintCheckResult { Ok, NotEnoughItems };

// Tells the table how many hints of one kind are left.
class HintAddOn : public game::IAddOn {
 public:
  HintAddOn(std::string_view itemType, const meta::IInventory& inventory, const game::IPowerUpConfig& config)
      : itemType_(itemType), inventory_(inventory), isCounted_(config.rewardedEnabled) {}

  bool IsUnlimited() const { return !isCounted_; }
  bool IsAdEnabled() const { return isCounted_; }
  std::int32_t GetHintCount() const {
    return isCounted_ ? static_cast<std::int32_t>(inventory_.QuantityOf(itemType_)) : 0;
  }
  bool ValidateCanUse() const { return !isCounted_ || inventory_.CanWithdraw(itemType_, 1); }

 private:
  std::string_view itemType_;
  const meta::IInventory& inventory_;
  bool isCounted_;
};

struct BidHintAddOn : HintAddOn {
  using Action = game::BidHintAction;
  static constexpr std::string_view ItemType = meta::ItemTypes::BidHint;

  using HintAddOn::HintAddOn;
  // Without items the player must first earn one.
  BidHintCheckResult CanUseBidHint() const {
    return ValidateCanUse() ? BidHintCheckResult::Ok : BidHintCheckResult::NotEnoughItems;
  }
};

struct TrickHintAddOn : HintAddOn {
  using Action = game::TrickHintAction;
  static constexpr std::string_view ItemType = meta::ItemTypes::TrickHint;

  using HintAddOn::HintAddOn;
};

// Brings one kind of hint into a game, and takes its price when one was given.
template <class TAddOn>
class HintFeature : public game::IFeature, public game::IActionHandler<typename TAddOn::Action::Result> {
 public:
  using Action = typename TAddOn::Action;

  HintFeature(meta::IInventory& inventory, const game::IPowerUpConfig& config, analytics::IAnalytics& analytics)
      : inventory_(inventory),
        analytics_(analytics),
        addOn_(std::make_shared<TAddOn>(TAddOn::ItemType, inventory, config)) {}

  void Register(const game::Config&, game::Game& game) override {
    game.Register(std::make_shared<Action>(game));
    game.actions.template RegisterHandler<Action>(*this);
    game.actions.template RegisterValidator<Action>([addOn = addOn_] { return addOn->ValidateCanUse(); });
    game.rules.Register(addOn_);
  }

  void Handle(const typename Action::Result&) override {
    const std::string balance =
        addOn_->IsUnlimited() ? "null" : std::to_string(inventory_.Withdraw(TAddOn::ItemType, 1));
    analytics_.SendItemTransitionEvent("-1", std::nullopt, std::string(TAddOn::ItemType), balance, "in_game");
  }

 private:
  meta::IInventory& inventory_;
  analytics::IAnalytics& analytics_;
  std::shared_ptr<TAddOn> addOn_;
};

using BidHintFeature = HintFeature<BidHintAddOn>;
using TrickHintFeature = HintFeature<TrickHintAddOn>;

}  // namespace bots
