/*
 * Pins down how seeds become decks, dealers and hands, and how seeds are served from one round to
 * the next. Literal values serve as the reference, so a change in shuffling or drawing shows up
 * here as a different card or number. Decks go from a creator to a dealer add-on, which shares
 * them out by the dealer's seat. Providers and features are checked through the seeds they yield,
 * both in a running game and after a resume event. The last tests read seed files and the text
 * form of bank positions, including damaged input.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/testing/temporary_folder.h"
#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/round_features.h"
#include "game/deal/round_seed_provider.h"
#include "game/kernel/save.h"
#include "game/testing/played_rounds.h"

namespace game {
namespace {

using Seeds = std::vector<std::int32_t>;

// Takes the provider by reference, so a second call goes on where the first stopped. The count
// must not be negative, as the loop ends only on reaching zero.
template <class Provider>
Seeds Draw(Provider& provider, int count) {
  Seeds seeds;
  while (count--) seeds.push_back(provider.Next());
  return seeds;
}

std::shared_ptr<Game> GameWithSeed(std::int32_t seed) {
  auto config = std::make_shared<Config>();
  config->Set(GameConfig::SeedKey, seed);
  return std::make_shared<Game>(config);
}

TEST(DeckTest, OneSeedIsOneDeckForEver) {
  // Two characters stand for one card, so a deck is 104 long: offset 96 is the last four cards and
  // offset 94 the last five.
  auto text = [](std::int32_t seed) { return ToDataString(SeedDeckCreator::CreateDeck(seed).deck.cards); };
  EXPECT_EQ(text(1).substr(0, 20), "8S2SJS2C5STHKD9HJD5D");
  EXPECT_EQ(text(1).substr(96), "2DJC6HKH");
  EXPECT_EQ(text(123).substr(0, 16), "7C3STD4STS5DJD8S");
  EXPECT_EQ(text(123).substr(94), "4DKS2D6SAS");
  EXPECT_EQ(SeedDeckCreator::CreateDeck(-7).seed, -7);
}

TEST(DealerTest, TheDealGoesToTheLeftFromTheFirstDealerOn) {
  EXPECT_EQ(DealerAddOn(*GameWithSeed(1)).GetDealer(), 0);
  auto game = GameWithSeed(123);
  // One add-on is asked before and after a round is added, which shows that the answer follows the
  // game's rounds. Without rounds it comes from the seed; after dealer 3 it wraps round to seat 0.
  DealerAddOn dealer(*game);
  EXPECT_EQ(dealer.GetDealer(), 3);
  testing::AddRound(*game, {}).SetDealer(3);
  EXPECT_EQ(dealer.GetDealer(), 0);
}

TEST(DealerTest, CardsGoRoundTheTableFromTheDealersLeft) {
  auto game = GameWithSeed(1);
  auto deck = SeedDeckCreator::CreateDeck(1).deck;
  auto hands = DealerAddOn(*game).Deal(2, deck);
  // With dealer 2 the first card goes to seat 3. Card 5, for example, goes to seat (5 + 3) % 4 = 0
  // and is that hand's second card, as 5 / 4 = 1.
  for (int i = 0; i < 52; ++i) EXPECT_EQ(hands.at((i + 3) % 4).cards.at(i / 4), deck.cards[i]);
  EXPECT_EQ(hands[3].seat, 3);
}

TEST(DealerTest, ADeckCanBeStackedForGivenHands) {
  auto game = GameWithSeed(1);
  DealerAddOn dealer(*game);
  auto pile = Deck::CreateUspcc();
  // Hands without cards ask for nothing, so the pile must come back in its own order.
  std::vector<Hand> empty{{0, {}}, {1, {}}, {2, {}}, {3, {}}};
  EXPECT_EQ(DealerAddOn::FromHands(pile, empty, 1).cards, pile.cards);

  auto hands = dealer.Deal(1, SeedDeckCreator::CreateDeck(5).deck);
  // Seat 2 keeps four cards, so nine more have to be filled in from the pile.
  hands[2].cards.resize(4);
  // The dealer given to FromHands and to Deal must be the same, because it decides which places in
  // the deck belong to which seat. That the hands were first dealt by seat 1 does not matter.
  auto dealt = dealer.Deal(3, DealerAddOn::FromHands(pile, hands, 3));
  // A count of exactly one also catches a filler card that repeats one already held.
  for (auto seat : Players::Seats)
    EXPECT_TRUE(std::ranges::all_of(hands[seat].cards,
                                    [&](Card card) { return std::ranges::count(dealt[seat].cards, card) == 1; }));
  EXPECT_EQ(dealt[2].Size(), 13);

  hands.pop_back();
  EXPECT_THROW(DealerAddOn::FromHands(pile, hands, 3), std::invalid_argument);
}

TEST(DealerTest, TheTutorialIsAlwaysTheSame) {
  auto deck = OnboardingDeckFactory().CreateDeck();
  // This deck is not made from a seed, so there is none to report.
  EXPECT_FALSE(deck.seed);
  auto hands = OnboardingDealerAddOn().Deal(0, deck.deck);
  EXPECT_EQ(ToDataString(hands[0].cards), "KD2H4H7H9HJHQHAH2S5SQSKSAS");
  EXPECT_EQ(ToDataString(hands[3].cards), "2D7D9DJD2C3C5CJCKC4S6S7S9S");
}

TEST(RoundSeedsTest, APlainSequenceFollowsTheGamesSeedAcrossAResume) {
  RoundSeedProvider provider(1, SeedDefaults::RoundSeedRange);
  EXPECT_EQ(Draw(provider, 5), (Seeds{2487, 1108, 4671, 7717, 6576}));

  auto game = GameWithSeed(1);
  auto feature = std::make_shared<SeedRoundsFeature>();
  game->Register(Config(), feature);
  for (int i = 0; i < 4; ++i) testing::AddRound(*game, {});
  // Four rounds are already in the game, so the resume has to pass over four draws. The next deck
  // then has the fifth number of the sequence above, 6576.
  game->events.Invoke(GameResumeStartEvent{*game});
  EXPECT_EQ(game->rules.GetAddOn<IDeckFactory>()->CreateDeck().seed, 6576);
}

TEST(RoundSeedsTest, ABankIsServedRoundAndRoundOrToItsEnd) {
  // Position 5 in a bank of three is 5 % 3 = 2, hence 9 first. Five draws later the position is 10
  // % 3 = 1.
  SeedBankRoundSeedProvider endless({{7, 8, 9}}, SeedDefaults::RoundSeedRange, 5);
  EXPECT_EQ(Draw(endless, 5), (Seeds{9, 7, 8, 9, 7}));
  EXPECT_EQ(endless.Idx(), 1);

  // Positions 18 and 19 are the last of this bank. Once it is used up, a finite provider goes on
  // with a plain sequence whose seed is the starting position, 18, as the comparison provider
  // shows.
  SeedBankRoundSeedProvider finite(SeedBank::OnboardingSeedBank(), SeedDefaults::RoundSeedRange, 18);
  finite.SetFinite();
  RoundSeedProvider rest(18, SeedDefaults::RoundSeedRange);
  EXPECT_EQ(Draw(finite, 4), (Seeds{1014, 1598, rest.Next(), rest.Next()}));

  // A negative position starts at the first entry, and an empty bank falls back on the plain
  // sequence, here that of seed 1.
  SeedBankRoundSeedProvider damaged({{7, 8, 9}}, SeedDefaults::RoundSeedRange, -2);
  EXPECT_EQ(damaged.Next(), 7);
  SeedBankRoundSeedProvider empty({}, SeedDefaults::RoundSeedRange, 1);
  EXPECT_EQ(empty.Next(), 2487);
}

TEST(RoundSeedsTest, OnboardingDealsAreUsedOnceWhateverGameTheyFallIn) {
  DictionarySave save;
  EXPECT_TRUE(IsOnboardingRoundsEnabled(save));
  // The position lives in the save, not in the game, so the second game goes on at 19. The dealer
  // of a bank deal matches its position: 18 % 4 = 2 and 19 % 4 = 3.
  save.Set("seed_bank_index", 18);
  auto play = [&](int rounds) {
    auto game = GameWithSeed(1);
    game->Register(Config(), std::make_shared<OnboardingRoundsFeature>(save));
    Seeds seeds, dealers;
    while (rounds--) {
      dealers.push_back(game->rules.GetAddOn<IDealerAddOn>()->GetDealer());
      seeds.push_back(*game->rules.GetAddOn<IDeckFactory>()->CreateDeck().seed);
      // Recording the dealer matters for the plain rounds, whose dealer is the one to the left of
      // the last: after 3 come 0 and 1.
      testing::AddRound(*game, {}).SetDealer(dealers.back());
    }
    return std::pair(seeds, dealers);
  };
  EXPECT_EQ(play(1), std::pair(Seeds{1014}, Seeds{2}));
  EXPECT_EQ(play(3), std::pair(Seeds{1598, 2487, 1108}, Seeds{3, 0, 1}));
  EXPECT_FALSE(IsOnboardingRoundsEnabled(save));
}

TEST(RoundSeedsTest, AResumedOnboardingGameSkipsOnlyWhatTheBankDidNotDeal) {
  DictionarySave save;
  save.Set("seed_bank_index", 20);
  auto game = GameWithSeed(1);
  game->Register(Config(), std::make_shared<OnboardingRoundsFeature>(save));
  game->model = std::make_shared<Model>();  // the saved one
  // The game began at position 19 and the save now stands at 20, so one of its three rounds came
  // from the bank. Two plain draws are skipped, 2487 and 1108, and 4671 is next.
  game->model->Set("onboarding_seed_index", 19);
  for (int i = 0; i < 3; ++i) testing::AddRound(*game, {});  // one from the bank, two plain ones
  game->events.Invoke(GameResumeStartEvent{*game});
  EXPECT_EQ(game->rules.GetAddOn<IDeckFactory>()->CreateDeck().seed, 4671);
}

TEST(SeedBankTest, SeedsAreReadFromWhateverLinesHoldNumbers) {
  const base::testing::TemporaryFolder folder;
  const std::string path = folder.Path() / "seed_bank.txt";
  // Binary mode keeps the line ends as written, and the temporary stream closes with the
  // statement, so the text is on disk before it is read.
  std::ofstream(path, std::ios::binary) << "12\n\n34\r\n 5x\n-7";
  EXPECT_EQ(ParseSeedFile(path), (Seeds{12, 34, -7}));
  // A file that does not exist is an empty bank, while something that exists but cannot be read is
  // an error.
  EXPECT_EQ(ParseSeedFile(path + ".missing"), Seeds{});
  EXPECT_THROW(ParseSeedFile(folder.Path()), std::runtime_error);
  std::filesystem::remove(path);
  std::filesystem::create_symlink(path, path);  // there, but nobody can open it
  EXPECT_THROW(ParseSeedFile(path), std::runtime_error);

  // Fixed numbers, since a hash that must stay stable may not change between runs or platforms.
  EXPECT_EQ(StableHash("abc"), 1099313834);
  EXPECT_EQ(StableHash("a"), 372029373);
  EXPECT_EQ(StableHash(""), 371857150);
}

TEST(SeedBankTest, EveryDealerHasABankOfEachKind) {
  for (std::string id : {"high_bid_seed_bank", "change_hand"})
    for (auto seat : Players::Seats) {
      // The path is relative, so the test has to run from the folder that holds the assets.
      auto path = "assets/streaming/SeedBanks/" + id + "_" + Players::SeatLetter(seat) + ".txt";
      auto seeds = ParseSeedFile(path);
      EXPECT_FALSE(seeds.empty()) << path;
      auto [startInclusive, endInclusive] = SeedDefaults::RoundSeedRange;
      for (auto seed : seeds) EXPECT_TRUE(seed >= startInclusive && seed <= endInclusive) << path;
    }
}

TEST(SeedBankTest, DamagedPositionsStartTheBanksAnew) {
  EXPECT_EQ(SeedBankIndicesToString({3, 0, 17, 5}), "3:0:17:5");
  EXPECT_EQ(SeedBankIndicesFromString(" 3 :0:17:+5"), (SeedBankIndices{3, 0, 17, 5}));
  // A negative position is put back to 0 alone and its neighbours stay. A wrong number of parts, a
  // part that is no number or one too large for 32 bits resets the whole set.
  EXPECT_EQ(SeedBankIndicesFromString("3:-1:17:5"), (SeedBankIndices{3, 0, 17, 5}));
  for (auto text : {"", "3:0:17", "3:0:17:x", "3:0:17:5:6", "3:0:17:99999999999"})
    EXPECT_EQ(SeedBankIndicesFromString(text), SeedBankIndices{}) << text;
}

}  // namespace
}  // namespace game
