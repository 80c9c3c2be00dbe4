#pragma once
#include <memory>

#include "base/kept.h"

namespace campaigns {

// Whatever waits on behalf of the client. Its coroutines keep the memory of the whole client, which may have ended
// meanwhile: ask after each wait.
class ClientPart {
 public:
  explicit ClientPart(const base::Kept& client) : client_(client) {}
  ClientPart(const ClientPart&) = delete;
  ClientPart& operator=(const ClientPart&) = delete;

  std::shared_ptr<const base::Kept> KeepAlive() const { return client_.KeepAlive(); }
  bool IsAlive() const { return client_.IsAlive(); }

 protected:
  ~ClientPart() = default;

 private:
  const base::Kept& client_;
};

}  // namespace campaigns
