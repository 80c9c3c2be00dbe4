/*
 * Applies the tutorial's rules to a bare game and checks what they set up, without running the
 * flow of a game. One test sorts a hand under both settings. The other deals the tutorial deck,
 * puts the round into the model by hand and plays two tricks, asking the rules for the allowed
 * cards at each turn.
 */
#include "game/rules/game_rules.h"

#include <gtest/gtest.h>

#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/high_bid_seed_manager.h"
#include "game/deal/round_features.h"
#include "game/kernel/save.h"
#include "game/rules/core_add_on.h"
#include "game/rules/hand_sorting_add_on.h"
#include "game/rules/win_conditions.h"
#include "game/testing/played_rounds.h"

namespace game {
namespace {

class GameRulesTest : public ::testing::Test {
 protected:
  // The settings are built on the save, so the save has to be declared first.
  DictionarySave save_;
  Settings settings_{save_};
  std::shared_ptr<Game> game_ = std::make_shared<Game>(std::make_shared<Config>());
};

TEST_F(GameRulesTest, AHandLiesBySuitAndRank) {
  GameRules::ApplyOnboardingTo(*game_, settings_);
  auto& sorting = *game_->rules.GetAddOn<HandSortingAddOn>();
  auto sorted = [&] { return ToDataString(sorting.Sort(CardsFromDataString("AS2SKSQH3C4D"))); };
  EXPECT_EQ(sorted(), "4D3CQH2SKSAS");
  // The same sorting object answers differently at once, so the setting is read at each sort.
  // Suits keep their places; only the order within a suit turns round.
  settings_.SetCardSortingRule(CardSortingRule::HighFirst);
  EXPECT_EQ(sorted(), "4D3CQHASKS2S");
}

TEST_F(GameRulesTest, TheTutorialFollowsItsScriptAndEndsWithItsSecondTrick) {
  GameRules::ApplyOnboardingTo(*game_, settings_);
  auto& rules = game_->rules;
  auto& core = CoreOf(*game_);
  EXPECT_FALSE(rules.IsFinished());
  EXPECT_TRUE(core.GetGameResult().RoundResults()->empty());

  auto deck = rules.GetAddOn<IDeckFactory>()->CreateDeck().deck;
  auto hands = rules.GetAddOn<IDealerAddOn>()->Deal(0, deck);
  // The round goes straight into the model, which is where the core looks for the current one.
  GameModel(*game_->model).SetRounds({std::make_shared<Round>(deck, hands, 0, 1)});
  auto round = core.GetCurrentRound();
  std::string played;
  for (int trick = 0; trick < 2; ++trick) {
    EXPECT_FALSE(core.IsRoundFinished(*round));
    // The trick must be opened before the plays, since they are added to the last one.
    round->Tricks()->emplace_back();
    // Seat 0 dealt, so the seat to its left begins.
    for (std::int32_t seat : {1, 2, 3, 0}) {
      EXPECT_FALSE(rules.IsFinished());
      auto cards = core.AvailableCards(seat);
      if (seat != 0) played += ToDataString(cards);
      round->Tricks()->back().Add({seat, cards.front()});
    }
  }
  // Six turns give six cards, so the script leaves the other seats a single choice each time. Seat
  // 0 is left out of the text.
  EXPECT_EQ(played, "QD5D2D8H5H4S");
  EXPECT_TRUE(core.IsRoundFinished(*round));

  auto result = core.GetGameResult();
  EXPECT_EQ(result.Winner(), Players::ThisTeam);
  EXPECT_TRUE(result.RoundResults()->at(0).teamResults[1].Sum().bid.IsNil());
  EXPECT_EQ(result.RoundResults()->at(0).teamResults[0].bags, 0);
}

}  // namespace
}  // namespace game
