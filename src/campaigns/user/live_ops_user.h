#pragma once
#include <cstddef>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "campaigns/logger.h"
#include "campaigns/records/messages.h"
#include "campaigns/triggers/trigger_request.h"
#include "engine/i_preferences.h"

namespace campaigns {

// Who plays, and what the service has yet to be told. Both outlast the program.
class LiveOpsUser {
 public:
  using AttributeValues = base::EventValues;

  explicit LiveOpsUser(ILiveOpsLogger& logger);

  // ---- The player

  std::string installId;
  // As the game server knows the player; empty until it does. What was said of another one is forgotten.
  const std::string& UserId() const { return userId_; }
  void SetUserId(std::string userId);

  // ---- Attributes that no answer has confirmed yet

  const AttributeValues& Attributes() const { return attributes_; }
  void SetAttribute(const std::string& key, std::int64_t value);
  // Those that have changed since they were sent stay.
  void ClearSentAttributes(const std::vector<Attribute>& sentAttributes);

  // ---- Triggers that haven't arrived yet, oldest first

  const std::deque<Trigger>& TriggerQueue() const { return triggerQueue_; }
  TriggerRequest AddTrigger(Trigger trigger);
  // So many have arrived: who sent them may go on.
  void ReleaseSentTriggers(std::size_t count);

  // ---- The shop

  const std::optional<campaigns::Shop>& Shop() const { return shop_; }
  void SetShop(std::optional<campaigns::Shop> shop);
  bool lastShopRequestWasSuccessful = false;

 private:
  void SaveAttributes() const;
  void SaveTriggerQueue() const;

  ILiveOpsLogger& logger_;
  engine::IPreferences& preferences_;
  std::filesystem::path triggerQueuePath_;
  std::string userId_;
  AttributeValues attributes_;
  std::deque<Trigger> triggerQueue_;
  std::deque<base::Completion<>> triggerRequests_;  // one for each trigger
  std::optional<campaigns::Shop> shop_;
};

}  // namespace campaigns
