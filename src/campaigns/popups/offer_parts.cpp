/*
 * Fills the parts of an offer from one ShopItem: badge, button, prices and rewards. Most parts
 * derive their visibility from the item's sale and price type on each Populate, so populating
 * again with another item can bring a hidden part back. The button is different: it keeps the
 * delegate and goes on asking it in Update.
 */
#include "campaigns/popups/offer_parts.h"

#include <algorithm>

#include "base/number_format.h"
#include "campaigns/popups/price_text.h"
#include "campaigns/popups/process_delegate.h"

namespace campaigns {

namespace {

// Both are needed: callers read item.sale right after this has returned true.
bool HasMoreValue(const ShopItem& item) { return item.saleType == SaleType::MoreValue && item.sale; }

}  // namespace

void BadgeOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate&) {
  Show(HasMoreValue(item));
  // The percents are the whole amount, not the extra: 150 is shown as "50%".
  if (HasMoreValue(item)) percentText->SetText(base::FormatText("{0}%", {std::int64_t(item.sale->percents) - 100}));
}

// ---- To buy it

void PriceTypeOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate&) {
  Show(std::find(priceTypes.begin(), priceTypes.end(), item.priceType) != priceTypes.end());
}

void ButtonOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) {
  button_ = Object().Get<ui::stagework::IInteractive>();
  processDelegate_ = &processDelegate;
  costsVideo_ = item.priceType == PriceType::Ads;
}

void ButtonOfferContainerComponent::Update(float) {
  // Also keeps Update away from button_ and processDelegate_ until Populate has set them.
  if (!costsVideo_) return;
  const bool hasVideo = processDelegate_->HasCachedRewardedVideo();
  // Asked on every update, since a video can arrive or be used up while the popup is open, but the
  // button is only touched when the answer changes.
  if (button_->IsInteractive() != hasVideo) button_->SetInteractive(hasVideo);
}

// The text is written first, and the result decides whether the object is seen.
void BasePriceOfferContainerComponent::PopulatePrice(const std::optional<ShopItemPrice>& price,
                                                     ILiveOpsProcessDelegate& processDelegate) {
  Show(ShowPrice(*priceText, price, processDelegate));
}

void PriceOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) {
  if (item.priceType != PriceType::PriceReal) return Hide();
  PopulatePrice(item.CurrentPrice(), processDelegate);
}

void PreviousPriceOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) {
  if (item.saleType != SaleType::PriceCut) return Hide();
  // The item's own price, where PriceOfferContainerComponent takes CurrentPrice().
  PopulatePrice(item.price, processDelegate);
}

// ---- What is in it

void BaseRewardOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate&) {
  if (!item.itemProduct) return;
  const auto& content = item.itemProduct->itemContent;
  // The shorter list sets the limit: of three rewards in two places the third isn't shown, and
  // with one reward the second place isn't touched.
  for (std::size_t i = 0; i < std::min(content.size(), rewardsItemComponents.size()); ++i)
    rewardsItemComponents[i]->Populate(HandleRewardQuantity(content[i].quantity, item), content[i].itemType);
}

std::int64_t RewardOfferContainerComponent::HandleRewardQuantity(std::int64_t quantity, const ShopItem& item) const {
  // With 150 percents, 10 becomes 15. Halves go to the even number: 5 gives 7.5 and so 8, but 3
  // gives 4.5 and so 4.
  return HasMoreValue(item) ? base::RoundHalfToEven(float(quantity * item.sale->percents) / 100) : quantity;
}

void PreviousRewardOfferContainerComponent::Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) {
  Show(HasMoreValue(item));
  // The base's HandleRewardQuantity isn't overridden here, so the quantities appear without the
  // extra.
  if (HasMoreValue(item)) BaseRewardOfferContainerComponent::Populate(item, processDelegate);
}

}  // namespace campaigns
