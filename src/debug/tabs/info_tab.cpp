/*
 * Builds rows of facts about the device, the app and the current game, for a tester to copy.
 * Values are read once, while the rows are built, and turned into text there, so a later change
 * shows after a rebuild. Rows about seeds are added when there is a game and it has what they
 * show.
 */
#include <boost/algorithm/string/join.hpp>

#include "ads/i_advertising_id_manager.h"
#include "base/context.h"
#include "base/number_format.h"
#include "base/record_json.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "engine/device/device.h"
#include "foundation/i_app_info_provider.h"
#include "game/app/game_config.h"
#include "game/kernel/game.h"
#include "game/model/round.h"
#include "meta/achievements/achievement_manager.h"

namespace debug {
namespace {

std::string Size(engine::Vector2 screen) {
  // The casts drop fractions, so the text shows whole pixels.
  return base::FormatText("Screen size {0}x{1}", {int(screen.x), int(screen.y)});
}

std::string Offsets(engine::Vector2 screen, engine::Rect safeArea) {
  // What is left beyond the far corner of the safe area: x is the gap on the right and y the one
  // at the top, as y counts from the bottom. A 1000x2000 screen with a safe area at 0, 50 of size
  // 1000x1850 gives Left 0, Top 100, Right 0, Bottom 50.
  const auto most = screen - safeArea.Max();
  return base::FormatText("Left {0}, Top {1}, Right {2}, Bottom {3}",
                          {int(safeArea.x), int(most.y), int(most.x), int(safeArea.y)});
}

std::string RoundSeeds(const game::GameModel::RoundList& rounds) {
  std::vector<std::string> seeds;
  // Rounds without a seed are left out, so a place in the text need not match the number of the
  // round.
  for (const auto& round : rounds)
    if (round->ContainsKey("seed")) seeds.push_back(std::to_string(round->Seed()));
  return boost::join(seeds, ", ");
}

}  // namespace

Elements InfoTab(const DebugPanelContext& context) {
  const auto& app = context.appInfo;
  const auto& device = base::Context::Current().Get<engine::Device>().Facts();
  Elements rows{
      Copyable("Device ID:\n{0}", device.uniqueId),
      Copyable("IDFA:\n{0}", context.advertisingIdManager.AdvertisingId()),
      Copyable("IDFA status:\n{0}", base::EnumText(context.advertisingIdManager.Status())),
      Copyable("Server environment\n{0}", app.GetBaseUri(app.Environment())),
      Copyable("External ID\n{0}", app.ExternalId()),
      Copyable("External ID\n{0}", context.achievementManager.Reporter().GetUserId()),
      Copyable("Device screen info: \n{0}", Size(device.pixelSize)),
      Copyable("Safe Area offsets: \n{0}", Offsets(device.pixelSize, device.safeArea)),
  };
  if (const auto game = context.currentGame()) {
    // Asked first, so that Get runs only when the config has the key.
    if (game->config->ContainsKey(game::GameConfig::SeedKey))
      rows.push_back(Copyable("Game Seed: {0}", std::to_string(game->config->Get<int>(game::GameConfig::SeedKey))));
    // A null list gives no row; an empty one gives a row with nothing after the colon.
    if (const auto* rounds = game::GameModel(*game->model).Rounds())
      rows.push_back(Copyable("Round Seeds: {0}", RoundSeeds(*rounds)));
  }
  return rows;
}

}  // namespace debug
