/*
 * Passes loads, shows and the banner to the mediation SDK and turns its reports into provider
 * events. Init subscribes first, then configures and starts the SDK, and its task completes when
 * the SDK tells that it has started. What becomes of an ad arrives in OnReport, which sorts the
 * reports by format. One banner is kept at a time, and it is made anew when its unit, position or
 * floor changes.
 */
#include "ads/providers/max_ad_provider.h"

#include <cmath>
#include <utility>

#include "ads/known/i_proxy.h"
#include "ads/known/log.h"
#include "ads/providers/ad_formats.h"
#include "base/number_format.h"

namespace ads {

namespace {

constexpr const char* cpmFloorKey = "jC7Fp";
constexpr const char* disableAutoRetriesKey = "disable_auto_retries";
// Interstitials are retried unless the unit's settings say otherwise; rewarded videos are not.
constexpr ByAdType<bool> retriesByDefault{true, false};
// Floors that differ by no more than this count as equal, so a rounding difference doesn't cost a
// new banner.
constexpr float sameCpmFloor = 0.0001F;

std::string OrNull(const std::string& text) { return text.empty() ? "null" : text; }

AdInfo ConvertAdInfo(const sdk::AdReport& report) {
  return {OrNull(report.adUnitId),
          {},
          OrNull(report.ad.networkName),
          OrNull(report.ad.creativeIdentifier),
          report.ad.revenue};
}

ErrorInfo ConvertErrorInfo(const sdk::AdReport& report) {
  // The auction's id stays empty, and the SDK's number becomes the message, as in "code: 7".
  return {report.adUnitId, {}, "code: " + std::to_string(report.errorCode)};
}

std::string Joined(const std::vector<std::string>& ids) {
  std::string text;
  // The comma goes in front of each id but the first: a and b give "a,b", and no ids give an empty
  // text.
  for (const auto& id : ids) (text += text.empty() ? "" : ",") += id;
  return text;
}

}  // namespace

base::Task<> MAXAdProvider::Init() {
  LogInfo("[MAX] Init");
  // Subscribed before Start, so that a start told inside that call isn't missed. The provider
  // counts as initialized before the task completes, so whoever waited for Init can send requests
  // at once.
  subscriptions_.push_back(mediation_.Started().Subscribe([this] {
    SetInitialized();
    started_.Set();
  }));
  DisableSequentialLoadingForAdUnits();
  subscriptions_.push_back(mediation_.Reported().Subscribe([this](const auto& report) { OnReport(report); }));
  amazon_.Init(services_.writesDebugLogs);
  mediation_.SetUserId(services_.proxy.GameServerExternalId());
  if (services_.writesDebugLogs) mediation_.SetVerboseLogging(true);
  mediation_.SetMuted(true);
  mediation_.Start(AdUnitsToInit());
  return started_.Get();
}

// ---- Which units are its own

std::vector<AdUnitData> MAXAdProvider::AdUnits() const {
  std::vector<AdUnitData> units;
  const auto& config = *services_.configManager.Config();
  for (const auto* slots : {&config.interstitialAdSlots, &config.rewardedAdSlots}) {
    // A kind for which the settings have no slots is passed over.
    if (!*slots) continue;
    for (const auto& [name, slot] : (*slots)->adSlots) {
      for (const auto& unit : slot.adUnits)
        if (unit.adUnit.mediation == Name()) units.push_back(unit.adUnit);
    }
  }
  return units;
}

// No value means that selective init is off. An empty list is another answer: it is on, but no
// unit has an id.
std::optional<std::vector<std::string>> MAXAdProvider::AdUnitsToInit() const {
  const auto& settings = services_.configManager.Config()->maxSettings;
  if (!settings.selectiveInit) {
    LogInfo("[MAX] Selective init disabled");
    return {};
  }
  std::vector<std::string> ids;
  for (const auto& unit : AdUnits()) ids.push_back(unit.AdUnitId());
  // The banner's unit isn't in any of the slots, so it is added by itself. Ids left empty in the
  // settings are dropped afterwards.
  ids.push_back(settings.androidBannerId);
  std::erase(ids, "");
  LogInfo("[MAX] Selective init adunits: [{0}]", {Joined(ids)});
  return ids;
}

void MAXAdProvider::DisableSequentialLoadingForAdUnits() {
  std::vector<std::string> ids;
  // Sequential loading is on by default, so only units whose settings turn it off are listed.
  for (const auto& unit : AdUnits())
    if (!unit.GetCustomData("sequential_loading_enabled", true)) ids.push_back(unit.AdUnitId());
  if (!ids.empty()) mediation_.SetExtraParameter("disable_b2b_ad_unit_ids", Joined(ids));
  LogInfo("[MAX] Disabled sequential loading for adunits: [{0}]", {Joined(ids)});
}

// ---- Full-screen ads

void MAXAdProvider::Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) {
  const auto format = adFormats[type];
  const bool retries = settings.GetCustomData("retry_enabled", retriesByDefault[type]);
  LogInfo("[MAX] Request {0} \"{1}\" cpm: {2} autoretry: {3}", {spokenTypes[type], adUnitId, cpmFloor, retries});
  // The floor and the retries belong to the unit and are set before Load, so that this load
  // already goes by them.
  SetCpmFloor(format, adUnitId, cpmFloor);
  // The key says the opposite of the setting: with retries on, it gets "false". It is written for
  // each load, so a changed setting replaces the earlier value.
  mediation_.SetExtraParameter(format, adUnitId, disableAutoRetriesKey, retries ? "false" : "true");
  mediation_.Load(format, adUnitId);
  if (type == AdType::Interstitial) amazon_.LoadInterstitial(adUnitId);
}

void MAXAdProvider::SetCpmFloor(sdk::AdFormat format, const std::string& adUnitId, float cpmFloor) {
  // A floor of -1 means none, and nothing is set then; 0 is a floor like others.
  if (cpmFloor >= 0) mediation_.SetExtraParameter(format, adUnitId, cpmFloorKey, base::NumberText(cpmFloor));
}

void MAXAdProvider::Display(AdType type, const std::string& adUnitId) {
  LogInfo("[MAX] Show {0} \"{1}\"", {spokenTypes[type], adUnitId});
  mediation_.Show(adFormats[type], adUnitId);
}

// A unit counts as expired whenever the SDK has no ad ready for it, even if none was ever loaded.
void MAXAdProvider::CheckIfExpired(AdType type, const std::string& adUnitId) {
  if (!mediation_.IsReady(adFormats[type], adUnitId)) adEvents[type].expired(adUnitId);
}

void MAXAdProvider::OnReport(const sdk::AdReport& report) {
  switch (report.format) {
    case sdk::AdFormat::Interstitial:
      return OnFullScreenReport(AdType::Interstitial, report);
    case sdk::AdFormat::Rewarded:
      return OnFullScreenReport(AdType::RewardedVideo, report);
    case sdk::AdFormat::Banner:
      return OnBannerReport(report);
  }
}

void MAXAdProvider::OnFullScreenReport(AdType type, const sdk::AdReport& report) {
  const auto& events = adEvents[type];
  const auto logFailure = [&](std::string_view what) {
    LogInfo("[MAX] Failed to {0} {1} \"{2}\". Error code {3}",
            {what, spokenTypes[type], report.adUnitId, report.errorCode});
  };
  switch (report.news) {
    case sdk::AdNews::Loaded:
      LogInfo("[MAX] Loaded {0} \"{1}\"", {spokenTypes[type], report.adUnitId});
      return events.loaded(ConvertAdInfo(report));
    case sdk::AdNews::LoadFailed:
      logFailure("load");
      return events.failedToLoad(ConvertErrorInfo(report));
    case sdk::AdNews::DisplayFailed:
      logFailure("display");
      // Raises the event and ends the show. The event alone would leave the show pending and its
      // caller without an answer.
      return TellFailedToDisplay(type, ConvertErrorInfo(report));
    case sdk::AdNews::RevenuePaid:
      // The impression is told when its revenue is paid, because listeners expect to find the
      // revenue in the ad.
      return events.shown(ConvertAdInfo(report));
    case sdk::AdNews::Clicked:
      return events.clicked(ConvertAdInfo(report));
    case sdk::AdNews::RewardReceived:
      // Raises no event: the reward is noted in the pending show, whose callback hears of it at
      // the end.
      return TellRewarded(type);
    case sdk::AdNews::Hidden:
      return TellHidden(type, ConvertAdInfo(report));
    case sdk::AdNews::Expired:  // it is asked whether an ad is ready
      return;
  }
}

// ---- The banner

void MAXAdProvider::ShowBanner(BannerPosition position, float cpmFloor) {
  const auto& adUnitId = services_.configManager.Config()->maxSettings.androidBannerId;
  // A call that comes too early is not made up for later; it has to be repeated after the start.
  if (!Initialized() || adUnitId.empty()) return;
  // With the same unit and position, floors of 0.5 and 0.50005 keep the banner, while 0.5 and 0.6
  // make a new one.
  if (!banner_ || banner_->adUnitId != adUnitId || banner_->position != position ||
      std::abs(banner_->cpmFloor - cpmFloor) > sameCpmFloor)
    CreateBanner({adUnitId, position, cpmFloor});
  // A hidden banner still exists, so this is enough to bring it back.
  mediation_.ShowBanner(adUnitId);
}

void MAXAdProvider::CreateBanner(const CreatedBanner& banner) {
  // Empties the field and destroys the banner that was in it, if there was one, before the next is
  // made.
  if (const auto old = std::exchange(banner_, {})) mediation_.DestroyBanner(old->adUnitId);
  // Set before the banner is created, so that its first ad is already subject to the floor.
  SetCpmFloor(sdk::AdFormat::Banner, banner.adUnitId, banner.cpmFloor);
  mediation_.CreateBanner(banner.adUnitId, banner.position == BannerPosition::Top ? sdk::BannerPlace::TopCenter
                                                                                  : sdk::BannerPlace::BottomCenter);
  banner_ = banner;
  amazon_.CreateBanner(banner.adUnitId, GetBannerType());
}

void MAXAdProvider::HideBanner() {
  // Goes by the id with which the banner was made, as the settings may name another by now.
  if (banner_) mediation_.HideBanner(banner_->adUnitId);
}

BannerType MAXAdProvider::GetBannerType() const {
  return mediation_.IsTablet() ? BannerType::BigBanner : BannerType::Banner;
}

void MAXAdProvider::OnBannerReport(const sdk::AdReport& report) {
  // Other news about the banner ends here, as providers have no events for it.
  if (report.news == sdk::AdNews::Loaded) bannerAdLoaded(ConvertAdInfo(report));
  if (report.news == sdk::AdNews::Clicked) bannerAdClicked(ConvertAdInfo(report));
}

}  // namespace ads
