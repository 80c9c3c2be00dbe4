// Chooses the seeds whose deals please the player, and writes the seed banks that come with the app.
//
//   choose_seeds [folder = assets/streaming/SeedBanks]
//
// The high-bid banks are strong for south and north together, the change-hand banks for south alone.
#include <algorithm>
#include <cstdio>
#include <fstream>
#include <string>
#include <utility>
#include <vector>

#include "bots/game/state_convert_helper.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/seed_bank.h"

namespace {

constexpr std::size_t bankSize = 366;

struct Deal {
  std::int32_t seed;
  double tricks;
};

// The best deals of one dealer, in the order of their seeds.
std::vector<Deal> BestDeals(std::int32_t dealer, const std::vector<std::int32_t>& strongSeats) {
  game::Game game(std::make_shared<game::Config>());
  game::DealerAddOn dealing(game);
  bots::SpadesBot bot({}, bots::Suit::Spades);

  std::vector<Deal> deals;
  auto [first, last] = game::SeedDefaults::RoundSeedRange;
  for (std::int32_t seed = first; seed <= last; ++seed) {
    auto hands = dealing.Deal(dealer, game::SeedDeckCreator::CreateDeck(seed).deck);
    double tricks = 0;
    for (auto seat : strongSeats)
      tricks += bot.EstimatedTricks(bots::Hand(bots::StateConvertHelper::ToBotCards(hands.at(seat).cards)));
    deals.push_back({seed, tricks});
  }
  std::ranges::sort(deals, {}, [](const Deal& deal) { return std::pair(-deal.tricks, deal.seed); });
  deals.resize(bankSize);
  std::ranges::sort(deals, {}, &Deal::seed);
  return deals;
}

}  // namespace

int main(int argc, char** argv) {
  std::string folder = argc > 1 ? argv[1] : "assets/streaming/SeedBanks";
  struct Bank {
    std::string id;
    std::vector<std::int32_t> strongSeats;
  };
  for (const Bank& bank : {Bank{"high_bid_seed_bank", {game::Players::SouthSeat, game::Players::NorthSeat}},
                           Bank{"change_hand", {game::Players::SouthSeat}}}) {
    for (auto dealer : game::Players::Seats) {
      auto deals = BestDeals(dealer, bank.strongSeats);
      auto path = folder + "/" + bank.id + "_" + game::Players::SeatLetter(dealer) + ".txt";
      std::ofstream file(path);
      for (auto& deal : deals) file << deal.seed << '\n';
      if (!file.flush()) return std::fprintf(stderr, "can't write %s\n", path.c_str()), 1;
      std::printf("%s: at least %.2f tricks\n", path.c_str(), std::ranges::min(deals, {}, &Deal::tricks).tricks);
    }
  }
}
