#pragma once
#include <memory>

#include "game/flow/game_actions.h"
#include "game/kernel/game.h"
#include "meta/power_ups/power_up.h"

// The hints that the player may ask for. Each is paid for with an item, unless the settings make it free.
namespace meta {

template <class TQuestions>
class HintAddOn : public PowerUpAddOn<TQuestions> {
 public:
  HintAddOn(const PowerUpItems& items, const IPowerUpConfig& config)
      : PowerUpAddOn<TQuestions>(items), config_(config) {}

 private:
  const IPowerUpConfig& Config() const override { return config_; }

  const IPowerUpConfig config_;
};

using BidHintAddOn = HintAddOn<IBidHint>;
using TrickHintAddOn = HintAddOn<ITrickHint>;

// Brings one kind of hint into a game, and takes its price when one was given.
template <class TAddOn, class TAction>
class HintFeature : public game::IFeature, public game::IActionHandler<typename TAction::Result> {
 public:
  HintFeature(PowerUpItems& items, const IPowerUpConfig& config)
      : items_(items), addOn_(std::make_shared<TAddOn>(items, config)) {}

  void Register(const game::Config&, game::Game& game) override {
    game.Register(std::make_shared<TAction>(game));
    game.actions.RegisterHandler<TAction>(*this);
    game.actions.RegisterValidator<TAction>([&addOn = *addOn_] { return addOn.ValidateCanUse(); });
    game.rules.Register(addOn_);
  }

  void Handle(const typename TAction::Result&) override { items_.Spend(addOn_->Unlimited()); }

 private:
  PowerUpItems& items_;
  std::shared_ptr<TAddOn> addOn_;
};

using BidHintFeature = HintFeature<BidHintAddOn, game::BidHintAction>;
using TrickHintFeature = HintFeature<TrickHintAddOn, game::TrickHintAction>;

}  // namespace meta
