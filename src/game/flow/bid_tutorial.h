#pragma once
#include "game/app/app_data.h"
#include "game/flow/game_actions.h"
#include "game/kernel/game.h"

// The second lesson of a new player: a whole game, in which the bidding control proposes a bid and explains it.
namespace game {

// Tells the table what to propose.
class BidTutorialAddOn : public IAddOn {
 public:
  BidTutorialAddOn(const Game& game, const AppData& appData) : game_(game), appData_(appData) {}

  bool ShouldShow() const;
  Bid GetRecommendedBid() const;

 private:
  const Game& game_;
  const AppData& appData_;
};

// Who has come through the first auction has learned to bid.
class BidTutorialFeature : public IFeature, public IActionHandler<StartTrickActionResult> {
 public:
  explicit BidTutorialFeature(AppData& appData) : appData_(appData) {}
  void Register(const Config& config, Game& game) override;
  void Handle(const StartTrickActionResult&) override { appData_.SetBidTutorialCompleted(true); }

 private:
  AppData& appData_;
};

}  // namespace game
