#pragma once
#include <vector>

#include "campaigns/popups/popup_element.h"
#include "campaigns/popups/rewards_item_component.h"
#include "engine/ui/text.h"
#include "ui/stagework/i_components.h"

// What an offer is put together from. Each part shows itself only where it has something to say.
namespace campaigns {

using BaseOfferContainerComponent = BaseContainerElementComponent<ShopItem>;

// "50%" more for the same price.
class BadgeOfferContainerComponent : public BaseOfferContainerComponent {
 public:
  engine::Ref<engine::Text> percentText;
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(BadgeOfferContainerComponent, (BaseOfferContainerComponent), (percentText))

// ---- To buy it

// Only for items that are paid in one of these ways.
class PriceTypeOfferContainerComponent : public BaseOfferContainerComponent {
 public:
  std::vector<PriceType> priceTypes;
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(PriceTypeOfferContainerComponent, (BaseOfferContainerComponent), (priceTypes))

// Closes the button on its object while an item costs a video and there is none.
class ButtonOfferContainerComponent : public BaseOfferContainerComponent {
 public:
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) override;

 protected:
  void Update(float seconds) override;

 private:
  engine::Ref<ui::stagework::IInteractive> button_;
  ILiveOpsProcessDelegate* processDelegate_ = nullptr;
  bool costsVideo_ = false;
};
BOOST_DESCRIBE_STRUCT(ButtonOfferContainerComponent, (BaseOfferContainerComponent), ())

class BasePriceOfferContainerComponent : public BaseOfferContainerComponent {
 public:
  engine::Ref<engine::Text> priceText;

 protected:
  // Without a price there is nothing to show.
  void PopulatePrice(const std::optional<ShopItemPrice>& price, ILiveOpsProcessDelegate& processDelegate);
};
BOOST_DESCRIBE_STRUCT(BasePriceOfferContainerComponent, (BaseOfferContainerComponent), (priceText))

class PriceOfferContainerComponent : public BasePriceOfferContainerComponent {
 public:
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PriceOfferContainerComponent, (BasePriceOfferContainerComponent), ())

// What it cost before it was cut.
class PreviousPriceOfferContainerComponent : public BasePriceOfferContainerComponent {
 public:
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PreviousPriceOfferContainerComponent, (BasePriceOfferContainerComponent), ())

// ---- What is in it

class BaseRewardOfferContainerComponent : public BaseOfferContainerComponent {
 public:
  std::vector<engine::Ref<RewardsItemComponent>> rewardsItemComponents;
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate&) override;

 protected:
  virtual std::int64_t HandleRewardQuantity(std::int64_t quantity, const ShopItem&) const { return quantity; }
};
BOOST_DESCRIBE_STRUCT(BaseRewardOfferContainerComponent, (BaseOfferContainerComponent), (rewardsItemComponents))

class RewardOfferContainerComponent : public BaseRewardOfferContainerComponent {
 protected:
  std::int64_t HandleRewardQuantity(std::int64_t quantity, const ShopItem& item) const override;
};
BOOST_DESCRIBE_STRUCT(RewardOfferContainerComponent, (BaseRewardOfferContainerComponent), ())

// What there was before there was more.
class PreviousRewardOfferContainerComponent : public BaseRewardOfferContainerComponent {
 public:
  void Populate(const ShopItem& item, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PreviousRewardOfferContainerComponent, (BaseRewardOfferContainerComponent), ())

}  // namespace campaigns
