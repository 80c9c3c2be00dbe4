#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "ads/loading/ad_slot_layout.h"
#include "ads/loading/request_throttler.h"
#include "base/kept.h"

namespace ads {

// Keeps one ad ready: asks the units of its slot one after the other until one has an ad, and again when that is used
// up. If nobody has one, it tries later. Units that have failed too often are left out until their limits are reset.
class AdSlotLoader final : public base::Kept {
 public:
  AdSlotLoader(AdType type, std::string name, std::unique_ptr<IAdSlotLayout> layout, const AdUnitServices& services);

  SafeEvent<const AdInfo&> loaded;

  const std::string& Name() const { return slot_->id; }
  const ads::AdUnits& AdUnits() const { return layout_->AdUnits(); }

  // Nothing happens while a unit is loading or holds an ad.
  void Load();
  // The same for a slot that comes after another one, whose ad is the one to beat.
  void LoadAfter(const AdInfo& parentAd);
  void ResetRequestLimit();
  // Searches that found nothing since the last ad came.
  int RetryCount() const { return retryCount_; }

 private:
  void ReloadAdUnits();
  void Subscribe(AdUnit& unit);
  void LoadNextUnit();
  bool MayRequest(const AdUnit& unit) const;
  int FailCountOf(const AdUnit& unit) const;
  base::Task<> Retry();

  void OnLoaded(const AdUnit& unit, const AdInfo& adInfo);
  void OnFailedToLoad(const AdUnit& unit);

  const AdType type_;
  std::unique_ptr<IAdSlotLayout> layout_;
  const AdUnitServices services_;
  const RequestThrottler throttler_{type_, services_.configManager};
  std::shared_ptr<AdSlot> slot_ = std::make_shared<AdSlot>();

  ads::AdUnits adUnits_;  // those that it hears
  std::vector<base::Subscription> subscriptions_;
  std::map<std::string, int> failCounts_;  // by the ids of the units
  int index_ = -1;                         // of the unit that is asked; -1 if none is
  int retryCount_ = 0;
  bool isRetryPending_ = false;
};

}  // namespace ads
