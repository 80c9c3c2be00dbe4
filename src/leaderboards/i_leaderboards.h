#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/time_span.h"
#include "meta/i_inventory.h"

namespace game {
class GameConfig;
class GameResult;
}  // namespace game

namespace leaderboards {

// A row of a competition.
struct LeaderboardEntry {
  std::string name;
  std::string avatarId;
  std::int32_t rank = 0;
  std::int32_t score = 0;
};
using Ranking = std::map<std::int32_t, LeaderboardEntry>;  // by rank, from 1 on without a gap

// What the points of a won game did to the player's rank.
struct LeaderboardChange {
  std::int32_t oldRank = 0;
  Ranking oldLeaderboard;
  std::int32_t currentRank = 0;
  Ranking currentLeaderboard;

  // Of the player.
  std::int32_t ScoreChange() const {
    return ScoreAt(currentLeaderboard, currentRank) - ScoreAt(oldLeaderboard, oldRank);
  }

 private:
  static std::int32_t ScoreAt(const Ranking& leaderboard, std::int32_t rank) {
    const auto found = leaderboard.find(rank);
    return found == leaderboard.end() ? 0 : found->second.score;
  }
};

struct LeaderboardReward {
  std::string itemType;
  std::int64_t quantity = 0;
};

inline std::int64_t ExperienceIn(const std::vector<LeaderboardReward>& rewards) {
  std::int64_t experience = 0;
  for (const auto& reward : rewards)
    if (reward.itemType == meta::ItemTypes::Xp) experience += reward.quantity;
  return experience;
}

// Competitions for a few days against other players, one at a time. Won games earn points in them.
class ILeaderboards {
 public:
  enum class State { Disabled, Locked, NoEvent, Active, Finished };

  virtual ~ILeaderboards() = default;

  // How things stand for the player; it looks anew each time.
  virtual enum State State() = 0;
  virtual std::int32_t UnlockLevel() const = 0;

  // ---- The competition that the player takes part in. Without one all numbers are 0 and all lists empty.
  virtual bool HasActiveLeaderboard() const = 0;
  virtual std::int32_t ActiveLeaderboardId() const = 0;
  virtual base::TimeSpan TimeLeft() const = 0;
  virtual std::int32_t Rank() const = 0;
  virtual Ranking GetLeaderboard() const = 0;
  // For the player's present rank.
  virtual std::vector<LeaderboardReward> Reward() const = 0;
  // Lets the rivals play up to now.
  virtual void Refresh() = 0;

  // ---- What the player hasn't seen yet
  virtual bool ShouldShowUnlock() const = 0;
  virtual bool ShouldShowFtue() const = 0;
  virtual bool ShouldHighlightEvent() const = 0;
  virtual void MarkUnlockAsShown() = 0;
  virtual void MarkFtueAsShown() = 0;
  virtual void MarkEventAsHighlighted() = 0;

  // ---- The game
  // Adds the points of a won game with experience, and tells of them. Nothing if the game brings none.
  virtual std::optional<LeaderboardChange> CountGame(const game::GameResult& result,
                                                     const game::GameConfig& config) = 0;
  // Hands out the rewards of a finished competition, which it returns, and joins the next one.
  virtual std::vector<LeaderboardReward> UpdateActiveLeaderboard() = 0;
  virtual void SendProgressEvent(std::int32_t pointsReceived, std::string screenName, std::int32_t round,
                                 bool lastRound) = 0;
};

// For an app without competitions.
class NoLeaderboards final : public ILeaderboards {
 public:
  enum State State() override { return State::NoEvent; }
  std::int32_t UnlockLevel() const override { return 0; }
  bool HasActiveLeaderboard() const override { return false; }
  std::int32_t ActiveLeaderboardId() const override { return 0; }
  base::TimeSpan TimeLeft() const override { return {}; }
  std::int32_t Rank() const override { return 0; }
  Ranking GetLeaderboard() const override { return {}; }
  std::vector<LeaderboardReward> Reward() const override { return {}; }
  void Refresh() override {}
  bool ShouldShowUnlock() const override { return false; }
  bool ShouldShowFtue() const override { return false; }
  bool ShouldHighlightEvent() const override { return false; }
  void MarkUnlockAsShown() override {}
  void MarkFtueAsShown() override {}
  void MarkEventAsHighlighted() override {}
  std::optional<LeaderboardChange> CountGame(const game::GameResult&, const game::GameConfig&) override { return {}; }
  std::vector<LeaderboardReward> UpdateActiveLeaderboard() override { return {}; }
  void SendProgressEvent(std::int32_t, std::string, std::int32_t, bool) override {}
};

// ---- For the table, after the game

// The player's points for a won game were added.
struct LeaderboardScoreReceivedCommand {
  LeaderboardChange change;
};
// The competition has ended, with a game that was won or lost.
struct LeaderboardFinishedCommand {
  bool won = false;
};

}  // namespace leaderboards
