#pragma once
#include <vector>

#include "campaigns/popups/sequential_offers.h"
#include "ui/stagework/sequence.h"

namespace campaigns {

// Sells the present offer of a chain.
class SequentialOfferComponent : public BaseSequentialOfferComponent {
 public:
  void EnableOffer() override { Object().SetActive(true); }
  void DisableOffer() override { Object().SetActive(false); }
};
BOOST_DESCRIBE_STRUCT(SequentialOfferComponent, (BaseSequentialOfferComponent), ())

// An offer as a gift that opens when the player has it.
class GiftOfferComponent : public BaseSequentialOfferComponent {
 public:
  ui::stagework::Sequence present;
  ui::stagework::Sequence waiting;
  ui::stagework::Sequence open;

  void EnableOffer() override { Play(present); }
  void DisableOffer() override { Play(waiting); }
  void OpenOffer() { Play(open); }

 private:
  void Play(ui::stagework::Sequence& sequence) { sequence.Play(Object().Get<ui::stagework::VisualObject>()); }
};
BOOST_DESCRIBE_STRUCT(GiftOfferComponent, (BaseSequentialOfferComponent), (present, waiting, open))

// The gifts in a row, with the present one for sale. It moves on after a purchase, and begins anew after the last. All
// offers are switched off in the template, or the popup would look for them in the layout.
class GiftChainDisplay : public BaseSequentialOffersDisplay {
 public:
  std::vector<engine::Ref<GiftOfferComponent>> gifts;
  engine::Ref<SequentialOfferComponent> sale;

  void HandleOffers() override;

 protected:
  void Created() override;

 private:
  void ShowGift(GiftOfferComponent& gift, std::size_t index, std::size_t present);

  base::Subscription bought_;
};
BOOST_DESCRIBE_STRUCT(GiftChainDisplay, (BaseSequentialOffersDisplay), (gifts, sale))

}  // namespace campaigns
