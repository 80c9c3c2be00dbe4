/*
 * Slides in a panel of four rows, one for each suit, and marks in them the cards it is given. A
 * row builds its thirteen cards when it is created, and the panel later addresses them by index
 * alone. Init has to come first, as it keeps the darkener and the height at which the panel rests.
 * Showing resets the rows, then returns one timeline for sound, darkening, movement and marks;
 * hiding stops that timeline and clears the marks at its own end.
 */
#include "meta/screens/remaining_cards_screen_controller.h"

#include <stdexcept>

#include "engine/engine.h"
#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"

namespace meta {
namespace {

using game::Card;
using game::Suit;

// The order is the index in the row and has to agree with RankToIndex. The strings also name the
// child objects and end the sprite keys, as in "cards/rank_10".
constexpr const char* ranks[] = {"2", "3", "4", "5", "6", "7", "8", "9", "10", "j", "q", "k", "a"};

// Shares of the card.
constexpr engine::Rect rankPlace{0.19f, 0.49f, 0.62f, 0.42f};
// The suit ends at a height of 0.09 + 0.31 = 0.40 and the rank begins at 0.49, so they don't
// overlap.
constexpr engine::Rect suitPlace{0.22f, 0.09f, 0.56f, 0.31f};

engine::Rect PartOf(engine::Rect whole, engine::Rect shares) {
  return engine::Rect::Between(whole.At(shares.Min()), whole.At(shares.Max()));
}

}  // namespace

void SmallCard::Draw(engine::Painter& painter, engine::Color shade) {
  const auto area = Object().Area();
  // The paper goes first, or it would cover the signs.
  painter.Draw(*paper, area, paperColor * shade);
  painter.Draw(*rank, PartOf(area, rankPlace), signColor * shade);
  painter.Draw(*suit, PartOf(area, suitPlace), signColor * shade);
}

// ---- A suit

void SuitRow::Created() {
  for (const char* rank : ranks) AddCard(rank);
}

void SuitRow::AddCard(const char* rank) {
  auto& object = Object().AddChild(rank);
  // The place comes from the number of cards made so far, so cards_ may grow only after this. With
  // a width of 40 and a distance of 50 the first card is centred at 20, the third at 120.
  object.SetRectInParent({.anchorMin = {0, 0.5f},
                          .anchorMax = {0, 0.5f},
                          .position = {cardSize.x / 2 + distance * float(cards_.size()), 0},
                          .size = cardSize});
  auto& card = object.Add<SmallCard>();
  card.takesTouches = false;
  card.paper = paper;
  card.rank = engine::Engine::Current().Graphics().Art().Get(std::string("cards/rank_") + rank);
  card.suit = suit;
  auto& player = object.Add<engine::ClipPlayer>();
  player.playsAutomatically = false;
  cards_.emplace_back(player);
}

void SuitRow::Reset() const {
  for (const auto& card : cards_) {
    card->clip = hideClip;
    card->Play();
  }
}

engine::TimelinePtr SuitRow::Mark(std::vector<int> indices, float interval) const {
  // The count and the clips are set during this call; only the playing waits for the timeline. A
  // card given twice is counted twice.
  count->SetText(std::to_string(indices.size()));
  auto marking = engine::MakeTimeline();
  for (const int index : indices) {
    auto& card = *cards_[std::size_t(index)];
    card.clip = showClip;
    // With an interval of 0.1 the third card starts after 0.2 seconds.
    marking->Append(ui::IfAlive(card, [&card] { card.Play(); }));
    marking->AppendInterval(interval);
  }
  return marking;
}

// ---- The panel

int RemainingCardsScreenController::RankToIndex(game::Rank rank) {
  // The ace has number 1 but stands last: 1 gives 12, 2 gives 0, 13 gives 11. Mark doesn't check
  // its indices, so a bad number has to stop here.
  const int number = static_cast<int>(rank);
  if (number < 1 || number > 13) throw std::out_of_range("rank: there is none of the number " + std::to_string(number));
  return number == 1 ? 12 : number - 2;
}

void RemainingCardsScreenController::Init(ui::DarkenerController& darkener) {
  darkener_ = darkener;
  // Has to be read before the first showing, which moves the panel away from this place.
  targetYPos_ = Object().AnchoredPosition().y;
}

void RemainingCardsScreenController::ResetNumbers() const {
  for (const auto* row : Rows()) row->Reset();
}

void RemainingCardsScreenController::MovePanel(engine::Timeline& timeline, float alpha, float y) const {
  timeline.Join(FadeTo(*canvasGroup, alpha, appearDuration).With(engine::Ease::OutCubic));
  const engine::Vector2 place{Object().AnchoredPosition().x, y};
  timeline.Join(MoveAnchoredTo(Object(), place, appearDuration).With(engine::Ease::OutCubic));
}

engine::TimelinePtr RemainingCardsScreenController::ShowRemainingCards(const std::vector<Card>& cards) {
  // In the order of the rows.
  std::array<std::vector<int>, 4> indices;
  // The same order as in Rows(), since indices[i] goes to Rows()[i].
  constexpr std::array suits{Suit::Diamonds, Suit::Clubs, Suit::Hearts, Suit::Spades};
  for (std::size_t i = 0; i < suits.size(); ++i)
    for (const auto& card : cards)
      if (card.suit == suits[i]) indices[i].push_back(RankToIndex(card.rank));

  // Set at once and not in the timeline, so the panel starts unseen and from its starting height.
  canvasGroup->alpha = 0;
  Object().SetAnchoredPosition({Object().AnchoredPosition().x, showStartYPos});
  ResetNumbers();
  auto showing = engine::MakeSequence();
  showing->Append([sound = appearSfx] { ui::PlaySound(sound); });
  showing->Join(darkener_->ShowDarkener());
  MovePanel(*showing, 1, targetYPos_);
  // Inserted at time 0, so the four rows are marked side by side and not one after another.
  for (std::size_t i = 0; i < suits.size(); ++i) showing->Insert(0, Rows()[i]->Mark(indices[i], interval));
  return showAnimation_ = showing;
}

engine::TimelinePtr RemainingCardsScreenController::HideRemainingCards() {
  // Otherwise both timelines would drive the same alpha and position.
  if (showAnimation_) showAnimation_->Kill();
  auto hiding = engine::MakeSequence();
  hiding->Append([sound = hideSfx] { ui::PlaySound(sound); });
  hiding->Append(darkener_->HideDarkener());
  MovePanel(*hiding, 0, showStartYPos);
  // Appended last, so the marks go when the panel has already faded.
  hiding->Append(ui::IfAlive(*this, [this] { ResetNumbers(); }));
  return hiding;
}

}  // namespace meta
