#include "table/popups/replay_round_offer.h"

#include "base/context.h"
#include "engine/device/device.h"

namespace table {

void ReplayRoundOffer::SetUp(const RoundResultPopupIntent& intent) {
  addOn_ = intent.replayRoundAddOn;
  provider_ = intent.rewardedReplayRoundPowerUpProvider;
  const bool hasLost = intent.roundScore[0] < intent.roundScore[1] && !intent.detailsIntent.victory;
  const bool isOffered = hasLost && addOn_ && addOn_->IsAvailable();
  replayRoundButton->Object().SetActive(isOffered);
  if (!isOffered) return;
  replayRoundButton->SetAdEnabled(!addOn_->Unlimited(), true);
  replayRoundButton->SetCounter(int(addOn_->ItemsCount()), true);
}

void ReplayRoundOffer::ShowFtue() {
  if (!replayRoundButton->Object().IsActiveSelf() || addOn_->FtueTooltipShown()) return;
  replayRoundTooltip->ShowFtue();
  addOn_->MarkFtueTooltipAsShown();
}

base::Task<bool> ReplayRoundOffer::Request() {
  if (CanUse()) co_return true;
  if (base::Context::Current().Get<engine::Device>().Facts().reachability == engine::Reachability::None) {
    replayRoundTooltip->ShowConnectionLost();
    co_return false;
  }
  if (!provider_->HasCachedRewardedVideo()) {
    replayRoundTooltip->ShowNoAdAvailable();
    co_return false;
  }
  co_await provider_->RequestRewardedItem();
  co_return IsAlive() && CanUse();
}

}  // namespace table
