/*
 * Checks the seats that bots fill, from the state of a game to the bid or card that comes out.
 * SeatsTest builds a round by hand, and its tests look at the translated questions, at the hints
 * made from them, and at a controller that answers commands on later frames. The remaining tests
 * put questions from testing::Table straight to SpadesBotWithErrorLogic, with fixed seeds and
 * chances of 0 or 100, so that the outcome repeats.
 */
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "bots/game/bot_player_controller.h"
#include "bots/game/hint.h"
#include "bots/game/spades_bot_with_error_logic.h"
#include "bots/testing/table.h"
#include "game/app/game_config.h"
#include "game/flow/game_actions.h"
#include "game/rules/core_add_on.h"
#include "game/rules/scoring.h"
#include "game/testing/played_rounds.h"

namespace bots {
namespace {

using game::CardsFromDataString;
using game::GameConfig;
using game::testing::TrickOf;

// A round in which each seat holds four cards of a suit and one more.
class SeatsTest : public base::testing::ContextTest {
 protected:
  SeatsTest() {
    config_->Set(GameConfig::ScoreKey, game::ScoreTarget::Target250);
    game_->rules.Register(std::make_shared<game::CoreAddOn>(*game_));
    const char* cards[] = {"THASAHKHQH", "2H2S3S4S5S", "2C3C4C5C6C", "2D3D4D5D6D"};
    std::vector<game::Hand> hands;
    for (const auto seat : game::Players::Seats)
      hands.push_back({seat, CardsFromDataString(cards[static_cast<std::size_t>(seat)])});
    round_ = std::make_shared<game::Round>(game::Deck::CreateUspcc(), hands, 3, 0);
    game::GameModel(*game_->model).SetRounds({round_});
  }

  void Bid(std::int32_t seat, std::int32_t tricks) {
    if (!round_->Auction()) round_->SetAuction({});
    round_->Auction()->Add({seat, game::Bid(tricks)});
  }
  auto BidState(std::int32_t seat) {
    return StateConvertHelper::GetBidState(seat, *game_, Hint::GetOptions(GameConfig(config_)));
  }
  auto CardState(std::int32_t seat) {
    return StateConvertHelper::GetCardState(seat, *game_, Hint::GetOptions(GameConfig(config_)));
  }

  // Comes before game_, whose initializer uses it; both share the one object, so a key set here
  // reaches the game.
  std::shared_ptr<game::Config> config_ = std::make_shared<game::Config>();
  std::shared_ptr<game::Game> game_ = std::make_shared<game::Game>(config_);
  std::shared_ptr<game::Round> round_;
};

TEST_F(SeatsTest, CardsTranslateBothWays) {
  for (const game::Card card : game::Deck::CreateUspcc().cards) {
    const Card translated = StateConvertHelper::ToBotCard(card);
    EXPECT_EQ(translated.ToString(), game::ToDataString(card));
    EXPECT_EQ(StateConvertHelper::ToStateCard(translated), card);
  }
}

TEST_F(SeatsTest, ABidderSeesItsOwnHandAndWhatItsPartnerLeaves) {
  auto state = BidState(0);
  EXPECT_EQ(state.player.hand, "THASAHKHQH");
  EXPECT_EQ(state.hand.ToString(), state.player.hand);
  EXPECT_EQ(state.players[1].hand, "0U0U0U0U0U");
  // A seat that has not bid yet shows 0, the same as a nil.
  EXPECT_EQ(state.players[2].bid, 0);
  EXPECT_EQ(state.dealerSeat, 3);
  EXPECT_EQ(state.legalBids.size(), 14);
  Bid(2, 4);
  // Of the two bids only the partner's 4 limits seat 0: 0 to 9 remain, ten bids.
  Bid(3, 5);
  state = BidState(0);
  EXPECT_EQ(state.legalBids.size(), 10);
  EXPECT_EQ(state.players[2].bidHistory, std::vector{4});
}

TEST_F(SeatsTest, APlayerSeesTheTricksOfTheRound) {
  for (const auto seat : game::Players::Seats) Bid(seat, 3);
  // Seat 1 leads, so the 8D is from seat 2, which thereby shows a lack of clubs, and TC wins for
  // seat 0.
  round_->Tricks()->push_back(TrickOf(1, "9C8D7CTC"));
  round_->Tricks()->push_back(TrickOf(0, "9H3H"));
  const auto state = CardState(2);
  EXPECT_EQ(state.players[2].voidSuits, std::vector{Suit::Clubs});
  EXPECT_TRUE(state.players[1].voidSuits.empty());
  EXPECT_EQ(state.players[0].handScore, 1);
  // The cards of the trick still open count towards the seat that is winning it, while handScore
  // counts finished tricks only.
  EXPECT_EQ(state.players[0].cardsTaken, "9C8D7CTC9H3H");
  // The winning card of the trick stands before the seat's own.
  EXPECT_EQ(state.players[1].playedCards.at(0).ToString(), "TC,9C");
  EXPECT_EQ(Hand(state.cardsPlayed).ToString(), "8D");
  EXPECT_EQ(Hand(state.trick).ToString(), "9H3H");
  EXPECT_EQ(state.cardTakingTrick->ToString(), "9H");
  EXPECT_EQ(state.trickTaker->seat, 0);
  EXPECT_TRUE(state.isPartnerTakingTrick);
  EXPECT_EQ(Hand(state.legalCards).ToString(), "2C3C4C5C6C");

  // An empty trick means that the next seat leads, and then nobody is taking it.
  round_->Tricks()->push_back({});
  const auto lead = CardState(3);
  EXPECT_FALSE(lead.cardTakingTrick || lead.trickTaker || lead.isPartnerTakingTrick);
}

TEST_F(SeatsTest, TheRulesOfTheGameReachTheBot) {
  auto options = Hint::GetOptions(GameConfig(config_));
  EXPECT_EQ(options.nilPoints, 50);
  EXPECT_EQ(options.gameOverScore, 250);
  EXPECT_EQ(options.failedNilBags, FailedNilBags::HelpsTeamBid);
  EXPECT_FALSE(options.tenBagsPenalty);
  config_->Set(GameConfig::ScoreKey, game::ScoreTarget::Target500);
  config_->Set(GameConfig::SanbagPenaltyKey, true);
  config_->Set(GameConfig::MercyRuleKey, true);
  options = Hint::GetOptions(GameConfig(config_));
  EXPECT_EQ(options.nilPoints, 100);
  EXPECT_EQ(options.failedNilBags, FailedNilBags::TakesBags);
  EXPECT_EQ(options.mercyRule, SpadesMercyRule::Minus200);
}

TEST_F(SeatsTest, BeginnersGetLowerBids) {
  Bid(2, 3);
  const auto bid = Hint({}, *game_).SuggestBid(0).Value();
  // Leaves room to go one lower without ending at a nil.
  ASSERT_GE(bid, 2);
  game::HintConfig config;
  config.lowerSuggestedBidByOne = true;
  EXPECT_EQ(Hint(config, *game_).SuggestBid(0).Value(), bid - 1);
  // A changed hand switches the lowering off.
  config.changedHand = true;
  EXPECT_EQ(Hint(config, *game_).SuggestBid(0).Value(), bid);
}

// Rules under which nobody can think.
struct BrokenRules : game::CoreAddOn {
  using CoreAddOn::CoreAddOn;
  game::Suit TrumpSuit() const override { throw std::runtime_error("no trumps today"); }
  // Answers without TrumpSuit, so a card can still be told to be a trump while that one throws.
  bool IsTrump(game::Card card) const override { return card.suit == game::Suit::Spades; }
};

TEST_F(SeatsTest, ThereIsAnAnswerEvenWhenThinkingFails) {
  ExpectException("no trumps today");
  game_->rules.addOns = {};
  game_->rules.Register(std::make_shared<BrokenRules>(*game_));
  const Hint hint({}, *game_);
  EXPECT_EQ(hint.SuggestBid(0), game::Bid(1));
  EXPECT_EQ(StepUntil(hint.ThinkOfBid(0)), game::Bid(1));
  // 13 from the partner leaves 0 as the one legal bid, so the fallback of 1 gives way.
  Bid(2, 13);
  EXPECT_EQ(hint.SuggestBid(0), game::Bid(0));

  round_->Tricks()->push_back(TrickOf(3, "9H"));
  // Even the fallback follows suit: hearts were led, and the ten is the first heart in the hand.
  EXPECT_EQ(hint.SuggestCard(0), game::Card::TenOfHearts());
  EXPECT_EQ(StepUntil(hint.ThinkOfCard(0)), game::Card::TenOfHearts());
}

TEST_F(SeatsTest, ASeatActsOnALaterFrameAndOnlyForTheCardsItThoughtAbout) {
  game_->Register(std::make_shared<game::BidAction>(*game_));
  game_->actions.Enable<game::BidAction>();
  const auto seat = std::make_shared<BotPlayerController>(0, *game_);
  const auto other = std::make_shared<BotPlayerController>(1, *game_);
  const auto ask = [&](auto controller) { seat->OnCommand(game::BidStartCommand{controller, {}, {}, false}); };
  round_->SetAuction({});
  // The command names another controller, so this seat must not bid on it.
  ask(other);
  StepFor(0.1);
  ask(seat);
  // The answer may not come while the command is still being handled.
  EXPECT_TRUE(round_->Auction()->contracts.empty());
  StepFor(0.1);
  EXPECT_EQ(round_->Auction()->contracts.size(), 1);

  ask(seat);
  // The seat is still to answer for the old round when this copy takes its place; the answer must
  // not land in the new auction.
  const auto changed = std::make_shared<game::Round>(*round_);
  changed->SetAuction({});
  game::GameModel(*game_->model).SetRounds({changed});
  StepFor(0.1);
  EXPECT_TRUE(changed->Auction()->contracts.empty());

  ask(seat);
  // The answer is still pending when the game is released, and the step after it must cope with
  // that.
  game_.reset();
  StepFor(0.1);
}

TEST_F(SeatsTest, ASeatFollowsAChangedConfiguration) {
  game_->Register(std::make_shared<game::BidAction>(*game_));
  game_->actions.Enable<game::BidAction>();
  const auto seat = std::make_shared<BotPlayerController>(0, *game_);
  const auto bid = [&] {
    // A fresh auction for each call, so that contracts.at(0) is the bid just made.
    round_->SetAuction({});
    seat->OnCommand(game::BidStartCommand{seat, {}, {}, false});
    StepFor(0.1);
    return round_->Auction()->contracts.at(0).bid.Value();
  };
  const auto full = bid();
  const auto table = std::make_shared<game::BotHintConfig>();
  table->player = game::HintConfig{.lowerSuggestedBidByOne = true};
  // A new object, not an edit of the old one: the seat, made before, has to look the configuration
  // up when it is asked.
  game_->config = std::make_shared<game::Config>(*config_);
  game_->config->Set(GameConfig::PlayersHintConfigKey, table);
  EXPECT_EQ(bid(), full - 1);
}

int BidOf(const char* hand, int chance, int partnersBid = 3) {
  testing::Table table(1);
  table.Bid(2, partnersBid);
  auto state = table.BidQuestion(0);
  // Only the hand is replaced; the legal bids still come from the table, 0 to 13 - partnersBid, so
  // a partner's 9 allows 4 at most.
  state.hand = Hand(hand);
  game::HintConfig config;
  config.estimatedTrickErrorChance = chance;
  return SpadesBotWithErrorLogic(0, config, state.options, Suit::Spades, 1).SuggestBid(state).value;
}

TEST(SpadesBotWithErrorLogic, MisjudgesItsHand) {
  constexpr const char* nil = "5S3S2SJH9H4H2HTD8D3D7C6C4C";
  constexpr const char* strong = "ASKS4S3SAH7H5H2HKDQD9D8C6C";
  constexpr const char* oneWithAce = "AS3S2SJH9H4H2HTD8D3D7C6C4C";
  constexpr const char* one = "3S2SKHJH9H4HTD8D3D7C6C4C2C";
  // A chance of 0 shows the bid without error and 100 makes the error certain; whether it goes up
  // or down depends on the hand.
  EXPECT_EQ(BidOf(nil, 0), 0);
  EXPECT_EQ(BidOf(nil, 100), 1);
  EXPECT_EQ(BidOf(strong, 0), 4);
  EXPECT_EQ(BidOf(strong, 100), 5);
  EXPECT_EQ(BidOf(strong, 100, 9), 4) << "five would be one more than there are tricks";
  EXPECT_EQ(BidOf(oneWithAce, 0), 1);
  EXPECT_EQ(BidOf(oneWithAce, 100), 3);
  EXPECT_EQ(BidOf(one, 0), 1);
  EXPECT_EQ(BidOf(one, 100), 0);
}

TEST(SpadesBotWithErrorLogic, LeavesHighCardsToItsPartner) {
  const auto ruffs = [](const char* partners) {
    testing::Table table(1);
    for (int seat = 0; seat < 4; ++seat) table.Bid(seat, 3);
    auto state = table.CardQuestion();
    // The partner has led and the opponent after it played 2H, so the seat plays third. These
    // fields describe one trick and have to change together.
    state.trick = Hand(std::string(partners) + "2H");
    state.cardTakingTrick = state.trick.front();
    state.trickTaker = state.players[static_cast<std::size_t>((state.player.seat + 2) % 4)];
    state.isPartnerTakingTrick = true;
    // No heart among them: the choice is between ruffing the partner's card and throwing one away.
    state.legalCards = Hand("4S9D8C");
    SpadesBotWithErrorLogic bot(0, {}, state.options, Suit::Spades, 1);
    // The qualified call goes past the error logic to the plain bot.
    return bot.SpadesBot::SuggestNextCard(state)->suit == Suit::Spades;
  };
  EXPECT_TRUE(ruffs("9H"));
  EXPECT_TRUE(ruffs("TH"));
  EXPECT_FALSE(ruffs("QH"));
}

TEST(SpadesBotWithErrorLogic, ErrsOnlyWhereItsChancesSay) {
  // Plays rounds and counts the cards that differ from those of a player without errors.
  const auto mistakes = [](const game::HintConfig& config, std::array<int, 4> bids) {
    int mistakes = 0;
    for (unsigned seed = 0; seed < 20; ++seed) {
      testing::Table table(seed);
      for (int seat = 0; seat < 4; ++seat) table.Bid(seat, bids[static_cast<std::size_t>(seat)]);
      while (!table.IsOver()) {
        const auto state = table.CardQuestion();
        // A new bot for each card; the seed of the deal makes the round repeatable.
        SpadesBotWithErrorLogic bot(state.player.seat, config, state.options, Suit::Spades, seed);
        const Card card = *bot.SuggestNextCard(state, false);
        EXPECT_TRUE(std::ranges::any_of(state.legalCards, [&](const Card& legal) { return legal.SameAs(card); }));
        mistakes += !bot.Mistake().empty();
        table.Play(card);
      }
    }
    return mistakes;
  };
  game::HintConfig taking, ducking, protecting, busting, restarting;
  taking.tryTakeEmErrorChance = ducking.tryDumpErrorChance = protecting.tryProtectNilErrorChance =
      busting.tryBustNilErrorChance = restarting.restartFlowErrorChance = 100;
  constexpr std::array<int, 4> noNil{3, 3, 3, 3}, oneNil{0, 3, 3, 3};
  EXPECT_GT(mistakes(taking, noNil), 0);
  // These four are expected to err only where somebody bid nil, so without one they must play as
  // the plain bot does, while taking errs without a nil.
  for (const auto& config : {ducking, protecting, busting, restarting}) {
    EXPECT_EQ(mistakes(config, noNil), 0);
    EXPECT_GT(mistakes(config, oneNil), 0);
  }
  EXPECT_EQ(mistakes({}, oneNil), 0);
}

}  // namespace
}  // namespace bots
