#pragma once
#include <cstdint>

#include "game/app/app_data.h"
#include "game/flow/action_records.h"
#include "game/flow/game_events.h"
#include "game/i_save.h"
#include "game/kernel/game.h"

namespace game {

// Writes a game down step by step, from its start to its end: whenever the app dies, the game can go on.
class GameSaver : public IFeature,
                  public IEventHandler<GameStartedEvent>,
                  public IEventHandler<GameFinishEvent>,
                  public IActionHandler<ConfigChangeActionResult>,
                  public IActionHandler<StartRoundActionResult>,
                  public IActionHandler<ReplayRoundActionResult>,
                  public IActionHandler<ChangeHandResult>,
                  public IActionHandler<StartAuctionActionResult>,
                  public IActionHandler<BidActionResult>,
                  public IActionHandler<SelectBidResult>,
                  public IActionHandler<SetTurnActionResult>,
                  public IActionHandler<StartTrickActionResult>,
                  public IActionHandler<PlayActionResult>,
                  public IActionHandler<PlayedCardsActionResult>,
                  public IActionHandler<TramActionResult> {
 public:
  explicit GameSaver(ISave& save) : save_(save) {}
  void Register(const Config& config, Game& game) override;

  // Everything at once, over the same game's earlier steps.
  void Save(Model& model, const Config& config);
  // The first save of a game: what other games left behind must not become part of it.
  void SaveNew(Model& model, const Config& config);
  void Remove(const Game& game);

  void OnEventHandler(const GameStartedEvent& event) override;
  void OnEventHandler(const GameFinishEvent& event) override;
  void Handle(const ConfigChangeActionResult& result) override;
  void Handle(const StartRoundActionResult& result) override;
  void Handle(const ReplayRoundActionResult& result) override;
  void Handle(const ChangeHandResult& result) override;
  void Handle(const StartAuctionActionResult& result) override;
  void Handle(const BidActionResult& result) override;
  void Handle(const SelectBidResult& result) override;
  void Handle(const SetTurnActionResult& result) override;
  void Handle(const StartTrickActionResult& result) override;
  void Handle(const PlayActionResult& result) override;
  void Handle(const PlayedCardsActionResult& result) override;
  void Handle(const TramActionResult& result) override;

 private:
  std::int32_t RoundNumber() const;
  const Round& CurrentRound() const;
  void StartRound(const Round& round);
  void SaveDeal(std::int32_t number, const Round& round);
  bool RemoveRound(std::int32_t number);
  void RemoveRounds(std::int32_t atLeast);

  ISave& save_;
  Game* game_ = nullptr;
};

// Saves the tutorial, and remembers that the player has seen it.
class OnboardingGameSaver : public IFeature, public IEventHandler<GameFinishEvent> {
 public:
  OnboardingGameSaver(ISave& save, AppData& appData) : saver_(save), appData_(appData) {}
  void Register(const Config& config, Game& game) override;
  void OnEventHandler(const GameFinishEvent& event) override;

 private:
  GameSaver saver_;
  AppData& appData_;
};

}  // namespace game
