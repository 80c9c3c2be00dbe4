#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "campaigns/records/shop.h"
#include "campaigns/records/trigger.h"

// What the client and its host know to tell the service.
namespace campaigns {

// ---- The app

Trigger AppInstallTrigger(std::int32_t timeStamp);
Trigger AppOpenTrigger();  // now

// ---- Creatives

Trigger CreativesReceivedTrigger(const std::vector<std::int32_t>& creativeIds);
bool IsCreativesReceived(const Trigger& trigger);
Trigger CreativeActionTrigger(std::int32_t creativeId, std::string layoutInternalName);
Trigger SequentialOfferCreativeActionTrigger(std::int32_t creativeId, std::string layoutInternalName,
                                             std::uint32_t purchasedPosition, std::int32_t purchasedOfferIndex,
                                             std::int32_t purchasedIteration);
Trigger CreativeDismissedTrigger(std::int32_t creativeId);
Trigger PiggyOptInTrigger(std::int32_t id);
Trigger PiggyBreakSuccessTrigger(std::int32_t id);

// ---- Purchases

Trigger GachaChestReceivedTrigger(std::string chestUid, std::int64_t quantity);
Trigger PaymentSuccessTrigger(float price, std::string section, std::optional<std::string> transactionId = {},
                              std::optional<std::uint32_t> catalogProductId = {});

// Of something from the service's own shop. TriggersFacadeProxy also tells of the chests in it.
Trigger ShopItemPaymentSuccessTrigger(std::string section, const ShopItem& item,
                                      std::optional<std::string> transactionId = {},
                                      std::optional<std::uint32_t> catalogProductId = {});

}  // namespace campaigns
