#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/seeded_random.h"
#include "engine/engine.h"
#include "host/application.h"

namespace table {
class CardView;
}

namespace host::testing {

struct RobotHabits {
  double secondsBetweenTouches = 0.25;
  // The device falters: each pause between two touches has another rate.
  double shortestFrame = 1.0 / 60;
  double longestFrame = 1.0 / 10;
  // In percent of all touches.
  int sideways = 4;    // the table's buttons: settings, aids, another game
  int curious = 30;    // on a popup, what else there is beside its golden buttons
  int impatient = 20;  // on the table, while there is nothing to play
  int drag = 20;       // cards that are pulled to the table in place of a tap
  int backKey = 1;
  int pause = 1;
  // What services say of servers that misbehave is for developers.
  bool forgivesServers = false;
  // What trouble says that is part of the play.
  std::vector<std::string> expectedErrors{};
};

// Plays the real program as a person would: it looks at the screen and touches what it finds there. It knows no rule,
// only that what leads on is golden, and that it mustn't always leave the game. Whatever it has touched least comes
// first, so that in time it has been everywhere.
class Robot {
 public:
  // What came of it.
  struct Findings {
    int games = 0;
    int touches = 0;
    // How often each screen was opened and each button on it was touched, also those that never were.
    std::map<std::string, int> visits;
    double worstFrame = 0;  // in seconds of work, whatever else the machine does
    std::string worstMoment;
    std::vector<std::string> troubles;
  };

  Robot(engine::Engine& engine, std::int32_t seed, RobotHabits habits = {});

  // Until so many games have come to their end, or a game doesn't.
  void PlayGames(int count, const std::function<void()>& afterEach = {});
  // Until somebody has said so, or a game doesn't come to its end.
  void PlayUntil(const std::function<bool()>& isOver);
  // Touches nothing.
  void Wait(double seconds);

  const Findings& Found() const { return findings_; }
  // How far the game is, and what the player sees.
  std::string DescribeGame() const;
  std::string DescribeScreen();

 private:
  struct Target {
    std::string what;
    engine::Vector2 point;
    bool isGolden = false;
    bool isCard = false;
    bool leavesGame = false;
  };

  void Frame();

  // ---- Eyes
  std::vector<Target> Look();
  std::vector<Target> Buttons();
  std::vector<Target> Cards();
  std::optional<engine::Vector2> VisiblePartOf(const table::CardView& card) const;
  bool IsCurious(const std::vector<Target>& buttons, int percent);

  // ---- Hands
  void Act();
  void Touch(const Target& target);
  void PullToTable(engine::Vector2 card);
  void PressBackKey();
  void Pause(int seconds);
  void Remember(const std::string& act);

  // ---- The game
  bool GoesOn();
  void Trouble(std::string text) { findings_.troubles.push_back(std::move(text)); }
  int Percent() { return random_.Next(100); }

  engine::Engine& engine_;
  const Application& application_;
  RobotHabits habits_;
  base::SeededRandom random_;
  Findings findings_;
  double secondsPerFrame_ = 0;
  std::deque<std::string> lastActs_;
  std::shared_ptr<game::Game> game_;
  bool wasFinished_ = false;
  bool mayLeave_ = false;  // one game for each that comes to its end
  std::int64_t progress_ = 0;
  double lastProgress_ = 0;
  double lastStart_ = 0;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace host::testing
