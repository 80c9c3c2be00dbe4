/*
 * Turns won games into due requests for a rating. Each counted win and each new configuration runs
 * UpdateTriggerConditions, which compares the win count with NextStep and sets shouldShowNextTime;
 * the flow clears that flag when it takes up the ask. State is read from the save once, at
 * construction, and written back after changes, while the configuration stays at its defaults
 * until Init.
 */
#include "meta/screens/rate_us_flow_controller.h"

#include "game/kernel/players.h"
#include "game/model/results.h"
#include "meta/online.h"

namespace meta {
namespace {

constexpr std::int32_t mostCustomPopups = 3;
constexpr std::int32_t mostNativePopups = 1;

}  // namespace

RateUsFlowController::RateUsFlowController(ConfigSource& configSource, game::ISave& save)
    : configSource_(configSource), save_(save), state_(save.Get<RateUsFlowState>(StateKey)) {}

bool RateUsFlowController::WillShowRateUs() const { return state_.shouldShowNextTime && IsOnline(); }

void RateUsFlowController::ApplyRemoteConfig() {
  config_ = configSource_.Load().result;
  // A cap that is missing, zero or negative becomes 3 here, and the native one below becomes 1.
  if (config_.customPopupCap <= 0) config_.customPopupCap = mostCustomPopups;
  if (config_.nativePopupCap < 1) config_.nativePopupCap = mostNativePopups;
  // New settings can make an old count due at once: with 4 wins, a trigger lowered from 5 to 2
  // gives 4 % 2 == 0, so the ask is due and 2 wins remain.
  UpdateTriggerConditions();
  Save();
}

void RateUsFlowController::MarkFlowAsComplete() {
  MarkCustomPopupAsShown();
  MarkNativePopupAsShown();
}

void RateUsFlowController::OnEventHandler(const game::GameFinishEvent& event) {
  if (event.gameResult.Winner() != game::Players::ThisTeam || state_.shouldShowNextTime) return;
  ++state_.winCount;
  UpdateTriggerConditions();
  Save();
}

std::int32_t RateUsFlowController::NextStep() const {
  if (state_.customShownCounter == 0) return config_.triggerWinCount;
  // Nobody who never loved the game is asked by the store.
  const bool hasEnough = !CanShowCustomRateUs() && state_.nativeShownCounter == 0;
  // With caps of 3 and 1, three own screens without the store's question give 0, and so does one
  // store question; otherwise the cooldown applies.
  return hasEnough || !CanShowNativeRateUs() ? 0 : config_.cooldownWinCount;
}

void RateUsFlowController::UpdateTriggerConditions() {
  if (state_.shouldShowNextTime || state_.winCount <= 0) return;
  const auto step = NextStep();
  if (step <= 0 || state_.winCount % step != 0) return;
  state_.winCount -= step;
  state_.shouldShowNextTime = true;
}

}  // namespace meta
