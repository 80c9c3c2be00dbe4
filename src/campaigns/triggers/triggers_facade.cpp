#include "campaigns/triggers/triggers_facade.h"

#include <utility>

#include "campaigns/requests/trigger_request_handler.h"
#include "campaigns/triggers/triggers.h"

namespace campaigns {

TriggerRequest TriggersFacade::SendTrigger(Trigger trigger) {
  auto request = PushTrigger(std::move(trigger));
  Detach(sendTriggersRequestHandler_.InvokeAsync());
  return request;
}

std::vector<TriggerRequest> TriggersFacade::SendTriggers(std::vector<Trigger> triggers) {
  std::vector<TriggerRequest> requests;
  for (auto& trigger : triggers) requests.push_back(PushTrigger(std::move(trigger)));
  Detach(sendTriggersRequestHandler_.InvokeAsync());
  return requests;
}

TriggerRequest TriggersFacade::PushTrigger(Trigger trigger) {
  if (logger_.Enabled())
    logger_.Log("[QLXLiveOps] Trigger \"" + trigger.key + "\" -> " + base::WriteText(trigger.arguments, Wire));
  return user_.AddTrigger(std::move(trigger));
}

TriggerRequest TriggersFacadeProxy::SendTrigger(const ShopItemPaymentSuccessTrigger& payment) {
  std::vector<Trigger> triggers{payment};
  if (const auto& product = payment.shopItem.itemProduct)
    for (const auto& content : product->itemContent)
      if (content.itemType == ItemContent::GachaChestType)
        triggers.push_back(GachaChestReceivedTrigger(content.uuid, content.quantity));
  return SendTriggers(std::move(triggers)).front();
}

TriggerRequest TriggersFacadeProxy::SendTrigger(Trigger trigger) {
  return triggersFacade_.SendTrigger(std::move(trigger));
}

std::vector<TriggerRequest> TriggersFacadeProxy::SendTriggers(std::vector<Trigger> triggers) {
  return triggersFacade_.SendTriggers(std::move(triggers));
}

}  // namespace campaigns
