/*
 * Checks the panel that shows a running game's hands, and the sink that keeps analytics events as
 * text. The fixture builds the panel from a small template and plays games without a screen. The
 * sink's test shares the fixture but doesn't touch the panel.
 */
#include "bots/game/computer_players.h"
#include "debug/analytics_debugger_sink.h"
#include "debug/game_panel.h"
#include "debug/register_components.h"
#include "engine/testing/engine_test.h"
#include "game/app/headless_app.h"
#include "ui/register_components.h"

namespace debug {
namespace {

class GamePanelTest : public engine::testing::EngineTest {
 protected:
  GamePanelTest() {
    // Both registrations come before Make, since the template names component types of both.
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    panel_ = Make(R"({"components": [{"type": "engine.Text"}, {"type": "debug.GamePanel", "left": "@", "top": "@Top",
        "right": "@Right"}], "children": [{"name": "Top", "components": [{"type": "engine.Text"}]},
        {"name": "Right", "components": [{"type": "engine.Text"}]}]})")
                 .Get<GamePanel>();
  }

  // Members are built in this order, and app_ is constructed from players_.
  bots::ComputerPlayers players_;
  game::HeadlessApp app_{players_};
  engine::Ref<GamePanel> panel_;
};

TEST_F(GamePanelTest, FollowsOneGameToItsEndHoweverOftenItIsTold) {
  const auto first = app_.CreateGame(1), second = app_.CreateGame(2);
  panel_->OnGameStarted(first);
  EXPECT_EQ(panel_->top->text, "");
  first->start();
  EXPECT_TRUE(panel_->top->text.starts_with("North: ")) << panel_->top->text;
  EXPECT_TRUE(panel_->left->text.starts_with("West\n"));

  panel_->OnGameStarted(second);
  panel_->OnGameStarted(second);
  const auto result = app_.Play(*second);
  EXPECT_TRUE(result.HasWinner());
  EXPECT_EQ(panel_->top->text, "");
  // Announcing a game that is already over must not bring its texts back.
  panel_->OnGameStarted(second);
  EXPECT_EQ(panel_->top->text, "");
}

// ---- Analytics

TEST_F(GamePanelTest, EventsAreKeptInTheirOrder) {
  AnalyticsDebuggerSink sink;
  int updates = 0;
  sink.SendEvent({.name = "Start", .categories = {"Global"}, .data = {{"screen_name", "Menu"}}});
  // Subscribed after the first event, so two events are logged but only one update is counted.
  sink.sinkUpdated.SubscribeForever([&] { ++updates; });
  sink.SendEvent({.name = "Start", .payload = {{"seconds", 2}}});
  ASSERT_EQ(sink.LoggedEvents().size(), 2u);
  EXPECT_EQ(sink.LoggedEvents()[0].data, R"({
  "Name": "Start",
  "Categories": [
    "Global"
  ],
  "Data": {
    "screen_name": "Menu"
  }
})");
  EXPECT_NE(sink.LoggedEvents()[1].data.find(R"("seconds": 2)"), std::string::npos);
  EXPECT_EQ(updates, 1);
}

}  // namespace
}  // namespace debug
