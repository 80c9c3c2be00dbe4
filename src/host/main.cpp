#include <cstdlib>
#include <iostream>
#include <span>
#include <string_view>

#include "engine/graphics/sdl_display.h"
#include "engine/window.h"
#include "host/program.h"

namespace {

// Without a display: so many frames as fast as they go.
void Run(host::Program& program, int frames) {
  for (int frame = 0; frame < frames && !program.Engine().IsQuitting(); ++frame) program.Engine().Step();
  std::cout << "Drew " << frames << " frames.\n";
}

}  // namespace

int main(int count, char** arguments) try {
  const std::span all(arguments, std::size_t(count));
  int frames = 0;
  for (std::size_t i = 1; i + 1 < all.size(); ++i)
    if (all[i] == std::string_view("--frames")) frames = std::atoi(all[i + 1]);
  if (frames > 0) setenv("SDL_AUDIODRIVER", "dummy", 0);  // nobody listens either
  auto display = frames > 0 ? engine::SdlDisplay::OpenOffscreen() : engine::SdlDisplay::OpenWindow("Velmor");
  host::Program program(engine::Folders::Find("velmor"), all.subspan(1), std::move(display));
  if (frames > 0)
    Run(program, frames);
  else
    engine::RunInWindow(program.Engine());
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
