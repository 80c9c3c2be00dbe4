/*
 * Lets a tester deal cards to the seats by hand, start a game from them and pass the hands on as
 * text. A card moves from cards_, the ones left, to the hand of activeSeat_ and back. Add and
 * RemoveLast answer whether something changed, and the panel is rebuilt if so. Play gives a copy
 * of the hands to the factory and the resulting game to startGame; Save and Load go through the
 * clipboard with one text per seat.
 */
#include "debug/tabs/resume_game_tab.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <boost/range/adaptor/transformed.hpp>
#include <ranges>

#include "base/attempt.h"
#include "base/json.h"
#include "base/record_json.h"
#include "debug/debug_panel.h"
#include "debug/rows.h"
#include "engine/device/device.h"
#include "foundation/logger_factory.h"
#include "game/kernel/players.h"
#include "game/persistence/data_strings.h"
#include "game/utils.h"

namespace debug {
namespace {

using game::Players, game::Utils;

// A deck of 52 among four seats; Add lets no hand grow beyond it.
constexpr std::size_t fullHand = 13;
// Whose cards each member of the copied text holds, seat by seat.
constexpr const char* names[] = {"player", "left", "top", "right"};
constexpr const char* help =
    "Ranks: 2, 3, 4, 5, 6, 7, 8, 9, (10)T, J, Q, K, A\n"
    "Suites: Heart(♥): H, Spade(♠): S, Clubs(♣): C, Diamonds(♦): D\n"
    "Order: cards doesn't have delimiter, each card represented by two symbols: Rank And Suite (Ten of Heart: TH, King "
    "Of Spades: KS)";

engine::Device& Device() { return base::Context::Current().Get<engine::Device>(); }

// Returns false so that Add and RemoveLast can log the reason and report no change in one
// statement.
bool Refuse(const char* reason) {
  foundation::Log::Error(reason);
  return false;
}

}  // namespace

Elements ResumeGameTab::Rows(DebugPanel& panel) {
  // A refused tap leaves the rows as they are. Lambdas below copy this helper, since it is gone
  // once Rows returns; the panel and this tab have to outlive the rows.
  const auto refreshIf = [&panel](bool hasChanged) {
    if (hasChanged) panel.Refresh();
  };
  std::vector<std::string> seats;
  Elements rows;
  for (const auto seat : Players::Seats) {
    // The place in this list is taken as the seat number when the dropdown changes, so
    // Players::Seats has to run 0, 1, 2, 3.
    seats.emplace_back(Utils::SeatToStr(seat));
    rows.push_back(Text(Describe(seat)));
  }
  rows.insert(rows.end(), {
                              Dropdown("Active Seat", seats, activeSeat_,
                                       [this, &panel](int seat) {
                                         activeSeat_ = seat;
                                         panel.Refresh();
                                       }),
                              Dropdown("Add Card", Options(), 0, [=, this](int option) { refreshIf(Add(option)); }),
                              Button("Remove Last Card", [=, this] { refreshIf(RemoveLast()); }),
                              Button("Play", [this, &panel] { Play(panel); }),
                              Button("Save to clipboard", [this] { Save(); }),
                              Button("Load from Clipboard",
                                     [this, &panel] {
                                       Load();
                                       // Load does not say whether it changed anything, so the
                                       // rows are rebuilt either way.
                                       panel.Refresh();
                                     }),
                          });
  return rows;
}

std::vector<std::string> ResumeGameTab::Options() const {
  // "None" takes place 0, so option n stands for cards_[n - 1]. Add counts on this when it turns
  // the option into a card.
  std::vector<std::string> options{"None"};
  std::ranges::transform(cards_, std::back_inserter(options), Utils::CardToDebugString);
  return options;
}

std::string ResumeGameTab::Describe(std::int32_t seat) const {
  const auto& hand = hands_.at(std::size_t(seat));
  return (seat == activeSeat_ ? "✓" : "") + std::string(Utils::SeatToStr(seat)) + ":  " +
         boost::join(hand | boost::adaptors::transformed(Utils::CardToDebugString), " ");
}

bool ResumeGameTab::Add(int option) {
  if (option == 0) return false;
  const auto card = cards_.begin() + option - 1;
  // Looks through the hands of all seats, not just the active one.
  if (std::ranges::any_of(hands_, [&](const auto& hand) { return std::ranges::count(hand, *card) > 0; }))
    return Refuse("Card already used");
  if (ActiveHand().size() >= fullHand) return Refuse("Hand is full");
  ActiveHand().push_back(*card);
  // Comes last, as card points into cards_ and is invalid after the erase. The options behind it
  // move up by one, so the dropdown has to be rebuilt, which the true brings about.
  cards_.erase(card);
  return true;
}

bool ResumeGameTab::RemoveLast() {
  auto& hand = ActiveHand();
  if (hand.empty()) return Refuse("No card to remove");
  // Copied before pop_back destroys it. It goes to the end of cards_, so the dropdown lists it
  // last and not where it was before.
  cards_.push_back(hand.back());
  hand.pop_back();
  return true;
}

void ResumeGameTab::Play(const DebugPanel& panel) const {
  const auto [least, most] = std::ranges::minmax(hands_ | std::views::transform(&std::vector<game::Card>::size));
  // Hands may differ by one card, as in the middle of a trick: sizes 5, 5, 4, 5 have least 4 and
  // most 5 and pass, while 3 and 5 give 4 < 5 and are refused.
  if (least + 1 < most) {
    Refuse("Cards should be same(or one less) amount in each hand");
    return;
  }
  std::vector<game::Hand> hands;
  for (const auto seat : Players::Seats) hands.push_back({seat, hands_.at(std::size_t(seat))});
  panel.Context().startGame(panel.Factory().FromResumeState(hands));
}

void ResumeGameTab::Save() const {
  // The help is for people who edit the text by hand; Load looks up the four names and passes over
  // it.
  base::Json text{{"help", help}};
  for (const auto seat : Players::Seats) text[names[seat]] = ToDataString(hands_.at(std::size_t(seat)));
  Device().SetClipboard(text.dump());
  foundation::Log::Info(text.dump());
}

// A card may still be among those that are left; it is refused there.
void ResumeGameTab::Load() {
  base::Attempt("The hands in the clipboard", [this] {
    const auto text = base::ReadText<std::map<std::string, std::string>>(Device().Clipboard()).value;
    // at throws when the name of a seat is missing, which ends this block inside Attempt.
    for (const auto seat : Players::Seats)
      hands_.at(std::size_t(seat)) = game::CardsFromDataString(text.at(names[seat]));
  });
}

}  // namespace debug
