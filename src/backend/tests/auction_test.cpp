/*
 * Checks the prices, delays and refusals of the simulated auction. The fixture keeps one example
 * auction, which Bid changes in place before Post sends it, so a change lasts until the end of its
 * test.
 */
#include <gmock/gmock.h>

#include "backend/tests/examples.h"

namespace backend {
namespace {

using base::Json;
using ::testing::HasSubstr;

struct AuctionTest : ::testing::Test {
  Response Post(const Json& auction) {
    // The host begins with the app's name, so it is found through a wildcard for the hosts below
    // bidding.velmor.invalid.
    return server.Answer({"POST", "com.velmor.game.bidding.velmor.invalid/bks/auction", base::WriteJson(auction)});
  }
  // For this place on the screen, at this floor.
  Response Bid(const std::string& unit, float floor = 6) {
    auto& place = auction["bidder_data"]["facebook"]["imp"][0];
    place["tagid"] = unit;
    place["bidfloor"] = floor;
    return Post(auction);
  }
  // Reads the first bid alone, so it suits only auctions that are answered with one.
  double PriceOf(const std::string& unit, float floor) {
    return base::ParseJson(Bid(unit, floor).body).value["bids"][0]["price"].get<double>();
  }

  Server server;
  Json auction = Example("auction_meta.json");
};

TEST_F(AuctionTest, TheBestBidIsATenthAboveTheFloor) {
  // The default floor is 6, and a tenth more makes 6.6.
  EXPECT_EQ(Bid("4180012345_win").body,
            R"({"auction_id":"stand-in-auction","notification_data":"none","bids":[{"name":"facebook","price":6.6,)"
            R"("cur":"USD","is_bidder":true,"adunit_id":"4180012345_win",)"
            R"("sdk_rendering_data":{"bid_payload":"simulated-payload-17"}}]})");
  EXPECT_THAT(Post(Example("auction_liftoff.json")).body, HasSubstr(R"("bid_payload":"simulated-payload-18")"));
  EXPECT_EQ(PriceOf("any", -1), 2.5);
  // This unit bids below the floor, which lets a test see a bid that is too low.
  EXPECT_EQ(PriceOf("evening_low", 6), 3);
  EXPECT_EQ(PriceOf("evening_low", -1), 0);
  // The delay is a number in the response. Answer doesn't sleep for it, so whoever passes the
  // response on must do the waiting.
  EXPECT_EQ(Bid("evening_late").seconds, 30);
}

TEST_F(AuctionTest, ABidderMustAskInItsOwnForm) {
  EXPECT_EQ(Post({{"bidder_data", {{"somebody", Json::object()}}}}).body, R"({"error":"there is no such bidder"})");
  auction["bidder_data"]["facebook"]["test"] = false;
  const auto answer = Post(auction);
  EXPECT_EQ(answer.status, 400);
  EXPECT_THAT(answer.body, HasSubstr(R"(\"test\" is a boolean)"));
  // A number is what the form wants here. With it the request gets past the form and reaches the
  // check for an empty list.
  auction["bidder_data"]["facebook"]["test"] = 0;
  auction["bidder_data"]["facebook"]["imp"] = Json::array();
  EXPECT_EQ(Post(auction).body, R"({"error":"nothing is for sale"})");
}

}  // namespace
}  // namespace backend
