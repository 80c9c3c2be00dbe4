/*
 * Turns the current game, or just its config, into text on the device clipboard, and starts a game
 * from such text. Saving goes from the game through a DictionarySave to text; loading goes the
 * same way back and ends in context.startGame. Loading gives up silently when the text does not
 * fit, and then startGame is not called.
 */
#include "debug/game_clipboard.h"

#include "base/context.h"
#include "base/type_name.h"
#include "engine/device/device.h"
#include "game/app/debug_game_factory.h"
#include "game/persistence/game_loader.h"
#include "game/persistence/game_save_keys.h"

namespace debug {
namespace {

using game::DictionarySave;

engine::Device& Device() { return base::Context::Current().Get<engine::Device>(); }

void Copy(const DictionarySave& save) { Device().SetClipboard(base::WriteText(*save.Data())); }

// Closes with the word end, so no trailing comma has to be cut: two features give "[A, B, end]",
// none give "[end]".
std::string NamesOf(const game::FlatContainer<game::IFeature>& features) {
  std::string names = "[";
  for (const auto& each : features) {
    const auto& feature = *each;
    names += base::ShortNameOf(typeid(feature)) + ", ";
  }
  return names + "end]";
}

}  // namespace

void GameClipboard::SaveGame(const DebugPanelContext& context) {
  if (const auto game = context.currentGame()) Copy(game::DebugGameFactory::AsSave(*game));
}

void GameClipboard::SaveConfig(const DebugPanelContext& context) {
  const auto game = context.currentGame();
  if (!game) return;
  DictionarySave save;
  save.Set(game::GameSaveKeys::ConfigKey, *game->config);
  save.TryAdd("features", NamesOf(game->features));
  Copy(save);
}

void GameClipboard::LoadGame(const DebugPanelContext& context) {
  const auto copied = base::ReadText<DictionarySave::Texts>(Device().Clipboard());
  if (!copied) return;
  const DictionarySave save(std::make_shared<DictionarySave::Texts>(copied.value));
  // Declared outside the try, so that startGame runs after it and what startGame throws is not
  // swallowed here.
  std::shared_ptr<game::Game> loaded;
  try {
    // Without one the factory would make a new game.
    if (game::GameLoader(save).HasNormalSave()) loaded = context.gameFactory.ResumeNormal(save);
  } catch (const std::exception&) {
    return;
  }
  if (loaded) context.startGame(std::move(loaded));
}

}  // namespace debug
