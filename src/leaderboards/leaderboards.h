#pragma once
#include <boost/describe/class.hpp>
#include <optional>

#include "engine/i_preferences.h"
#include "foundation/i_data_source.h"
#include "game/flow/game_events.h"
#include "leaderboards/leaderboard.h"
#include "leaderboards/leaderboard_config.h"
#include "leaderboards/onboarding.h"

namespace leaderboards {

// What has happened to the player in competitions.
struct LeaderboardsState {
  static constexpr auto Key = "leaderboards";

  std::int32_t activeEventId = -1;  // none
  bool ftueIsShown = false;
  bool unlockIsShown = false;
  bool completedFirstCommonEvent = false;  // one that is not the newcomers'
  std::int32_t duration = 0;               // in seconds: what the first common one must still last
  std::vector<std::int32_t> deliveredEventIds;
  std::int32_t previousProgressRank = 0;
  bool isFirstEventCompleted = false;
  // These reach the disk together with the running game, the event's own file before or after it.
  std::optional<std::int32_t> score;  // in the active competition
  bool isGameCounted = false;         // the points of the game are part of it
  std::int32_t paidEventId = -1;      // the last one whose prize the player has

  static constexpr base::Named names[] = {{"activeEventId", "active_event_id"},
                                          {"ftueIsShown", "ftue_shown"},
                                          {"unlockIsShown", "unlock_shown"},
                                          {"completedFirstCommonEvent", "completed_first_event"},
                                          {"duration", "min_first_event_duration"},
                                          {"deliveredEventIds", "delivered_event_ids"},
                                          {"previousProgressRank", "last_progress_rank"},
                                          {"isFirstEventCompleted", "is_first_event"},
                                          {"isGameCounted", "game_counted"},
                                          {"paidEventId", "paid_event_id"}};
};
BOOST_DESCRIBE_STRUCT(LeaderboardsState, (),
                      (activeEventId, ftueIsShown, unlockIsShown, completedFirstCommonEvent, duration,
                       deliveredEventIds, previousProgressRank, isFirstEventCompleted, score, isGameCounted,
                       paidEventId))

// Makes competitions of the timed events of that kind, and leads the player from one to the next.
class Leaderboards final : public ILeaderboards, public game::IEventHandler<game::GameFinishEvent> {
 public:
  struct Services {
    LeaderboardServices competition;
    liveops::events::IEventService& events;
    liveops::events::IOnboardingManager& onboarding;
    meta::IInventory& inventory;
    const meta::XpConfigManager& experience;
    foundation::IDataSource<LeaderboardConfig>& config;
    foundation::IMutableDataSource<LeaderboardsState>& state;
    engine::IPreferences& preferences;  // where the player's items and this state are kept
  };

  // With what leads newcomers to it, if it is for them.
  struct Competition : Leaderboard {
    using Leaderboard::Leaderboard;
    std::optional<VelmorLeaderboardOnboarding> onboarding;
  };
  using Competitions = std::vector<std::shared_ptr<Competition>>;

  explicit Leaderboards(Services services);
  void Init();

  enum State State() override;
  std::int32_t UnlockLevel() const override;

  // ---- The active competition
  bool HasActiveLeaderboard() const override { return bool(active_); }
  std::int32_t ActiveLeaderboardId() const override { return active_ ? active_->Event().Id() : 0; }
  base::TimeSpan TimeLeft() const override { return active_ ? active_->TimeLeft() : base::TimeSpan(); }
  std::int32_t Rank() const override { return active_ ? active_->PlayerRank() : 0; }
  Ranking GetLeaderboard() const override { return active_ ? active_->GetRanking() : Ranking(); }
  std::vector<LeaderboardReward> Reward() const override;
  std::vector<liveops::events::Bot> Bots() const {
    return active_ ? active_->Rivals() : std::vector<liveops::events::Bot>();
  }
  void Refresh() override;

  // ---- Those before and after it
  bool IsFirstEventCompleted() const { return state_.isFirstEventCompleted; }
  // Which the player may join now. The first one is next.
  Competitions StartedLeaderboards() const;

  // ---- What the player hasn't seen yet
  bool ShouldShowUnlock() const override { return active_ && !state_.unlockIsShown; }
  bool ShouldShowFtue() const override { return active_ && !state_.ftueIsShown; }
  bool ShouldHighlightEvent() const override;
  void MarkUnlockAsShown() override { Mark(state_.unlockIsShown); }
  void MarkFtueAsShown() override { Mark(state_.ftueIsShown); }
  void MarkEventAsHighlighted() override;

  // ---- The game
  std::optional<LeaderboardChange> CountGame(const game::GameResult& result, const game::GameConfig& config) override;
  std::int32_t GetGameWinScore(std::int32_t scoreTarget, bool hardModeEnabled);
  LeaderboardChange IncreasePlayerScore(std::int32_t value);
  std::vector<LeaderboardReward> UpdateActiveLeaderboard() override;
  void SendProgressEvent(std::int32_t pointsReceived, std::string screenName, std::int32_t round,
                         bool lastRound) override;
  // Counts a won game whose result was never shown: the app was killed before, or the player wanted another one.
  void OnEventHandler(const game::GameFinishEvent& event) override;

  // ---- For testers: what the next won game brings. It counts once.
  void DebugSet250GameReward(std::int32_t value) { debug250GameReward_ = value; }
  void DebugSet500GameReward(std::int32_t value) { debug500GameReward_ = value; }
  void DebugSetPositionAfterWin(std::int32_t position) { debugPositionAfterWin_ = position; }

 private:
  // ---- Which competitions there are
  void Rebuild();
  std::shared_ptr<Competition> Make(const Leaderboard::TimedEvent& event) const;
  void TellDelivered();
  void SelectActive();
  void TakePoints();
  Competition* NewcomersCompetition() const;
  liveops::events::OnboardingState Onboarding() const;

  // ---- From one to the next
  void Start(std::shared_ptr<Competition> competition);
  // Returns the prize.
  std::vector<LeaderboardReward> Finish(const std::shared_ptr<Competition>& competition);

  std::optional<LeaderboardChange> TakeDebugChange();
  void Mark(bool& flag);
  void SaveState() { services_.state.Save(state_); }

  const Services services_;
  LeaderboardConfig config_;
  LeaderboardsState state_;
  Competitions all_;  // in the order of their events
  std::shared_ptr<Competition> active_;
  std::int32_t debug250GameReward_ = -1, debug500GameReward_ = -1, debugPositionAfterWin_ = -1;
  base::Subscription initialized_, configUpdated_, ended_, removed_;
};

}  // namespace leaderboards
