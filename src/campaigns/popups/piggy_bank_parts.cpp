/*
 * Works out what a piggy bank's parts show: its fill level, whether its button is open, and the
 * price and reward for breaking it. Progress bars and percentage ranges share one ratio of
 * accumulated to maximum amount, which each of them limits in its own way.
 */
#include "campaigns/popups/piggy_bank_parts.h"

#include <algorithm>
#include <cmath>

#include "base/number_format.h"
#include "campaigns/popups/price_text.h"

namespace campaigns {

namespace {

// A maximum of 0 counts as empty instead of dividing by zero. The result can exceed 1.
float ShareOf(const PiggyBankContainerLayoutValue& bank) {
  return bank.maxAmount ? float(bank.accumulatedAmount) / float(bank.maxAmount) : 0;
}

}  // namespace

void BaseProgressPiggyComponent::Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) {
  // Limited to 1, so an overfull bank stays at interpolation.y. With {0.2, 0.8}, 50 of 200 gives
  // 0.2 + 0.6 * 0.25 = 0.35.
  progressValue_ = interpolation.x + (interpolation.y - interpolation.x) * std::min(ShareOf(bank), 1.f);
  ShowProgress(progressValue_);
}

void ProgressionPiggyComponent::Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) {
  const auto from = base::RoundHalfToEven(percentRange.x), to = base::RoundHalfToEven(percentRange.y);
  // Rounded down, so 199 of 200 is 99 and not yet a full bank.
  const auto percents = std::int64_t(std::floor(ShareOf(bank) * 100));
  // {0, 100} hides the part at 100 percent, while {100, 100} has no upper end and shows it from
  // there on.
  Show(percents >= from && (from >= to || percents < to));
}

void ButtonPiggyBankComponent::Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) {
  Show(!bank.optIn.IsPending());
  if (selectable) selectable->SetInteractive(bank.accumulatedAmount >= bank.minAmount, true);
}

// ---- The offer to break it

void PricePiggyComponent::Populate(const PiggyOfferContainerLayoutValue& offer,
                                   ILiveOpsProcessDelegate& processDelegate) {
  ShowPrice(*text, offer.price, processDelegate);
}

void CurrentRewardPiggyComponent::Populate(const PiggyOfferContainerLayoutValue& offer, ILiveOpsProcessDelegate&) {
  // A missing price or sale adds 0.
  const float amount = (offer.price ? offer.price->currency : 0) + (offer.sale ? offer.sale->extraAmount : 0);
  text->SetText(base::FormatNumber(amount, "0.00"));
}

void RewardOffersPiggyComponent::Populate(const PiggyOfferContainerLayoutValue& offer,
                                          ILiveOpsProcessDelegate& processDelegate) {
  PopulateParts<ShopItem>(offerContainerComponents, offer, processDelegate);
}

}  // namespace campaigns
