/*
 * Runs the real program over a data folder with a recording display, a clock set by hand and
 * repeatable random numbers, and steps it until a game can be played or 120 frames have passed.
 * Tests then push it on with Step and reach through it to the running services. An App keeps
 * nothing for the next one but the files in the folder, so a second App over the same path acts as
 * a restart. AppTest fills that folder before a test creates its App.
 */
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/testing/temporary_folder.h"
#include "engine/graphics/recording_display.h"
#include "game/model/round.h"
#include "host/application.h"
#include "host/program.h"

namespace host::testing {

struct Circumstances {
  std::vector<std::string> arguments{};
  int daysLater = 0;
  std::function<void()> beforeTheStart{};  // the program is made, and has not begun
};

// The real program of a player whose data are in this folder, up to the first game.
class App {
 public:
  explicit App(const std::filesystem::path& data, Circumstances circumstances = {})
      : circumstances_(std::move(circumstances)),
        program_({std::filesystem::absolute("assets"), {}, data}, Pointers(),
                 std::make_unique<engine::RecordingDisplay>(), Options(circumstances_.daysLater)) {
    if (circumstances_.beforeTheStart) circumstances_.beforeTheStart();
    // Ends quietly when 120 frames were not enough, so a test that relies on the game has to check
    // IsPlayable itself.
    for (int frame = 0; frame < 120 && !Application().IsPlayable(); ++frame) Step();
  }

  host::Application& Application() { return *program_.Engine().Scene().Find<host::Application>(); }
  game::Game& Game() { return *Application().Controller().game; }
  std::shared_ptr<game::Round> Round() { return game::GameModel(*Game().model).Rounds()->back(); }
  engine::Engine& Engine() { return program_.Engine(); }
  void Step() { Engine().Step(); }
  void End() { program_.End(); }
  bool HasLogged(std::string_view part) const { return base::Context::Current().Log().Contains(part); }

 private:
  static base::ContextOptions Options(int daysLater) {
    const auto clock = std::make_shared<base::ManualClock>();
    clock->Set(clock->UtcNow().AddDays(daysLater));
    return {clock, std::make_shared<base::RepeatableRandom>(1), 0};
  }
  std::vector<char*> Pointers() {
    std::vector<char*> pointers;
    for (auto& argument : circumstances_.arguments) pointers.push_back(argument.data());
    return pointers;
  }

  // Has to stay above program_: members are initialised in this order, and the program is given
  // pointers into these strings.
  Circumstances circumstances_;
  Program program_;
};

// The player has agreed, and come through the tutorials.
struct AppTest : ::testing::Test {
  AppTest() {
    setenv("SDL_AUDIODRIVER", "none", 1);  // a sound card goes by a clock of its own
    std::filesystem::create_directory(data.Path() / "AppInfo");
    std::ofstream(data.Path() / "AppInfo/DataRegulationsInfoData.json") << R"({"gdpr_consent_status": 1})";
    std::ofstream(data.Path() / "preferences.json") << R"({"tutorial_completed":"true","bid_tutorial_shown":"true"})";
  }
  base::testing::TemporaryFolder data;
};

}  // namespace host::testing
