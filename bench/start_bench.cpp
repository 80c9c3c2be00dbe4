// What somebody waits for who opens the game: the window, its first picture, and the first table that can be played at.
//
//   start_bench [<starts>] [<width>x<height>] [window]
//
// The program starts itself again and again, as the system would start it, in turn with all its services and with
// settings that leave them idle. Without a window, it draws through the same renderer. The fastest start says what the
// program needs, the middle one what else the machine did. On a busy machine, look at how long the main thread has
// worked: everything else is done beside it. The memory includes what the graphics driver takes.

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <time.h>

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/testing/temporary_folder.h"
#include "base/waits.h"
#include "engine/graphics/sdl_display.h"
#include "host/application.h"
#include "host/program.h"

namespace {

double Milliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

// Of this process alone.
double MegabytesInUse() {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);)
    if (line.starts_with("RssAnon:")) return std::stod(line.substr(8)) / 1000;
  return 0;
}

using Tell = std::function<void(const char*)>;

int TellOfWindow(void* tell, SDL_Event* event) {
  if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_SHOWN)
    (*static_cast<Tell*>(tell))("window");
  return 0;
}

// One start, which began at this time. Tells how long each part of it took.
void Start(double began, engine::Vector2 size, bool hasWindow, const std::string& results,
           const std::filesystem::path& assets) {
  std::ofstream file(results, std::ios::app);
  Tell tell = [&](const char* moment) {
    const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    file << Milliseconds(CLOCK_MONOTONIC) - began << ' ' << work << ' ' << moment << '\n';
  };
  SDL_AddEventWatch(TellOfWindow, &tell);
  auto folders = engine::Folders::Find("velmor");
  folders.assets = assets;
  auto display = hasWindow ? engine::SdlDisplay::OpenWindow("Velmor", assets / "icon.svg", size)
                           : engine::SdlDisplay::OpenOffscreen(size);
  host::Program program(folders, {}, std::move(display));
  tell("program made");
  auto& engine = program.Engine();
  const auto tellOfFirstFrame = [](auto tell) -> base::Task<> {
    co_await base::EndOfFrame();
    tell("first frame");
  };
  Detach(tellOfFirstFrame(tell));
  engine.Step();
  const auto& application = *engine.Scene().Find<host::Application>();
  constexpr double patience = 10'000;
  double last = Milliseconds(CLOCK_MONOTONIC);
  while (!application.IsPlayable() && last < began + patience) {
    const double now = Milliseconds(CLOCK_MONOTONIC);
    engine.Step((now - std::exchange(last, now)) / 1000);
  }
  tell(application.IsPlayable() ? "playable" : "given up");
  file << MegabytesInUse() << " 0 memory in MB\n";
  file.close();
  std::_Exit(0);
}

// The game's assets, but with settings by which no service has anything to do.
void MakeIdle(const std::filesystem::path& assets, const std::filesystem::path& idle) {
  std::filesystem::create_directories(idle / "resources");
  for (const auto& entry : std::filesystem::directory_iterator(assets))
    if (entry.path().filename() != "resources")
      std::filesystem::create_symlink(entry.path(), idle / entry.path().filename());
  for (const auto& entry : std::filesystem::directory_iterator(assets / "resources"))
    std::filesystem::copy(entry.path(), idle / "resources" / entry.path().filename());
  std::ifstream file(assets / "resources/RemoteConfig.json");
  auto settings = base::Json::parse(file);
  settings["telemetry"]["enabled"] = false;
  settings["popups"]["order"] = base::Json::array();
  settings["leaderboards_settings"]["unlock_level"] = 1'000'000;
  settings["ad_remote_config"].erase("rewarded_video_adslots");
  std::ofstream(idle / "resources/RemoteConfig.json") << settings;
  for (const char* address : {"OrdellAppData.json", "QLXLiveOpsConfig.json"}) {
    std::ifstream named(assets / "resources" / address);
    const std::string text(std::istreambuf_iterator<char>(named), {});
    std::ofstream(idle / "resources" / address) << boost::replace_all_copy(text, "https://", "nowhere://");
  }
}

using Figures = std::map<std::string, std::vector<double>>;

struct Results {
  std::vector<std::string> moments;
  Figures times, works;
};

Results Read(const std::filesystem::path& path) {
  Results results;
  std::ifstream file(path);
  double time = 0, work = 0;
  for (std::string moment; file >> time >> work && std::getline(file >> std::ws, moment);) {
    if (!results.times.contains(moment)) results.moments.push_back(moment);
    results.times[moment].push_back(time);
    results.works[moment].push_back(work);
  }
  return results;
}

void Run(const std::string& program, std::vector<std::string> arguments) {
  arguments.insert(arguments.begin(), program);
  std::vector<char*> texts;
  for (auto& argument : arguments) texts.push_back(argument.data());
  texts.push_back(nullptr);
  pid_t process = 0;
  int status = 0;
  if (posix_spawn(&process, program.c_str(), nullptr, nullptr, texts.data(), environ) == 0)
    waitpid(process, &status, 0);
}

void Measure(const std::string& program, int starts, const std::string& size, const std::string& how) {
  // A player who has agreed, and come through the tutorials.
  base::testing::TemporaryFolder data;
  const auto files = data.Path() / "velmor/files";
  std::filesystem::create_directories(files / "AppInfo");
  std::ofstream(files / "AppInfo/DataRegulationsInfoData.json") << R"({"gdpr_consent_status": 1})";
  std::ofstream(files / "preferences.json") << R"({"tutorial_completed":"true","bid_tutorial_shown":"true"})";
  setenv("XDG_DATA_HOME", data.Path().c_str(), 1);
  const auto assets = engine::Folders::Find("velmor").assets;
  MakeIdle(assets, data.Path() / "idle");

  for (int i = 0; i < starts; ++i) {
    for (const auto& [results, folder] : {std::pair("with", assets), std::pair("without", data.Path() / "idle")})
      Run(program, {"start", std::to_string(Milliseconds(CLOCK_MONOTONIC)), size, how, data.Path() / results, folder});
  }

  auto with = Read(data.Path() / "with"), without = Read(data.Path() / "without");
  std::printf("%-10s ms until    fastest   middle   main thread    without services\n", size.c_str());
  for (const auto& moment : with.moments) {
    std::printf("  %-16s", moment.c_str());
    for (auto* results : {&with, &without}) {
      auto& all = results->times[moment];
      if (all.empty()) continue;
      std::ranges::sort(all);
      std::printf(" %9.0f %8.0f %13.0f", all.front(), all[all.size() / 2], std::ranges::min(results->works[moment]));
    }
    std::printf("\n");
  }
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  int starts = 20;
  std::vector<std::string> sizes;
  std::string how;
  const std::vector<std::string> all(arguments + 1, arguments + count);
  engine::Vector2 size;
  if (all.size() == 6 && all[0] == "start") {
    std::sscanf(all[2].c_str(), "%fx%f", &size.x, &size.y);
    Start(std::stod(all[1]), size, all[3] == "window", all[4], all[5]);
  }
  for (const auto& argument : all) {
    if (std::sscanf(argument.c_str(), "%fx%f", &size.x, &size.y) == 2)
      sizes.push_back(argument);
    else if (argument == "window")
      how = argument;
    else
      starts = std::max(1, std::atoi(argument.c_str()));
  }
  if (sizes.empty()) sizes = {"540x1170", "1080x2340"};
  for (const auto& each : sizes) Measure(std::filesystem::canonical("/proc/self/exe"), starts, each, how);
}
