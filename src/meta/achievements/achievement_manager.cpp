/*
 * Passes the events of a running game to every achievement, and brings the titles from the games
 * service. The tracker subscribes to a game, its commands come in one by one, and each goes on as
 * the matching call of Achievement; the results of rounds and games are first wrapped in a
 * GameRecord. GameFinishEvent must come before GameFinishedCommand, as it brings the match length
 * that goes into the last record.
 */
#include "meta/achievements/achievement_manager.h"

#include <algorithm>

#include "game/rules/core_add_on.h"
#include "meta/achievements/achievement_catalogue.h"
#include "meta/i_match_length.h"

namespace meta {

AchievementManager::AchievementManager(game::ISave& save, sdk::IGamesService& gamesService, foundation::ILogger& logger,
                                       const foundation::IDateTimeProvider& dateTimeProvider)
    : reporter_(gamesService), achievementsList_(MakeAchievements({save, reporter_, logger, dateTimeProvider})) {}

void AchievementManager::Init() {
  reporter_.Authenticate();
  // Runs on its own: Init doesn't wait for the names.
  base::Detach(LoadNames());
}

Achievement* AchievementManager::Find(std::string_view id) const {
  auto found = std::ranges::find(achievementsList_, id, &Achievement::Id);
  return found == achievementsList_.end() ? nullptr : found->get();
}

base::Task<> AchievementManager::LoadNames() {
  // Until the service answers, the achievements go without these titles. Ids that the catalogue
  // doesn't have are passed over.
  for (auto& [id, title] : co_await reporter_.LoadAchievementDescriptions())
    if (auto* achievement = Find(id)) achievement->SetName(title);
}

void AchievementTrackerFeature::Register(const game::Config&, game::Game& game) {
  game_ = &game;
  game.Subscribe(*this);
  game.Register(*this);
}

// A game that was killed on a round's result goes on with the next round, and nothing else tells of its start.
void AchievementTrackerFeature::OnCommand(const game::ResumeGameCommand& command) {
  // Only a round without a bid or a trick is new. Later in the round this call would wipe the
  // counts of cards already played.
  if (command.auction.empty() && game::CoreOf(*game_).GetCurrentRound()->Tricks()->empty())
    Tell(&Achievement::OnRoundStart);
}

void AchievementTrackerFeature::OnCommand(const game::StartRoundCommand&) { Tell(&Achievement::OnRoundStart); }

// What was played before no longer counts.
void AchievementTrackerFeature::OnCommand(const game::ReplayRoundCommand&) { Tell(&Achievement::OnRoundStart); }

void AchievementTrackerFeature::OnCommand(const game::BidCommand& command) {
  Tell(&Achievement::OnBid, command.actionResult.contract);
}

void AchievementTrackerFeature::OnCommand(const game::TrickStartCommand& command) {
  Tell(&Achievement::OnTrickStart, command.seat);
}

void AchievementTrackerFeature::OnCommand(const game::PlayCommand& command) { Tell(&Achievement::OnPlay, command); }

void AchievementTrackerFeature::OnCommand(const game::TrickFinishCommand& command) {
  Tell(&Achievement::OnTrickFinish, command);
}

void AchievementTrackerFeature::OnCommand(const game::RoundFinishedCommand& command) {
  GameRecord record(*game_, command.gameResult);
  // Calling back() on an empty list is undefined, and without a round there is nothing to tell.
  if (!record.rounds.empty()) Tell(&Achievement::OnRoundFinish, record.rounds.back(), record);
}

// Whoever measures it forgets it after this event.
void AchievementTrackerFeature::OnEventHandler(const game::GameFinishEvent& event) {
  if (auto* measured = event.game.features.Get<IMatchLength>()) matchLength_ = measured->MatchLength();
}

void AchievementTrackerFeature::OnCommand(const game::GameFinishedCommand& command) {
  GameRecord record(*game_, command.gameResult);
  record.matchLength = matchLength_;
  Tell(&Achievement::OnGameFinish, record);
}

}  // namespace meta
