#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>

#include "ads/providers/ad_provider.h"
#include "base/time_span.h"

namespace ads {

// Has no ads and asks nobody for any. Tests and testers say what becomes of each request and show.
class DummyAdProvider final : public AdProvider {
 public:
  // For who doesn't know which unit was asked for: the last one, or this if there was none.
  static constexpr ByAdType<const char*> adUnits{"dummy_interstitial", "dummy_rewarded"};

  explicit DummyAdProvider(std::string name = "dummy") : name_(std::move(name)) {}
  ~DummyAdProvider() override;

  // The one that was started last; null if there is none.
  static DummyAdProvider* Instance();

  std::string Name() const override { return name_; }
  base::Task<> Init() override;
  void CheckIfExpired(AdType type, const std::string& adUnitId) override;

  // How long a show lasts. What happens in it is told at its beginning.
  base::TimeSpan testAdDuration = base::TimeSpan::FromMilliseconds(1);

  // ---- What happens
  void DebugLoad(AdType type, std::optional<AdInfo> adInfo = {});
  void DebugLoad(AdType type, const std::string& adUnitId, std::optional<AdInfo> adInfo = {});
  void DebugFailToLoad(AdType type) { DebugFailToLoad(type, RequestedUnit(type)); }
  void DebugFailToLoad(AdType type, const std::string& adUnitId);
  // The next check finds its ad expired.
  void DebugExpireAdUnit(const std::string& adUnitId) { expiredAdUnits_.insert(adUnitId); }

  // ---- What will happen in the next show
  void DebugFailToDisplay(AdType type) { kinds_[type].shouldFailToDisplay = true; }
  void DebugInvokeClickedDuringShow(AdType type) { kinds_[type].shouldInvokeClicked = true; }

 protected:
  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;

 private:
  struct Kind {
    std::string requestedAdUnitId;
    std::map<std::string, AdInfo> adInfos;  // the loaded ones; they stay
    bool shouldFailToDisplay = false;
    bool shouldInvokeClicked = false;
  };

  std::string RequestedUnit(AdType type) const;
  void TellShow(AdType type, const std::string& adUnitId);
  base::Task<> EndLater(AdType type, std::string adUnitId);

  std::string name_;
  ByAdType<Kind> kinds_;
  std::set<std::string> expiredAdUnits_;
};

}  // namespace ads
