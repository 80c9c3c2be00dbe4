// What the table tells the popups at the end of a round. Pairs belong to the teams: the player's, then the other.
// Services live at least as long as the popups, and only what says so may be null.
#pragma once
#include <array>
#include <cstdint>
#include <memory>

#include "analytics/i_analytics.h"
#include "base/cancellation.h"
#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "meta/i_avatars.h"
#include "meta/i_power_ups.h"
#include "meta/i_rewarded_ad_item_provider.h"

namespace table {

template <class T>
using ByTeam = std::array<T, 2>;

// Cancelled by whoever wants no more animations at the end of this round. The popups in a row share it.
struct RoundCompletePopupIntent {
  base::CancellationSource tokenSource;
};

struct RoundDetailsPopupIntent {
  std::int32_t roundNumber = 0;
  ByTeam<std::int32_t> bids{};
  ByTeam<std::int32_t> tricks{};
  ByTeam<std::int32_t> bidScore{};
  ByTeam<std::int32_t> handScore{};  // of the whole round
  ByTeam<std::int32_t> lastScore{};  // the total before it
  ByTeam<std::int32_t> totalScore{};
  ByTeam<std::int32_t> bags{};
  ByTeam<std::int32_t> nilScore{};
  ByTeam<std::int32_t> bagPenalty{};
  ByTeam<std::int32_t> totalBags{};
  bool sandbagsEnabled = false;
  analytics::IAnalytics* analytics = nullptr;
  bool victory = false;  // of the player's team: in the game if that has ended, else in this round
  bool gameEnded = false;
  const meta::IAvatars* avatarsManager = nullptr;
  bool avatarsEnabled = false;
};

struct RoundResultPopupIntent {
  std::int32_t roundNumber = 0;
  std::int32_t scoreToReach = 0;
  RoundDetailsPopupIntent detailsIntent{};
  ByTeam<std::int32_t> roundScore{};
  ByTeam<std::int32_t> totalScore{};
  ByTeam<bool> sandbagPenalty{};
  ByTeam<bool> nilPenalty{};
  ByTeam<bool> nilSecured{};
  device::ISoundManager* soundManager = nullptr;
  analytics::IAnalytics* analytics = nullptr;
  device::IHapticFeedbackManager* hapticFeedbackManager = nullptr;
  base::CancellationSource tokenSource{};
  const meta::IAvatars* avatarsManager = nullptr;
  bool avatarsEnabled = false;
  std::shared_ptr<meta::IReplayRound> replayRoundAddOn{};  // null in games without it
  meta::IRewardedAdItemProvider* rewardedReplayRoundPowerUpProvider = nullptr;

  bool endedByMercyRule = false;  // the game, if it has ended

  bool HasWonRound() const { return roundScore[0] > roundScore[1]; }
};

}  // namespace table
