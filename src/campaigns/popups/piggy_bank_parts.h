#pragma once
#include <vector>

#include "campaigns/popups/offer_parts.h"
#include "engine/ui/picture.h"
#include "engine/ui/slider.h"

// What a piggy bank is put together from: what is in it, how full it is, and the offer to break it.
namespace campaigns {

using BasePiggyBankContainerComponent = BaseContainerElementComponent<PiggyBankContainerLayoutValue>;
using BasePiggyOfferContainerComponent = BaseContainerElementComponent<PiggyOfferContainerLayoutValue>;

// ---- Amounts

class BaseAmountPiggyComponent : public BasePiggyBankContainerComponent {
 public:
  engine::Ref<engine::Text> text;
  void Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) override {
    text->SetText(std::to_string(AmountOf(bank)));
  }

 protected:
  virtual std::uint32_t AmountOf(const PiggyBankContainerLayoutValue& bank) const = 0;
};
BOOST_DESCRIBE_STRUCT(BaseAmountPiggyComponent, (BasePiggyBankContainerComponent), (text))

class AccumulatedAmountPiggyComponent : public BaseAmountPiggyComponent {
  std::uint32_t AmountOf(const PiggyBankContainerLayoutValue& bank) const override { return bank.accumulatedAmount; }
};
BOOST_DESCRIBE_STRUCT(AccumulatedAmountPiggyComponent, (BaseAmountPiggyComponent), ())

class MaxAmountPiggyComponent : public BaseAmountPiggyComponent {
  std::uint32_t AmountOf(const PiggyBankContainerLayoutValue& bank) const override { return bank.maxAmount; }
};
BOOST_DESCRIBE_STRUCT(MaxAmountPiggyComponent, (BaseAmountPiggyComponent), ())

class MinBreakAmountPiggyComponent : public BaseAmountPiggyComponent {
  std::uint32_t AmountOf(const PiggyBankContainerLayoutValue& bank) const override { return bank.minAmount; }
};
BOOST_DESCRIBE_STRUCT(MinBreakAmountPiggyComponent, (BaseAmountPiggyComponent), ())

// ---- How full it is

class BaseProgressPiggyComponent : public BasePiggyBankContainerComponent {
 public:
  engine::Vector2 interpolation{0, 1};  // what stands for empty and for full

  void Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) override;
  float ProgressValue() const { return progressValue_; }

 protected:
  virtual void ShowProgress(float value) = 0;

 private:
  float progressValue_ = 0;
};
BOOST_DESCRIBE_STRUCT(BaseProgressPiggyComponent, (BasePiggyBankContainerComponent), (interpolation))

class ImageProgressPiggyComponent : public BaseProgressPiggyComponent {
 public:
  engine::Ref<engine::Picture> image;

 protected:
  void ShowProgress(float value) override { image->fillAmount = value; }
};
BOOST_DESCRIBE_STRUCT(ImageProgressPiggyComponent, (BaseProgressPiggyComponent), (image))

class SliderProgressPiggyComponent : public BaseProgressPiggyComponent {
 public:
  engine::Ref<engine::Slider> slider;

 protected:
  void ShowProgress(float value) override { slider->SetValue(value); }
};
BOOST_DESCRIBE_STRUCT(SliderProgressPiggyComponent, (BaseProgressPiggyComponent), (slider))

// There from the first percentage on, up to but without the second. One that isn't larger counts for nothing.
class ProgressionPiggyComponent : public BasePiggyBankContainerComponent {
 public:
  engine::Vector2 percentRange{0, 100};
  void Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(ProgressionPiggyComponent, (BasePiggyBankContainerComponent), (percentRange))

// ---- What the player can do

// There until the player has said yes, if that is asked.
class OptInButtonPiggyComponent : public BasePiggyBankContainerComponent {
 public:
  void Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) override {
    Show(bank.optIn.IsPending());
  }
};
BOOST_DESCRIBE_STRUCT(OptInButtonPiggyComponent, (BasePiggyBankContainerComponent), ())

// There from then on, and open as soon as there is enough in the bank.
class ButtonPiggyBankComponent : public BasePiggyBankContainerComponent {
 public:
  engine::Ref<ui::stagework::IInteractive> selectable;
  void Populate(const PiggyBankContainerLayoutValue& bank, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(ButtonPiggyBankComponent, (BasePiggyBankContainerComponent), (selectable))

// ---- The offer to break it

class PricePiggyComponent : public BasePiggyOfferContainerComponent {
 public:
  engine::Ref<engine::Text> text;
  void Populate(const PiggyOfferContainerLayoutValue& offer, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(PricePiggyComponent, (BasePiggyOfferContainerComponent), (text))

// For old templates; RewardOffersPiggyComponent shows rewards as they are.
class CurrentRewardPiggyComponent : public BasePiggyOfferContainerComponent {
 public:
  engine::Ref<engine::Text> text;
  void Populate(const PiggyOfferContainerLayoutValue& offer, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(CurrentRewardPiggyComponent, (BasePiggyOfferContainerComponent), (text))

// The parts of any other offer.
class RewardOffersPiggyComponent : public BasePiggyOfferContainerComponent {
 public:
  std::vector<engine::Ref<BaseOfferContainerComponent>> offerContainerComponents;
  void Populate(const PiggyOfferContainerLayoutValue& offer, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(RewardOffersPiggyComponent, (BasePiggyOfferContainerComponent), (offerContainerComponents))

}  // namespace campaigns
