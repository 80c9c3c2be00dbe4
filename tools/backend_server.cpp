// All servers that the game talks to, as real HTTP on this machine. `help` says how it is used.

#include <unistd.h>

#include <atomic>
#include <boost/describe/enum.hpp>
#include <chrono>
#include <cstdint>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <syncstream>
#include <thread>

#include "backend/http.h"
#include "base/number_in.h"
#include "base/record_json.h"
#include "engine/storage/folders.h"
#include "engine/testing/loopback_server.h"
#include "foundation/http/without_tokens.h"

namespace {

// Runs one backend::Server behind a loopback HTTP server and spoils its answers on request. main
// reads the words into the port, the moods and the options, then starts the loopback server and
// sleeps while requests are served. Each request text goes to Answer together with the next mood
// in turn; Answer prints it through Show, then lets the backend answer it, or an invented reply
// takes its place. The backend, the list of moods and the turn counter are shared by all requests.
constexpr const char* help = R"(All servers that the game talks to, as real HTTP on this machine. In another terminal:

  backend_server [<port>] [--moods=<mood>,<mood>...] [--ads[=films]] [--notifications] [--events <file>]
  ./play --server http://127.0.0.1:8080

Shows every request, and writes each new event of the game into the file. With --ads the game gets settings that have
all advertisements on, or only our own films, with --notifications such that ask whether it may send them. The moods
take turns, one for each:

  good      answers as it should
  slow      answers after three seconds
  silent    never answers
  failing   says that it is broken
  refusing  from now on takes no token that it gave before
  rubbish   answers with something else
  half      breaks off in the middle of its answer
)";

enum class Mood { good, slow, silent, failing, refusing, rubbish, half };
BOOST_DESCRIBE_ENUM(Mood, good, slow, silent, failing, refusing, rubbish, half)

std::vector<Mood> ReadMoods(const std::string& names) {
  std::vector<Mood> moods;
  std::istringstream parts(names);
  // Repeats and order are kept, since the list is a timetable: "good,good,failing" makes each
  // third request fail.
  for (std::string name; std::getline(parts, name, ',');) {
    const auto mood = base::EnumFromText<Mood>(name);
    if (!mood) throw std::runtime_error("There is no such mood: " + name);
    moods.push_back(*mood);
  }
  return moods;
}

void Show(const backend::Request& request, Mood mood) {
  // The osyncstream collects the whole record and passes it on at the end of the statement, so
  // requests answered on different threads don't mix their lines.
  std::osyncstream(std::cout) << request.now.ToText() << ' ' << request.verb << ' ' << request.address << " ("
                              << base::EnumText(mood) << ")\n"
                              << foundation::WithoutTokens(request.body) << '\n'
                              << std::flush;
}

std::string Answer(backend::Server& server, const std::string& text, Mood mood) {
  using namespace std::chrono_literals;
  const auto request = backend::ReadHttp(text);
  Show(request, mood);
  if (mood == Mood::slow) std::this_thread::sleep_for(3s);
  if (mood == Mood::silent) std::this_thread::sleep_for(24h);
  // Failing and rubbish return before AnswerHttp, so the backend's state stays as if the request
  // had never come. The other moods reach the backend.
  if (mood == Mood::failing) return backend::WriteHttp({500, "Something is broken."});
  // The limit lies a second after the request's own time, 12:00:01 for one at 12:00:00, and is set
  // before AnswerHttp, so this same request already meets it.
  if (mood == Mood::refusing) server.RefuseTokensBefore(request.now.AddSeconds(1));
  if (mood == Mood::rubbish) return backend::WriteHttp({200, "<html>Welcome to our hotel!</html>", "text/html"});
  auto answer = backend::AnswerHttp(server, text);
  // The backend has handled the request completely by now; only the reply is cut, from 301 bytes
  // to 150.
  if (mood == Mood::half) answer.resize(answer.size() / 2);
  return answer;
}

}  // namespace

int main(int count, char** arguments) try {
  int port = 8080;
  std::vector<Mood> moods{Mood::good};
  backend::Options options{.assets = engine::Folders::Find("velmor").assets};
  const std::vector<std::string> all(arguments + 1, arguments + count);
  // "--events" as the last word has no file after it, so it fails that test, is no number either,
  // and ends in the help text.
  for (std::size_t i = 0; i < all.size(); ++i) {
    constexpr std::string_view moodsOption = "--moods=";
    if (all[i].starts_with(moodsOption))
      moods = ReadMoods(all[i].substr(moodsOption.size()));
    else if (all[i] == "--events" && i + 1 < all.size())
      options.events = all[++i];
    else if (all[i] == "--ads")
      options.ads = "";
    else if (all[i] == "--ads=films")
      options.ads = "films";
    else if (all[i] == "--notifications")
      options.asksForNotifications = true;
    else if (const auto number = base::NumberIn<std::uint16_t>(all[i]))
      port = *number;
    else {
      std::cout << help;
      return all[i] == "--help" ? 0 : 1;
    }
  }
  backend::Server server(options);
  // With two moods the requests numbered 0, 1, 2 get the first, the second and the first again.
  std::atomic<std::size_t> turn = 0;
  // Declared after the server, the moods and the counter, because its callback refers to them and
  // it must be destroyed before they are.
  const engine::testing::LoopbackServer loopback(
      [&](const std::string& request) { return Answer(server, request, moods[turn++ % moods.size()]); }, port);
  std::cout << "Listening at " << loopback.Url("") << std::endl;
  pause();
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
