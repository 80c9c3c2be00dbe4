#pragma once
#include <vector>

#include "campaigns/records/trigger.h"
#include "campaigns/triggers/trigger_request.h"

namespace campaigns {

class ILiveOpsLogger;
class LiveOpsUser;
class TriggerRequestHandler;

// Tells the service what happened, which it answers with campaigns. A trigger is on the disk before the call returns
// and stays there until it has arrived.
class ITriggersFacade {
 public:
  virtual ~ITriggersFacade() = default;
  virtual TriggerRequest SendTrigger(Trigger trigger) = 0;
  // All in one request.
  virtual std::vector<TriggerRequest> SendTriggers(std::vector<Trigger> triggers) = 0;
};

class TriggersFacade final : public ITriggersFacade {
 public:
  TriggersFacade(TriggerRequestHandler& sendTriggersRequestHandler, LiveOpsUser& user, ILiveOpsLogger& logger)
      : sendTriggersRequestHandler_(sendTriggersRequestHandler), user_(user), logger_(logger) {}

  TriggerRequest SendTrigger(Trigger trigger) override;
  std::vector<TriggerRequest> SendTriggers(std::vector<Trigger> triggers) override;
  // Those that still wait.
  void SendTriggers();

 private:
  TriggerRequest PushTrigger(Trigger trigger);

  TriggerRequestHandler& sendTriggersRequestHandler_;
  LiveOpsUser& user_;
  ILiveOpsLogger& logger_;
};

// For a shop: with a purchase it tells of each chest that was in it.
class TriggersFacadeProxy final : public ITriggersFacade {
 public:
  explicit TriggersFacadeProxy(ITriggersFacade& triggersFacade) : triggersFacade_(triggersFacade) {}

  TriggerRequest SendTrigger(Trigger trigger) override;
  std::vector<TriggerRequest> SendTriggers(std::vector<Trigger> triggers) override;

 private:
  ITriggersFacade& triggersFacade_;
};

}  // namespace campaigns
