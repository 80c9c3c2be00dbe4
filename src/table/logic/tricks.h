#pragma once
#include "table/logic/aids.h"
#include "table/logic/players_face.h"

namespace table {

// The thirteen tricks of a round: the player's turn, each card, who takes them and what that costs.
class Tricks : public GamePart {
 public:
  Tricks(std::shared_ptr<RunningGame> game, std::shared_ptr<Aids> aids, std::shared_ptr<PlayersFace> face)
      : GamePart(std::move(game)), aids_(std::move(aids)), face_(std::move(face)) {}

  // In a game that goes on.
  base::Task<> Resume(const game::ResumeGameCommand& command);
  void UpdateRoundPenaltiesInfo(const game::RoundScoreResult& scoreResult);

  // ---- What the game tells
  base::Task<> TrickStart(game::TrickStartCommand command, Token token);
  base::Task<> PlayStart(game::PlayStartCommand command, Token token);
  base::Task<> PlayCard(game::PlayCommand command, Token token);
  base::Task<> TrickFinished(game::TrickFinishCommand command, Token token);

  // ---- Parts of that
  base::Task<> UnlockPlayerCardMove(std::vector<game::Card> availableCards);
  base::Task<> LetTrickBeSeen();

 private:
  base::Task<> ShowSpadesBrokenAnimation();
  base::Task<> ShowPenaltiesInfo(game::TrickScoreResult scoreResult, Token token, bool lastTrickOfTurn);
  void UpdateTeamBidMet(const std::vector<game::CompletedContractInfo>& completedContracts, bool lastTrickOfTurn);

  std::shared_ptr<Aids> aids_;
  std::shared_ptr<PlayersFace> face_;
  bool isFirstPlay_ = true;  // the next card leads its trick
};

}  // namespace table
