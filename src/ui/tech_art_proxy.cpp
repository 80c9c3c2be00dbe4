/*
 * Keeps the proxy in the current context: the composer's constructor puts it there, and Instance
 * finds it for whoever asks.
 */
#include "ui/tech_art_proxy.h"

#include "base/context.h"

namespace ui {

ITechArtProxy* TechArtProxy::Instance() { return base::Context::Current().Find<ITechArtProxy>(); }

void TechArtProxy::SetInstance(std::shared_ptr<ITechArtProxy> proxy) { base::Context::Current().Set(std::move(proxy)); }

DpiOverridesConfig HostTechArtProxy::GetDpiOverrides() {
  // If the provider has no such settings, an empty table comes back, so no model has an override.
  const auto overrides = remoteConfigProvider_.Get<DpiOverridesConfig>();
  return overrides ? *overrides : DpiOverridesConfig();
}

TechArtPackageComposer::TechArtPackageComposer(analytics::IAnalytics& analytics, ads::IAdManager& adManager,
                                               liveops::IRemoteConfigProvider& remoteConfigProvider)
    : proxy_(std::make_shared<HostTechArtProxy>(analytics, adManager, remoteConfigProvider)) {
  TechArtProxy::SetInstance(proxy_);
}

}  // namespace ui
