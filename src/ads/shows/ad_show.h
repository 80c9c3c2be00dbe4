#pragma once
#include <memory>
#include <string>
#include <vector>

#include "ads/shows/ad_shows.h"

namespace ads {

// One wish of the game, from its call to its one end. Two ads may come of it.
class AdShows::AdShow final : public std::enable_shared_from_this<AdShow> {
 public:
  AdShow(AdShows& shows, AdType type, std::string placement);

  // The best one; null if there is none.
  std::shared_ptr<AdUnit> Unit() const { return adUnits_.empty() ? nullptr : adUnits_.front(); }
  void ReplaceAdUnits(std::shared_ptr<AdUnit> unit) { adUnits_ = {std::move(unit)}; }

  AdShowResult Begin();
  bool IsOn() const { return isOn_; }
  void EndIfSilent();

 private:
  void Choose();
  void Display(const std::shared_ptr<AdUnit>& unit);
  bool IsFirstOfPair() const;
  void DisplaySecond();
  void End(bool isRewarded);

  // ---- What becomes of the ad
  void Hear(const std::shared_ptr<AdUnit>& unit);
  void OnShown(const AdUnit& unit, const AdInfo& adInfo);
  void OnHidden();
  void OnFailedToDisplay(const ErrorInfo& error);

  void LogEvent(const AnalyticEvents::Names& names) const;

  AdShows& shows_;
  const Services& services_ = shows_.services_;
  const AdType type_;
  const std::string placement_;
  Payload payload_;  // of all its events: what is known of the show so far
  AdUnits adUnits_;  // best first

  bool isOn_ = false;
  double startedTime_ = 0;
  std::shared_ptr<AdUnit> unit_;  // whose ad is on, or was
  std::shared_ptr<std::vector<AdInfo>> ads_ = std::make_shared<std::vector<AdInfo>>();
  base::Completion<bool> finished_;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace ads
