/*
 * Keeps the player's id and attributes in the preferences and the triggers in a file, and writes
 * these back with each change. The trigger queue runs parallel to a queue of completions: entry i
 * of one belongs to entry i of the other, so both grow at the back and shrink at the front
 * together. A sender holds the task of its completion, which is set when its trigger is released.
 */
#include "campaigns/user/live_ops_user.h"

#include "base/context.h"
#include "campaigns/data_cache.h"
#include "foundation/data/file_data_source.h"

namespace campaigns {

namespace {

constexpr auto userIdPrefsKey = "QLX_LiveOps_UsedId";  // so spelled in every install
constexpr auto attributesPrefsKey = "QLX_LiveOps_Attributes";

}  // namespace

LiveOpsUser::LiveOpsUser(ILiveOpsLogger& logger)
    : logger_(logger),
      preferences_(base::Context::Current().Get<engine::IPreferences>()),
      triggerQueuePath_(foundation::PersistentPath("LiveOps/trigger_queue.json")),
      userId_(preferences_.GetString(userIdPrefsKey)) {
  const auto attributes = preferences_.GetString(attributesPrefsKey);
  if (auto reading = base::ReadText<AttributeValues>(attributes, Wire)) attributes_ = std::move(reading.value);
  triggerQueue_ = JSON::DeserializeFromFile<std::deque<Trigger>>(triggerQueuePath_).value_or(std::deque<Trigger>());
  // Triggers of an earlier run need completions too, though no sender waits for them: with 2
  // loaded and 1 added, the third completion has to be the new one's.
  triggerRequests_ = std::deque<base::Completion<>>(triggerQueue_.size());
}

// ---- The player

void LiveOpsUser::SetUserId(std::string userId) {
  // Attributes set while the id was still empty are kept for the first player who gets one.
  if (!userId_.empty() && userId_ != userId) {
    attributes_.clear();
    SaveAttributes();
  }
  userId_ = std::move(userId);
  preferences_.SetString(userIdPrefsKey, userId_);
}

// ---- Attributes

void LiveOpsUser::SetAttribute(const std::string& key, std::int64_t value) {
  attributes_.Set(key, value);
  SaveAttributes();
}

void LiveOpsUser::ClearSentAttributes(const std::vector<Attribute>& sentAttributes) {
  for (const auto& [key, sent] : sentAttributes) {
    const auto found = attributes_.find(key);
    // If 5 was sent and the value is 7 by now, the entry stays.
    if (found != attributes_.end() && found->second == sent.value) attributes_.erase(key);
  }
  SaveAttributes();
}

void LiveOpsUser::SaveAttributes() const {
  preferences_.SetString(attributesPrefsKey, base::WriteText(attributes_, Wire));
}

// ---- Triggers

TriggerRequest LiveOpsUser::AddTrigger(Trigger trigger) {
  triggerQueue_.push_back(std::move(trigger));
  const auto& request = triggerRequests_.emplace_back();
  SaveTriggerQueue();
  return {request.Get()};
}

// The count must not exceed the length of the queue, as popping from an empty deque is undefined.
void LiveOpsUser::ReleaseSentTriggers(std::size_t count) {
  for (; count > 0; --count) {
    triggerQueue_.pop_front();
    triggerRequests_.front().Set();
    triggerRequests_.pop_front();
  }
  SaveTriggerQueue();
}

void LiveOpsUser::SaveTriggerQueue() const { JSON::SerializeToFile(triggerQueuePath_, triggerQueue_, logger_); }

// ---- The shop

void LiveOpsUser::SetShop(std::optional<campaigns::Shop> shop) {
  logger_.Log("[QLXLiveOps] Shop updated");
  shop_ = std::move(shop);
}

}  // namespace campaigns
