// Draws a template into a PNG file, without a display.
//
//   shot <template> [<width>x<height>] [<language>] <file.png>

#include <iostream>

#include "engine/ui/canvas.h"
#include "host/register_components.h"
#include "studio.h"
#include "table/card_faces.h"
#include "ui/screens/ui_screen.h"

using namespace engine;

namespace {

// Long enough for whatever opens to be open.
constexpr int frames = 90;

// Gives the template a parent with a canvas and an input receiver, since it is instantiated alone
// and not by a running game.
SceneObject& MakeScreen(Engine& engine) {
  auto& screen = engine.Scene().Root().AddChild("Screen");
  screen.Add<Canvas>();
  screen.Add<InputReceiver>();
  return screen;
}

void Draw(const Studio& studio, const std::string& name, const std::string& file) {
  Engine engine(studio.EngineOptions());
  // Registered before Instantiate, which has to build the components that the template names.
  host::RegisterComponents(engine.Types());
  table::AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
  const auto& object = engine.Templates().Instantiate(name, MakeScreen(engine));
  // Nothing navigates to the screen here, so its opening is started by hand and runs on while the
  // loop below steps the engine. A template without such a screen is just stepped.
  if (auto* screen = object.Find<ui::UIScreenWithoutIntent>()) Detach(screen->StartOpenAnimation());
  for (int frame = 0; frame < frames; ++frame) engine.Step();
  WritePng(engine.Capture(), file);
}

}  // namespace

int main(int count, char** arguments) {
  const Studio studio(count, arguments);
  if (studio.words.size() != 2) {
    std::cerr << "shot <template> [<width>x<height>] [<language>] <file.png>\n";
    return 2;
  }
  // A failure while drawing ends with 1, wrong arguments with 2.
  try {
    Draw(studio, studio.words[0], studio.words[1]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
