#include <malloc.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <iostream>
#include <span>

#include "engine/device/system_plugins.h"
#include "engine/graphics/sdl_display.h"
#include "engine/window.h"
#include "host/program.h"

namespace {

constexpr const char* title = "Velmor";
constexpr const char* help = R"(Velmor, a card game for four.

  --server URL         talks to that server instead of the small one inside the program
  --frames N           draws N frames without a window, then ends

For testers:
  --debug              lays a panel over the game that leads to each of its states
  --ads                shows all advertisements; --ads=films only the game's own
  --notifications      asks whether notifications are welcome
  --qlxloglevel LEVEL  tells more on the console: Warning, Info or Verbose
)";
// A sound server that hangs would keep the program, which keeps its folder: the game could not be opened again.
constexpr unsigned longestFarewell = 2;  // seconds

// Whatever is as large as a picture goes back to the system when it is freed. Left alone, the allocator would keep more
// and more of it: a window that was resized would need twice the memory.
constexpr int smallestReturned = 1 << 20;  // bytes

using Arguments = std::span<char* const>;

void PlayInWindow(Arguments all) {
  const auto folders = engine::Folders::Find("velmor");
  auto display = engine::SdlDisplay::OpenWindow(title, folders.assets / "icon.svg");
  host::Program program(folders, all, std::move(display));
  engine::RunInWindow(program.Engine());
  program.End();
  std::signal(SIGALRM, [](int) { _exit(EXIT_SUCCESS); });
  alarm(longestFarewell);
}

// As fast as it goes.
void Draw(int frames, Arguments all) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);  // nobody listens either
  auto display = engine::SdlDisplay::OpenOffscreen();
  host::Program program(engine::Folders::Find("velmor"), all, std::move(display));
  for (int frame = 0; frame < frames && !program.Engine().IsQuitting(); ++frame) program.Engine().Step();
  std::cout << "Drew " << frames << " frames.\n";
}

}  // namespace

int main(int count, char** arguments) {
  mallopt(M_MMAP_THRESHOLD, smallestReturned);
  const Arguments all(arguments, std::size_t(count));
  const auto options = engine::ReadCommandLine(all);
  if (options->Get("help")) {
    std::cout << help;
    return 0;
  }
  const int frames = std::atoi(options->Get("frames").value_or("").c_str());
  try {
    if (frames > 0)
      Draw(frames, all);
    else
      PlayInWindow(all);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    if (frames == 0) engine::ShowMessage(title, error.what());
    return 1;
  }
}
