/*
 * Answers as a competition service straight from public fields, so a screen can be put into a
 * chosen state by setting them. The table is built anew from playerCount and rank on each request.
 * Time and points don't move by themselves; UpdateActiveLeaderboard and the Mark calls change the
 * fields.
 */
#pragma once
#include <array>
#include <functional>
#include <utility>

#include "leaderboards/i_leaderboards.h"

namespace leaderboards::testing {

// A competition with twenty players that stands wherever its screens should show it.
struct SampleRace : ILeaderboards {
  // The word enum is needed because the function State() hides the type's name; before ::
  // functions are ignored, so State::NoEvent works without it.
  enum State state = State::NoEvent;
  base::TimeSpan timeLeft = base::TimeSpan::FromHours(53);
  std::int32_t rank = 5;
  std::int32_t playerCount = 20;
  std::int64_t experience = 150;  // for each of the first three
  bool shouldShowUnlock = false, shouldShowFtue = false, shouldHighlight = false;
  int refreshed = 0;
  std::function<void()> payPrize = [] {};

  enum State State() override { return state; }
  std::int32_t UnlockLevel() const override { return 4; }
  bool HasActiveLeaderboard() const override { return state == State::Active || state == State::Finished; }
  std::int32_t ActiveLeaderboardId() const override { return 7; }
  base::TimeSpan TimeLeft() const override { return timeLeft; }
  std::int32_t Rank() const override { return rank; }
  Ranking GetLeaderboard() const override {
    static constexpr std::array names{"Nadia", "Otto", "June", "Milo", "Greta", "Sam", "Luna", "Theo", "Ida", "Ravi"};
    static constexpr std::array avatars{"dahlia", "basil", "poppy", "reed", "hazel", "ash", "luna", "rowan", "iris"};
    Ranking ranking;
    for (std::int32_t at = 1; at <= playerCount; ++at) {
      // Ten names and nine avatars run out of step, so a pair comes back only after 90 places.
      const auto index = std::size_t(at);
      // With 20 players the first has 212 points and the last 0; the fifth has 212 * 15 / 19, cut
      // to 167.
      ranking[at] = {names.at(index % names.size()), avatars.at(index % avatars.size()), at,
                     212 * (playerCount - at) / 19};
    }
    // The player takes over the name and avatar of the row but keeps its score. Rank 0 leaves the
    // table without the player.
    if (rank > 0) ranking[rank].name = "YOU", ranking[rank].avatarId = "default";
    return ranking;
  }
  std::vector<LeaderboardReward> Reward() const override {
    if (rank > 3) return {};
    return {{std::string(meta::ItemTypes::Xp), experience}};
  }
  void Refresh() override { ++refreshed; }

  bool ShouldShowUnlock() const override { return shouldShowUnlock; }
  bool ShouldShowFtue() const override { return shouldShowFtue; }
  bool ShouldHighlightEvent() const override { return shouldHighlight; }
  void MarkUnlockAsShown() override { shouldShowUnlock = false; }
  void MarkFtueAsShown() override { shouldShowFtue = false; }
  void MarkEventAsHighlighted() override { shouldHighlight = false; }

  std::optional<LeaderboardChange> CountGame(const game::GameResult&, const game::GameConfig&) override {
    // Rank and table are the same before and after, so a game shows no movement.
    return LeaderboardChange{rank, GetLeaderboard(), rank, GetLeaderboard()};
  }
  std::vector<LeaderboardReward> UpdateActiveLeaderboard() override {
    // The state becomes NoEvent whatever it was, before payPrize runs, so a second call pays
    // nothing.
    if (std::exchange(state, State::NoEvent) != State::Finished) return {};
    payPrize();
    return Reward();
  }
  void SendProgressEvent(std::int32_t, std::string, std::int32_t, bool) override {}
};

}  // namespace leaderboards::testing
