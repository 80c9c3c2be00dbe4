/*
 * Keeps the game's wish for a banner apart from what the provider is asked to do. shouldBeShown_
 * holds the wish: it survives a missing provider, a controller that disables banners and Suppress,
 * and only Hide ends it. Start and Unsuppress go through ComeBack, which calls showAgain if the
 * wish still stands. An ad that the provider loads is reported as an impression, with its revenue.
 */
#include "ads/shows/banner.h"

#include <boost/describe/enum_to_string.hpp>

#include "ads/known/log.h"
#include "ads/reports/analytic_events.h"
#include "ads/shows/impression_reports.h"
#include "base/attempt.h"

namespace ads {

void Banner::Start(AdProvider& provider) {
  provider_ = &provider;
  // Subscribed for good, so Start must run only once, and this object must outlive the provider's
  // events.
  provider.bannerAdClicked.SubscribeForever([this](const AdInfo& adInfo) { OnClicked(adInfo); });
  provider.bannerAdLoaded.SubscribeForever([this](const AdInfo& adInfo) { OnLoaded(adInfo); });
  ComeBack();
}

void Banner::Show(BannerPosition position) {
  LogInfo("ShowBanner({0})", {boost::describe::enum_to_string(position, "")});
  shouldBeShown_ = true;
  controller_->SetBannerPosition(position);
  if (!provider_) return;
  if (!controller_->BannerEnabled()) return LogInfo("Banners are disabled by controller");
  isShowing_ = true;
  if (isSuppressed_) return;
  // Remembered, because OnLoaded reports the floor that was asked for.
  cpmFloor_ = configManager_.Config()->bannerCpmFloor;
  base::Attempt("showing the banner", [this] { provider_->ShowBanner(controller_->BannerPosition(), cpmFloor_); });
}

void Banner::Hide() {
  LogInfo("HideBanner()");
  shouldBeShown_ = isShowing_ = false;
  Clear();
}

void Banner::Suppress() {
  isSuppressed_ = true;
  if (shouldBeShown_) Clear();
}

void Banner::Clear() const {
  if (provider_) base::Attempt("hiding the banner", [this] { provider_->HideBanner(); });
}

void Banner::Unsuppress() {
  // Cleared first, or Show would stop before it reaches the provider.
  isSuppressed_ = false;
  ComeBack();
}

void Banner::ComeBack() const {
  if (provider_ && shouldBeShown_) base::Attempt("the banner's return", showAgain);
}

void Banner::OnLoaded(const AdInfo& adInfo) {
  SetCrashMetadata(proxy_, "banner", adInfo);
  Payload payload{{"cpm_floor", cpmFloor_}};
  SetAdInfoAnalyticsPayload(payload, adInfo);
  analytics_.LogEvent(AnalyticEvents::AdImpressionBanner, std::move(payload));
  ProcessAdRevenue(proxy_, adInfo, provider_->Name(), "banner");
  wasShown(adInfo);
}

void Banner::OnClicked(const AdInfo& adInfo) {
  Payload payload;
  SetAdInfoAnalyticsPayload(payload, adInfo);
  analytics_.LogEvent(AnalyticEvents::AdClickBanner, std::move(payload));
}

}  // namespace ads
