/*
 * Carries a purchase from one offer up to the creative as an act on the whole chain. The offer's
 * element reports to an interactivity of its own, which informs the offer component and then the
 * chain's interactivity; that one tells the creative, under the chain's name. Each step is a
 * subscription made while populating.
 */
#include "campaigns/popups/sequential_offers.h"

#include <utility>

#include "base/attempt.h"

namespace campaigns {

void BaseSequentialOfferComponent::Populate(const OfferContainerLayoutValue& offer,
                                            std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                                            ILiveOpsProcessDelegate& processDelegate) {
  const auto purchase = std::make_shared<OfferBoughtLayoutInteractivity>();
  // The component is checked because it may be gone when the store answers; the captured shared
  // pointer keeps the next receiver alive until then.
  purchase->onOfferBought.SubscribeForever([offerComponent = engine::Ref(*this), layoutInteractivity] {
    // What was bought counts, also if the popup can't show the next offer.
    if (offerComponent) base::Attempt("who showed the offer", [&] { offerComponent->onOfferBought(); });
    // The chain's receiver reacts to this type alone and ignores the name.
    layoutInteractivity->Interact("", ElementTypeManifest::OfferContainer);
  });
  liveOpsOfferContainerPopupComponent->Populate(ElementLayout<OfferContainerLayoutValue>{"", offer}, purchase,
                                                processDelegate);
}

void BaseSequentialOffersDisplay::Populate(const SequentialOffersLayoutValue& chain,
                                           std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                                           ILiveOpsProcessDelegate& processDelegate) {
  offers = chain.offers;
  currentPosition = chain.currentPosition;
  layoutInteractivity_ = std::move(layoutInteractivity);
  processDelegate_ = &processDelegate;
}

void SequentialOffersComponent::PopulateInternal(const SequentialOffersLayoutValue& chain,
                                                 ILiveOpsProcessDelegate& processDelegate) {
  // New on each Populate, so filling the chain again doesn't add a second listener to the same
  // event and report a purchase twice.
  const auto purchases = std::make_shared<OfferBoughtLayoutInteractivity>();
  // Holds copies of the creative's interactivity and the name, so the report doesn't depend on
  // this component.
  purchases->onOfferBought.SubscribeForever([creative = LayoutInteractivity(), name = internalName] {
    creative->Interact(name, ElementTypeManifest::SequentialOffers);
  });
  sequentialOffersDisplay->Populate(chain, purchases, processDelegate);
  // Has to follow Populate, which stores the offers, position and delegate that a display works
  // with.
  sequentialOffersDisplay->HandleOffers();
}

}  // namespace campaigns
