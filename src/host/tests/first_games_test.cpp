#include <gtest/gtest.h>

#include "base/testing/temporary_folder.h"
#include "engine/graphics/recording_display.h"
#include "game/rules/onboarding_add_on.h"
#include "host/program.h"
#include "host/testing/robot.h"
#include "meta/screens/consent_popup.h"
#include "meta/screens/welcome_popup.h"

namespace host {
namespace {

// Who installs the game is asked for consent, learns to play a trick, then to bid, and goes on in a real game that is
// dealt kindly.
TEST(FirstGames, TeachTheGame) {
  setenv("SDL_AUDIODRIVER", "none", 1);  // a sound card goes by a clock of its own
  const base::testing::TemporaryFolder data;
  Program program({std::filesystem::absolute("assets"), {}, data.Path()}, {},
                  std::make_unique<engine::RecordingDisplay>(),
                  {std::make_shared<base::ManualClock>(), std::make_shared<base::RepeatableRandom>(1), 0});
  const auto& application = *program.Engine().Scene().Find<Application>();
  const auto game = [&]() -> const game::Game& { return *application.Controller().game; };
  const auto welcome = [&] { return dynamic_cast<meta::WelcomeToVelmorPopup*>(application.navigation->Top()); };
  testing::Robot robot(program.Engine(), 1, {.sideways = 0, .backKey = 0, .pause = 0});
  robot.PlayUntil([&] { return dynamic_cast<meta::VelmorGdprPopup*>(application.navigation->Top()); });
  EXPECT_FALSE(application.IsPlayable());
  robot.PlayUntil([&] { return application.IsPlayable() && welcome(); });
  ASSERT_TRUE(welcome());
  auto& regulations = application.Host().DataRegulationsInfoProvider();
  EXPECT_EQ(regulations.GdprConsentStatus(), foundation::GdprConsentStatus::Accepted);
  EXPECT_TRUE(game().rules.GetAddOn<game::OnboardingAddOn>());
  welcome()->OnWatchTutorialClick();

  const auto& player = application.Host().AppData();
  robot.PlayUntil([&] { return player.TutorialCompleted(); });
  EXPECT_FALSE(player.BidTutorialCompleted());
  robot.PlayUntil([&] { return player.BidTutorialCompleted(); });
  EXPECT_FALSE(game().rules.GetAddOn<game::OnboardingAddOn>());
  EXPECT_TRUE(game().config->Get<bool>(game::GameConfig::OnboardingSeedKey));
  EXPECT_EQ(robot.Found().troubles, std::vector<std::string>());
}

}  // namespace
}  // namespace host
