/*
 * Turns the player's acts on a popup's elements into triggers and, for campaigns, into effects
 * that the owner supplied. Constructors search the layout once and file links and chains under the
 * element's internal name, so Interact needs no more than a name and a type. Chain positions and
 * opt-ins are remembered in these objects, and a new object starts from its model again.
 */
#include "campaigns/popups/creative_interactivity.h"

#include <algorithm>
#include <utility>

#include "base/attempt.h"
#include "campaigns/logger.h"
#include "campaigns/triggers/triggers.h"
#include "campaigns/triggers/triggers_facade.h"

namespace campaigns {

namespace {

// Those of the layout's elements that have a value of this kind.
template <class TLayoutValue, class Visit>
void VisitValues(const CreativeModel& model, const Visit& visit) {
  // Elements of another kind are passed over, and so are those of the right kind that came without
  // a value.
  for (const auto& element : model.layout)
    if (const auto* layout = std::get_if<ElementLayout<TLayoutValue>>(&element); layout && layout->value)
      visit(layout->internalName, *layout->value);
}

}  // namespace

// ---- Chains of offers

SequentialOffersLayoutInteractivity::SequentialOffersLayoutInteractivity(const CreativeModel& model,
                                                                         ITriggersFacade& triggersFacade,
                                                                         ILiveOpsLogger& logger)
    : creativeId_(model.id), triggersFacade_(triggersFacade), logger_(logger) {
  VisitValues<SequentialOffersLayoutValue>(model, [this](const std::string& name, const auto& value) {
    // If two elements share a name, the offers of the first are kept but the position of the last
    // is taken.
    chains_.try_emplace(name, Chain{0, value.offers}).first->second.position = value.currentPosition;
  });
}

void SequentialOffersLayoutInteractivity::Interact(const std::string& internalName) {
  const auto found = chains_.find(internalName);
  if (found == chains_.end())
    return logger_.LogError(
        "[QLXLiveOps][SequentialOffers] No sequential offers current position found for layout component internal "
        "name: " +
        internalName);
  auto& [position, offers] = found->second;
  // Counts purchases without wrapping, and moves on even when the offer turns out to be free. The
  // trigger needs the count from before this purchase.
  const auto bought = position++;
  // Must come before the division, as an empty chain would make count zero.
  if (offers.empty())
    return logger_.LogError(
        "[QLXLiveOps][SequentialOffers] No sequential offers found for layout component internal name: " +
        internalName);
  const auto count = std::uint32_t(offers.size());
  // The chain repeats after its last offer. With 3 offers and bought at 7, index is 1 and the
  // round sent below is 7 / 3 + 1 = 3.
  const auto index = bought % count;
  if (offers[index].priceType == PriceType::Free) return;
  triggersFacade_.SendTrigger(SequentialOfferCreativeActionTrigger(
      creativeId_, internalName, bought, std::int32_t(index), std::int32_t(bought / count + 1)));
}

// ---- Campaigns

LiveOpsLayoutInteractivity::LiveOpsLayoutInteractivity(const CreativeModel& model, ITriggersFacade& triggersFacade,
                                                       ILiveOpsLogger& logger, Effects effects)
    : creativeId_(model.id),
      sequentialOffers_(model, triggersFacade, logger),
      triggersFacade_(triggersFacade),
      logger_(logger),
      effects_(std::move(effects)) {
  // Unlike the chains, a link under a repeated name replaces the earlier one.
  VisitValues<AppLinkButtonLayoutValue>(
      model, [this](const std::string& name, const auto& value) { appLinks_[name] = value.appLink; });
}

void LiveOpsLayoutInteractivity::Interact(const std::string& internalName, ElementTypeManifest type) {
  switch (type) {
    case ElementTypeManifest::AppLinkButton:
      // Falls through on purpose: a tap on a link both opens it and sends the same trigger as an
      // offer or a close.
      OpenAppLink(internalName);
      [[fallthrough]];
    case ElementTypeManifest::OfferContainer:
    case ElementTypeManifest::CreativeClose:
      triggersFacade_.SendTrigger(CreativeActionTrigger(creativeId_, internalName));
      break;
    case ElementTypeManifest::SequentialOffers:
      sequentialOffers_.Interact(internalName);
      // Moves the position kept outside this object, in step with the chain's own. It runs after
      // free offers too, for which no trigger was sent. Each effect is checked first, because
      // calling an empty std::function throws.
      if (effects_.incrementPosition) effects_.incrementPosition(creativeId_);
      break;
    case ElementTypeManifest::CreativeIconButton:
      if (effects_.showCreative) effects_.showCreative(creativeId_);
      break;
    default:
      break;
  }
}

void LiveOpsLayoutInteractivity::OpenAppLink(const std::string& internalName) const {
  const auto found = appLinks_.find(internalName);
  // A missing link only leaves an error in the log; Interact still sends its trigger afterwards.
  if (found == appLinks_.end())
    return logger_.LogError("[QLXLiveOps][AppLink] Error searching app_link into creative for the ap_link button " +
                            internalName);
  // The tap is told, whatever becomes of it at the host.
  if (effects_.openAppLink) base::Attempt("who opens links", [&] { effects_.openAppLink(found->second); });
}

// ---- The piggy bank

void PiggyBankLayoutInteractivity::Interact(const std::string& internalName, ElementTypeManifest type) {
  // Other types of element, a close among them, have no meaning for a piggy bank and are ignored.
  if (type == ElementTypeManifest::PiggyBankContainer) OptIn(internalName);
  if (type == ElementTypeManifest::PiggyOfferContainer) Break(internalName);
}

void PiggyBankLayoutInteractivity::OptIn(const std::string& internalName) {
  constexpr const char* tags = "[QLXLiveOps][LayoutInteractivity][PiggyBank] ";
  // Names are compared, not creatives: two elements of one creative can each opt in once, and both
  // triggers carry the same creative id.
  if (std::find(optedIn_.begin(), optedIn_.end(), internalName) != optedIn_.end())
    return logger_.Log(tags + ("Ignore Piggy Bank (" + internalName) + ") opt_in twice interacted.");
  // Noted before the trigger goes out, so a repeated tap during the sending is already ignored.
  optedIn_.push_back(internalName);
  logger_.Log(tags + ("Piggy Bank (" + internalName) + ") opt_in interacted.");
  triggersFacade_.SendTrigger(PiggyOptInTrigger(creativeId_));
}

// Keeps no memory, so each call sends a trigger. The name goes only to the log.
void PiggyBankLayoutInteractivity::Break(const std::string& internalName) const {
  triggersFacade_.SendTrigger(PiggyBreakSuccessTrigger(creativeId_));
  logger_.Log("[QLXLiveOps][LayoutInteractivity][PiggyBank] Piggy bank " + internalName + " break success interacted.");
}

}  // namespace campaigns
