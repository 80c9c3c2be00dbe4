/*
 * Shows the bids of a round and leads the player through bidding. StartAuction prepares the table,
 * StartBid and Bid follow for the seats, and AuctionFinished swaps the bid bubbles for trick
 * counts and tells the leaderboard; Resume rebuilds the same picture from bids already made. The
 * player's own bid runs through one popup, which stays open when the hand is changed.
 * shouldShowBidTutorial_ is set when that popup is prepared and read again when the auction ends.
 */
#include "table/logic/auction.h"

#include "game/flow/bid_tutorial.h"
#include "table/popups/bidding_popup.h"
#include "ui/animation.h"

namespace table {

using game::Players;

// The layers change at once; the returned task covers just the showing of the team bids.
base::Task<> Auction::StartAuction(game::AuctionStartCommand, Token) {
  seats_.EnableOnlyTargetBids();
  game_->layers.EnableBiddingGameScreenState();
  return seats_.ShowTeamBids();
}

// The popup has taken its preview back and closes before this is shown: the sum would fall and rise again.
void Auction::Announce(const game::BidCommand& command) {
  const auto& [seat, bid] = command.actionResult.contract;
  if (seat == Players::SouthSeat && !game_->config.PlayerIsBot())
    seats_.TeamBid(Players::ThisTeam).AnnounceBid(bid.Value());
}

base::Task<> Auction::Bid(game::BidCommand command, Token) {
  const auto& [seat, bid] = command.actionResult.contract;
  seats_.UpdatePlayerTargetBid(seat, bid.Value());
  if (seat == Players::SouthSeat) seats_.ShowPlayersTurn(false);
  return seats_.PlayerIcon(seat).ShowTargetBidTooltip();
}

base::Task<> Auction::Resume(game::BySeat<game::Bid> auction, Token token) {
  // With four bids the auction is over and each seat gets its bid as text. With three, the bidding
  // view is started and the three bubbles appear one after another, each awaited.
  const bool isFinished = auction.size() == Players::PlayerCount;
  Detach(isFinished ? seats_.ShowTeamBids() : StartAuction({}, token));
  for (const auto& [seat, bid] : auction) {
    seats_.UpdatePlayerTargetBid(seat, bid.Value());
    if (isFinished) {
      Detach(seats_.PlayerIcon(seat).EnableBidText());
      if (bid.IsNil()) LetNilBidExplainItself(seat, bid);
    } else {
      co_await seats_.PlayerIcon(seat).ShowTargetBidTooltip();
      if (token.IsCancelled()) co_return;
    }
  }
  if (isFinished) leaderboard_->AuctionFinished();
}

// ---- The player bids

base::Task<> Auction::StartBid(game::BidStartCommand command, Token token) {
  // Other seats, and a bot in the player's place, bid without any popup.
  if (command.controller->Seat() != Players::SouthSeat || game_->config.PlayerIsBot()) co_return;
  seats_.ShowPlayersTurn(true);
  // The tests run from left to right, so the offer is not even opened when blind nil is off or the
  // round is a replay.
  const bool isBlindNil = game_->config.BlindNilEnabled() && !command.isRoundReplay && co_await OfferBlindNil();
  if (token.IsCancelled()) co_return;
  // Comes after the offer, because a blind nil has to be decided before the cards are seen.
  co_await game_->ShowPlayersCards();
  if (token.IsCancelled()) co_return;
  // The bid is already made, so the bidding popup is skipped and just the buttons are set up.
  if (isBlindNil) co_return aids_->SetupButtons();
  // Whoever opens something while the cards turn will bid after that.
  while (!token.IsCancelled() && game_->navigation.Stack().size() > 1) co_await game_->navigation.Top()->CloseTask();
  if (!token.IsCancelled()) co_await StartThisPlayerBidFlow(command, false, token);
}

base::Task<bool> Auction::OfferBlindNil() {
  return game_->navigation
      .Push<BlindNilPopup>({*services_.actionRegistry, game_->playerController, services_.analytics,
                            std::make_shared<game::Config>(*services_.gameConfig), services_.settings})
      ->CloseTask();
}

// Reads shouldShowBidTutorial_, so that must be set first. The services go in as plain pointers
// and must outlive the popup.
BiddingPopupIntent Auction::MakeBiddingIntent(const game::BidStartCommand& command) const {
  return {
      .selectedBid = command.selectedBid,
      .teamBid = command.teamBid.Value(),
      .bidElement = seats_.TeamBid(Players::ThisTeam),
      .playerController = game_->playerController,
      .bidHintAddOn = game_->AddOn<meta::IBidHint>(),
      .showTutorial = shouldShowBidTutorial_,
      .rewardedBidHintProvider = &services_.rewardedBidHintProvider,
      .analytics = &services_.analytics,
      .teamBidHighlight = elements_.teamBidHighlight,
      .hapticManager = &services_.hapticManager,
      .nilPoints = game::ScoreDefaults::NilBonus(game_->config.ScoreTarget()),
      .avatars = game_->config.AvatarsEnabled() ? &services_.avatarsCustomisationManager : nullptr,
  };
}

base::Task<> Auction::ChangeHandBidStart(game::BidStartCommand command, Token token) {
  if (command.controller->Seat() != Players::SouthSeat) return base::Task<>::FromResult();
  seats_.ShowPlayersTurn(true);
  return StartThisPlayerBidFlow(std::move(command), true, std::move(token));
}

// With another hand the player goes on in the same popup.
base::Task<> Auction::StartThisPlayerBidFlow(game::BidStartCommand command, bool hasAnotherHand, Token token) {
  const auto tutorial = game_->AddOn<game::BidTutorialAddOn>();
  shouldShowBidTutorial_ = tutorial && tutorial->ShouldShow();
  // The recommended bid replaces the one that came with the command, in this coroutine's own copy.
  if (shouldShowBidTutorial_) command.selectedBid = tutorial->GetRecommendedBid();

  engine::Ref<BiddingPopup> popup;
  if (hasAnotherHand) {
    // The popup must still be open, since it is used without a test. It was registered when first
    // pushed, so that isn't repeated here.
    popup = game_->FindOpen<BiddingPopup>();
    popup->ChangeHandModeFinished(MakeBiddingIntent(command));
    // What the game tells meanwhile is shown after the bid.
    schedulers_->ReturnToGame();
    // Read after ReturnToGame, so that cancellation follows the scheduler that is current from
    // here on and not the token passed in.
    token = schedulers_->Current().CancellationToken();
  } else {
    popup = game_->navigation.Push<BiddingPopup>(MakeBiddingIntent(command));
    game_->viewRegistry->Register(*popup);
  }
  aids_->SetUpChangeHandButton(true);

  co_await popup->CloseTask();
  // Done before the token is checked, so a cancelled flow doesn't leave the popup registered. The
  // reference may be empty by now, hence the test.
  if (popup) game_->viewRegistry->Unregister(*popup);
  if (token.IsCancelled()) co_return;
  aids_->SetupButtons();
  // After SetupButtons, which may have brought the hint back; with false this hides the
  // change-hand button and leaves the hint alone.
  aids_->SetUpChangeHandButton(false);
  // Commands held back during the bid run last, when the popup is closed and the buttons are in
  // place.
  if (hasAnotherHand) schedulers_->Current().Run();
}

// ---- All have bid

base::Task<> Auction::AuctionFinished(game::AuctionFinishCommand command, Token token) {
  co_await EndGameScreenBidFlow(token);
  if (token.IsCancelled()) co_return;
  if (shouldShowBidTutorial_) co_await ExplainScoring(command.auction, token);
  if (token.IsCancelled()) co_return;
  // The bidding layers stay on through the scoring explanation and go after it.
  game_->layers.DisableBiddingGameScreenState();
  leaderboard_->AuctionFinished();
  for (const auto& [seat, bid] : command.auction.contracts)
    if (bid.IsNil()) LetNilBidExplainItself(seat, bid);
}

// The bubbles with the bids make room for the counts of tricks.
base::Task<> Auction::EndGameScreenBidFlow(Token token) {
  // Strictly one seat after another: each bubble is gone before its text appears, and the next
  // seat waits for both.
  for (const auto seat : Players::Seats) {
    co_await seats_.PlayerIcon(seat).HideTargetBidTooltip();
    if (token.IsCancelled()) co_return;
    co_await seats_.PlayerIcon(seat).EnableBidText();
    if (token.IsCancelled()) co_return;
  }
  for (const auto team : Players::TwoTeams) seats_.TeamBid(team).DisableOnlyTargetBid();
}

base::Task<> Auction::ExplainScoring(game::Auction auction, Token token) {
  // Any of these may be missing and is then skipped. The pulses run while the tooltip is awaited
  // and fade once it ends.
  const std::array highlights{elements_.topPlayerHighlight, elements_.teamBidHighlight, elements_.thisPlayerHighlight};
  game_->layers.EnableSettingsButtonLayerOverride();
  for (const auto& highlight : highlights)
    if (highlight) game_->animationManager->PlayAnimation(highlight->Pulse());
  co_await game_->tooltips->ShowScoringOnboardingTooltip(std::move(auction), token);
  if (token.IsCancelled()) co_return;
  for (const auto& highlight : highlights)
    if (highlight) highlight->FadeOut()->Play();
  game_->layers.DisableSettingsButtonLayerOverride();
}

void Auction::LetNilBidExplainItself(std::int32_t seat, game::Bid bid) {
  using Points = game::ScoreDefaults;
  const auto target = game_->config.ScoreTarget();
  auto& icon = seats_.PlayerIcon(seat);
  icon.SetNilPoints(bid.IsBlind() ? Points::BlindNilBonus(target) : Points::NilBonus(target));
  // One slot for each seat, so a new nil replaces the seat's earlier subscription. The token is
  // fetched at the tap, not now, because the current scheduler may have changed by then.
  nilTaps_.at(std::size_t(seat)) = icon.nilButton->clicked.Subscribe(
      [this, seat] { game_->tooltips->ShowNilBidTooltip(seat, schedulers_->Current().CancellationToken()); });
}

}  // namespace table
