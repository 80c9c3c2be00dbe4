#pragma once
#include <vector>

#include "game/flow/view_commands.h"
#include "table/scheduler.h"

namespace table {

// What the player has earned, kept until the game is over. It is shown in one order, whatever came first.
class AfterGameQueue {
 public:
  void Add(Command command) { commands_.push_back(std::move(command)); }
  // With the new level, if there is one.
  void AddExperience(const game::XpReceivedCommand& command);

  bool IsEmpty() const { return commands_.empty(); }
  void Clear() { commands_.clear(); }
  void ScheduleAll(Scheduler& scheduler);

 private:
  std::vector<Command> commands_;
};

}  // namespace table
