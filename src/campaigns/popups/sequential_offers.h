/*
 * Links the elements of a chain of offers. The chain's element gives its value to a display, which
 * picks offers and fills a component for each through PopulateOffer; that component fills an
 * ordinary offer element. Purchases come back the opposite way, through
 * OfferBoughtLayoutInteractivity objects that turn an element's report into an event.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "campaigns/popups/offer_elements.h"

// Offers that the player buys one after the other. A purchase counts as an act on the whole chain.
namespace campaigns {

class OfferBoughtLayoutInteractivity : public ILayoutInteractivity {
 public:
  base::Event<> onOfferBought;

  // Other types are dropped without a sign, so whoever forwards a purchase to this has to pass
  // OfferContainer.
  void Interact(const std::string&, ElementTypeManifest type) override {
    if (type == ElementTypeManifest::OfferContainer) onOfferBought();
  }
};

// One offer of a chain.
class BaseSequentialOfferComponent : public engine::Component {
 public:
  engine::Ref<LiveOpsOfferContainerPopupComponent> liveOpsOfferContainerPopupComponent;
  // Raised before the purchase is reported further up the chain.
  base::Event<> onOfferBought;

  void Populate(const OfferContainerLayoutValue& offer, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                ILiveOpsProcessDelegate& processDelegate);

  virtual void EnableOffer() = 0;
  virtual void DisableOffer() = 0;
};
BOOST_DESCRIBE_STRUCT(BaseSequentialOfferComponent, (engine::Component), (liveOpsOfferContainerPopupComponent))

// Decides which offers of a chain are seen, and how.
class BaseSequentialOffersDisplay : public engine::Component {
 public:
  void Populate(const SequentialOffersLayoutValue& chain, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                ILiveOpsProcessDelegate& processDelegate);
  // Called once after each Populate of the chain's element.
  virtual void HandleOffers() = 0;

 protected:
  // Only valid after Populate, because it dereferences the stored delegate. Every offer filled
  // here reports to the same interactivity of the chain.
  void PopulateOffer(BaseSequentialOfferComponent& component, const OfferContainerLayoutValue& offer) {
    component.Populate(offer, layoutInteractivity_, *processDelegate_);
  }

  std::vector<OfferContainerLayoutValue> offers;
  // Taken from the chain unchecked, so a display has to compare it with the size of offers before
  // using it as an index.
  std::uint32_t currentPosition = 0;

 private:
  std::shared_ptr<ILayoutInteractivity> layoutInteractivity_;
  // Not owned, and needed for as long as offers can still be filled.
  ILiveOpsProcessDelegate* processDelegate_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(BaseSequentialOffersDisplay, (engine::Component), ())

class SequentialOffersComponent : public PopupElement<SequentialOffersLayoutValue> {
 public:
  engine::Ref<BaseSequentialOffersDisplay> sequentialOffersDisplay;

 protected:
  void PopulateInternal(const SequentialOffersLayoutValue& chain, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(SequentialOffersComponent, (PopupElement<SequentialOffersLayoutValue>), (sequentialOffersDisplay))

}  // namespace campaigns
