/*
 * Ties the C++ classes of the campaign popups to the text names under which the engine's type
 * table knows them. RegisterComponents is the single entry point: it fills the table it is given,
 * calling two local helpers for the parts of offers and of piggy banks. Some entries also carry a
 * list that pairs a method's name with a pointer to it. Nothing is stored here, so the table
 * passed in holds the whole result.
 */
#include "campaigns/register_components.h"

#include "campaigns/popups/basic_elements.h"
#include "campaigns/popups/gift_chain.h"
#include "campaigns/popups/live_ops_popup_component.h"
#include "campaigns/popups/timer_popup_element_component.h"
#include "engine/scene/component_types.h"

namespace campaigns {

namespace {

// The type in angle brackets selects the class, and the text is a separate literal. Renaming a
// class therefore leaves its registered name as it was, and a new part needs its own line here.
void RegisterOfferParts(engine::ComponentTypes& types) {
  types.Add<RewardPicture>("campaigns.RewardPicture");
  types.Add<RewardsItemComponent>("campaigns.RewardsItemComponent");
  types.Add<BadgeOfferContainerComponent>("campaigns.BadgeOfferContainerComponent");
  types.Add<PriceTypeOfferContainerComponent>("campaigns.PriceTypeOfferContainerComponent");
  types.Add<ButtonOfferContainerComponent>("campaigns.ButtonOfferContainerComponent");
  types.Add<PriceOfferContainerComponent>("campaigns.PriceOfferContainerComponent");
  types.Add<PreviousPriceOfferContainerComponent>("campaigns.PreviousPriceOfferContainerComponent");
  types.Add<RewardOfferContainerComponent>("campaigns.RewardOfferContainerComponent");
  types.Add<PreviousRewardOfferContainerComponent>("campaigns.PreviousRewardOfferContainerComponent");
}

// These entries have no method lists. The piggy bank's two named methods belong to the containers,
// which RegisterComponents adds itself before it calls this.
void RegisterPiggyBankParts(engine::ComponentTypes& types) {
  types.Add<AccumulatedAmountPiggyComponent>("campaigns.AccumulatedAmountPiggyComponent");
  types.Add<MaxAmountPiggyComponent>("campaigns.MaxAmountPiggyComponent");
  types.Add<MinBreakAmountPiggyComponent>("campaigns.MinBreakAmountPiggyComponent");
  types.Add<ImageProgressPiggyComponent>("campaigns.ImageProgressPiggyComponent");
  types.Add<SliderProgressPiggyComponent>("campaigns.SliderProgressPiggyComponent");
  types.Add<ProgressionPiggyComponent>("campaigns.ProgressionPiggyComponent");
  types.Add<OptInButtonPiggyComponent>("campaigns.OptInButtonPiggyComponent");
  types.Add<ButtonPiggyBankComponent>("campaigns.ButtonPiggyBankComponent");
  types.Add<PricePiggyComponent>("campaigns.PricePiggyComponent");
  types.Add<CurrentRewardPiggyComponent>("campaigns.CurrentRewardPiggyComponent");
  types.Add<RewardOffersPiggyComponent>("campaigns.RewardOffersPiggyComponent");
}

}  // namespace

// A component that is missing here or in the two helpers isn't added by this call, even if its
// class compiles and links. Names follow one pattern, "campaigns." and then the class name.
void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<LiveOpsPopupComponent>("campaigns.LiveOpsPopupComponent");
  types.Add<LiveOpsContainerPopupComponent>("campaigns.LiveOpsContainerPopupComponent");
  types.Add<LiveOpsButtonPopupComponent>("campaigns.LiveOpsButtonPopupComponent");
  types.Add<EngineTextPopupComponent>("campaigns.EngineTextPopupComponent");
  types.Add<TermTextLocalisedPopupComponent>("campaigns.TermTextLocalisedPopupComponent");
  types.Add<EngineTextLocalisedPopupComponent>("campaigns.EngineTextLocalisedPopupComponent");
  types.Add<PictureComponent>("campaigns.PictureComponent");
  types.Add<TimerPopupElementComponent>("campaigns.TimerPopupElementComponent");
  // The list makes a method known by its name as well. The text and the pointer are written
  // separately, so renaming the method in C++ changes the pointer but not the name it is found
  // under.
  types.Add<AppLinkButtonPopupComponent>("campaigns.AppLinkButtonPopupComponent",
                                         {{"Trigger", &AppLinkButtonPopupComponent::Trigger}});
  types.Add<CreativeCloseComponent>("campaigns.CreativeCloseComponent",
                                    {{"OnClose", &CreativeCloseComponent::OnClose}});
  types.Add<LiveOpsCloseCreativeButtonComponent>(
      "campaigns.LiveOpsCloseCreativeButtonComponent",
      {{"CloseCreativeUI", &LiveOpsCloseCreativeButtonComponent::CloseCreativeUI}});
  types.Add<LiveOpsCreativeIconButtonComponent>("campaigns.LiveOpsCreativeIconButtonComponent",
                                                {{"ShowCreative", &LiveOpsCreativeIconButtonComponent::ShowCreative}});

  types.Add<LiveOpsOfferContainerPopupComponent>(
      "campaigns.LiveOpsOfferContainerPopupComponent",
      {{"OnBuyOfferUI", &LiveOpsOfferContainerPopupComponent::OnBuyOfferUI}});
  RegisterOfferParts(types);
  types.Add<PiggyBankContainerComponent>("campaigns.PiggyBankContainerComponent",
                                         {{"OnOptInPiggyBankUI", &PiggyBankContainerComponent::OnOptInPiggyBankUI}});
  // OnBuyOfferUI is also listed for LiveOpsOfferContainerPopupComponent. The names don't clash,
  // because each list goes with its own type and points to that class's method.
  types.Add<PiggyOfferContainerComponent>("campaigns.PiggyOfferContainerComponent",
                                          {{"OnBuyOfferUI", &PiggyOfferContainerComponent::OnBuyOfferUI}});
  RegisterPiggyBankParts(types);

  types.Add<SequentialOffersComponent>("campaigns.SequentialOffersComponent");
  types.Add<SequentialOfferComponent>("campaigns.SequentialOfferComponent");
  types.Add<GiftOfferComponent>("campaigns.GiftOfferComponent");
  types.Add<GiftChainDisplay>("campaigns.GiftChainDisplay");
}

}  // namespace campaigns
