#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/date_time.h"
#include "base/json.h"

namespace backend {

// A request as it arrived, over a network or from the program itself.
struct Request {
  std::string verb = "GET";
  std::string address;  // host and path: "cdn.velmor.invalid/events/first_trophy_race.json"
  std::string body = {};
  std::vector<std::pair<std::string, std::string>> headers = {};
  base::DateTime now = {};  // the game's date

  // The midnight that began its week.
  base::DateTime Monday() const { return now.Date().AddDays(-((int(now.DayOfWeek()) + 6) % 7)); }
};

struct Response {
  int status = 200;  // 0: no answer at all
  std::string body = "{}";
  std::string type = "application/json";
  double seconds = 0;                      // until it comes
  std::function<std::string()> draw = {};  // makes a body that takes long, while others are answered

  static Response Json(const base::Json& document, int status = 200) { return {status, base::WriteJson(document)}; }
};

// What the servers are told beside their requests.
struct Options {
  std::filesystem::path assets = "assets";  // the game's, some of which come from here
  base::DateTime tokensSince = {};          // older ones are refused
  // The settings have all advertisements on, or only our own "films". Without it they are as they ship.
  std::optional<std::string> ads = {};
  bool asksForNotifications = false;  // the settings have the popups that do
  std::filesystem::path events = {};  // a file for what the game tells about itself, one event a line
};

// Plays all servers below velmor.invalid. What they must know of the past they compute from the request.
class Server {
 public:
  using Service = std::function<Response(const Request& request)>;

  explicit Server(Options options = {});

  // From any thread, one at a time. 404 for what nobody serves.
  Response Answer(const Request& request);

  // "POST velmor.invalid/api/v4/init". A place that ends with "/" stands for all that lies below it, and one that
  // begins with "*" for all hosts below that one: "POST *.bidding.velmor.invalid/".
  void Serve(std::string place, Service service) { services_[std::move(place)] = std::move(service); }
  const backend::Options& Options() const { return options_; }
  // From any thread: whoever has an older one must ask for another.
  void RefuseTokensBefore(base::DateTime moment);

 private:
  const Service* Find(const std::string& verb, std::string_view place) const;
  const Service* FindAtOrAbove(std::string_view place) const;

  backend::Options options_;
  std::map<std::string, Service, std::less<>> services_;
  std::mutex mutex_;
};

}  // namespace backend
