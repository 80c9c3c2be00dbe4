/*
 * Holds the one list of achievements and feeds it from whichever game is being played. The manager
 * builds the list in its constructor and gives it out by reference; the tracker, registered with a
 * game, walks that list for each event it receives. Nothing here decides whether something is
 * achieved: that lies with each achievement.
 */
#pragma once
#include <memory>
#include <vector>

#include "game/flow/game_events.h"
#include "meta/achievements/achievement.h"

namespace meta {

// Keeps all achievements for as long as the app runs; games only borrow them.
class AchievementManager {
 public:
  AchievementManager(game::ISave& save, sdk::IGamesService& gamesService, foundation::ILogger& logger,
                     const foundation::IDateTimeProvider& dateTimeProvider);

  // Signs the player in, and asks for the names.
  void Init();

  const std::vector<std::unique_ptr<Achievement>>& AchievementsList() const { return achievementsList_; }
  // Null for an unknown id. The pointer is borrowed and good only as long as the manager lives.
  Achievement* Find(std::string_view id) const;
  AchievementProgressReporter& Reporter() { return reporter_; }

 private:
  base::Task<> LoadNames();

  // Must stand above the list: members are built in this order and destroyed in reverse, and the
  // achievements are made with the reporter.
  AchievementProgressReporter reporter_;
  std::vector<std::unique_ptr<Achievement>> achievementsList_;
};

// Shows one game to all achievements.
class AchievementTrackerFeature : public game::IFeature,
                                  public game::ICommandHandler<game::ResumeGameCommand>,
                                  public game::ICommandHandler<game::StartRoundCommand>,
                                  public game::ICommandHandler<game::ReplayRoundCommand>,
                                  public game::ICommandHandler<game::BidCommand>,
                                  public game::ICommandHandler<game::TrickStartCommand>,
                                  public game::ICommandHandler<game::PlayCommand>,
                                  public game::ICommandHandler<game::TrickFinishCommand>,
                                  public game::ICommandHandler<game::RoundFinishedCommand>,
                                  public game::IEventHandler<game::GameFinishEvent>,
                                  public game::ICommandHandler<game::GameFinishedCommand> {
 public:
  explicit AchievementTrackerFeature(AchievementManager& manager) : manager_(manager) {}

  void Register(const game::Config& config, game::Game& game) override;

  void OnCommand(const game::ResumeGameCommand& command) override;
  void OnCommand(const game::StartRoundCommand& command) override;
  void OnCommand(const game::ReplayRoundCommand& command) override;
  void OnCommand(const game::BidCommand& command) override;
  void OnCommand(const game::TrickStartCommand& command) override;
  void OnCommand(const game::PlayCommand& command) override;
  void OnCommand(const game::TrickFinishCommand& command) override;
  void OnCommand(const game::RoundFinishedCommand& command) override;
  void OnEventHandler(const game::GameFinishEvent& event) override;
  void OnCommand(const game::GameFinishedCommand& command) override;

 private:
  // The types come from the method alone, as type_identity_t keeps the other arguments out of
  // deduction. Otherwise OnPlay would give a const reference to PlayCommand and the argument a
  // plain PlayCommand, and the call would not compile.
  template <class... Arguments>
  void Tell(void (Achievement::*what)(Arguments...), const std::type_identity_t<Arguments>&... arguments) const {
    for (auto& achievement : manager_.AchievementsList()) (achievement.get()->*what)(arguments...);
  }

  // Only borrowed, so the manager must outlive every tracker.
  AchievementManager& manager_;
  // Null until Register, which sets it before it subscribes, so it is there when the first command
  // arrives.
  const game::Game* game_ = nullptr;
  std::optional<float> matchLength_;
};

}  // namespace meta
