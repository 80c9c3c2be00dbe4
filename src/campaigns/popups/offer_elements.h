/*
 * Turns a tap on an offer into a purchase, and hands layout values to the parts that display them.
 * An element has to be populated first, because a tap buys the item and uses the delegate stored
 * then. A purchase that succeeds is reported to the layout's interactivity and after that through
 * the bought event; one that fails reaches neither.
 */
#pragma once
#include <vector>

#include "base/busy.h"
#include "base/task.h"
#include "campaigns/popups/piggy_bank_parts.h"
#include "campaigns/popups/process_delegate.h"

// The elements that sell something, and the piggy bank.
namespace campaigns {

// Its value is the item. While a purchase runs, a second tap does nothing.
template <class TItem>
class SellingElement : public PopupElement<TItem> {
 public:
  base::Event<> bought;

  // Ignored before the first Populate, while the delegate is still null. The purchase is detached,
  // so the tap's handler doesn't wait for its result.
  void OnBuyOfferUI() {
    if (processDelegate_ && !isBuying_) Detach(Buy());
  }

 protected:
  void PopulateInternal(const TItem& item, ILiveOpsProcessDelegate& processDelegate) override {
    item_ = item;
    processDelegate_ = &processDelegate;
  }

 private:
  // The creative hears of it even if the popup has gone by then.
  base::Task<> Buy() {
    // A local of the coroutine, so it spans the wait for the store and ends on both ways out, the
    // early co_return included.
    const base::Busy buying(isBuying_);
    if (!co_await processDelegate_->MakePurchase(item_)) co_return;
    this->Interact();
    if (this->IsAlive()) bought();
  }

  // A copy, because PopupElement passes in a temporary that is gone before the player taps.
  TItem item_;
  // Not owned. It has to stay valid as long as a tap can start a purchase.
  ILiveOpsProcessDelegate* processDelegate_ = nullptr;
  bool isBuying_ = false;

  BOOST_DESCRIBE_CLASS(SellingElement, (PopupElement<TItem>), (bought), (), ())
};

class LiveOpsOfferContainerPopupComponent : public SellingElement<OfferContainerLayoutValue> {
 public:
  std::vector<engine::Ref<BaseOfferContainerComponent>> offerContainerComponents;

 protected:
  void PopulateInternal(const OfferContainerLayoutValue& item, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(LiveOpsOfferContainerPopupComponent, (SellingElement<OfferContainerLayoutValue>),
                      (offerContainerComponents))

class PiggyOfferContainerComponent : public SellingElement<PiggyOfferContainerLayoutValue> {
 public:
  std::vector<engine::Ref<BasePiggyOfferContainerComponent>> piggyOfferContainerComponents;

 protected:
  void PopulateInternal(const PiggyOfferContainerLayoutValue& item, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PiggyOfferContainerComponent, (SellingElement<PiggyOfferContainerLayoutValue>),
                      (piggyOfferContainerComponents))

class PiggyBankContainerComponent : public PopupElement<PiggyBankContainerLayoutValue> {
 public:
  std::vector<engine::Ref<BasePiggyBankContainerComponent>> piggyBankContainerComponent;

  void OnOptInPiggyBankUI() { Interact(); }

 protected:
  void PopulateInternal(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PiggyBankContainerComponent, (PopupElement<PiggyBankContainerLayoutValue>),
                      (piggyBankContainerComponent))

}  // namespace campaigns
