#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/context.h"
#include "base/kept.h"
#include "base/task.h"
#include "sdk/i_ad_report.h"
#include "sdk/i_mediation.h"

namespace sdk {

// How the network takes the next request or show.
struct AdNetworkMood {
  static constexpr int never = -1;

  bool throws = false;  // in place of all that follows
  int loadError = 0;    // the code of a failure, 0 for none
  int displayError = 0;
  int framesToLoad = 1;  // until an answer; 0 is inside the call
  int framesToShow = 1;  // from the call until the ad is closed, or can't be displayed
  bool paysRevenue = true;
  bool isClicked = false;
  bool repeatsEnd = false;                // it tells twice that the ad was closed
  bool isWatched = true;                  // closed early, an ad earns no reward
  NetworkAd ad{"", "Lamplight", 0.0042};  // without a creative it has the next of the network's own
};

// Where ads are seen.
class IAdDisplay {
 public:
  virtual ~IAdDisplay() = default;
  // Ends when the ad is closed, and tells whether that was after its end.
  virtual base::Task<bool> Watch(AdFormat format, const std::string& creative, std::function<void()> clicked) = 0;
  virtual void ShowBanner(BannerPlace place, std::function<void()> clicked) = 0;
  virtual void HideBanner() = 0;
  virtual bool IsTablet() const = 0;
};

// The simulated network behind all advertising services: it has an ad for everybody, unless its mood says otherwise.
class AdNetwork : public base::Kept {
 public:
  using Tell = std::function<void(const AdReport&)>;
  static constexpr const char* creatives[] = {"tip_nil", "tip_bags", "tip_spades"};

  AdNetworkMood mood;
  std::function<void()> moodSwing;        // called before each request and show
  std::shared_ptr<IAdDisplay> display;    // without one nobody sees the ads, and the mood says when they end
  base::Event<const AdReport&> rewarded;  // somebody has earned a reward, and is about to hear of it

  void Load(AdFormat format, const std::string& adUnitId, Tell tell);
  bool IsReady(const std::string& adUnitId) const { return ready_.contains(adUnitId); }
  void Show(AdFormat format, const std::string& adUnitId, Tell tell);
  // The ad that this unit holds is too old.
  void Expire(const std::string& adUnitId);

 private:
  struct ReadyAd {
    AdReport report;
    Tell tell;  // if it expires
  };

  AdNetworkMood NextMood();
  NetworkAd NextAd();
  base::Task<> AnswerLoad(AdReport report, Tell tell, AdNetworkMood mood);
  base::Task<> Play(AdReport report, Tell tell, AdNetworkMood mood);

  std::map<std::string, ReadyAd> ready_;  // by the ids of their units
  // Each day begins with another: who watches one ad an evening would never see the rest.
  std::size_t next_ = std::size_t(base::Context::Current().Clock().LocalNow().DayOfYear());
};

}  // namespace sdk
