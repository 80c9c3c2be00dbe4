/*
 * Collects what a finished game has to show and passes it to the scheduler sorted by kind,
 * whatever order it arrived in.
 */
#include "table/experience/after_game_queue.h"

#include <algorithm>
#include <array>
#include <map>
#include <typeindex>

#include "leaderboards/i_leaderboards.h"

namespace table {

namespace {

// What isn't listed comes first, too.
std::ptrdiff_t PlaceOf(const Command& command) {
  static const std::array<std::type_index, 3> later{typeid(leaderboards::LeaderboardScoreReceivedCommand),
                                                    typeid(game::XpLevelUpCommand),
                                                    typeid(leaderboards::LeaderboardFinishedCommand)};
  const auto found = std::ranges::find(later, std::type_index(command.type()));
  // Places run from 0 for a kind not listed, then 1, 2 and 3.
  return found == later.end() ? 0 : found - later.begin() + 1;
}

}  // namespace

void AfterGameQueue::AddExperience(const game::XpReceivedCommand& command) {
  Add(command);
  if (command.change.IsLevelUp()) Add(game::XpLevelUpCommand{command.change});
}

void AfterGameQueue::ScheduleAll(Scheduler& scheduler) {
  std::multimap<std::ptrdiff_t, Command> inOrder;
  // Commands with the same place stay in the order they were added, as a multimap keeps equal keys
  // so. The queue is already empty when scheduling starts.
  for (auto& command : std::exchange(commands_, {})) inOrder.emplace(PlaceOf(command), std::move(command));
  for (auto& [place, command] : inOrder) scheduler.Schedule(std::move(command));
}

}  // namespace table
