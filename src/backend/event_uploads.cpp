// What the game tells about itself. Each event is kept once, however often it arrives.
#include <deque>
#include <fstream>
#include <iostream>
#include <memory>
#include <set>
#include <stdexcept>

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
  // Throws std::runtime_error if it can't be written.
  explicit EventLog(std::filesystem::path path) : path_(std::move(path)) {
    std::ifstream before(path_);
    bool isCut = false;
    for (std::string line; std::getline(before, line); isCut = before.eof()) {
      if (const auto event = base::ParseJson(line).value; event.is_object())
        Remember("", event);
      else
        std::cerr << path_.string() << ": left out a line that was cut off\n";
    }
    if (!Write(isCut ? "\n" : "")) throw std::runtime_error("Events can't be written to " + path_.string());
  }

  // False if there is no room for it: then it has to come again.
  bool Take(const std::string& installId, const Json& event) {
    if (known_.contains(KeyOf("", event)) || known_.contains(KeyOf(installId, event))) return true;
    if (!Write(base::WriteJson(event) + "\n")) return false;
    Remember(installId, event);
    return true;
  }

 private:
  // The file doesn't say whose its events are.
  static std::string KeyOf(const std::string& installId, const Json& event) {
    return installId + " " + event["id"].dump() + " " + event["created_at"].get<std::string>();
  }

  // What comes twice comes soon.
  void Remember(const std::string& installId, const Json& event) {
    constexpr std::size_t most = 10'000;
    const auto [key, isNew] = known_.insert(KeyOf(installId, event));
    if (isNew) order_.push_back(*key);
    if (order_.size() > most) {
      known_.erase(order_.front());
      order_.pop_front();
    }
  }

  // All of it or, if the disk is full, nothing.
  bool Write(const std::string& text) const {
    if (path_.empty()) return true;
    std::ofstream file(path_, std::ios::app | std::ios::ate);
    if (!file) return false;
    const auto before = file.tellp();
    file << text;
    file.close();
    if (!file) std::filesystem::resize_file(path_, std::uintmax_t(before));
    return bool(file);
  }

  std::filesystem::path path_;  // empty: nobody wants to read them
  std::set<std::string> known_;
  std::deque<std::string> order_;
};

Response Upload(const Request& request, const Options& options, EventLog& log) {
  if (const auto problem = uploadBody.Mismatch(request.body)) return Malformed(*problem);
  const auto upload = base::ParseJson(request.body).value;
  const auto token = upload["token"].get<std::string>();
  if (const auto refusal = Token::Refuse(token, options)) return *refusal;
  for (const auto& event : upload["events"])
    if (!log.Take(Token::Parse(token)->installId, event)) return Response::Json({{"message", "The disk is full"}}, 503);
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
