// Plays a game on its screen without a display, and draws every moment in which it waits for the player.
//
//   table_game [<width>x<height>] [<language>] [<pictures> = 12] <folder>

#include <cstdio>
#include <iostream>

#include "engine/graphics/sdl_display.h"
#include "engine/texts/texts.h"
#include "film.h"
#include "table/card_faces.h"
#include "table/testing/game_scene.h"

namespace {

constexpr int seed = 7;

void Play(engine::Vector2 pixels, int pictures, const std::filesystem::path& folder) {
  engine::EngineOptions options;
  options.display = engine::SdlDisplay::OpenForPictures(pixels);
  engine::Engine engine(std::move(options));
  table::AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
  table::testing::GameScene scene(engine);
  Film film(engine, folder);
  scene.Start(seed);
  for (int picture = 1; picture <= pictures && scene.newGames.empty(); ++picture) {
    while (!scene.IsWaitingForPlayer()) engine.Step();
    film.Step(1);
    film.Still((picture < 10 ? "0" : "") + std::to_string(picture));
    scene.Act();
    film.Step(0.5);
  }
}

}  // namespace

int main(int count, char** arguments) {
  base::Context context;
  context.Log().EchoTo(true);
  const auto texts = std::make_shared<engine::Texts>("assets/texts");
  context.Set(texts);
  engine::Vector2 pixels{1080, 2340};
  int pictures = 12;
  std::string folder;
  for (int index = 1; index < count; ++index) {
    const std::string word = arguments[index];
    engine::Vector2 size;
    if (std::sscanf(word.c_str(), "%fx%f", &size.x, &size.y) == 2)
      pixels = size;
    else if (index + 1 == count)
      folder = word;
    else if (!texts->SetCurrentLanguage(word))
      pictures = std::atoi(word.c_str());
  }
  if (folder.empty()) {
    std::cerr << "table_game [<width>x<height>] [<language>] [<pictures>] <folder>\n";
    return 2;
  }
  Play(pixels, pictures, folder);
}
