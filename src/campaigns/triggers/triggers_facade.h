#pragma once
#include <vector>

#include "base/task.h"
#include "campaigns/records/trigger.h"

namespace campaigns {

// What the sender of a trigger gets.
struct TriggerRequest {
  base::Task<> task;  // ends when the service has it, never if the program ends before
};

// Tells the service what happened, which it answers with campaigns. A trigger is on the disk before the call returns
// and stays there until it has arrived.
class ITriggersFacade {
 public:
  virtual ~ITriggersFacade() = default;
  virtual TriggerRequest SendTrigger(Trigger trigger) = 0;
  // All in one request.
  virtual std::vector<TriggerRequest> SendTriggers(std::vector<Trigger> triggers) = 0;
};

}  // namespace campaigns
