// Where networks bid for a place on the screen. What follows the last "_" in the name of the place says how they do.
#include <algorithm>
#include <cmath>

#include "backend/form.h"
#include "backend/server.h"
#include "backend/services.h"

namespace backend {

namespace {

using base::Json;

// The parts of a bid request that all bidders have.
const std::string device = R"(
  "device": {"ifa": "text", "lmt": "integer", "dnt": "integer", "os": "text", "osv": "text"})";
// Pieces like this one have no comma at either end; the forms below add them when joining. They
// must stand above the forms, as such objects are initialized in the order of their definition.
const std::string terms = R"(
  "regs": {"coppa": "integer"}, "test": "integer", "at": "integer", "tmax": "integer", "cur": ["text"])";
const std::string placeOnScreen = R"(
  "id": "text", "instl": "integer", "tagid": "text", "bidfloor": "number", "secure": "integer",
  "banner": {"w": "integer", "h": "integer"})";

// The token is in user.buyeruid here, but in imp[0].ext.vungle.bid_token for vungle; PayloadFor
// tells the two apart by "user".
const Form facebook(R"({"bidder_data": {"facebook": {
  "id": "text", "user": {"buyeruid": "text"}, "ext": {"platformid": "text"},)" +
                    device + R"(, "app": {"publisher": {"id": "text"}, "ver": "text", "bundle": "text"},)" + terms +
                    R"(, "imp": [{)" + placeOnScreen + "}]}}}");
const Form vungle(R"({"bidder_data": {"vungle": {"id": "text",)" + device +
                  R"(, "app": {"id": "text", "ver": "text", "bundle": "text"},)" + terms + R"(, "imp": [{)" +
                  placeOnScreen + R"(, "ext": {"vungle": {"bid_token": "text"}}}]}}})");

Response RefuseBid(const std::string& why) { return Response::Json({{"error", why}}, 400); }

// "simulated-payload-17" for "simulated-token-17".
std::string PayloadFor(const Json& bid) {
  const auto& token = bid.contains("user") ? bid["user"]["buyeruid"] : bid["imp"][0]["ext"]["vungle"]["bid_token"];
  const auto text = token.get<std::string>();
  // Without a "-" find_last_of gives npos, and npos + 1 is 0, so the whole token is kept.
  return "simulated-payload-" + text.substr(text.find_last_of('-') + 1);
}

Response Answer(const Json& bids) {
  return Response::Json({{"auction_id", "stand-in-auction"}, {"notification_data", "none"}, {"bids", bids}});
}

// Finds the bidder, checks the request against its form, then lets the last word of tagid choose
// the outcome. A word that isn't listed here gets an ordinary bid.
Response Hold(const Request& request) {
  const auto auction = base::ParseJson(request.body).value;
  // Anything but an object becomes null, in which contains finds nothing, so it is refused below.
  const auto bidders = auction.is_object() ? auction.value("bidder_data", Json()) : Json();
  const bool isFacebook = bidders.contains("facebook");
  const auto* name = isFacebook ? "facebook" : "vungle";
  if (!bidders.contains(name)) return RefuseBid("there is no such bidder");
  // The reads below go straight to their keys and rest on this check.
  if (const auto problem = (isFacebook ? facebook : vungle).Mismatch(auction)) return RefuseBid(*problem);

  const auto& bid = bidders[name];
  if (bid["imp"].empty()) return RefuseBid("nothing is for sale");
  const auto unit = bid["imp"][0]["tagid"].get<std::string>();
  // "home_banner_low" gives "low"; a name without "_" is taken whole.
  const auto behaviour = unit.substr(unit.find_last_of('_') + 1);
  if (behaviour == "none") return Answer(Json::array());
  if (behaviour == "empty") return {204, ""};
  if (behaviour == "refused") return RefuseBid("there is no such bidder");
  if (behaviour == "down") return {503, ""};
  if (behaviour == "broken") return {200, "<html>"};

  const double floor = std::max(0., bid["imp"][0]["bidfloor"].get<double>());
  // Ten percent above the floor, rounded to cents, but at least 2.5: a floor of 3 gives 3.3, a
  // floor of 1 gives 2.5. With "low", a floor of 3 gives 1.5.
  const double price = behaviour == "low" ? floor / 2 : std::max(std::round(floor * 110) / 100, 2.5);
  auto answer = Answer({{{"name", name},
                         {"price", price},
                         {"cur", "USD"},
                         {"is_bidder", true},
                         {"adunit_id", unit},
                         {"sdk_rendering_data", {{"bid_payload", PayloadFor(bid)}}}}});
  // The bid itself is an ordinary one; only the seconds differ.
  if (behaviour == "late") answer.seconds = 30;
  return answer;
}

}  // namespace

// Each app has a host of its own.
void AddAuction(Server& server) { server.Serve("POST *.bidding.velmor.invalid/bks/auction", Hold); }

}  // namespace backend
