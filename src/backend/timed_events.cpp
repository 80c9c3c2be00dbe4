// The weekly trophy race and the newcomer's: which there are, and who else takes part. Texts in assets/texts/ name the
// points of a win, the prizes of a week and the level that opens the races.
#include "backend/form.h"
#include "backend/server.h"
#include "backend/services.h"
#include "base/seeded_random.h"

namespace backend {

namespace {

using base::DateTime;
using base::Json;

const Form eventsInitBody(R"({
  "app_id": "text", "install_id": "text", "account_id?": "text", "app_version": "text", "platform": "text",
  "language_code": "text", "sdk_version": "text", "utc_offset": "text", "idfv": "text"
})");

// ---- A race

struct Rival {
  int playStart;  // the minute of the day
  int shortestPlay;
  const char* curve;
  double blend;
  int seed;
  int maxScore;
};

Json ToJson(const Rival& rival) {
  return {{"play_start_time_in_minutes", rival.playStart},
          {"activity_duration_in_minutes_min", rival.shortestPlay},
          {"activity_duration_in_minutes_max", 60},
          {"progress_curve", rival.curve},
          {"progress_curve_blend", rival.blend},
          {"seed", rival.seed},
          {"max_score", rival.maxScore}};
}

// For the first, the second and so on.
Json Prizes(const std::string& race, std::initializer_list<int> experience) {
  auto prizes = Json::array();
  for (const int quantity : experience) {
    const auto id = race + "-" + std::to_string(prizes.size() + 1);
    const Json prize{{"uuid", id},
                     {"item_type", "xp"},
                     {"quantity", quantity},
                     {"payload", Json::object()},
                     {"backup", Json::array()}};
    prizes.push_back({{"rewards", Json::array({prize})}});
  }
  return prizes;
}

Json Race(int id, Json prizes, const std::vector<Rival>& rivals) {
  auto bots = Json::array();
  for (const auto& rival : rivals) bots.push_back(ToJson(rival));
  return {{"id", id},
          {"schema_type", "leaderboard"},
          {"ranked_rewards", std::move(prizes)},
          {"payload",
           {{"type", "LeaderboardSchema"},
            {"bot_configs", std::move(bots)},
            {"badge_orientation", "right"},
            {"classic_250_points_reward", 12},
            {"classic_500_points_reward", 25},
            {"hard_mode_points_reward", 6},
            {"bots_count", rivals.size()}}}};
}

// ---- The race of a week, from Monday to Sunday

struct Kind {
  int shortestPlay;
  const char* curve;
  double blend;
  std::vector<int> maxScores;
};

// They take turns.
const Kind kinds[] = {{10, "Quad", 0.0, {1200, 700, 570, 460, 370, 290, 240}},  // sprints at the end
                      {20, "Sine", 0.5, {450, 320, 260, 210, 170, 130}},        // steady
                      {15, "Quad", 0.8, {320, 260, 210, 170, 130, 110}}};       // strong at first
constexpr int rivalsInAWeek = 19;

// Who joins late in the week meets rivals who have as little time left, and who play after this minute of the day.
std::vector<Rival> RivalsOf(DateTime monday, int daysLeft, int minute) {
  constexpr int lastMinute = 24 * 60 - 1, minutesBetween = 4;
  base::SeededRandom random(int(monday.UnixSeconds() / (24 * 60 * 60)));
  const int strengthOfWeek = random.Next(20, 101), strengthOfBest = random.Next(75, 126);
  std::vector<Rival> rivals;
  for (int i = 0; i < rivalsInAWeek; ++i) {
    const auto& kind = kinds[i % 3];
    const int strength = i < 2 ? strengthOfBest : strengthOfWeek;
    rivals.push_back({std::min(minute + minutesBetween * i, lastMinute), kind.shortestPlay, kind.curve, kind.blend,
                      random.Next(0, 1'000'000),
                      (kind.maxScores[std::size_t(i / 3)] * daysLeft * strength + 350) / 700});
  }
  return rivals;
}

Json Week(DateTime monday, const std::vector<Rival>& rivals) {
  const auto start = monday.UnixSeconds(), end = monday.AddDays(7).UnixSeconds() - 1;
  const Json activity{
      {"start_at", start},
      {"end_at", end},
      {"type", "flexible"},
      {"config_ref", "trophy_race_week"},
      {"flexible", Race(1, Prizes("trophy-race-week", {1500, 1000, 700}), rivals)},
  };
  return {{"event_id", monday.Year() * 10'000 + monday.Month() * 100 + monday.Day()},
          {"event_configuration_id", 1},
          {"start_at", start},
          {"end_at", end},
          {"type_key", "leaderboard"},
          {"parameters", {{"payload", Json::object()}}},
          {"activities", Json::array({activity})}};
}

// This week's and the next: who leaves the game open over Sunday night still has one.
Response Events(const Request& request) {
  if (const auto problem = eventsInitBody.Mismatch(request.body)) return Response::Json(*problem, 400);
  const auto monday = request.Monday(), next = monday.AddDays(7);
  const int day = (request.now - monday).Days();
  const int minute = request.now.Hour() * 60 + request.now.Minute();
  return Response::Json(
      {{"events", Json::array({Week(monday, RivalsOf(monday, 7 - day, minute)), Week(next, RivalsOf(next, 7, 0))})},
       {"onboarding_events",
        Json::array({{{"type_key", "leaderboard"},
                      {"position", 0},
                      {"configuration_cdn", "https://cdn.velmor.invalid/events/first_trophy_race.json"}}})}});
}

// ---- The newcomer's race, the same for everybody and for ever

Response FirstRace(const Request&) {
  std::vector<Rival> rivals;
  for (const int maxScore : {100, 50, 30, 24, 19, 15, 11, 8}) {
    const int i = int(rivals.size());
    rivals.push_back({i * 640 % (24 * 60), 20, "Sine", 0.5, 100 * (i + 1), maxScore});
  }
  const Json activity{{"type", "flexible"},
                      {"config_ref", "trophy_race_first"},
                      {"flexible", Race(2, Prizes("trophy-race-first", {400, 300, 200}), rivals)}};
  return Response::Json({{"event_id", 1},
                         {"event_configuration_id", 2},
                         {"start_at", DateTime::Utc(2024, 1, 1).UnixSeconds()},
                         {"type_key", "leaderboard"},
                         {"parameters", {{"payload", Json::object()}}},
                         {"activities", Json::array({activity})},
                         {"onboarding",
                          {{"type", "LeaderboardOnboardingSchema"},
                           {"foreshadow_level", 2},
                           {"unlock_level", 4},
                           {"cooldown", 0},
                           {"duration", 86'400}}},
                         {"duration", 172'800}});
}

}  // namespace

void AddTimedEvents(Server& server) {
  server.Serve("POST velmor.invalid/api/v3/init", Events);
  server.Serve("POST velmor.invalid/api/v3/events/current", Events);
  server.Serve("GET cdn.velmor.invalid/events/first_trophy_race.json", FirstRace);
}

}  // namespace backend
