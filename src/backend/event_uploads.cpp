// What the game tells about itself. Each event is kept once, however often it arrives.
#include <deque>
#include <fstream>
#include <iostream>
#include <memory>
#include <set>

#include "backend/form.h"
#include "backend/services.h"
#include "backend/tokens.h"

namespace backend {

namespace {

using base::Json;

const Form uploadBody(R"({
  "wifi": "boolean", "token": "text", "events": [{
    "id": "integer", "name": "text", "game_type|null": "text", "screen_name|null": "text", "argument_type|null": "text",
    "argument_value|null": "text", "subgame|null": "text", "payload|null": {"*": "anything"}, "created_at": "text",
    "app_version": "text", "offline": "boolean", "session_id": "integer"
  }]
})");

class EventLog {
 public:
  explicit EventLog(const std::filesystem::path& path) {
    if (path.empty()) return;
    std::ifstream before(path);
    bool isCut = false;
    for (std::string line; std::getline(before, line); isCut = before.eof()) {
      if (const auto event = base::ParseJson(line).value; event.is_object())
        Remember("", event);
      else
        std::cerr << path.string() << ": left out a line that was cut off\n";
    }
    file_.open(path, std::ios::app);
    if (isCut) file_ << std::endl;
  }

  void Take(const std::string& installId, const Json& event) {
    if (known_.contains(KeyOf("", event)) || !Remember(installId, event)) return;
    file_ << base::WriteJson(event) << std::endl;
  }

 private:
  // The file doesn't say whose its events are.
  static std::string KeyOf(const std::string& installId, const Json& event) {
    return installId + " " + event["id"].dump() + " " + event["created_at"].get<std::string>();
  }

  // False for one that is known. What comes twice comes soon.
  bool Remember(const std::string& installId, const Json& event) {
    constexpr std::size_t most = 10'000;
    const auto [key, isNew] = known_.insert(KeyOf(installId, event));
    if (isNew) order_.push_back(*key);
    if (order_.size() > most) {
      known_.erase(order_.front());
      order_.pop_front();
    }
    return isNew;
  }

  std::set<std::string> known_;
  std::deque<std::string> order_;
  std::ofstream file_;
};

Response Upload(const Request& request, const Options& options, EventLog& log) {
  if (const auto problem = uploadBody.Mismatch(request.body)) return Malformed(*problem);
  const auto upload = base::ParseJson(request.body).value;
  const auto token = upload["token"].get<std::string>();
  if (const auto refusal = Token::Refuse(token, options)) return *refusal;
  for (const auto& event : upload["events"]) log.Take(Token::Parse(token)->installId, event);
  return {};
}

}  // namespace

void AddEventUploads(Server& server) {
  const auto& options = server.Options();
  server.Serve("POST velmor.invalid/api/v4/events/log",
               [&options, log = std::make_shared<EventLog>(options.events)](const Request& request) {
                 return Upload(request, options, *log);
               });
}

}  // namespace backend
