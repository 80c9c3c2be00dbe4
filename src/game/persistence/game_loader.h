#pragma once
#include <cstdint>
#include <memory>

#include "game/i_save.h"
#include "game/kernel/rules.h"
#include "game/model/round.h"

namespace game {

// Reads a saved game back.
class GameLoader {
 public:
  explicit GameLoader(const ISave& save) : save_(save) {}

  bool HasNormalSave() const;
  bool HasCustomDeckSave() const;  // the tutorial

  std::shared_ptr<Config> LoadConfig() const;
  // The model of a game by these rules; it has no rounds when none are saved. Throws when a text can't be read or can't
  // have been a game.
  std::shared_ptr<Model> Load(const Rules& rules) const;

 private:
  std::shared_ptr<Round> LoadRound(std::int32_t number, const Rules& rules) const;
  void LoadTricks(std::int32_t number, Round& round) const;

  const ISave& save_;
};

}  // namespace game
