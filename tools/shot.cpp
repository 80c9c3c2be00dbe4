// Draws a template into a PNG file, without a display.
//
//   shot <template> [<width>x<height>] [<language>] <file.png>

#include <cstdio>
#include <iostream>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/texts/texts.h"
#include "engine/ui/canvas.h"
#include "host/register_components.h"
#include "table/card_faces.h"
#include "ui/screens/ui_screen.h"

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
  options.display = SdlDisplay::OpenForPictures(pixels);
  Engine engine(std::move(options));
  host::RegisterComponents(engine.Types());
  table::AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
  const auto& object = engine.Templates().Instantiate(name, MakeScreen(engine));
  if (auto* screen = object.Find<ui::UIScreenWithoutIntent>()) Detach(screen->StartOpenAnimation());
  for (int frame = 0; frame < frames; ++frame) engine.Step();
  WritePng(engine.Capture(), file);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "shot <template> [<width>x<height>] [<language>] <file.png>\n";
    return 2;
  }
  Vector2 pixels{1080, 2340};
  base::Context context;
  context.Log().EchoTo(true);
  const auto texts = std::make_shared<Texts>("assets/texts");
  context.Set(texts);
  for (int index = 2; index < count - 1; ++index) {
    if (std::sscanf(arguments[index], "%fx%f", &pixels.x, &pixels.y) == 2) continue;
    if (texts->SetCurrentLanguage(arguments[index])) continue;
    std::cerr << arguments[index] << " is neither a size like 1080x2340 nor a language\n";
    return 2;
  }
  try {
    Draw(arguments[1], pixels, arguments[count - 1]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
