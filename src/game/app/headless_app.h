#pragma once
#include <cstdint>
#include <memory>

#include "game/app/app_data.h"
#include "game/app/game_factory.h"
#include "game/app/game_services.h"
#include "game/app/settings.h"
#include "game/kernel/save.h"
#include "game/model/results.h"

namespace game {

// All that games need where there is no app around them: a save in memory, settings, and a factory. For programs that
// play, measure and test. Needs a current context.
class HeadlessApp {
 public:
  // A second one over the same texts is the app after a restart.
  explicit HeadlessApp(IGameServices& services,
                       std::shared_ptr<DictionarySave::Texts> texts = std::make_shared<DictionarySave::Texts>());
  ~HeadlessApp();

  DictionarySave save;
  Settings settings{save};
  AppData appData{save};

  GameFactory& Factory() { return *factory_; }

  // A normal game with computer players in all seats, dealt from this seed.
  std::shared_ptr<Game> CreateGame(std::int32_t seed);
  // Starts the game and runs frames until it is over, or until so many rounds are played.
  GameResult Play(Game& game, int mostRounds = 1000);

 private:
  struct Neighbours;
  std::unique_ptr<Neighbours> neighbours_;
  std::unique_ptr<GameFactory> factory_;
};

}  // namespace game
