// Draws a template into a PNG file, without a display.
//
//   shot <template> [<width>x<height>] <file.png>

#include <cstdio>
#include <iostream>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/ui/canvas.h"

using namespace engine;

namespace {

// Long enough for whatever opens to be open.
constexpr int frames = 90;

SceneObject& MakeScreen(Engine& engine) {
  auto& screen = engine.Scene().Root().AddChild("Screen");
  screen.Add<Canvas>();
  screen.Add<InputReceiver>();
  return screen;
}

void Draw(const std::string& name, Vector2 pixels, const std::string& file) {
  EngineOptions options;
  options.display = SdlDisplay::OpenOffscreen(pixels);
  Engine engine(std::move(options));
  engine.Templates().Instantiate(name, MakeScreen(engine));
  for (int frame = 0; frame < frames; ++frame) engine.Step();
  WritePng(engine.Display().Capture(engine.Graphics().Canvas().Drawn()), file);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "shot <template> [<width>x<height>] <file.png>\n";
    return 2;
  }
  Vector2 pixels{1080, 2340};
  if (count > 3 && std::sscanf(arguments[2], "%fx%f", &pixels.x, &pixels.y) != 2) {
    std::cerr << arguments[2] << " is no size like 1080x2340\n";
    return 2;
  }
  base::Context context;
  context.Log().EchoTo(true);
  try {
    Draw(arguments[1], pixels, arguments[count - 1]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
