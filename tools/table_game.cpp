// Plays a game on its screen without a display, and draws every moment in which it waits for the player.
//
//   table_game [<width>x<height>] [<language>] [<pictures> = 12] <folder>

#include <iostream>

#include "film.h"
#include "studio.h"
#include "table/card_faces.h"
#include "table/testing/game_scene.h"

namespace {

constexpr int seed = 7;

void Play(const Studio& studio, int pictures, const std::filesystem::path& folder) {
  engine::Engine engine(studio.EngineOptions());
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
  const Studio studio(count, arguments);
  const auto& words = studio.words;
  if (words.empty() || words.size() > 2) {
    std::cerr << "table_game [<width>x<height>] [<language>] [<pictures>] <folder>\n";
    return 2;
  }
  Play(studio, words.size() == 2 ? std::atoi(words[0].c_str()) : 12, words.back());
}
