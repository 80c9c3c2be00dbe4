/*
 * Hands triggers to the user record and then has the request handler send them.
 * TriggersFacadeProxy stands in front of TriggersFacade and turns one shop purchase into a payment
 * and a trigger for each chest content.
 */
#include "campaigns/triggers/triggers_facade.h"

#include <utility>

#include "campaigns/requests/trigger_request_handler.h"
#include "campaigns/triggers/triggers.h"

namespace campaigns {

TriggerRequest TriggersFacade::SendTrigger(Trigger trigger) {
  auto request = PushTrigger(std::move(trigger));
  SendTriggers();
  return request;
}

std::vector<TriggerRequest> TriggersFacade::SendTriggers(std::vector<Trigger> triggers) {
  std::vector<TriggerRequest> requests;
  // All are added before the one send, so they can leave together.
  for (auto& trigger : triggers) requests.push_back(PushTrigger(std::move(trigger)));
  SendTriggers();
  return requests;
}

// Doesn't wait for the sending; a caller follows its trigger through the task in the
// TriggerRequest.
void TriggersFacade::SendTriggers() { Detach(sendTriggersRequestHandler_.InvokeAsync()); }

TriggerRequest TriggersFacade::PushTrigger(Trigger trigger) {
  // Has to come before the move below, which empties the trigger.
  if (logger_.Enabled())
    logger_.Log("[QLXLiveOps] Trigger \"" + trigger.key + "\" -> " + base::WriteText(trigger.arguments, Wire));
  return user_.AddTrigger(std::move(trigger));
}

TriggerRequest TriggersFacadeProxy::SendTrigger(Trigger trigger) {
  if (!trigger.shopItem) return triggersFacade_.SendTrigger(std::move(trigger));
  // Copied, not moved, because its item is read below. A purchase with two chest contents makes
  // three triggers, and the caller gets the request of the first, the payment.
  std::vector<Trigger> triggers{trigger};
  if (const auto& product = trigger.shopItem->itemProduct)
    for (const auto& content : product->itemContent)
      if (content.itemType == ItemContent::GachaChestType)
        triggers.push_back(GachaChestReceivedTrigger(content.uuid, content.quantity));
  return SendTriggers(std::move(triggers)).front();
}

// Passes the list on as it is: chests are looked for in SendTrigger alone.
std::vector<TriggerRequest> TriggersFacadeProxy::SendTriggers(std::vector<Trigger> triggers) {
  return triggersFacade_.SendTriggers(std::move(triggers));
}

}  // namespace campaigns
