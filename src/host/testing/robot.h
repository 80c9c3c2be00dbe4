#pragma once
#include <cstdint>
#include <functional>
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
  int leave = 10;      // of all games that it could leave
  int backKey = 1;
  int pause = 1;
};

// Plays the real program as a person would: it looks at the screen and touches what it finds there. It knows no rule,
// only that what leads on is golden, and that it mustn't always leave the game.
class Robot {
 public:
  // What came of it.
  struct Findings {
    int games = 0;
    int touches = 0;
    double worstFrame = 0;  // in seconds of work, whatever else the machine does
    std::string worstMoment;
    std::vector<std::string> troubles;
  };

  Robot(engine::Engine& engine, std::int32_t seed, RobotHabits habits = {});

  // Until so many games have come to their end, or nothing moves any more.
  void PlayGames(int count, const std::function<void()>& afterEach = {});
  // Until somebody has said so, or nothing moves any more.
  void PlayUntil(const std::function<bool()>& isOver);

  const Findings& Found() const { return findings_; }

 private:
  struct Target {
    std::string what;
    engine::Vector2 point;
    bool isGolden = false;
  };

  void Frame();
  void Wait(double seconds);
  void Act();
  void Touch(const Target& target);
  std::vector<Target> Look();
  std::vector<Target> Buttons();
  std::vector<Target> Cards();
  std::optional<engine::Vector2> VisiblePartOf(const table::CardView& card) const;
  std::string DescribeScreen() const;
  void Trouble(std::string text);
  int Percent() { return random_.Next(100); }

  engine::Engine& engine_;
  RobotHabits habits_;
  base::SeededRandom random_;
  Findings findings_;
  double secondsPerFrame_ = 0;
  std::string lastTouch_;
  base::Subscription log_;
};

}  // namespace host::testing
