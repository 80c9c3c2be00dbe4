#pragma once
#include "base/task.h"

namespace liveops {

// The server that knows the player and has the settings.
class IGameServer {
 public:
  virtual ~IGameServer() = default;
  // Ends once the server has answered, however long that takes. Whoever comes meanwhile waits for the same answer.
  virtual base::Task<> Connect() = 0;
};

}  // namespace liveops
