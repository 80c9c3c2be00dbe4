/*
 * Passes the game's calls on to a shared LiveOps and keeps two things of its own: the task of the
 * initialization and the last list of events it was given. Initialize starts that task without
 * waiting for it; whoever needs its end awaits InitTask.
 */
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/task.h"
#include "campaigns/live_ops.h"
#include "campaigns/records/events_feed.h"
#include "foundation/i_app_info_provider.h"
#include "meta/i_user_attributes.h"

namespace campaigns {

// What this game tells the live-ops service.
class VelmorLiveOps final : public meta::IUserAttributes {
 public:
  VelmorLiveOps(std::shared_ptr<LiveOps> liveOps, const foundation::IAppInfoProvider& appInfoProvider)
      : liveOps_(std::move(liveOps)), appInfoProvider_(appInfoProvider) {}

  void Initialize() { initTask_ = liveOps_->Init(appInfoProvider_.InstallId()); }
  base::Task<> InitTask() const { return initTask_; }

  void SetUserId(const std::string& accountPublicId) { liveOps_->SetUserId(accountPublicId); }
  void SetAttribute(std::string_view name, std::int64_t value) override {
    liveOps_->SetAttribute(std::string(name), value);
  }
  TriggerRequest SendTrigger(Trigger trigger) { return liveOps_->Trigger(std::move(trigger)); }

  // The service's timed events, as whoever has asked for them leaves them here for the others.
  const std::vector<EventModel>& EventsModels() const { return eventsModels_; }
  // Replaces the whole list, so iterators into what EventsModels gave before are no longer valid.
  void SetEventsModels(std::vector<EventModel> models) { eventsModels_ = std::move(models); }

 private:
  std::shared_ptr<LiveOps> liveOps_;
  // Only referred to, so it must outlive this object.
  const foundation::IAppInfoProvider& appInfoProvider_;
  std::vector<EventModel> eventsModels_;
  // Finished from the start, so awaiting it before Initialize doesn't block.
  base::Task<> initTask_ = base::Task<>::FromResult();
};

}  // namespace campaigns
