#include <unistd.h>

#include <cstdlib>
#include <iostream>
#include <span>
#include <string_view>

#include "engine/graphics/sdl_display.h"
#include "engine/window.h"
#include "host/program.h"

namespace {

constexpr const char* title = "Velmor";
// A sound server that hangs would keep the program, which keeps its folder: the game could not be opened again.
constexpr unsigned longestFarewell = 10;  // seconds

using Arguments = std::span<char* const>;

// Given with --frames, for a run without a display; otherwise 0.
int FramesToDraw(Arguments all) {
  for (std::size_t i = 1; i + 1 < all.size(); ++i)
    if (all[i] == std::string_view("--frames")) return std::atoi(all[i + 1]);
  return 0;
}

void PlayInWindow(Arguments all) {
  const auto folders = engine::Folders::Find("velmor");
  auto display = engine::SdlDisplay::OpenWindow(title, folders.assets / "icon.svg");
  host::Program program(folders, all, std::move(display));
  engine::RunInWindow(program.Engine());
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
  const Arguments all(arguments, std::size_t(count));
  const int frames = FramesToDraw(all);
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
