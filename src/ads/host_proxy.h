/*
 * Declares the adapters through which the ad code reaches the app without knowing its services.
 * HostProxy is the entry point; it owns the adapters for remote config and advertising id and
 * hands them out by reference. The services themselves are held by reference throughout, so they
 * must outlive these objects. Some events are the services' own, while pauses and id changes are
 * raised again by events that live here.
 */
#pragma once
#include <optional>

#include "ads/i_advertising_id_manager.h"
#include "ads/known/i_proxy.h"
#include "ads/reports/time_frame.h"
#include "analytics/i_crashlytics.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_lifecycle_events.h"
#include "foundation/i_session_info_provider.h"
#include "liveops/i_file_downloader.h"
#include "liveops/i_remote_config_provider.h"

// The app as advertising sees it.
namespace ads {

class HostRemoteConfigProxy : public IRemoteConfigProxy {
 public:
  explicit HostRemoteConfigProxy(liveops::IRemoteConfigProvider& provider) : provider_(provider) {}

  // The provider's own event, passed on unfiltered, so it can't tell whether the ads part of the
  // config has changed.
  base::Event<>& Updated() override { return provider_.ConfigUpdated(); }
  base::Task<> FetchingTask() override { return provider_.FetchedConfigAppliedTask(); }
  // A caller that keeps the pointer goes on using that config; after an update it has to ask
  // again.
  std::shared_ptr<const ads::AdsConfig> AdsConfig() const override;

 private:
  liveops::IRemoteConfigProvider& provider_;
};

// Needs an event of its own, because the manager's carries the new id and the interface promises
// one without arguments.
class HostIDFAProxy : public IIDFAProxy {
 public:
  explicit HostIDFAProxy(IAdvertisingIdManager& manager);

  base::Event<>& Updated() override { return updated_; }
  base::Task<std::string> Get() override;
  std::string Status() const override;
  base::Task<> RequestAuthorization() override;

 private:
  IAdvertisingIdManager& manager_;
  base::Event<> updated_;
  // Its callback holds `this`, so the object must stay where it was built.
  base::Subscription idChanged_;
};

class HostProxy : public IProxy {
 public:
  // A bundle of references. Copying it into services_ copies no service, and the bundle itself may
  // be temporary.
  struct Services {
    liveops::IRemoteConfigProvider& remoteConfigProvider;
    const foundation::IAppInfoProvider& appInfoProvider;
    foundation::ILifecycleEvents& lifecycleEvents;
    IAdvertisingIdManager& advertisingIdManager;
    analytics::ICrashlytics& crashlytics;
    foundation::ISessionInfoProvider& sessionInfoProvider;
    liveops::IFileDownloader& fileDownloader;
    const TimeFrameChecker& timeFrameChecker;
    analytics::IAnalytics& analytics;
  };

  // The time in the background counts from here on.
  explicit HostProxy(const Services& services);

  base::Event<>& SessionStarted() override { return services_.sessionInfoProvider.SessionStarted(); }
  // Raised before the pause time is updated, so on resume a listener still sees the pause counted
  // as going on.
  base::Event<bool>& ApplicationPaused() override { return applicationPaused_; }
  bool FirstStartup() const override { return services_.appInfoProvider.FirstStartup(); }
  std::string AppId() const override { return services_.appInfoProvider.AppId(); }
  std::string GameServerExternalId() const override { return services_.appInfoProvider.ExternalId(); }
  bool DebugMode() const override { return services_.appInfoProvider.IsDebugMode(); }
  // Any environment but Production gives false.
  bool ProductionServerEnvironment() const override {
    return services_.appInfoProvider.Environment() == foundation::Environment::Production;
  }
  // Includes a pause that is still going on, so the value grows while the app is in the
  // background.
  double TotalPauseTime() const override;
  // In seconds. True leaves the breaks in, false takes them out.
  double LifetimeSessionLength(bool includeBackgroundTime) const override;

  IRemoteConfigProxy& RemoteConfig() override { return remoteConfig_; }
  analytics::IAnalytics& Analytics() override { return services_.analytics; }
  IIDFAProxy& IDFA() override { return idfa_; }
  void SetCrashMetadata(const std::string& key, const std::string& value) override {
    services_.crashlytics.SetMetadata(key, value);
  }
  void TrackAdRevenue(base::Decimal revenue, const std::string& currencyCode, const std::string& mediation,
                      const std::string& networkName, const std::string& adUnitId, const std::string& adType) override;
  base::Task<std::optional<std::string>> DownloadFile(std::string url) override {
    return services_.fileDownloader.Download(std::move(url));
  }
  void DeleteDownloadedFile(const std::string& url) override;

 private:
  void OnApplicationPause(bool isPaused);
  // The length of the pause going on now, or 0 if there is none.
  double PresentPause() const;

  Services services_;
  HostRemoteConfigProxy remoteConfig_;
  HostIDFAProxy idfa_;
  base::Event<bool> applicationPaused_;
  base::Subscription pause_;
  double totalPauseTime_ = 0;       // without the present one
  // Empty while the app is in the foreground, which is how PresentPause knows that nothing is to
  // be added.
  std::optional<double> pausedAt_;  // in real time: a computer that has slept tells of it only when it wakes up
};

}  // namespace ads
