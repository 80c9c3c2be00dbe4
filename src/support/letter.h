#pragma once
#include <string>
#include <vector>

#include "base/event.h"
#include "base/kept.h"
#include "sdk/support_provider.h"

namespace support {

// What a player writes to those who help. It lasts until it has arrived, longer than the desk at which it was written.
class Letter : public base::Kept {
 public:
  std::string message;
  std::string email;
  base::Event<bool> answered;  // whether it has arrived

  bool IsOnItsWay() const { return isOnItsWay_; }
  // It didn't arrive, and waits to be sent again.
  bool CameBack() const { return hasFailed_ && CanBeSent(); }
  // Only something that was written, and not twice at once.
  bool CanBeSent() const;
  void Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields);

 private:
  base::Task<> WaitForAnswer(base::Task<sdk::SupportAnswer> sent);

  bool isOnItsWay_ = false;
  bool hasFailed_ = false;
};

}  // namespace support
