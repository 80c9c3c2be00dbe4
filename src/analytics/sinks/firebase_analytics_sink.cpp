/*
 * Hands events, user properties and ad revenue to the Firebase plugin. Initialize listens for
 * changes of the advertising id and starts Firebase in the background, without waiting for it.
 * Everything sent later first asks IsFirebaseAvailable and is dropped, not queued, if the answer
 * is no. SendEvent then applies the remote allowlist, adapts the name and converts the payload;
 * the static functions pass by that list.
 */
#include "analytics/sinks/firebase_analytics_sink.h"

#include <algorithm>
#include <optional>
#include <type_traits>
#include <utility>

#include "analytics/analytics_logger.h"
#include "analytics/sinks/firebase_initializer.h"
#include "analytics/sinks/first_in_process.h"
#include "base/number_format.h"
#include "engine/device/plugins.h"
#include "foundation/logger_factory.h"
#include "sdk/firebase.h"

namespace analytics {
namespace {

using Parameters = sdk::IFirebase::Parameters;

// Looked up on each use and not kept. Callers make sure first that Firebase is available.
sdk::IFirebase& Firebase() { return base::Context::Current().Get<engine::Plugins>().Get<sdk::IFirebase>(); }

base::Task<> StartCollecting() {
  // Collection is switched on only after a successful start; otherwise the task ends without a
  // word.
  if (co_await FirebaseInitializer::Instance().Init()) Firebase().SetAnalyticsCollectionEnabled(true);
}

std::string Adapted(std::string name) {
  // "Level-Up [2]" becomes "Level_Up__2_": each character is replaced singly, so neighbours leave
  // two underscores.
  std::ranges::replace_if(name, [](char c) { return std::string_view(" -[]").find(c) != std::string_view::npos; }, '_');
  // Stands outside the lambda and is captured by reference, because an algorithm may copy its
  // predicate.
  std::size_t letters = 0;
  const auto isBeyond = [&letters](unsigned char c) {
    // In UTF-8 the bytes after the first of a character look like 10xxxxxx. They aren't counted,
    // so the limit is in characters, and the cut falls in front of a whole one. With a limit of 3,
    // "aébc" would become "aéb".
    const bool isInsideLetter = (c & 0xC0) == 0x80;
    return !isInsideLetter && ++letters > FirebaseAnalyticsSink::EventNameMaxLength;
  };
  name.erase(std::ranges::find_if(name, isBeyond), name.end());
  return name;
}

// Firebase knows texts and numbers; other values are left out.
void AddTo(Parameters& parameters, const std::string& key, const base::EventValue& value) {
  std::visit(
      [&]<class T>(const T& held) {
        // Has to come before the test for integers, since bool is an integral type, too, and would
        // be sent as 0 or 1.
        if constexpr (std::is_same_v<T, bool>) {
          parameters.emplace_back(key, base::BoolText(held));
        } else if constexpr (std::is_same_v<T, std::string>) {
          parameters.emplace_back(key, held);
        } else if constexpr (std::is_floating_point_v<T> || std::is_same_v<T, std::uint64_t>) {
          // Unsigned 64-bit values go this way because the upper half of their range doesn't fit
          // into std::int64_t. Above 2^53 a double may round them.
          parameters.emplace_back(key, double(held));
        } else if constexpr (std::is_integral_v<T>) {
          parameters.emplace_back(key, std::int64_t(held));
        }
      },
      value.Get());
}

Parameters Of(const FirebaseAnalyticsSink::AdRevenue& ad) {
  // The currency is fixed and nothing is converted, so the revenue has to be in US dollars
  // already.
  return {{"ad_platform", ad.adProviderName}, {"ad_source", ad.networkName}, {"ad_unit_name", ad.adUnit},
          {"ad_format", ad.adFormat},         {"value", ad.revenue},         {"currency", "USD"}};
}

void SendWith(const char* name, const FirebaseAnalyticsSink::AdRevenue& ad, const char* key, double value) {
  if (!FirebaseAnalyticsSink::IsFirebaseAvailable()) return;
  auto parameters = Of(ad);
  // Comes on top of "value", which stays the revenue of this one ad.
  parameters.emplace_back(key, value);
  Firebase().LogEvent(name, std::move(parameters));
}

}  // namespace

FirebaseAnalyticsSink::FirebaseAnalyticsSink(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy)
    : logger_(logger), proxy_(std::move(proxy)) {}

FirebaseAnalyticsSink::FirebaseAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy)
    : FirebaseAnalyticsSink(GetAnalyticsLogger<FirebaseAnalyticsSink>(foundation::LoggerFactory::Default()),
                            std::move(proxy)) {}

void FirebaseAnalyticsSink::Initialize() {
  // Later sinks in the process neither subscribe nor start Firebase again, but they can still
  // send.
  if (!IsFirstInProcess<FirebaseAnalyticsSink>()) return;
  // The handler uses this object, so the subscription is kept in a member.
  idfaUpdated_ = proxy_->IdfaUpdated().Subscribe([this] { OnIdfaUpdated(); });
  Detach(StartCollecting());
}

void FirebaseAnalyticsSink::SendEvent(const AnalyticsEvent& event) {
  if (!IsFirebaseAvailable()) return;
  // Fetched for each event, so new settings can take effect during the run. An absent list lets
  // all events pass, an empty one none.
  const auto allowed = proxy_->GetFirebaseConfig().eventAllowlist;
  // Compared before the name is adapted, so the list has to say "Level-Up" and not "Level_Up".
  if (allowed && !allowed->contains(event.name)) return;
  if (auto* log = logger_.Verbose()) log->Log("Logging Firebase event: " + event.name);
  Parameters parameters;
  // Only the payload is sent; columns such as "screen_name" are in event.data and stay behind.
  for (const auto& [key, value] : event.payload) AddTo(parameters, key, value);
  Firebase().LogEvent(Adapted(event.name), std::move(parameters));
}

void FirebaseAnalyticsSink::OnIdfaUpdated() const {
  if (IsFirebaseAvailable() && proxy_->IsIdfaAuthorized()) Firebase().LogEvent("user_att_opt_in");
}

// ---- For whoever has a word for Firebase alone

bool FirebaseAnalyticsSink::IsFirebaseAvailable() { return FirebaseInitializer::Instance().IsFirebaseAvailable(); }

void FirebaseAnalyticsSink::SetUserProperty(const std::string& key, const std::string& value) {
  if (IsFirebaseAvailable()) Firebase().SetUserProperty(key, value);
}

// Each name has another audience there.
void FirebaseAnalyticsSink::SendAdRevenue(const AdRevenue& ad) {
  if (!IsFirebaseAvailable()) return;
  // One ad is logged six times, each time with parameters built anew.
  for (const char* name : {"client_ad_revenue", "client_ad_revenue_2", "client_ad_revenue_3", "client_ad_revenue_4",
                           "client_ad_revenue_5", "ad_impression"})
    Firebase().LogEvent(name, Of(ad));
}

void FirebaseAnalyticsSink::SendCcrtCumulativeEvent(const AdRevenue& ad, double threshold) {
  // Here "revenue" is the threshold and not what the ad earned.
  SendWith("ccrtcumulative", ad, "revenue", threshold);
}

void FirebaseAnalyticsSink::SendCctrEvent(const AdRevenue& ad, double cumulativeRevenue) {
  SendWith("CustomClientRevenueThresholdReached", ad, "cumulative_revenue", cumulativeRevenue);
}

}  // namespace analytics
