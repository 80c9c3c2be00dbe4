#pragma once
#include "base/task.h"

namespace campaigns {

// What the sender of a trigger gets.
struct TriggerRequest {
  base::Task<> task;  // ends when the service has it, never if the program ends before
};

}  // namespace campaigns
