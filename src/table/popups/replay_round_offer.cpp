/*
 * Decides whether a lost round may be replayed and keeps the answer only in the button's active
 * state, which IsOffered reads back.
 */
#include "table/popups/replay_round_offer.h"

#include "meta/power_ups/earn_power_up.h"

namespace table {

void ReplayRoundOffer::SetUp(const RoundResultPopupIntent& intent) {
  addOn_ = intent.replayRoundAddOn;
  provider_ = intent.rewardedReplayRoundPowerUpProvider;
  // A tie is no loss, nor is a weaker last round in a game that was won.
  const bool hasLost = intent.roundScore[0] < intent.roundScore[1] && !intent.detailsIntent.victory;
  const bool isOffered = hasLost && addOn_ && addOn_->IsAvailable();
  replayRoundButton->Object().SetActive(isOffered);
  if (!isOffered) return;
  replayRoundButton->SetAdEnabled(!addOn_->Unlimited(), true);
  replayRoundButton->SetCounter(int(addOn_->ItemsCount()), true);
}

void ReplayRoundOffer::ShowFtue() {
  if (!IsOffered() || addOn_->FtueTooltipShown()) return;
  replayRoundTooltip->ShowFtue();
  addOn_->MarkFtueTooltipAsShown();
}

base::Task<bool> ReplayRoundOffer::Request() {
  const bool canReplay = co_await EarnPowerUp(addOn_, *provider_, replayRoundTooltip);
  // The popup may be gone after the wait; false then keeps ResultPopup::Replay from closing it.
  co_return IsAlive() && canReplay;
}

}  // namespace table
