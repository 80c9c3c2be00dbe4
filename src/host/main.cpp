// Opens the window: the wordmark on the velvet of the table.

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <cstdlib>
#include <iostream>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>

namespace {

constexpr int width = 450, height = 975;  // fits a desktop of 1080 lines

struct Release {
  void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
  void operator()(SDL_Renderer* renderer) const { SDL_DestroyRenderer(renderer); }
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
template <class T>
using Owned = std::unique_ptr<T, Release>;

Owned<SDL_Texture> Load(SDL_Renderer& renderer, const std::string& name, int pixelsWide) {
  const std::string path = "assets/art/" + name;
  SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
  const Owned<SDL_Surface> surface(file ? IMG_LoadSizedSVG_RW(file, pixelsWide, 0) : nullptr);
  if (file) SDL_RWclose(file);
  if (!surface) throw std::runtime_error("The picture " + path + " can't be read; start the game from its own folder.");
  return Owned<SDL_Texture>(SDL_CreateTextureFromSurface(&renderer, surface.get()));
}

bool IsClosed() {
  bool closed = false;
  for (SDL_Event event; SDL_PollEvent(&event);) closed = closed || event.type == SDL_QUIT;
  return closed;
}

// Shows the window until it is closed or, without any display, for so many frames.
void Run(int frames) {
  // Left to itself, SDL would draw to nowhere where there is no display.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, frames > 0 ? "offscreen" : "x11");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) {
    throw std::runtime_error("There is no display to open a window on; please start Velmor on a desktop.");
  }
  const Owned<SDL_Window> window(SDL_CreateWindow("Velmor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                                                  height, SDL_WINDOW_ALLOW_HIGHDPI));
  const Owned<SDL_Renderer> renderer(window ? SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_PRESENTVSYNC)
                                            : nullptr);
  if (!renderer) throw std::runtime_error(std::string("The window can't be opened: ") + SDL_GetError());

  int pixelsWide = width, pixelsHigh = height;
  SDL_GetRendererOutputSize(renderer.get(), &pixelsWide, &pixelsHigh);
  const auto table = Load(*renderer, "parts/surfaces/table.svg", pixelsWide);
  const auto wordmark = Load(*renderer, "screens/pictures/wordmark.svg", pixelsWide * 2 / 3);
  SDL_Rect middle{};
  SDL_QueryTexture(wordmark.get(), nullptr, nullptr, &middle.w, &middle.h);
  middle.x = (pixelsWide - middle.w) / 2;
  middle.y = (pixelsHigh - middle.h) * 2 / 5;

  for (int frame = 0; !IsClosed() && (frames == 0 || frame < frames); ++frame) {
    SDL_RenderCopy(renderer.get(), table.get(), nullptr, nullptr);
    SDL_RenderCopy(renderer.get(), wordmark.get(), nullptr, &middle);
    SDL_RenderPresent(renderer.get());
    SDL_Delay(frames > 0 ? 0 : 10);
  }
  if (frames > 0) std::cout << "Drew " << frames << " frames.\n";
}

}  // namespace

int main(int count, char** arguments) try {
  const std::span words(arguments + 1, static_cast<std::size_t>(count - 1));
  const int frames = words.size() == 2 && words[0] == std::string("--frames") ? std::atoi(words[1]) : 0;
  if (!words.empty() && frames <= 0) {
    std::cerr << "usage: velmor [--frames NUMBER]   draws so many frames without a display and ends\n";
    return 2;
  }
  Run(frames);
  SDL_Quit();
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
