/*
 * Builds the triggers as plain values, a key with named arguments, and sends nothing itself. The
 * more special ones start from a general one and add to it: a sequential offer extends the
 * creative action, and a shop purchase extends the payment. The shop purchase also carries its
 * item along, which TriggersFacadeProxy looks for when it sends.
 */
#include "campaigns/triggers/triggers.h"

#include <memory>
#include <utility>

#include "base/context.h"
#include "base/json.h"

namespace campaigns {

namespace {

// Shared by the function that builds the trigger and the one that recognises it, so the two can't
// drift apart.
constexpr auto creativesReceived = "creative_received";

// An item without a current price counts as 0, so its purchase can still be told.
float PaidFor(const ShopItem& item) {
  const auto& price = item.CurrentPrice();
  return price ? price->currency : 0;
}

}  // namespace

// ---- The app

Trigger AppInstallTrigger(std::int32_t timeStamp) { return {"app_install", {{"ts", timeStamp}}}; }

// Stamped with the context's clock at the moment of the call, so build it when the app opens;
// AppInstallTrigger takes its time from the caller.
Trigger AppOpenTrigger() {
  return {"app_open", {{"ts", std::int32_t(base::Context::Current().Clock().UtcNow().UnixSeconds())}}};
}

// ---- Creatives

Trigger CreativesReceivedTrigger(const std::vector<std::int32_t>& creativeIds) {
  // The ids travel as one array argument: 7 and 9 become [7,9].
  return {creativesReceived, {{"ids", base::Json(creativeIds)}}};
}

bool IsCreativesReceived(const Trigger& trigger) { return trigger.key == creativesReceived; }

Trigger CreativeActionTrigger(std::int32_t creativeId, std::string layoutInternalName) {
  return {"creative_action", {{"id", creativeId}, {"layout_internal_name", std::move(layoutInternalName)}}};
}

// Keeps the key "creative_action", so whoever looks at keys sees an ordinary action; the three
// further arguments alone tell it apart.
Trigger SequentialOfferCreativeActionTrigger(std::int32_t creativeId, std::string layoutInternalName,
                                             std::uint32_t purchasedPosition, std::int32_t purchasedOfferIndex,
                                             std::int32_t purchasedIteration) {
  auto trigger = CreativeActionTrigger(creativeId, std::move(layoutInternalName));
  trigger.arguments.Set("position", purchasedPosition);
  trigger.arguments.Set("index", purchasedOfferIndex);
  trigger.arguments.Set("iteration", purchasedIteration);
  return trigger;
}

Trigger CreativeDismissedTrigger(std::int32_t creativeId) { return {"creative_dismissed", {{"id", creativeId}}}; }
Trigger PiggyOptInTrigger(std::int32_t id) { return {"piggy_opt_in", {{"id", id}}}; }
Trigger PiggyBreakSuccessTrigger(std::int32_t id) { return {"piggy_break_success", {{"id", id}}}; }

// ---- Purchases

Trigger GachaChestReceivedTrigger(std::string chestUid, std::int64_t quantity) {
  return {"gacha_chest_received", {{"chest_uid", std::move(chestUid)}, {"quantity", quantity}}};
}

Trigger PaymentSuccessTrigger(float price, std::string section, std::optional<std::string> transactionId,
                              std::optional<std::uint32_t> catalogProductId) {
  Trigger trigger{"payment_success", {{"price", price}, {"section", std::move(section)}}};
  // What isn't known is left out rather than sent as null. With neither id the arguments are just
  // the price and the section.
  if (transactionId) trigger.arguments.Set("transaction_id", *transactionId);
  if (catalogProductId) trigger.arguments.Set("catalog_product_id", *catalogProductId);
  return trigger;
}

Trigger ShopItemPaymentSuccessTrigger(std::string section, const ShopItem& item,
                                      std::optional<std::string> transactionId,
                                      std::optional<std::uint32_t> catalogProductId) {
  auto trigger = PaymentSuccessTrigger(PaidFor(item), std::move(section), std::move(transactionId), catalogProductId);
  // A copy of its own, so the caller's item may change or go before the trigger is sent. It sits
  // beside the arguments, not among them.
  trigger.shopItem = std::make_shared<ShopItem>(item);
  return trigger;
}

}  // namespace campaigns
