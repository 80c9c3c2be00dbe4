#pragma once
#include <array>

#include "game/model/results.h"
#include "meta/i_avatars.h"
#include "table/logic/game_screen_elements.h"
#include "table/panels/players_icons_emoji_animator.h"

namespace table {

// Who sits where, what was bid and taken, and how the teams stand.
class Seats {
 public:
  explicit Seats(const DefaultGameScreenElements& elements);

  PlayerIconElement& PlayerIcon(std::int32_t seat) const { return *playerIcons_.at(std::size_t(seat)); }
  TeamBidElement& TeamBid(std::int32_t team) const { return *teamBids_.at(std::size_t(team)); }
  TeamBidElement& PlayerTeamBid(std::int32_t seat) const { return TeamBid(game::Players::TeamOf(seat)); }
  PlayersIconsEmojiAnimator::Faces Faces() const;

  void SetActivePlayerIcons(bool isActive);
  // The faces that the players chose; the first one is the player's own.
  void ShowAvatars(const meta::IAvatars& avatars);
  // Light around the player's own seat while it is their turn.
  void ShowPlayersTurn(bool isTheirs);
  // For the next round.
  void ResetElementsInfo();

  void UpdatePlayerTargetBid(std::int32_t seat, std::int32_t bid);
  // Adds so many tricks that were taken.
  void SetPlayerCurrentBid(std::int32_t seat, std::int32_t value);
  void IncrementPlayerCurrentBid(std::int32_t seat);
  // All at once, whatever was counted before.
  void ShowTricks(const game::RoundResult& round);
  void UpdateTeamsScore(const std::vector<game::TeamTotalResult>& totals);

  void DisableBidElements();
  void DisablePlayersBidText();
  // Only what was bid so far.
  void EnableOnlyTargetBids();
  base::Task<> ShowTeamBids();

 private:
  std::array<engine::Ref<PlayerIconElement>, 4> playerIcons_;
  std::array<engine::Ref<TeamBidElement>, 2> teamBids_;
  std::array<engine::Ref<ScoreElement>, 2> teamScores_;
  engine::Ref<ui::Highlightable> playersTurn_;  // may be missing
};

}  // namespace table
