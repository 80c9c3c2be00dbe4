#pragma once
#include <string>
#include <vector>

#include "base/event.h"
#include "base/kept.h"
#include "engine/i_preferences.h"
#include "sdk/support_provider.h"

namespace support {

// What a player writes to those who help. It lasts until it has arrived: longer than the desk at which it was written,
// and once it was sent also longer than the app.
class Letter : public base::Kept {
 public:
  Letter();

  const std::string& Message() const { return message_; }
  const std::string& Email() const { return email_; }
  void SetMessage(std::string text) { Set(message_, std::move(text)); }
  void SetEmail(std::string address) { Set(email_, std::move(address)); }
  base::Event<bool> answered;  // whether it has arrived

  bool IsOnItsWay() const { return isOnItsWay_; }
  // It didn't arrive, and waits to be sent again.
  bool CameBack() const { return CanBeSent() && WasSent(); }
  // Only something that was written, and not twice at once.
  bool CanBeSent() const;
  void Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields);

 private:
  base::Task<> WaitForAnswer(base::Task<sdk::SupportAnswer> sent);
  // And hasn't arrived, nor was it thrown away.
  bool WasSent() const;
  void Set(std::string& part, std::string text);
  void Keep() const;

  engine::IPreferences& preferences_;
  std::string message_;
  std::string email_;
  bool isOnItsWay_ = false;
};

}  // namespace support
