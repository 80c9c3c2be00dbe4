/*
 * Starts the Adjust SDK once from a bundled config and then carries data both ways. Inwards, the
 * SDK's attribution callback becomes a record, which is saved and announced if its network or
 * campaign differs from the stored one. Outwards, an analytics event may report ad revenue, and it
 * is tracked if the remote settings hold a token for its name on this platform. The migrator
 * writes the old preferences to the path that the manager names.
 */
#include "analytics/attribution/adjust_attribution_manager.h"

#include <algorithm>
#include <utility>

#include "base/context.h"
#include "base/number_format.h"
#include "engine/device/plugins.h"
#include "engine/i_preferences.h"
#include "foundation/data/file_data_source.h"
#include "foundation/data/resource_data_sources.h"
#include "foundation/i_validatable.h"
#include "sdk/adjust.h"

namespace analytics {
namespace {

// Passed to InitSdk as it stands. The remote attConsentTimeout isn't read here.
constexpr int defaultAttConsentTimeout = 60;  // seconds

// Looked up at each call, so a context with its plugins must be current whenever the SDK is used.
sdk::IAdjust& Adjust() { return base::Context::Current().Get<engine::Plugins>().Get<sdk::IAdjust>(); }

// Network and campaign go in twice: as the two members that OnAttribution compares, and again
// among the raw fields. A cost amount that the SDK didn't give stays empty and doesn't become 0.
AttributionData RecordOf(const sdk::IAdjust::Attribution& found) {
  const auto amount = found.costAmount ? std::optional(base::NumberText(*found.costAmount)) : std::nullopt;
  return {found.network, found.campaign,
          AttributionData::Fields{{"TrackerToken", found.trackerToken},
                                  {"TrackerName", found.trackerName},
                                  {"Network", found.network},
                                  {"Campaign", found.campaign},
                                  {"Adgroup", found.adgroup},
                                  {"Creative", found.creative},
                                  {"ClickLabel", found.clickLabel},
                                  {"CostType", found.costType},
                                  {"CostAmount", amount},
                                  {"CostCurrency", found.costCurrency},
                                  {"FbInstallReferrer", found.fbInstallReferrer}}};
}

// Where an ad is shown, by the name of its impression.
const char* PlacementOf(const std::string& eventName) {
  // The names must match exactly. Null tells SendEvent that the event is no ad impression and has
  // no revenue to report.
  if (eventName == "Ad_Impression_Banner") return "banner";
  if (eventName == "Ad_Impression_Interstitial") return "interstitial";
  return eventName == "Ad_Impression_Rewarded" ? "rewardedVideo" : nullptr;
}

// A mediation that isn't listed still gets a source, so its revenue is reported too.
const char* SourceOf(const std::string& mediation) {
  if (mediation == "max") return "applovin_max_sdk";
  return mediation == "ironsource" ? "ironsource_sdk" : "publisher_sdk";
}

// An ad whose revenue nobody knows has a negative one. It costs no dollar.
void TrackAdRevenue(const EventValues& payload, const char* placement) {
  // A revenue of another type throws. SendEvent calls this first, so such an event doesn't get as
  // far as its token.
  const auto* revenue = payload.at("revenue").As<base::Decimal>();
  if (!revenue) throw std::invalid_argument("an ad's revenue is no amount of money");
  // A revenue of -1 is sent as 0.0, so the impression is still reported, while 0.25 passes
  // unchanged.
  Adjust().TrackAdRevenue({SourceOf(payload.at("mediation").ToText()), payload.at("network").ToText(),
                           payload.at("adunit").ToText(), placement, std::max(revenue->ToDouble(), 0.0), "USD"});
}

// Of the event's data just these five keys go out. A missing or null one is left out:
// {screen_name: Settings, game_type: null} gives the single pair screen_name and Settings.
sdk::IAdjust::Texts CallbackParametersOf(const EventValues& data) {
  sdk::IAdjust::Texts parameters;
  for (const auto* key : {"screen_name", "argument_type", "argument_value", "game_type", "subgame"}) {
    const auto found = data.find(key);
    if (found != data.end() && !found->second.IsNull()) parameters.emplace_back(key, found->second.ToText());
  }
  return parameters;
}

}  // namespace

// Both maps are checked on either platform, though SendEvent reads just the one for its own.
void AdjustRemoteConfig::Validate(foundation::ValidationResult& result) const {
  result.NotEmpty("IosTokenRemap", iosTokenRemap);
  result.NotEmpty("AndroidTokenRemap", androidTokenRemap);
}

// The app info and both data sources are kept as references and must outlive the manager. The SDK
// isn't touched before Initialize.
AdjustAttributionManager::AdjustAttributionManager(foundation::ILoggerFactory& loggerFactory,
                                                   const foundation::IAppInfoProvider& appInfo, PushToken pushToken,
                                                   foundation::IDataSource<AdjustRemoteConfig>& remoteConfig,
                                                   foundation::IMutableDataSource<AttributionData>& attribution)
    : logger_(loggerFactory.GetLogger<AdjustAttributionManager>({foundation::LoggingConstants::SdkTag, "Adjust"})),
      appInfo_(appInfo),
      pushToken_(std::move(pushToken)),
      remoteConfig_(remoteConfig),
      attribution_(attribution) {}

// ---- Who sent the player

void AdjustAttributionManager::Initialize() {
  if (auto* log = logger_.Info()) log->Log(isInitialized_ ? "Already initialized" : "Initialize");
  if (isInitialized_) return;
  const auto fail = [this](const std::string& why) {
    if (auto* log = logger_.Warning())
      log->Log("Failed to initialize. " + why +
               "\nPlease go to `Edit -> ProjectSettings -> Halvester -> Host -> Adjust` and configure settings");
  };
  const auto config =
      foundation::ResourcesDataSource<std::optional<AdjustConfig>>(AdjustConfig::FileName).Load().result;
  if (!config) return fail("Failed to load config");
  // Whatever isn't iOS takes the Android token. The other platform's token may stay empty without
  // stopping the start.
  const auto& appToken = IsOnIOS(appInfo_) ? config->iosAppToken : config->androidAppToken;
  if (appToken.empty()) return fail("App token is not configured");
  Start(*config, appToken);
  // Set last: after a missing config or an empty token the flag is still false, and a later call
  // tries again.
  isInitialized_ = true;
}

// The external id is added as a callback parameter before InitSdk, so it is in place when the SDK
// starts. The attribution callback holds this, so the manager must live as long as the SDK may
// call it.
void AdjustAttributionManager::Start(const AdjustConfig& config, const std::string& appToken) {
  using Sdk = sdk::IAdjust;
  auto& adjust = Adjust();
  adjust.AddGlobalCallbackParameter("external_id", appInfo_.ExternalId());
  adjust.InitSdk({.appToken = appToken,
                  .environment = config.isSandboxEnabled ? Sdk::Environment::Sandbox : Sdk::Environment::Production,
                  .externalDeviceId = appInfo_.ExternalId(),
                  .logLevel = config.isVerboseLogsEnabled ? Sdk::LogLevel::Verbose : Sdk::LogLevel::Error,
                  .sendsInBackground = true,
                  .attConsentWaitingInterval = defaultAttConsentTimeout,
                  .tracksPreinstalls = true,
                  .facebookAppId = config.facebookAppId,
                  .attributionChanged = [this](const auto& found) { OnAttribution(RecordOf(found)); }});
  // Answers the task that GetId hands out. The lambda holds a copy of id_ and not the manager.
  adjust.GetAdid([id = id_](const std::string& adid) { id.Set(adid); });
  // Asked for once: if there is no token at this moment, none is passed on later from here.
  if (const auto token = pushToken_()) adjust.SetPushToken(*token);
}

// Network and campaign count; the rest may change as it likes.
void AdjustAttributionManager::OnAttribution(AttributionData found) {
  const auto known = Attribution();
  // With network A and campaign X stored, A and X with a new creative ends here, and the stored
  // creative stays the old one. A and Y goes on.
  if (found.mediaSource == known.mediaSource && found.campaign == known.campaign) return;
  if (auto* log = logger_.Info())
    log->Log("Attribution data changed " + Arrow(known.mediaSource.value_or(""), found.mediaSource.value_or("")) +
             ", " + Arrow(known.campaign.value_or(""), found.campaign.value_or("")));
  // Saved before the event is raised, so a listener that calls Attribution() gets the new record.
  attribution_.Save(found);
  attributionChanged_(found);
}

// ---- What became of the player

void AdjustAttributionManager::SendEvent(const AnalyticsEvent& event) {
  // Revenue needs no token. An impression that has one is also tracked as an event below.
  if (const auto* placement = PlacementOf(event.name)) TrackAdRevenue(event.payload, placement);

  const auto config = remoteConfig_.Load().result;
  const auto& tokens = IsOnIOS(appInfo_) ? config.iosTokenRemap : config.androidTokenRemap;
  // No map at all is a fault in the settings and worth a warning. A map without this event is the
  // ordinary case, hence just a verbose line below.
  if (!tokens) {
    if (auto* log = logger_.Warning()) log->Log("Token remap config is not configured");
    return;
  }
  const auto token = tokens->find(event.name);
  if (token == tokens->end()) {
    if (auto* log = logger_.Verbose()) log->Log("No token found for event \"" + event.name + "\"");
    return;
  }
  if (auto* log = logger_.Info()) log->Log("Send event: " + Arrow(event.name, token->second));
  Adjust().TrackEvent({token->second, CallbackParametersOf(event.data)});
}

// ---- Earlier versions

void AdjustAttributionMigrator::Migrate() {
  const auto& preferences = base::Context::Current().Get<engine::IPreferences>();
  // If the raw text can't be read, network and campaign are still taken over, without the fields.
  const auto raw = base::ReadText<AttributionData::Fields>(preferences.GetString("QLX_Adjust_RawAttributionData"));
  // Replaces what is stored at this path without looking at it, so it has to run before the
  // manager saves anything newer.
  foundation::PersistentDataSource<AttributionData>(AdjustAttributionManager::AttributionDataPath)
      .Save({preferences.GetString("QLX_Adjust_MediaSource"), preferences.GetString("QLX_Adjust_Campaign"),
             raw ? std::optional(raw.value) : std::nullopt});
}

}  // namespace analytics
