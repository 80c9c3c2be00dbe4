// The bids of a round, the player's own among them.
#include "base/waits.h"
#include "game/flow/bid_tutorial.h"
#include "table/logic/default_view_logic.h"
#include "table/popups/bidding_popup.h"

namespace table {

using game::Players;

base::Task<> DefaultViewLogic::StartAuction(game::AuctionStartCommand, Token) {
  seats_.EnableOnlyTargetBids();
  layers_.EnableBiddingGameScreenState(GameView());
  return seats_.ShowTeamBids();
}

// The popup has taken its preview back and closes before this is shown: the sum would fall and rise again.
void DefaultViewLogic::OnCommand(const game::BidCommand& command) {
  const auto& [seat, bid] = command.actionResult.contract;
  if (seat == Players::SouthSeat && !config_.PlayerIsBot()) seats_.TeamBid(Players::ThisTeam).AnnounceBid(bid.Value());
  Schedule(command);
}

base::Task<> DefaultViewLogic::Bid(game::BidCommand command, Token) {
  const auto& [seat, bid] = command.actionResult.contract;
  seats_.UpdatePlayerTargetBid(seat, bid.Value());
  if (seat == Players::SouthSeat) seats_.ShowPlayersTurn(false);
  return seats_.PlayerIcon(seat).ShowTargetBidTooltip();
}

// ---- The player bids

base::Task<> DefaultViewLogic::StartBid(game::BidStartCommand command, Token token) {
  SetPlayerController(command.controller);
  if (command.controller->Seat() != Players::SouthSeat || config_.PlayerIsBot()) co_return;
  seats_.ShowPlayersTurn(true);
  const bool isBlindNil = config_.BlindNilEnabled() && !command.isRoundReplay && co_await OfferBlindNil();
  if (token.IsCancelled()) co_return;
  co_await ShowPlayersCards();
  if (token.IsCancelled()) co_return;
  if (isBlindNil) co_return SetupButtons();
  // Whoever opens something while the cards turn will bid after that.
  while (!token.IsCancelled() && navigation_.Stack().size() > 1) co_await navigation_.Top()->CloseTask();
  if (!token.IsCancelled()) co_await StartThisPlayerBidFlow(command, false, token);
}

base::Task<bool> DefaultViewLogic::OfferBlindNil() {
  const auto popup =
      navigation_.Push<BlindNilPopup>({*intent_->actionRegistry, playerController_, intent_->analytics,
                                       std::make_shared<game::Config>(*intent_->gameConfig), intent_->settings});
  layers_.EnableBiddingGameScreenState(GameView());
  return popup->CloseTask();
}

BiddingPopupIntent DefaultViewLogic::MakeBiddingIntent(const game::BidStartCommand& command) const {
  return {
      .selectedBid = command.selectedBid,
      .teamBid = command.teamBid.Value(),
      .bidElement = seats_.TeamBid(Players::ThisTeam),
      .playerController = playerController_,
      .bidHintAddOn = AddOn<meta::IBidHint>(),
      .showTutorial = shouldShowBidTutorial_,
      .rewardedBidHintProvider = intent_->rewardedBidHintProvider,
      .analytics = &intent_->analytics,
      .teamBidHighlight = elements_.teamBidHighlight,
      .hapticManager = &intent_->hapticManager,
      .nilPoints = game::ScoreDefaults::NilBonus(config_.ScoreTarget()),
      .avatars = config_.AvatarsEnabled() ? intent_->avatarsCustomisationManager : nullptr,
  };
}

// With another hand the player goes on in the same popup.
base::Task<> DefaultViewLogic::StartThisPlayerBidFlow(game::BidStartCommand command, bool hasAnotherHand, Token token) {
  const auto tutorial = AddOn<game::BidTutorialAddOn>();
  shouldShowBidTutorial_ = tutorial && tutorial->ShouldShow();
  if (shouldShowBidTutorial_) command.selectedBid = tutorial->GetRecommendedBid();

  engine::Ref<BiddingPopup> popup;
  if (hasAnotherHand) {
    popup = FindOpen<BiddingPopup>();
    popup->ChangeHandModeFinished(MakeBiddingIntent(command));
    // What the game tells meanwhile is shown after the bid.
    scheduler_->Stop();
    scheduler_ = &mainScheduler_;
    token = scheduler_->CancellationToken();
  } else {
    popup = navigation_.Push<BiddingPopup>(MakeBiddingIntent(command));
    viewRegistry_->Register(*popup);
  }
  SetUpChangeHandButton(true);
  // Opening the popup has put everything back to its place.
  layers_.EnableBiddingGameScreenState(GameView());

  co_await popup->CloseTask();
  if (popup) viewRegistry_->Unregister(*popup);
  if (token.IsCancelled()) co_return;
  SetupButtons();
  SetUpChangeHandButton(false);
  if (hasAnotherHand) scheduler_->Run();
}

// ---- All have bid

base::Task<> DefaultViewLogic::AuctionFinished(game::AuctionFinishCommand command, Token token) {
  co_await EndGameScreenBidFlow(token);
  if (token.IsCancelled()) co_return;
  if (shouldShowBidTutorial_) co_await ExplainScoring(command.auction, token);
  if (token.IsCancelled()) co_return;
  layers_.DisableBiddingGameScreenState(GameView());
  for (const auto& [seat, bid] : command.auction.contracts)
    if (bid.IsNil()) LetNilBidExplainItself(seat, bid);
}

// The bubbles with the bids make room for the counts of tricks.
base::Task<> DefaultViewLogic::EndGameScreenBidFlow(Token token) {
  for (const auto seat : Players::Seats) {
    co_await seats_.PlayerIcon(seat).HideTargetBidTooltip();
    if (token.IsCancelled()) co_return;
    co_await seats_.PlayerIcon(seat).EnableBidText(false);
    if (token.IsCancelled()) co_return;
  }
  for (const auto team : Players::TwoTeams) seats_.TeamBid(team).DisableOnlyTargetBid();
}

base::Task<> DefaultViewLogic::ExplainScoring(game::Auction auction, Token token) {
  const std::array highlights{elements_.topPlayerHighlight, elements_.teamBidHighlight, elements_.thisPlayerHighlight};
  if (navigation_.Stack().size() == 1) layers_.EnableSettingsButtonLayerOverride();  // nothing lies over the game
  for (const auto& highlight : highlights)
    if (highlight) animationManager_->PlayAnimation(highlight->Pulse());
  co_await tooltips_->ShowScoringOnboardingTooltip(std::move(auction), token);
  if (token.IsCancelled()) co_return;
  for (const auto& highlight : highlights)
    if (highlight) highlight->Disable();
  layers_.DisableSettingsButtonLayerOverride();
}

void DefaultViewLogic::LetNilBidExplainItself(std::int32_t seat, game::Bid bid) {
  using Points = game::ScoreDefaults;
  const auto target = config_.ScoreTarget();
  auto& icon = seats_.PlayerIcon(seat);
  icon.SetNilPoints(bid.IsBlind() ? Points::BlindNilBonus(target) : Points::NilBonus(target));
  nilTaps_.at(std::size_t(seat)) = icon.nilButton->clicked.Subscribe(
      [this, seat] { tooltips_->ShowNilBidTooltip(seat, scheduler_->CancellationToken()); });
}

}  // namespace table
