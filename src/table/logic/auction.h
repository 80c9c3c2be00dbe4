#pragma once
#include "table/logic/aids.h"
#include "table/logic/leaderboard_view.h"
#include "table/logic/schedulers.h"
#include "table/popups/bidding_intents.h"

namespace table {

// The bids of a round, the player's own among them.
class Auction : public GamePart {
 public:
  Auction(std::shared_ptr<RunningGame> game, std::shared_ptr<Schedulers> schedulers, std::shared_ptr<Aids> aids,
          std::shared_ptr<LeaderboardView> leaderboard)
      : GamePart(std::move(game)),
        schedulers_(std::move(schedulers)),
        aids_(std::move(aids)),
        leaderboard_(std::move(leaderboard)) {}

  // Counted before it is shown.
  void Announce(const game::BidCommand& command);
  // In a game that goes on.
  base::Task<> Resume(game::BySeat<game::Bid> auction, Token token);
  // The nils explain themselves no more.
  void ForgetTaps() { nilTaps_ = {}; }

  // ---- What the game tells
  base::Task<> StartAuction(game::AuctionStartCommand command, Token token);
  base::Task<> StartBid(game::BidStartCommand command, Token token);
  base::Task<> Bid(game::BidCommand command, Token token);
  base::Task<> AuctionFinished(game::AuctionFinishCommand command, Token token);
  // With another hand.
  base::Task<> ChangeHandBidStart(game::BidStartCommand command, Token token);

 private:
  base::Task<bool> OfferBlindNil();
  base::Task<> StartThisPlayerBidFlow(game::BidStartCommand command, bool hasAnotherHand, Token token);
  BiddingPopupIntent MakeBiddingIntent(const game::BidStartCommand& command) const;
  base::Task<> EndGameScreenBidFlow(Token token);
  base::Task<> ExplainScoring(game::Auction auction, Token token);
  // Once it is tapped.
  void LetNilBidExplainItself(std::int32_t seat, game::Bid bid);

  std::shared_ptr<Schedulers> schedulers_;
  std::shared_ptr<Aids> aids_;
  std::shared_ptr<LeaderboardView> leaderboard_;
  std::array<base::Subscription, 4> nilTaps_;
  bool shouldShowBidTutorial_ = false;
};

}  // namespace table
