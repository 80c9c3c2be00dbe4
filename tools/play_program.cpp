// A robot plays the real program, without a display and as fast as it goes.
//
//   play_program <games> [--seed=<number>] [--sideways=<percent>] [--kill-after=<touches>] [--server=<address>]
//                [--day=<number>] [--zone=<hours>] [--hours=<number>] [--ads] [--notifications] [--debug]
//
// With no game at all it is only opened, and left alone for a quarter of an hour.
//
// The same seed plays the same games again, touch for touch. At the table the robot touches buttons in place of cards
// as often as --sideways says. After so many touches it may kill the program, in the next trick. With a server
// (tools/backend_server) the game's requests go there, and may fail as they like. It is the given day since the first
// one, 3.5 being half a day after the third, in a time zone so far from Greenwich; and so many hours pass after each
// game: a month is played by a run for each of its days. With --ads all advertisements are on, and their network is in
// a bad mood; with --notifications the phone asks for the permission. With --debug it first plays until it has used
// every row of the testers' panel in every state of a game; not together with --ads, which would cover the panel.
//
// Tells of each game what it cost, and in the end where the robot was and what went wrong; then the result is 1. What
// the program keeps lies below $XDG_DATA_HOME as always, so that the next run goes on where this one was killed.

#include <malloc.h>

#include <cctype>
#include <csignal>
#include <cstdlib>
#include <iomanip>
#include <iostream>
#include <map>
#include <span>

#include "engine/graphics/recording_display.h"
#include "engine/storage/files.h"
#include "engine/web/web.h"
#include "foundation/app/command_line.h"
#include "foundation/http/engine_http_connection.h"
#include "game/model/round.h"
#include "host/program.h"
#include "host/testing/moody_ads.h"
#include "host/testing/panel_tester.h"
#include "host/testing/robot.h"

namespace {

using Arguments = std::span<char* const>;

// "--seed=5" is the option "--seed=" with the value 5.
double Number(Arguments all, std::string_view name, double otherwise) {
  for (const std::string_view argument : all)
    if (argument.starts_with(name)) return std::atof(argument.data() + name.size());
  return otherwise;
}
int Option(Arguments all, std::string_view name, int otherwise) { return int(Number(all, name, otherwise)); }

// What is in use, without what the allocator keeps for later.
std::size_t MemoryInKilobytes() {
  const auto memory = mallinfo2();
  return (memory.uordblks + memory.hblkhd) / 1000;
}

bool IsInTrick(const game::Game& game) {
  const auto rounds = game::GameModel(*game.model).Rounds();
  const auto* tricks = rounds && !rounds->empty() ? rounds->back()->Tricks() : nullptr;
  return tricks && !tricks->empty() && !tricks->back().plays.empty() && tricks->back().plays.size() < 4;
}

// The same seed gives the same games, touch for touch, if what the program has kept is the same.
base::ContextOptions Repeatable(std::uint32_t seed, double day, double zone) {
  const auto clock = std::make_shared<base::ManualClock>(base::ManualClock().UtcNow().AddDays(day));
  clock->SetZone(base::TimeZone::Fixed(base::TimeSpan::FromHours(zone)));
  return {clock, std::make_shared<base::RepeatableRandom>(seed), 0};
}

void PassHours(int hours) {
  auto& clock = static_cast<base::ManualClock&>(base::Context::Current().Clock());
  clock.Set(clock.UtcNow().AddHours(hours));
}

// How often the robot was on each screen and touched each of its buttons: a 0 is a gap.
void PrintVisits(std::map<std::string, int> visits, const host::Application& application) {
  const auto file = engine::Engine::Current().Assets() / "settings" / (application.screenTemplateNames + ".json");
  const auto screens = engine::ReadJson<ui::ScreenTemplateNamesContainer>(file);
  for (const auto& screen : screens.screenTemplateNameConfigs) visits.try_emplace(screen.templateName);
  for (const auto& [what, times] : visits) std::cout << std::setw(6) << times << "  " << what << '\n';
}

// The robot's minutes pass in a second. So that not every answer of a real server is late, it gets a little time.
class Patience final : public foundation::IHttpConnectionHandler {
 public:
  explicit Patience(engine::Engine& engine) {
    handlers_.RegisterHandler(*this);
    engine.AddStep(engine::Stage::Input, [this] { Wait(); });
  }
  ~Patience() override { handlers_.UnregisterHandler(*this); }

  void RequestStarted(const engine::WebRequest&) override {
    ++requests_;
    left_ += secondsForEach;
  }
  void RequestFinished(const engine::WebRequest&) override {
    if (--requests_ == 0) left_ = 0;
  }

 private:
  static constexpr double secondsForEach = 0.02;

  void Wait() {
    if (left_ <= 0) return;
    const auto start = base::DateTime::SystemUtcNow();
    base::Context::Current().Get<engine::Web>().Wait(left_);
    left_ -= (base::DateTime::SystemUtcNow() - start).TotalSeconds();
  }

  foundation::HttpConnectionHandlers& handlers_ = base::Context::Current().Get<foundation::HttpConnectionHandlers>();
  int requests_ = 0;
  double left_ = 0;
};

int Play(host::Program& program, int games, Arguments all) {
  const int killAfter = Option(all, "--kill-after=", 0);
  host::testing::RobotHabits habits;
  habits.sideways = Option(all, "--sideways=", habits.sideways);
  habits.forgivesServers = foundation::CommandLine::Get("server").has_value();
  const bool hasAds = foundation::CommandLine::Get("ads").has_value();
  const bool hasPanel = foundation::CommandLine::Get("debug").has_value();
  if (hasPanel) habits.expectedErrors = host::testing::PanelTester::ExpectedErrors();
  if (hasAds) habits.expectedErrors.emplace_back(host::testing::moodyAdsError);
  std::optional<Patience> patience;
  if (habits.forgivesServers) patience.emplace(program.Engine());
  host::testing::Robot robot(program.Engine(), Option(all, "--seed=", 1), habits);
  const auto& application = *program.Engine().Scene().Find<host::Application>();
  robot.PlayUntil([&] { return application.IsPlayable(); });
  auto& ads = application.Host().modules.ads;
  if (hasAds) {
    robot.PlayUntil([&] { return ads.manager.Initialized(); });
    host::testing::MakeAdsMoody(application.Host(), Option(all, "--seed=", 1));
  }
  std::cout << "Begins: " << robot.DescribeGame() << '\n';
  if (hasPanel) {
    host::testing::PanelTester tester(program.Engine(), robot);
    robot.PlayUntil([&] { return !tester.Continue(); });
    std::cout << "Used " << tester.UsedRows() << " rows of the testers' panel\n";
  }

  const auto& found = robot.Found();
  if (killAfter) {
    robot.PlayUntil([&] { return found.touches >= killAfter && IsInTrick(*application.Controller().game); });
    std::cout << "Killed: " << robot.DescribeGame() << std::endl;
    if (found.troubles.empty()) std::raise(SIGKILL);
  } else if (games == 0) {
    robot.Wait(15 * 60);
  } else {
    robot.PlayGames(games, [&] {
      std::cout << "Game " << found.games << ": " << found.touches << " touches and "
                << int(program.Engine().Time().time / 60) << " minutes so far, " << MemoryInKilobytes() << " KB, "
                << base::detail::coroutineCount << " flows" << std::endl;
      PassHours(Option(all, "--hours=", 0));
    });
  }
  PrintVisits(found.visits, application);
  const auto& [interstitials, rewarded] = ads.manager.Stats().showSuccessCount;
  std::cout << interstitials << " interstitials, " << rewarded << " rewarded videos\n";
  std::cout << found.games << " games, worst frame " << found.worstFrame * 1000 << " ms after " << found.worstMoment
            << '\n';
  for (const auto& trouble : found.troubles) std::cout << "TROUBLE: " << trouble << '\n';
  return found.troubles.empty() && found.games >= games ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) try {
  const Arguments all(arguments, std::size_t(count));
  if (count < 2 || !std::isdigit(*arguments[1])) {
    std::cerr << "play_program <games> [--seed=<number>] [--sideways=<percent>] [--kill-after=<touches>] "
                 "[--server=<address>] [--day=<number>] [--zone=<hours>] [--hours=<number>] [--ads] [--notifications] "
                 "[--debug]\n";
    return 2;
  }
  std::cout << std::unitbuf;
  setenv("SDL_AUDIODRIVER", "none", 1);  // a sound card goes by a clock of its own
  host::Program program(
      engine::Folders::Find("velmor"), all, std::make_unique<engine::RecordingDisplay>(),
      Repeatable(std::uint32_t(Option(all, "--seed=", 1)), Number(all, "--day=", 0), Number(all, "--zone=", 0)));
  return Play(program, std::atoi(arguments[1]), all);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
