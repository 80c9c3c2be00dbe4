#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "foundation/i_logger.h"
#include "game/app/settings.h"
#include "game/flow/game_actions.h"

namespace game {

class ISpadesCoreAddOn;

// Offers to play the rest of a round at once, as soon as a seat will take every trick whatever the others play.
class TramFeature : public IAutocomplete, public IActionHandler<StartRoundActionResult> {
 public:
  // How it decides goes to `log`, if anybody wants to know.
  explicit TramFeature(const ISettings& settings, foundation::ILogger* log = nullptr)
      : settings_(settings), log_(log) {}
  void Register(const Config& config, Game& game) override;

  bool CanAutocomplete(std::int32_t seat) override;
  std::optional<std::vector<Trick>> TryGetAutoComplete(std::int32_t seat) override;
  // Whether this round is one that may be cut short.
  bool EligibilityCheck(const ISpadesCoreAddOn& core) const;

  // The player's choice counts from the next deal on.
  void Handle(const StartRoundActionResult& result) override;

 private:
  const ISettings& settings_;
  foundation::ILogger* log_;
  Game* game_ = nullptr;
};

}  // namespace game
