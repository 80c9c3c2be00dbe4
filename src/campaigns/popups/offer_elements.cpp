/*
 * Passes the value of each selling or piggy bank element on to the parts listed in it, which then
 * show themselves.
 */
#include "campaigns/popups/offer_elements.h"

namespace campaigns {

void LiveOpsOfferContainerPopupComponent::PopulateInternal(const OfferContainerLayoutValue& item,
                                                           ILiveOpsProcessDelegate& processDelegate) {
  // The base keeps the item and the delegate for a later tap. Without this call OnBuyOfferUI finds
  // no delegate and does nothing.
  SellingElement::PopulateInternal(item, processDelegate);
  PopulateParts<ShopItem>(offerContainerComponents, item, processDelegate);
}

void PiggyOfferContainerComponent::PopulateInternal(const PiggyOfferContainerLayoutValue& item,
                                                    ILiveOpsProcessDelegate& processDelegate) {
  SellingElement::PopulateInternal(item, processDelegate);
  PopulateParts(piggyOfferContainerComponents, item, processDelegate);
}

void PiggyBankContainerComponent::PopulateInternal(const PiggyBankContainerLayoutValue& bank,
                                                   ILiveOpsProcessDelegate& processDelegate) {
  PopulateParts(piggyBankContainerComponent, bank, processDelegate);
}

}  // namespace campaigns
