#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analytics/i_analytics.h"
#include "foundation/i_date_time_provider.h"
#include "leaderboards/i_leaderboards.h"
#include "leaderboards/rivals/calculators.h"
#include "leaderboards/rivals/names.h"
#include "liveops/i_event_scheduler.h"
#include "meta/i_avatars.h"

namespace leaderboards {

// What a competition asks.
struct LeaderboardServices {
  liveops::events::IEventRepository& repository;
  liveops::events::IEventScheduler& scheduler;
  const foundation::IDateTimeProvider& dates;
  analytics::IAnalytics& analytics;
  const meta::IAvatars& avatars;
  const DefaultNamesProvider& names;
  PlaytimeCalculator playtime;
  ScoreCalculator scores;
};

// One competition: the player against simulated rivals for as long as a timed event runs. All that it knows is kept in
// the event. Before the player has joined there are no rivals and no ranks.
class Leaderboard {
 public:
  using TimedEvent = std::shared_ptr<liveops::events::Event>;

  // The player's name in every ranking.
  static constexpr auto UserName = "YOU";

  Leaderboard(TimedEvent event, const LeaderboardServices& services);

  const liveops::events::Event& Event() const { return *event_; }
  bool Is(liveops::events::EventState state) const { return event_->Is(state); }
  // One that has only ended for a clock that was ahead goes on.
  bool IsOver() const;
  // Below zero from the end until somebody has noticed it.
  base::TimeSpan TimeLeft() const;
  bool IsHighlighted() const { return Data().highlighted; }
  void MarkAsHighlighted();

  // ---- Its life, each step once
  // With new rivals, each of whom plays by another entry of the event's rules for as long as there are enough. One that
  // waits for its time is joined anew, and the player's points stay.
  void Join();
  // For a player who joined just before the app was killed.
  void MakeMissingRivals();
  // It was joined in the future: the clock was ahead, or is behind now. Some minutes cost nobody anything.
  bool WaitsForItsTime() const;
  void Complete();

  // ---- The race
  std::int32_t PlayerScore() const { return Data().score; }
  std::int32_t PlayerRank() const { return Data().rank; }
  // What the player is known to have, if the event's file was written at another time.
  void SetPlayerScore(std::int32_t score);
  const std::vector<liveops::events::Bot>& Rivals() const;
  Ranking GetRanking() const;
  // Lets the rivals play up to now, or to another date, and ranks everybody: equal points put the player first.
  void RecalculateScores(std::optional<base::DateTime> dateTimeOverride = {});
  LeaderboardChange SubmitScore(std::int32_t scoreToAdd);

  // ---- Prizes and reports
  std::vector<LeaderboardReward> GetRewards(std::int32_t rank) const;
  void ClaimRewards();
  void SendProgressEvent(std::int32_t pointsReceived, std::int32_t positionProgress, const std::string& screenName,
                         std::int32_t round, bool lastRound) const;
  void SendEndEvent() const;
  void SendCompleteEvent() const;

 private:
  using CustomData = liveops::events::LeaderboardsCustomData;

  CustomData& Data() const;
  const liveops::events::LeaderboardSchema& Rules() const;
  bool IsJoined(const char* whatFor) const;
  std::vector<liveops::events::Bot> MakeRivals() const;
  void LetRivalsPlay(base::DateTime now);
  std::int32_t CalculatePlayerRank() const;
  void Rank();
  void Save() const { services_.repository.Update(event_); }
  // The scores of the first three; 0 for who isn't there.
  std::array<std::int32_t, 3> CalculateTopScores() const;

  const TimedEvent event_;
  const LeaderboardServices& services_;
};

}  // namespace leaderboards
