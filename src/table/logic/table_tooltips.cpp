/*
 * Fills in, places, shows and hides the table's tooltips. Every movement goes through Play(),
 * which hands it to the animation manager and returns the wait for its end; callers either wait
 * for that or detach it. Tooltips that a tap may close use TapOr(), which listens to the card
 * input handler until the tap or another end comes. Before a tooltip about bids is shown, others
 * that could be in its way are hidden.
 */
#include "table/logic/table_tooltips.h"

#include <stdexcept>

#include "analytics/i_event_names.h"
#include "base/waits.h"
#include "ui/widgets/labels.h"

namespace table {

namespace Screens = analytics::VelmorScreenNames;

using game::Players;

namespace {

constexpr float nilBidTooltipDuration = 2;

// Their outer edges are in line, however long the text is.
void PlaceBelow(const engine::SceneObject& panel, engine::SceneObject& tooltip) {
  // Takes the panel's position for its middle. A panel at x = -300 that is 200 wide gives outwards
  // = -0.5, so the tooltip's pivot is its left edge (0) and lies at -400, the panel's left edge.
  // At x = 300 the pivot is 1 and lies at 400, the right edge. Longer texts therefore grow towards
  // the middle of the screen.
  const float x = panel.AnchoredPosition().x, outwards = x < 0 ? -0.5f : 0.5f;
  auto rect = tooltip.RectInParent();
  rect.pivot.x = 0.5f + outwards;
  rect.position.x = x + outwards * panel.Size().x;
  tooltip.SetRectInParent(rect);
}

}  // namespace

TableTooltips::TableTooltips(const DefaultGameScreenElements& elements, Seats& seats,
                             std::shared_ptr<AnimationManager> animationManager,
                             std::shared_ptr<CardInputHandler> cardInputHandler, analytics::IAnalytics& analytics)
    : followSuit_(elements.followSuitTooltip),
      noSpadesBroken_(elements.noSpadesBrokenTooltip),
      scoringOnboarding_(elements.scoringOnboardingTooltip),
      sandbagPenalty_(elements.sandbagPenaltyTooltip),
      bustedNilPenalty_(elements.bustedNilPenaltyTooltip),
      seats_(seats),
      animationManager_(std::move(animationManager)),
      cardInputHandler_(std::move(cardInputHandler)),
      analytics_(analytics) {}

int TableTooltips::GetTextSuitSpriteIndex(game::Suit suit) {
  switch (suit) {
    case game::Suit::Hearts:
      return 0;
    case game::Suit::Diamonds:
      return 1;
    case game::Suit::Spades:
      return 2;
    case game::Suit::Clubs:
      return 3;
  }
  throw std::out_of_range("suit");
}

void TableTooltips::DisableTooltips() {
  // The Refs to derived tooltips are converted by hand, because a braced list in a loop needs one
  // type for all its elements.
  for (const engine::Ref<ui::Tooltip>& tooltip :
       {noSpadesBroken_, followSuit_, engine::Ref<ui::Tooltip>(bustedNilPenalty_),
        engine::Ref<ui::Tooltip>(sandbagPenalty_)}) {
    Hide(tooltip);
    tooltip->Disable();
  }
}

base::Task<> TableTooltips::Play(const std::shared_ptr<ui::TweenAnimation>& animation) {
  animationManager_->PlayAnimation(animation);
  return animation->WaitForCompletion();
}

// ---- Until the player taps

// Ends with a tap beside the interface, or when it is over by itself. Then nobody listens for taps any more.
base::Task<> TableTooltips::TapOr(std::function<bool()> isOver) const {
  // Shared, because the tap's callback and the condition of the wait both use this flag.
  const auto isTapped = std::make_shared<bool>(false);
  // The subscription has to stay in a named local: it lasts as long as that does, which is until
  // the wait below is over.
  const auto tap = cardInputHandler_->onDismiss.Subscribe([isTapped] { *isTapped = true; });
  co_await base::WaitUntil([isTapped, isOver = std::move(isOver)] { return *isTapped || isOver(); });
}

// Tooltip and token are taken by value, since the coroutine goes on after a caller that detaches
// it has returned.
base::Task<> TableTooltips::ShowSkippableTooltip(engine::Ref<ui::Tooltip> tooltip, base::CancellationToken token,
                                                 float duration) {
  if (tooltip->IsShown()) co_return;
  const auto shown = Play(tooltip->ShowTooltip(duration));
  // Showing isn't waited for directly, so a tap counts from the first moment. A tap or the end of
  // the animation leads to hiding; a cancelled token ends the wait too, but starts no further
  // movement.
  co_await TapOr([shown, token] { return shown.IsCompleted() || token.IsCancelled(); });
  if (!token.IsCancelled()) co_await HideTooltip(*tooltip);
}

base::Task<> TableTooltips::ShowTooltipWithTapToClose(engine::Ref<ui::Tooltip> tooltip, base::CancellationToken token,
                                                      float duration) {
  if (tooltip->IsShown()) co_return;
  // Unlike in ShowSkippableTooltip(), a tap during this animation doesn't close the tooltip, as
  // TapOr() starts to listen only afterwards.
  co_await Play(tooltip->ShowTooltip(duration));
  if (token.IsCancelled()) co_return;
  co_await TapOr([token] { return token.IsCancelled(); });
  if (!token.IsCancelled()) co_await HideTooltip(*tooltip);
}

// ---- Why a card can't be played

void TableTooltips::ShowWrongCardTooltip(game::Suit allowedSuit) {
  analytics_.SendVelmorScreenShownEvent(Screens::FollowSuit);
  ui::SetLabel(*followSuit_->tooltipText, "table.follow_suit");
  // The text gets the suit as the index of its picture, for example "1" for diamonds.
  followSuit_->SetParameter("SUIT", std::to_string(GetTextSuitSpriteIndex(allowedSuit)));
  Detach(ShowTooltip(*followSuit_));
}

void TableTooltips::ShowSpadeCardTooltip() {
  analytics_.SendVelmorScreenShownEvent(Screens::SpadesUnbroken);
  Detach(ShowTooltip(*noSpadesBroken_));
}

// ---- What was lost

base::Task<> TableTooltips::ShowSandbagPenaltyTooltip(std::int32_t team, std::int32_t points) {
  analytics_.SendVelmorScreenShownEvent(Screens::SandbagPenalty);
  sandbagPenalty_->SetVariant(team == Players::OpponentTeam);
  sandbagPenalty_->SetParameter("POINTS", std::to_string(points));
  PlaceBelow(seats_.TeamBid(team).Object(), sandbagPenalty_->Object());
  return ShowTooltip(*sandbagPenalty_);
}

base::Task<> TableTooltips::ShowBustedNilTooltip(std::int32_t seat, std::int32_t points) {
  analytics_.SendVelmorScreenShownEvent(Screens::NilBusted);
  bustedNilPenalty_->SetVariant(seat);
  bustedNilPenalty_->SetParameter("POINTS", std::to_string(points));
  return ShowTooltip(*bustedNilPenalty_);
}

// ---- What bids are worth

void TableTooltips::ShowNilBidTooltip(std::int32_t seat, base::CancellationToken token) {
  // The seat's own tooltip isn't hidden: if it is shown already, ShowSkippableTooltip() returns at
  // once and leaves it as it is.
  for (const auto other : Players::Seats)
    if (other != seat) Hide(seats_.PlayerIcon(other).GetNilBidTooltip());
  HideAutoTooltips();
  Detach(ShowSkippableTooltip(seats_.PlayerIcon(seat).GetNilBidTooltip(), std::move(token), nilBidTooltipDuration));
}

base::Task<> TableTooltips::ShowScoringOnboardingTooltip(game::Auction auction, base::CancellationToken token) {
  // Both South and North must have a contract by now, as both are dereferenced here.
  const auto bid = auction.GetContract(Players::SouthSeat)->bid;
  const auto teamBid = bid.Value() + auction.GetContract(Players::NorthSeat)->bid.Value();
  ui::SetLabel(*scoringOnboarding_->tooltipText, bid.IsNil() ? "table.scoring_nil" : "table.scoring");
  scoringOnboarding_->SetParameter("TEAMBID", std::to_string(teamBid));
  // Ten points for each trick that the team has bid: 4 from South and 3 from North give a TEAMBID
  // of 7 and a REWARD of 70.
  scoringOnboarding_->SetParameter("REWARD", std::to_string(10 * teamBid));
  analytics_.SendVelmorScreenShownEvent(Screens::Scoring);
  HideManualTooltips();
  return ShowTooltipWithTapToClose(scoringOnboarding_, std::move(token), 0);
}

void TableTooltips::HideManualTooltips() {
  for (const auto seat : Players::Seats) Hide(seats_.PlayerIcon(seat).GetNilBidTooltip());
}

void TableTooltips::HideAutoTooltips() {
  for (const engine::Ref<ui::Tooltip>& tooltip :
       {followSuit_, engine::Ref<ui::Tooltip>(sandbagPenalty_), scoringOnboarding_,
        engine::Ref<ui::Tooltip>(bustedNilPenalty_), noSpadesBroken_})
    Hide(tooltip);
}

}  // namespace table
