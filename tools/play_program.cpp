// A robot plays the real program, without a display and as fast as it goes.
//
//   play_program <games> [--seed=<number>] [--kill-after=<touches>]   kills it in the next trick
//
// Tells of each game what it cost, and in the end what went wrong; then the result is 1. What the program keeps lies
// below $XDG_DATA_HOME as always, so that the next run goes on where this one was killed.

#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <span>

#include "engine/graphics/recording_display.h"
#include "foundation/command_line.h"
#include "game/model/round.h"
#include "host/program.h"
#include "host/testing/robot.h"

namespace {

int Option(std::string_view name, int otherwise) {
  const auto text = foundation::CommandLine::Get(name);
  return text ? std::atoi(text->c_str()) : otherwise;
}

long MemoryInMegabytes() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * sysconf(_SC_PAGESIZE) / 1'000'000;
}

// "round 3, 5 tricks and 2 cards"
std::string PositionOf(const game::Game& game) {
  const auto rounds = game::GameModel(*game.model).Rounds();
  if (!rounds || rounds->empty()) return "before the first round";
  std::string text = "round " + std::to_string(rounds->size());
  const auto* tricks = rounds->back()->Tricks();
  if (!tricks || tricks->empty()) return text + ", no trick";
  return text + ", trick " + std::to_string(tricks->size()) + ", " + std::to_string(tricks->back().plays.size()) +
         " cards";
}

bool IsInTrick(const game::Game& game) {
  const auto rounds = game::GameModel(*game.model).Rounds();
  const auto* tricks = rounds && !rounds->empty() ? rounds->back()->Tricks() : nullptr;
  return tricks && !tricks->empty() && !tricks->back().plays.empty() && tricks->back().plays.size() < 4;
}

int Play(host::Program& program, int games) {
  host::testing::Robot robot(program.Engine(), Option("seed", 1));
  const auto& application = *program.Engine().Scene().Find<host::Application>();
  robot.PlayUntil([&] { return application.IsPlayable(); });
  if (application.Controller().game) std::cout << "Begins at " << PositionOf(*application.Controller().game) << '\n';

  if (const int touches = Option("kill-after", 0)) {
    robot.PlayUntil([&] { return robot.Found().touches >= touches && IsInTrick(*application.Controller().game); });
    std::cout << "Killed at " << PositionOf(*application.Controller().game) << std::endl;
    std::raise(SIGKILL);
  }
  robot.PlayGames(games, [&] {
    std::cout << "Game " << robot.Found().games << ": " << robot.Found().touches << " touches so far, "
              << MemoryInMegabytes() << " MB" << std::endl;
  });

  const auto& found = robot.Found();
  std::cout << found.games << " games, worst frame " << found.worstFrame * 1000 << " ms after " << found.worstMoment
            << '\n';
  for (const auto& trouble : found.troubles) std::cout << "TROUBLE: " << trouble << '\n';
  return found.troubles.empty() && found.games >= games ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) try {
  const std::span all(arguments, std::size_t(count));
  if (count < 2 || std::atoi(arguments[1]) <= 0) {
    std::cerr << "play_program <games> [--seed=<number>] [--kill-after=<touches>]\n";
    return 2;
  }
  std::cout << std::unitbuf;
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  host::Program program(engine::Folders::Find("velmor"), all.subspan(1), std::make_unique<engine::RecordingDisplay>());
  return Play(program, std::atoi(arguments[1]));
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
