/*
 * Shows a stretch of the offer chain as gifts and puts the present offer up for sale. Each
 * purchase advances currentPosition and redraws everything from it.
 */
#include "campaigns/popups/gift_chain.h"

#include <algorithm>

namespace campaigns {

namespace {

// A longer chain is seen in part, with the present gift in the middle where that can be.
std::size_t FirstShown(std::size_t present, std::size_t places, std::size_t offers) {
  const auto before = places / 2;
  // With 5 places and 10 offers, present 1 starts at 0, present 4 at 2, and present 9 at 5, so the
  // last place is filled.
  return present < before || offers <= places ? 0 : std::min(present - before, offers - places);
}

}  // namespace

void GiftChainDisplay::Created() {
  bought_ = sale->onOfferBought.Subscribe([this] {
    ++currentPosition;
    HandleOffers();
  });
}

void GiftChainDisplay::HandleOffers() {
  if (offers.empty()) return;
  // The position keeps growing; the remainder leads back to the first offer.
  const auto present = currentPosition % offers.size();
  auto index = FirstShown(present, gifts.size(), offers.size());
  for (const auto& gift : gifts) ShowGift(*gift, index++, present);
  sale->EnableOffer();
  PopulateOffer(*sale, offers[present]);
}

void GiftChainDisplay::ShowGift(GiftOfferComponent& gift, std::size_t index, std::size_t present) {
  // Places beyond a short chain are hidden.
  gift.Object().SetActive(index < offers.size());
  if (index >= offers.size()) return;
  PopulateOffer(gift, offers[index]);
  if (index < present)
    gift.OpenOffer();
  else if (index == present)
    gift.EnableOffer();
  else
    gift.DisableOffer();
}

}  // namespace campaigns
