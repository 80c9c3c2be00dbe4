/*
 * Starts the AppsFlyer SDK once and connects it with the app both ways. The SDK answers with texts
 * sent to a named scene object, whose component parses them and raises events. The manager listens
 * to these, stores a changed attribution and passes the data on to its own listeners. Outwards,
 * analytics events go to AppsFlyer by name, except the one that the revenue tracker takes. The
 * receiver must exist before InitSDK is given its name, or an answer could find nobody.
 */
#include "analytics/attribution/appsflyer_manager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "ads/i_advertising_id_manager.h"
#include "base/context.h"
#include "engine/engine.h"
#include "foundation/data/resource_data_sources.h"
#include "liveops/i_game_server.h"
#include "sdk/appsflyer.h"

namespace analytics {

// What OnDeepLinking reads. The default status of -1 counts as not found, so a message without a
// status raises no event.
struct DeepLinkResult {
  std::int32_t status = -1;  // 0: found
  std::size_t error = 0;
  std::optional<EventValues> deepLink;
};
BOOST_DESCRIBE_STRUCT(DeepLinkResult, (), (status, error, deepLink))

namespace {

// Names the scene object in Receive and is given to InitSDK. Both must agree, or the answers don't
// arrive.
constexpr const char* receiverName = "AppsFlyerConversionDataHelper";
// Indexed by DeepLinkResult's error. The last entry also serves numbers beyond the list, so it
// must stay last.
constexpr const char* deepLinkErrors[] = {"TIMEOUT", "NETWORK", "HTTP_STATUS_CODE", "UNEXPECTED"};

// One problem in the text discards everything, including the values that could be read.
AppsFlyerConversionDataHelper::Values ValuesIn(const std::string& text) {
  auto [values, problems] = base::ReadText<AppsFlyerConversionDataHelper::Values>(text);
  return problems.empty() ? std::move(values) : std::nullopt;
}

// A missing key gives empty text, so a conversion without a campaign is compared and stored as one
// with an empty campaign.
std::string TextOf(const EventValues& values, const char* key) {
  const auto found = values.find(key);
  return found == values.end() ? "" : found->second.ToText();
}

// Two digits make a byte: "0aff" gives 10 and 255. Text without hexadecimal digits, such as "zz",
// makes stoul throw, which RegisterForUninstall catches.
std::vector<std::uint8_t> BytesOf(const std::string& hexadecimals) {
  std::vector<std::uint8_t> bytes;
  for (std::size_t i = 0; i < hexadecimals.size(); i += 2)
    bytes.push_back(std::uint8_t(std::stoul(hexadecimals.substr(i, 2), nullptr, 16)));
  return bytes;
}

}  // namespace

// ---- What AppsFlyer says

void AppsFlyerConversionDataHelper::OnConversionDataSuccess(std::string conversionData) {
  conversionDataSuccess(ValuesIn(conversionData));
}

void AppsFlyerConversionDataHelper::OnAppOpenAttribution(std::string attributionData) {
  appOpenAttribution(ValuesIn(attributionData));
}

void AppsFlyerConversionDataHelper::OnDeepLinking(std::string text) {
  auto [result, problems] = base::ReadText<DeepLinkResult>(text, {.names = base::Dialect::SnakeCase});
  if (!problems.empty() || result.status != 0) return;
  // The subscriber in Receive dereferences the link without a check, so a found link without
  // values becomes an empty set here.
  if (!result.deepLink) result.deepLink.emplace();
  // The index is capped at 3, so an error of 7 reads UNEXPECTED.
  result.deepLink->Set("error", deepLinkErrors[std::min(result.error, std::size(deepLinkErrors) - 1)]);
  deepLinking(result.deepLink);
}

// ---- The manager

AppsflyerManager::AppsflyerManager(Services services, foundation::ILoggerFactory& loggerFactory)
    : services_(std::move(services)),
      logger_(loggerFactory.GetLogger<AppsflyerManager>()),
      preferences_(base::Context::Current().Get<engine::IPreferences>()),
      revenue_({services_.appInfo, services_.remoteConfig, services_.retentionSettings, services_.analytics, logger_},
               preferences_) {}

std::string AppsflyerManager::GetAppsFlyerId() const { return AppsFlyer().GetAppsFlyerId(); }

void AppsflyerManager::SetDebugEnabled(bool isEnabled) { AppsFlyer().SetIsDebug(isEnabled); }

void AppsflyerManager::Initialize() {
  if (isInitialized_) return;
  const auto fail = [this](const std::string& why, const std::string& what) {
    if (auto* log = logger_.Error())
      log->Log("[QLXSDK][AppsFlyer] Failed to initialize. " + why +
               "\nPlease go to Edit -> ProjectSettings -> Halvester -> AppsFlyer and configure " + what);
  };
  const auto config =
      foundation::ResourcesDataSource<std::optional<AppsflyerConfig>>(AppsflyerConfig::FileName).Load().result;
  if (!config) return fail("Failed to load config", "settings");
  if (config->devKey.empty()) return fail("Dev key is not set", "correct dev key");

  Receive();
  auto& appsFlyer = AppsFlyer();
  appsFlyer.SetIsDebug(config->debugEnabled);
  appsFlyer.SetCustomerUserId(services_.appInfo.ExternalId());
  appsFlyer.InitSDK(config->devKey, config->appleAppId, receiverName);
  appsFlyer.SubscribeForDeepLink();
  // Has to precede StartSDK, whose first report it holds back while the player decides. If the
  // remote settings can't be loaded, In gives 60 seconds.
  appsFlyer.WaitForATTUserAuthorizationWithTimeoutInterval(
      AppsflyerRemoteConfig::In(services_.remoteConfig).attConcentTimeout);
  appsFlyer.EnableTCFDataCollection(false);
  appsFlyer.StartSDK();

  auto& advertisingId = services_.advertisingIdManager;
  subscriptions_.push_back(advertisingId.AdvertisingIdChanged().Subscribe([this, &advertisingId](const auto&) {
    // Sent at a change of the advertising id while consent is given. A refusal isn't reported.
    if (advertisingId.Status() == ads::AuthorizationStatus::Authorized) SendToAppsFlyer(logger_, "user_att_opt_in");
  }));
  RegisterForUninstall();
  // Nothing here sets it back to false. A start that gave up over its config doesn't get this far.
  if (services_.appInfo.FirstStartup()) preferences_.SetBool(AppsflyerKeys::IsFreshUser, true);
  // Set last, so that a call that failed over the config or dev key can be repeated.
  isInitialized_ = true;
}

void AppsflyerManager::Receive() {
  auto& receiver =
      engine::Engine::Current().Scene().Lasting().AddChild(receiverName).Add<AppsFlyerConversionDataHelper>();
  subscriptions_.push_back(
      receiver.conversionDataSuccess.Subscribe([this](const auto& data) { OnConversionData(data); }));
  // Unreadable data is dropped here, whereas OnConversionData is handed it as well and logs it as
  // NULL.
  subscriptions_.push_back(receiver.appOpenAttribution.Subscribe([this](const auto& data) {
    if (data) onAppOpenAttribution(*data);
  }));
  subscriptions_.push_back(receiver.deepLinking.Subscribe([this](const auto& link) { onDeepLinkActivated(*link); }));
}

void AppsflyerManager::RegisterForUninstall() const {
  // The token is no condition for the start: an exception is logged, and Initialize carries on.
  try {
    const auto token = services_.pushToken();
    if (!token) return;
    // On iOS the token is hexadecimal text for raw bytes. Elsewhere the text itself is passed on.
    if (IsOnIOS(services_.appInfo))
      AppsFlyer().RegisterUninstall(BytesOf(*token));
    else
      AppsFlyer().UpdateServerUninstallToken(*token);
  } catch (const std::exception& error) {
    if (auto* log = logger_.Error())
      log->Log(std::string("[QLXSDK][AppsFlyer] Failed to register uninstall token. Exception: ") + error.what());
  }
}

// ---- Who sent the player

void AppsflyerManager::OnConversionData(const AppsFlyerConversionDataHelper::Values& values) {
  if (auto* log = logger_.Info()) {
    std::string text = "[QLXSDK][AppsFlyer] ConversionDataSuccess\n";
    if (!values) text += "NULL";
    for (const auto& [key, value] : values.value_or(EventValues())) text += key + " -> " + value.ToText() + "\n";
    log->Log(text);
  }
  if (!values) return;
  const auto mediaSource = TextOf(*values, "media_source"), campaign = TextOf(*values, "campaign");
  if (!preferences_.GetBool(AppsflyerKeys::ConversionEventSent)) {
    // The flag is written before the event goes out. Later conversion data skips this block but
    // still reaches OnAttribution and the listeners.
    preferences_.SetBool(AppsflyerKeys::ConversionEventSent, true);
    services_.analytics.SendAppsflyerConversionDataEvent(mediaSource, campaign, TextOf(*values, "af_status"));
  }
  OnAttribution(mediaSource, campaign, *values);
  onConversionDataReceived(*values);
}

void AppsflyerManager::OnAttribution(const std::string& mediaSource, const std::string& campaign,
                                     const EventValues& values) {
  const auto knownSource = preferences_->GetString(AppsflyerKeys::MediaSource);
  const auto knownCampaign = preferences_->GetString(AppsflyerKeys::Campaign);
  // With source A and campaign X known, A and X returns here even if other values changed, and the
  // raw data stays the old one. A and Y goes on.
  if (mediaSource == knownSource && campaign == knownCampaign) return;
  if (auto* log = logger_.Info())
    log->Log("[QLXSDK][AppsFlyer] Attribution data changed " + Arrow(knownSource, mediaSource) + ", " +
             Arrow(knownCampaign, campaign));
  preferences_->SetString(AppsflyerKeys::MediaSource, mediaSource);
  preferences_->SetString(AppsflyerKeys::Campaign, campaign);
  preferences_.SetObject(AppsflyerKeys::RawAttributionData, values);
  // Comes after the writes, so the preferences already hold the new attribution when the
  // connection begins. Its outcome isn't used here.
  Detach(services_.gameServer.Connect());
}

// ---- What became of the player

void AppsflyerManager::SendEvent(const AnalyticsEvent& event) {
  // Revenue needs the whole event. The others are sent by name alone, without their data or
  // payload.
  if (event.name == AppsflyerRevenue::EventName)
    revenue_.Track(event);
  else
    SendToAppsFlyer(logger_, event.name);
}

}  // namespace analytics
