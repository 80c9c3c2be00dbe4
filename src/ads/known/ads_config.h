#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "ads/i_ad_manager.h"
#include "ads/known/i_ad_type.h"
#include "base/json.h"
#include "base/ordered_map.h"
#include "foundation/i_validatable.h"

// All settings of advertising, as the remote settings have them in one section. Times are in seconds. A CPM is a price
// in US dollars for a thousand impressions. -1 stands for none or no limit.
namespace ads {

// ---- When a placement may show an interstitial

struct NewcomersRestriction {
  bool firstSessionOnly = false;
  std::int32_t blockFirstImpressions = 0;
  float blockFirstSeconds = 0;  // of play, since the install
  bool timeCountsInBackground = false;
  static constexpr base::Named names[] = {{"timeCountsInBackground", "timer_counts_in_background"}};
};
BOOST_DESCRIBE_STRUCT(NewcomersRestriction, (),
                      (firstSessionOnly, blockFirstImpressions, blockFirstSeconds, timeCountsInBackground))

// The pause between two ads, or what must happen in between.
struct Rule {
  std::string type;  // "time_based" or "custom"
  float minTimeBetweenInterstitials = 0;
  // With each interstitial since the start the pause is multiplied, then added to.
  float minTimeAdjustment = 0;
  float minTimeMultiplier = 1;
  float minTimeMinValue = 0;  // bounds only if above 0
  float minTimeMaxValue = 0;
  // Whose ads begin the pause: placements, "any", "any_int" or "any_rv".
  std::optional<std::vector<std::string>> minTimePlacements;
  std::string key;  // of the counter
  std::int32_t minCountBetweenInterstitials = 0;
  bool timerCountsInBackground = false;
  bool resetTimerAfterRewardedVideo = false;
  bool resetTimerAfterInterstitial = true;
  // By the network of the last ad. It replaces multiplying and bounds.
  std::optional<std::map<std::string, float>> minTimeBetweenInterstitialsPerNetwork;
};
BOOST_DESCRIBE_STRUCT(Rule, (),
                      (type, minTimeBetweenInterstitials, minTimeAdjustment, minTimeMultiplier, minTimeMinValue,
                       minTimeMaxValue, minTimePlacements, key, minCountBetweenInterstitials, timerCountsInBackground,
                       resetTimerAfterRewardedVideo, resetTimerAfterInterstitial,
                       minTimeBetweenInterstitialsPerNetwork))

struct Group {
  std::string operation;  // "and" or "or"
  std::vector<Rule> rules;
  static constexpr base::Named names[] = {{"operation", "operator"}};
};
BOOST_DESCRIBE_STRUCT(Group, (), (operation, rules))

struct FrequencyRestrictions {
  std::string operation;  // as in a group
  std::vector<Group> groups;
  static constexpr base::Named names[] = {{"operation", "operator"}, {"groups", "rules"}};
};
BOOST_DESCRIBE_STRUCT(FrequencyRestrictions, (), (operation, groups))

struct ImpressionRestrictions {
  double minCpmValue = 0;
};
BOOST_DESCRIBE_STRUCT(ImpressionRestrictions, (), (minCpmValue))

struct Restrictions {
  std::optional<NewcomersRestriction> newcomersRestrictions;
  std::optional<FrequencyRestrictions> frequencyRestrictions;
  std::optional<ImpressionRestrictions> impressionRestrictions;
  static constexpr base::Named names[] = {{"frequencyRestrictions", "ad_frequency_restrictions"}};
};
BOOST_DESCRIBE_STRUCT(Restrictions, (), (newcomersRestrictions, frequencyRestrictions, impressionRestrictions))

struct PlacementConfig {
  float interstitialProbability = 0;
  std::int32_t backToBackFrequency = -1;  // after so many single ads come two
  Restrictions restrictions;
  static constexpr base::Named names[] = {{"backToBackFrequency", "interstitial_back_to_back_frequency"},
                                          {"restrictions", "interstitial"}};
};
BOOST_DESCRIBE_STRUCT(PlacementConfig, (), (interstitialProbability, backToBackFrequency, restrictions))

// What an ad must at least pay to be shown to somebody new. The price falls from check to check.
struct NewcomersCpmRestriction {
  float initialFloor = 0;
  float staticDecrease = 0;
  float multiplierDecrease = 1;
  std::int32_t appliesForFirstNAdChecks = 0;
};
BOOST_DESCRIBE_STRUCT(NewcomersCpmRestriction, (),
                      (initialFloor, staticDecrease, multiplierDecrease, appliesForFirstNAdChecks))

// ---- Where ads are asked for

// A floor that climbs with each ad that came and falls with each that didn't, as a multiple of the base floor.
struct CpmRange {
  float min = 0;
  float initial = 0;
  float max = 0;
  float step = 0;
};
BOOST_DESCRIBE_STRUCT(CpmRange, (), (min, initial, max, step))

struct WaterfallLine {
  std::string type;  // "fixed", or "multiplier" of the base floor
  float value = 0;
};
BOOST_DESCRIBE_STRUCT(WaterfallLine, (), (type, value))

struct CpmWaterfall {
  std::vector<WaterfallLine> lines;
};
BOOST_DESCRIBE_STRUCT(CpmWaterfall, (), (lines))

struct CpmFloorSettings {
  std::optional<CpmRange> range;
  std::optional<CpmWaterfall> waterfall;
};
BOOST_DESCRIBE_STRUCT(CpmFloorSettings, (), (range, waterfall))

struct AdUnitData {
  std::string mediation;  // the name of its provider
  std::string iosAdUnitId;
  std::string androidAdUnitId;
  std::string tag;
  base::Extension customData;  // for its provider

  const std::string& AdUnitId() const { return androidAdUnitId; }
  // What is there and no T is logged, and the default holds.
  template <class T>
  T GetCustomData(std::string_view key, T defaultValue) const;

  static constexpr base::Named names[] = {{"iosAdUnitId", "ios_adunit_id"}, {"androidAdUnitId", "android_adunit_id"}};

 private:
  void TellUnreadable(std::string_view key, const base::Problems& problems) const;
};
BOOST_DESCRIBE_STRUCT(AdUnitData, (), (mediation, iosAdUnitId, androidAdUnitId, tag, customData))

struct AdUnitDataExtended {
  AdUnitData adUnit;
  std::int32_t requestLimitCount = -1;  // failed loads
  float rankingMultiplier = 1;
  CpmFloorSettings cpmFloor;
  static constexpr base::Named names[] = {{"adUnit", "adunit"}, {"requestLimitCount", "request_count_limit"}};
};
BOOST_DESCRIBE_STRUCT(AdUnitDataExtended, (), (adUnit, requestLimitCount, rankingMultiplier, cpmFloor))

// How long to wait before an ad is asked for again.
struct RefreshSettings {
  float period = 20;
  float periodIncrementValue = 0;
  float periodMaxValue = 20;
};
BOOST_DESCRIBE_STRUCT(RefreshSettings, (), (period, periodIncrementValue, periodMaxValue))

struct AdSlotLayoutData {
  std::string parent;  // the slot after which this one loads; none for a root
  std::vector<AdUnitDataExtended> adUnits;
  std::optional<RefreshSettings> periodRefreshSettings;
  static constexpr base::Named names[] = {{"adUnits", "adunits"}, {"periodRefreshSettings", "refresh_settings"}};
};
BOOST_DESCRIBE_STRUCT(AdSlotLayoutData, (), (parent, adUnits, periodRefreshSettings))

struct AdSlotsConfig {
  base::OrderedMap<std::string, AdSlotLayoutData> adSlots;

  // No unit in two slots, and no parent that isn't there.
  void Validate(foundation::ValidationResult& result) const;
  static constexpr base::Named names[] = {{"adSlots", "adslots"}};
};
BOOST_DESCRIBE_STRUCT(AdSlotsConfig, (), (adSlots))

// What a network's ads count in the ranking.
struct NetworkRankingMultiplier {
  std::map<std::string, float> interstitialRankings;
  static constexpr base::Named names[] = {{"interstitialRankings", "interstitial"}};
};
BOOST_DESCRIBE_STRUCT(NetworkRankingMultiplier, (), (interstitialRankings))

// ---- What single providers want to know

struct MAXSettings {
  bool selectiveInit = false;
  std::string iosBannerId;
  std::string androidBannerId;
};
BOOST_DESCRIBE_STRUCT(MAXSettings, (), (selectiveInit, iosBannerId, androidBannerId))

struct AmazonSettings {
  std::string iosSdkKey;
  std::string androidSdkKey;
  std::string iosBannerId;
  std::string androidBannerId;
  std::string iosLeaderboardId;
  std::string androidLeaderboardId;
  std::string iosInterstitialId;
  std::string androidInterstitialId;
};
BOOST_DESCRIBE_STRUCT(AmazonSettings, (),
                      (iosSdkKey, androidSdkKey, iosBannerId, androidBannerId, iosLeaderboardId, androidLeaderboardId,
                       iosInterstitialId, androidInterstitialId))

struct LiftoffSettings {
  std::string iosAppId;
  std::string androidAppId;
};
BOOST_DESCRIBE_STRUCT(LiftoffSettings, (), (iosAppId, androidAppId))

struct InMobiSettings {
  std::string accountId = "6d0e4b7c2a9f4183b5e6c7d8a1f02e9c";
};
BOOST_DESCRIBE_STRUCT(InMobiSettings, (), (accountId))

struct MediationSettings {
  LiftoffSettings liftoff;
  InMobiSettings inMobi;
  static constexpr base::Named names[] = {{"inMobi", "inmobi"}};
};
BOOST_DESCRIBE_STRUCT(MediationSettings, (), (liftoff, inMobi))

// What a network may know of the player: values that the server found out, and names of those that the app knows.
struct Signals {
  std::map<std::string, base::Json> server;
  std::vector<std::string> client;
};
BOOST_DESCRIBE_STRUCT(Signals, (), (server, client))

struct PublisherSignalsSettings {
  Signals liftoff;
  Signals inMobi;
  static constexpr base::Named names[] = {{"inMobi", "inmobi"}};
};
BOOST_DESCRIBE_STRUCT(PublisherSignalsSettings, (), (liftoff, inMobi))

// A film of our own.
struct HalvesterCreative {
  std::string id;
  std::string videoUrl;
  std::string redirectUrl;
  float probability = 0;
  float closeButtonDelayTime = 0;
};
BOOST_DESCRIBE_STRUCT(HalvesterCreative, (), (id, videoUrl, redirectUrl, probability, closeButtonDelayTime))

struct HalvesterInterstitialsConfig {
  std::vector<HalvesterCreative> creatives;
  std::int32_t perSessionImpressionLimit = 0;  // none if not above 0
  bool enableProbability = false;
};
BOOST_DESCRIBE_STRUCT(HalvesterInterstitialsConfig, (), (creatives, perSessionImpressionLimit, enableProbability))

struct HalvesterAdsConfig {
  HalvesterInterstitialsConfig interstitials;
};
BOOST_DESCRIBE_STRUCT(HalvesterAdsConfig, (), (interstitials))

// ---- Carried for servers that send them; nothing reads these

struct Badge {};
BOOST_DESCRIBE_STRUCT(Badge, (), ())

struct BadgesConfig {
  std::map<std::string, Badge> badges;
};
BOOST_DESCRIBE_STRUCT(BadgesConfig, (), (badges))

struct PauseDurationToResumeWithAd {
  float min = 0;
  float max = 0;
};
BOOST_DESCRIBE_STRUCT(PauseDurationToResumeWithAd, (), (min, max))

// ---- All of them

// What each of the two kinds has for itself.
struct AdTypeConfig {
  const std::optional<AdSlotsConfig>& adSlots;
  bool isReplacedByOther;  // when the other kind has a better ad
  float requestThrottlingThreshold;
  float prefetchDelay;
};

struct AdsConfig {
  static constexpr const char* RemoteConfigKey = "ad_remote_config";

  std::string mediation;  // the main provider's name; the app's own choice if empty
  HalvesterAdsConfig halvesterAds;
  // Without them every placement may show ads; with them only those that are there.
  std::optional<base::OrderedMap<std::string, PlacementConfig>> placements;
  // For slots without settings of their own.
  float refreshPeriod = 20;
  float refreshPeriodIncrementValue = 0;
  float refreshPeriodMaxValue = 20;
  bool enableBanners = false;
  bool enableBannersLandscape = false;
  BannerPosition bannerPosition{};
  BannerPosition bannerPositionLandscape{};
  std::optional<BadgesConfig> badgesConfig;
  std::optional<PauseDurationToResumeWithAd> pauseDurationToResumeWithAd;
  bool enableRewardedInsteadInterstitial = false;
  bool enableInterstitialInsteadRewarded = false;
  std::optional<NewcomersCpmRestriction> newcomersCpmRestriction;
  float bannerCpmFloor = -1;
  std::optional<AdSlotsConfig> interstitialAdSlots;
  std::optional<AdSlotsConfig> rewardedAdSlots;
  NetworkRankingMultiplier networkRankingMultiplier;
  // MiB of memory beyond which nothing is loaded.
  float interstitialRequestThrottlingThreshold = -1;
  float rewardedVideoRequestThrottlingThreshold = -1;
  // From the start to the first request.
  float interstitialPrefetchDelay = 0;
  float rewardedVideoPrefetchDelay = 10;
  MAXSettings maxSettings;
  AmazonSettings amazonSettings;
  MediationSettings mediationSettings;
  PublisherSignalsSettings publisherSignals;

  AdTypeConfig Of(AdType type) const;
  void Validate(foundation::ValidationResult& result) const;

  static constexpr base::Named names[] = {
      {"refreshPeriod", "ad_request_refresh_period"},
      {"refreshPeriodIncrementValue", "ad_request_refresh_period_increment_value"},
      {"refreshPeriodMaxValue", "ad_request_refresh_period_max_value"},
      {"enableRewardedInsteadInterstitial", "ads_enable_rewarded_instead_interstitial"},
      {"enableInterstitialInsteadRewarded", "ads_enable_interstitial_instead_rewarded"},
      {"newcomersCpmRestriction", "newcomers_cpm_restrictions"},
      {"interstitialAdSlots", "interstitial_adslots"},
      {"rewardedAdSlots", "rewarded_video_adslots"},
      {"interstitialRequestThrottlingThreshold", "interstitial_request_throttling"},
      {"rewardedVideoRequestThrottlingThreshold", "rewarded_video_request_throttling"},
      {"maxSettings", "max"},
      {"amazonSettings", "amazon"}};
};
BOOST_DESCRIBE_STRUCT(AdsConfig, (),
                      (mediation, halvesterAds, placements, refreshPeriod, refreshPeriodIncrementValue,
                       refreshPeriodMaxValue, enableBanners, enableBannersLandscape, bannerPosition,
                       bannerPositionLandscape, badgesConfig, pauseDurationToResumeWithAd,
                       enableRewardedInsteadInterstitial, enableInterstitialInsteadRewarded, newcomersCpmRestriction,
                       bannerCpmFloor, interstitialAdSlots, rewardedAdSlots, networkRankingMultiplier,
                       interstitialRequestThrottlingThreshold, rewardedVideoRequestThrottlingThreshold,
                       interstitialPrefetchDelay, rewardedVideoPrefetchDelay, maxSettings, amazonSettings,
                       mediationSettings, publisherSignals))

template <class T>
T AdUnitData::GetCustomData(std::string_view key, T defaultValue) const {
  const auto found = customData.members.find(key);
  if (found == customData.members.end() || found->is_null()) return defaultValue;
  const auto reading = base::FromJson<T>(*found);
  if (reading) return reading.value;
  TellUnreadable(key, reading.problems);
  return defaultValue;
}

}  // namespace ads
