#include "engine/testing/engine_test.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/testing/game_scene.h"

namespace table {
namespace {

using testing::GameScene;

class GameScreenTest : public engine::testing::EngineTest {
 protected:
  // Plays on, in coarse frames, until it is so.
  void PlayUntil(GameScene& scene, const std::function<bool()>& isSo) {
    for (int frame = 0; frame < 20000 && !isSo(); ++frame) {
      if (scene.IsWaitingForPlayer()) scene.Act();
      Step(0.1);
    }
    ASSERT_TRUE(isSo());
  }

  std::shared_ptr<GameScene::Texts> saved_ = std::make_shared<GameScene::Texts>();
};

TEST_F(GameScreenTest, PlaysAWholeGameAndAsksForTheNext) {
  GameScene scene(GetEngine(), saved_);
  scene.Start(7);
  PlayUntil(scene, [&] { return !scene.newGames.empty(); });
  const bool hasWon = scene.game->rules.TryGetWinner()->Get<std::int32_t>("winner") == 0;
  EXPECT_EQ(scene.newGames, std::vector<std::string>{hasWon ? "Game_end_win" : "Game_end_lose"});
  EXPECT_FALSE(scene.Logic().IsAlive());
  EXPECT_EQ(scene.navigation->Top(), scene.screen.Get());
  scene.Leave();
  scene.Start(8);
  PlayUntil(scene, [&] { return scene.LegalCards().size() > 0; });
}

}  // namespace
}  // namespace table
