/*
 * Connects the ad code with the app's services for config, advertising id, session, files and
 * analytics, largely by passing calls on. The state it keeps itself is the time in the background:
 * pause events add finished pauses to a sum, and a pause still going on is added whenever the
 * total is read.
 */
#include "ads/host_proxy.h"

#include <filesystem>

#include "ads/known/ads_config.h"
#include "base/context.h"

namespace ads {

std::shared_ptr<const AdsConfig> HostRemoteConfigProxy::AdsConfig() const { return provider_.Get<ads::AdsConfig>(); }

HostIDFAProxy::HostIDFAProxy(IAdvertisingIdManager& manager) : manager_(manager) {
  // The new id isn't passed along; a listener that wants it calls Get.
  idChanged_ = manager.AdvertisingIdChanged().Subscribe([this](const std::string&) { updated_(); });
}

base::Task<std::string> HostIDFAProxy::Get() {
  constexpr int timeoutInMilliseconds = 10000;
  return manager_.FetchAdvertisingId(timeoutInMilliseconds, true);
}

std::string HostIDFAProxy::Status() const { return base::EnumText(manager_.Status()); }

base::Task<> HostIDFAProxy::RequestAuthorization() { co_await manager_.Authorize(); }

HostProxy::HostProxy(const Services& services)
    : services_(services), remoteConfig_(services.remoteConfigProvider), idfa_(services.advertisingIdManager) {
  pause_ =
      services.lifecycleEvents.ApplicationPauseEvent().Subscribe([this](bool paused) { OnApplicationPause(paused); });
}

void HostProxy::OnApplicationPause(bool isPaused) {
  // Measured before the listeners run and before pausedAt_ is cleared. A resume without a pause
  // before it adds 0.
  const double pause = PresentPause();
  applicationPaused_(isPaused);
  if (isPaused) {
    pausedAt_ = base::Context::Current().Frames().realTime;
  } else {
    totalPauseTime_ += pause;
    pausedAt_.reset();
  }
}

double HostProxy::PresentPause() const {
  return pausedAt_ ? base::Context::Current().Frames().realTime - *pausedAt_ : 0;
}

// With 30 seconds of finished pauses and one that began at 100, a clock of 112 gives 42.
double HostProxy::TotalPauseTime() const { return totalPauseTime_ + PresentPause(); }

double HostProxy::LifetimeSessionLength(bool includeBackgroundTime) const {
  const auto& session = services_.sessionInfoProvider;
  // This length includes the breaks: 600 seconds with 120 of breaks give 480 without background
  // time.
  const auto length = session.LifetimeSessionDuration();
  return (includeBackgroundTime ? length : length - session.LifetimeSessionBreakDuration()).TotalSeconds();
}

void HostProxy::TrackAdRevenue(base::Decimal revenue, const std::string& currencyCode, const std::string& mediation,
                               const std::string& networkName, const std::string& adUnitId, const std::string& adType) {
  services_.analytics.SendEvent({.name = "Ad_Revenue",
                                 .categories = {"Ads"},
                                 .payload = {{"revenue", revenue},
                                             {"currency_code", currencyCode},
                                             {"mediation", mediation},
                                             {"network_name", networkName},
                                             {"adunit_id", adUnitId},
                                             {"ad_type", adType},
                                             {"is_time_frame_ended", services_.timeFrameChecker.IsTimeFrameEnded()}}});
}

// The downloader names its copies itself, so that no address leads to another file.
void HostProxy::DeleteDownloadedFile(const std::string& url) {
  // An address without a file is passed over, and so is a file that has already gone, since
  // `remove` just returns false for it. Other errors throw, so callers must be ready for that.
  if (const auto path = services_.fileDownloader.GetFilePath(url)) std::filesystem::remove(*path);
}

}  // namespace ads
