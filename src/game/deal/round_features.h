#pragma once
#include "game/flow/game_events.h"
#include "game/i_save.h"
#include "game/kernel/interfaces.h"

// The ways in which a game gets its deals: each brings a source of seeds, a dealer and a deck factory into the rules.
namespace game {

class HighBidSeedManager;

// A plain sequence that the game's seed decides.
class SeedRoundsFeature : public IFeature, public IEventHandler<GameResumeStartEvent> {
 public:
  void Register(const Config& config, Game& game) override;
  void OnEventHandler(const GameResumeStartEvent& event) override;
};

// Deals that invite high bids, from the dealer's own bank.
class HighBidRoundFeature : public IFeature {
 public:
  HighBidRoundFeature(ISave& save, const HighBidSeedManager& seedManager) : save_(save), seedManager_(seedManager) {}
  void Register(const Config& config, Game& game) override;

 private:
  ISave& save_;
  const HighBidSeedManager& seedManager_;
};

// The chosen deals of a player's first rounds. After the last one the computer players stop bidding low.
class OnboardingRoundsFeature : public IFeature,
                                public IEventHandler<GameResumeStartEvent>,
                                public IEventHandler<RoundFinishEvent> {
 public:
  explicit OnboardingRoundsFeature(ISave& save) : save_(save) {}
  void Register(const Config& config, Game& game) override;
  void OnEventHandler(const GameResumeStartEvent& event) override;
  void OnEventHandler(const RoundFinishEvent& event) override;

 private:
  ISave& save_;
};

}  // namespace game
