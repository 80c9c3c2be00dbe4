// What somebody waits for who opens the game: the first frame, and the first table that can be played at.
//
//   start_bench [<starts>] [<width>x<height>] [window]
//
// The program starts itself again and again, as the system would start it. Without a window, it draws through the same
// renderer. The fastest start says what the program needs, the middle one what else the machine did. On a busy machine,
// look at how long the main thread has worked: everything else is done beside it.

#include <spawn.h>
#include <sys/wait.h>
#include <time.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <string>
#include <vector>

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

// One start, which began at this time. Tells how long each part of it took.
void Start(double began, engine::Vector2 size, bool hasWindow, const std::string& results) {
  std::ofstream file(results, std::ios::app);
  const auto tell = [&](const char* moment) {
    const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    file << Milliseconds(CLOCK_MONOTONIC) - began << ' ' << work << ' ' << moment << '\n';
  };
  auto display = hasWindow ? engine::SdlDisplay::OpenWindow("Velmor", size) : engine::SdlDisplay::OpenOffscreen(size);
  host::Program program(engine::Folders::Find("velmor"), {}, std::move(display));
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
  file.close();
  std::_Exit(0);
}

void Measure(const std::string& program, int starts, const std::string& size, const std::string& how) {
  // A player who has agreed, and come through the tutorials.
  base::testing::TemporaryFolder data;
  const auto files = data.Path() / "velmor/files";
  std::filesystem::create_directories(files / "AppInfo");
  std::ofstream(files / "AppInfo/DataRegulationsInfoData.json") << R"({"gdpr_consent_status": 1})";
  std::ofstream(files / "preferences.json") << R"({"tutorial_completed":"true","bid_tutorial_shown":"true"})";
  setenv("XDG_DATA_HOME", data.Path().c_str(), 1);
  const auto results = data.Path() / "results";

  for (int i = 0; i < starts; ++i) {
    auto began = std::to_string(Milliseconds(CLOCK_MONOTONIC));
    std::string arguments[] = {program, "start", began, size, how, results};
    std::vector<char*> texts;
    for (auto& argument : arguments) texts.push_back(argument.data());
    texts.push_back(nullptr);
    pid_t process = 0;
    int status = 0;
    if (posix_spawn(&process, program.c_str(), nullptr, nullptr, texts.data(), environ) != 0) return;
    waitpid(process, &status, 0);
  }

  std::vector<std::string> moments;
  std::map<std::string, std::vector<double>> times, works;
  std::ifstream file(results);
  double time = 0, work = 0;
  for (std::string moment; file >> time >> work && std::getline(file >> std::ws, moment);) {
    if (!times.contains(moment)) moments.push_back(moment);
    times[moment].push_back(time);
    works[moment].push_back(work);
  }
  std::printf("%-10s ms until    fastest   middle   main thread\n", size.c_str());
  for (const auto& moment : moments) {
    auto& all = times[moment];
    std::ranges::sort(all);
    std::printf("  %-16s %9.0f %8.0f %13.0f\n", moment.c_str(), all.front(), all[all.size() / 2],
                std::ranges::min(works[moment]));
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
  if (all.size() == 5 && all[0] == "start") {
    std::sscanf(all[2].c_str(), "%fx%f", &size.x, &size.y);
    Start(std::stod(all[1]), size, all[3] == "window", all[4]);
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
