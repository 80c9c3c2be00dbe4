// What the game offers beside its tables: a shop, timed events with chests to open, and campaigns.
#include <algorithm>
#include <functional>
#include <memory>

#include "backend/campaigns.h"
#include "backend/documents.h"
#include "backend/form.h"
#include "backend/server.h"
#include "backend/services.h"

namespace backend {

namespace {

using base::Json;

// The members that every request here begins with, in this order. OpenChests needs one more after
// them, so the braces are added below.
const std::string whoAsks = R"(
  "app_id": "text", "install_id": "text", "account_id": "text", "app_version": "text", "platform": "text",
  "language_code": "text", "sdk_version": "text", "utc_offset": "text", "idfv": "text",
  "attributes": [{"key": "text", "arguments": {"value": "integer"}}],
  "triggers|null": [{"key": "text", "arguments": {"*": "anything"}}]
)";
const Form requestBody("{" + whoAsks + "}");
const Form chestsBody("{" + whoAsks + R"(, "chests": [{"chest_jwt": "text", "earned_at": "integer"}]})");

Response Refuse(const std::string& problem) { return Response::Json({{"error", problem}}, 422); }

// The documents in assets/campaigns/ hold for every week: the times are put in here.
class LiveOps {
 public:
  // Keeps nothing but the folder, so each handler can hold its own copy, and changed documents
  // show at the next request.
  explicit LiveOps(std::filesystem::path folder) : folder_(std::move(folder)) {}

  Json Catalogue(const Request& request) const {
    auto catalogue = Read("catalog.json");
    catalogue["preset"]["valid_to"] = EndOfWeek(request);
    return catalogue;
  }

  Json Events(const Request& request) const {
    const auto monday = request.Monday();
    // Only the first event of the document is used; it is copied and then changed.
    auto event = Read("events.json")[0];
    // The year's last two digits and the number of this Monday within the year: day 12 in a year
    // ending in 26 gives 2600 + 18 / 7 = 2602. The id thus stays the same all week and changes
    // with the next.
    event["event_id"] = monday.Year() % 100 * 100 + (monday.DayOfYear() + 6) / 7;
    const auto setTimes = [&](Json& part) {
      part["start_at"] = monday.UnixSeconds();
      // An end written in the document is kept, while the start is always replaced.
      if (!part.contains("end_at")) part["end_at"] = EndOfWeek(request);
    };
    setTimes(event);
    std::ranges::for_each(event["activities"], setTimes);
    return Json::array({event});
  }

  // Each time the last card of the collection comes out.
  Response OpenChests(const Request& request) const {
    if (const auto problem = chestsBody.Mismatch(request.body)) return Refuse(*problem);
    const auto chests = base::ParseJson(request.body).value["chests"];
    // One unknown chest refuses the whole request. An empty list passes and brings the card all
    // the same.
    for (const auto& chest : chests)
      if (!chest["chest_jwt"].get<std::string>().starts_with("sample.chest.")) return Refuse("There is no such chest");
    auto events = Events(request);
    auto& activities = events[0]["activities"];
    // Leaves only the collection in the answer. The document must have an activity of that type,
    // since the result of the search isn't checked. It is copied before the list that holds it is
    // replaced.
    activities = Json::array({*std::ranges::find(activities, "collection", [](auto& each) { return each["type"]; })});
    // Nothing is remembered between requests: this changes only the copy that is sent.
    activities[0]["collection"]["cards"].back().update({{"quantity", 1}, {"new", 1}});
    return Response::Json({{"events", events}});
  }

 private:
  // The first moment of the next Monday, the same that Campaigns::Complete puts into the samples.
  static std::int64_t EndOfWeek(const Request& request) { return request.Monday().AddDays(7).UnixSeconds(); }
  Json Read(const char* name) const { return ReadDocument(folder_ / name); }

  std::filesystem::path folder_;
};

}  // namespace

void AddLiveOps(Server& server) {
  const LiveOps liveOps(server.Options().assets / "campaigns");
  // Checks the body before any answer is made, so the functions given to it can count on its
  // members, such as the "triggers" that Campaigns::Answer reads.
  const auto serve = [&](const std::string& path, std::function<Json(const Request&)> answer) {
    server.Serve("POST liveops.velmor.invalid/api/" + path, [answer = std::move(answer)](const Request& request) {
      const auto problem = requestBody.Mismatch(request.body);
      return problem ? Refuse(*problem) : Response::Json(answer(request));
    });
  };
  serve("v2/init", [liveOps](const Request& request) -> Json {
    return {{"catalog", liveOps.Catalogue(request)}, {"events", liveOps.Events(request)}, {"debug", nullptr}};
  });
  // Shared by two handlers, so the bundles are packed once for both.
  const auto campaigns = std::make_shared<Campaigns>(server.Options().assets / "campaigns");
  serve("v1/campaigns", [campaigns](const Request& request) { return campaigns->Answer(request); });
  serve("v1/catalog", [liveOps](const Request& request) -> Json { return {{"catalog", liveOps.Catalogue(request)}}; });
  serve("v1/piggy_banks/current", [campaigns](const Request& request) -> Json {
    return {{"piggy_bank", campaigns->Sample("piggy_bank", request)}};
  });
  serve("v2/events/current",
        [liveOps](const Request& request) -> Json { return {{"events", liveOps.Events(request)}}; });
  // Not registered through serve: requestBody would refuse "chests" as unknown, and OpenChests has
  // refusals of its own.
  server.Serve("POST liveops.velmor.invalid/api/v2/events/open_chests",
               [liveOps](const Request& request) { return liveOps.OpenChests(request); });
}

}  // namespace backend
