/*
 * Builds the rows from which testers start games in prepared states, pass games on as text and
 * change a few settings. Inputs write their value into a Chosen that the rows share; the command
 * after them reads it when it runs, so choosing alone starts nothing. Game commands give
 * panel.Starts a function that makes the game from a DebugGameFactory. A call of GameTab makes a
 * new Chosen, so a rebuilt tab is back at its defaults.
 */
#include <algorithm>
#include <iterator>

#include "base/context.h"
#include "debug/debug_panel.h"
#include "debug/game_clipboard.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "foundation/logger_factory.h"
#include "game/app/app_data.h"
#include "game/deal/seed_bank.h"
#include "game/i_save.h"
#include "game/persistence/data_strings.h"
#include "meta/progress/statistics.h"

namespace debug {
namespace {

using Games = game::DebugGameFactory;

// What the next command is to start from.
struct Chosen {
  int seed = 0;
  // This and the next three are places in a dropdown's list, from 0, not the values shown there.
  int dealer = 0;
  int sandbags = 0;
  int wonTricks = 0;
  int score = 0;
  // A place in a list too, but that list starts at "0", so it equals the bid.
  int bid = 0;
  int completedGames = 0;
};

// Both what the dropdown shows and what the seat is read from: the first letter of a name goes to
// SeatFromDataString and has to be one that it knows.
const std::vector<std::string> dealers{"south", "east", "west", "north"};

// Both ends are included. The sign of step picks the comparison, so it counts down as well: 490,
// 10, -10 gives 49 texts from "490" to "10". A step of 0 must not be passed, as the loop would not
// move.
std::vector<std::string> Numbers(int first, int last, int step = 1) {
  std::vector<std::string> numbers;
  for (int number = first; step > 0 ? number <= last : number >= last; number += step)
    numbers.push_back(std::to_string(number));
  return numbers;
}

// From the highest down, and then once more.
std::vector<std::string> Scores() {
  // One run has 49 entries, both together 98. The row "From Score" turns an index back with 490 -
  // index % 49 * 10: 0 gives 490, 48 gives 10 and 49 gives 490 again. A change of the range here
  // has to be made there too.
  auto scores = Numbers(490, 10, -10);
  std::ranges::move(Numbers(490, 10, -10), std::back_inserter(scores));
  return scores;
}

std::int32_t AnyRoundSeed() {
  const auto range = game::SeedDefaults::RoundSeedRange;
  // The range counts its last seed in, so one is added to make the end that Next is given.
  return base::Context::Current().Randomness().Next(range.startInclusive, range.endInclusive + 1);
}

void SetCompletedGames(meta::PersistentStatistics& statistics, int count) {
  // Comes first, since a reset after the next line would undo it. The count is set for the 250
  // target alone, while the log line asks for the count of all finished games.
  statistics.Reset();
  statistics.DebugSetFinishedGames(game::ScoreTarget::Target250, count);
  foundation::Log::Info("Completed games: " + std::to_string(statistics.GetAllFinishedGamesCount()));
}

}  // namespace

Elements GameTab(DebugPanel& panel) {
  // The rows keep references to the panel and its context, so both have to outlive them.
  const auto& context = panel.Context();
  // Shared, since the callbacks run after this function has returned; the last callback to go
  // frees it.
  const auto chosen = std::make_shared<Chosen>();
  // Makes the callback of an input: given a member of Chosen, it returns a function that writes
  // its int there. This serves dropdowns and number fields alike.
  const auto keepAs = [chosen](int Chosen::* choice) {
    return [chosen, choice](int value) { (*chosen).*choice = value; };
  };
  // What the toggles show is read now, while the rows are built. Dropdowns start at index 0 and so
  // does Chosen, so an untouched dropdown and its command agree: "Sandbag Count" shows "1", and
  // the command passes 0 + 1.
  return {
      Toggle("Bot plays intead of player", context.appData.DebugBotReplacesPlayer(),
             [&context](bool isOn) { context.appData.SetDebugBotReplacesPlayer(isOn); }),
      Toggle("Show Bot Cards", context.save.Get<bool>(DebugPanel::ShowBotCardsKey),
             [&panel](bool isOn) { panel.ShowBotCards(isOn); }),
      panel.Starts("TRAM", &Games::FromTRAM),
      panel.Starts("Main Tutorial",
                   [&context](const Games& games) {
                     // Cleared when the game is asked for, not when the tab is built, and before
                     // the game is made.
                     context.appData.SetTutorialCompleted(false);
                     return games.FromTutorial();
                   }),
      panel.Starts("Bid Tutorial",
                   [&context](const Games& games) {
                     // The same order, with the flag of the bid tutorial.
                     context.appData.SetBidTutorialCompleted(false);
                     return games.FromBiddingTutorial();
                   }),

      // ---- From what is chosen here
      Dropdown("Bid", Numbers(0, 13), 0, keepAs(&Chosen::bid)),
      panel.Starts("From Partner bid",
                   [chosen](const Games& games) { return games.FromPartnerBidAndPlayerSpadesHand(chosen->bid); }),
      Number("Seed", "1", keepAs(&Chosen::seed), ContentType::DecimalNumber),
      panel.Starts("From Seed", [chosen](const Games& games) { return games.FromSeed(chosen->seed); }),
      Dropdown("Dealer", dealers, 0, keepAs(&Chosen::dealer)),
      panel.Starts("From Dealer",
                   [chosen](const Games& games) {
                     const auto& name = dealers.at(std::size_t(chosen->dealer));
                     // One letter is passed on: index 2 is "west", which gives "w".
                     return games.FromDealer(game::SeatFromDataString(name.substr(0, 1)));
                   }),
      Dropdown("Sandbag Count", Numbers(1, 12), 0, keepAs(&Chosen::sandbags)),
      panel.Starts("From Sandbag Count",
                   [chosen](const Games& games) { return games.FromSandBagCount(chosen->sandbags + 1); }),
      Dropdown("Won Trick Count", Numbers(1, 12), 0, keepAs(&Chosen::wonTricks)),
      panel.Starts("From won trick count",
                   [chosen](const Games& games) { return games.FromMadeContract(chosen->wonTricks + 1); }),
      panel.Starts("From Precise bid count",
                   [chosen](const Games& games) { return games.FromPreciseBidComplete(chosen->wonTricks + 1); }),
      Button("Skip 19 OnBoarding seeds.", [&context] { context.save.Set("seed_bank_index", 19); }),
      Dropdown("Score", Scores(), 0, keepAs(&Chosen::score)),
      panel.Starts("From Score",
                   [chosen](const Games& games) { return games.FromScore(490 - chosen->score % 49 * 10); }),

      // ---- Prepared
      panel.Starts("From 250 Score One Card away from Win", &Games::From250GameOneCardWinAway),
      panel.Starts("From 500 Score One Card away from Win", &Games::From500GameOneCardWinAway),
      panel.Starts("From 240 score both teams", &Games::FromBothTeamScore240),
      panel.Starts("From 250 score both teams", &Games::FromBothTeamScore250),
      panel.Starts("From 490 score both teams", &Games::FromBothTeamScore490),
      panel.Starts("From 500 score both teams", &Games::FromBothTeamScore500),
      panel.Starts("From Broken Contract", &Games::FromBrokenContract),
      panel.Starts("From Mercy Rule Lose State", &Games::FromMercyRuleLose),
      panel.Starts("From Broken Spades State", &Games::FromBrokenSpades),
      panel.Starts("From Sandbag penalty", &Games::FromSandBagPenalty),
      panel.Starts("From Two Nil Bids", [](const Games& games) { return games.FromTwoNils(AnyRoundSeed()); }),
      panel.Starts("From Two Busted Nils", &Games::FromTwoBustedNils),
      panel.Starts("From opponent busted nil", &Games::FromOpponentBustedNil),
      panel.Starts("From Draw Nil + Sandbag", &Games::FromDrawRoundNilPlusSandbag),
      panel.Starts("From Draw Nil", &Games::FromDrawRoundNil),

      // ---- From and to other testers
      Button("Save current game to clipboard", [&context] { GameClipboard::SaveGame(context); }),
      Button("Load game from clipboard", [&context] { GameClipboard::LoadGame(context); }),
      Button("Save game config to clipboard", [&context] { GameClipboard::SaveConfig(context); }),
      Number("Number of completed games", std::to_string(chosen->completedGames), keepAs(&Chosen::completedGames),
             ContentType::DecimalNumber),
      Button("Set completed games",
             [&context, chosen] { SetCompletedGames(context.statistics, chosen->completedGames); }),
  };
}

}  // namespace debug
