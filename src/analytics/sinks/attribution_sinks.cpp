/*
 * Passes events through the proxy to AppsFlyer and Adjust. The AppsFlyer sink lets through only
 * names on a list that Initialize reads, so before that call it drops everything. The Adjust sink
 * has no such filter and sends each event with at most five of its fields.
 */
#include "analytics/sinks/attribution_sinks.h"

#include <algorithm>
#include <cctype>
#include <sstream>
#include <stdexcept>

#include "analytics/sinks/first_in_process.h"

namespace analytics {
namespace {

// "__Level Up " is "Level_Up" there.
std::string Cleaned(const std::string& name) {
  constexpr const char* blanks = "_ ";
  const auto start = name.find_first_not_of(blanks);
  if (start == name.npos) return "";
  // In "__Level Up " the first letter is at 2 and the last at 9, which makes 9 + 1 - 2 = 8
  // characters.
  std::string cleaned = name.substr(start, name.find_last_not_of(blanks) + 1 - start);
  std::ranges::replace(cleaned, ' ', '_');
  std::erase(cleaned, '\'');
  return cleaned;
}

std::string LowerCase(std::string text) {
  // The parameter is unsigned because std::tolower is undefined for negative values other than
  // EOF.
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return text;
}

template <class T>
const T* Find(const EventValues& values, const char* key) {
  const auto found = values.find(key);
  return found == values.end() ? nullptr : found->second.As<T>();
}

}  // namespace

// ---- AppsFlyer

void AppsFlyerAnalyticsSink::Initialize() {
  const auto settings = proxy_->GetConfigData();
  if (settings.appsflyerEventAllowlist) {
    // This list wins even if it is empty. Entries of either list are kept as they stand and
    // compared with a name in lower case, so a capital or a blank after a comma prevents a match.
    eventWhitelist_ = {settings.appsflyerEventAllowlist->begin(), settings.appsflyerEventAllowlist->end()};
  } else {
    std::istringstream names(settings.appsflyerEventWhitelist.value_or(""));
    for (std::string name; std::getline(names, name, ',');) eventWhitelist_.insert(name);
  }
  if (IsFirstInProcess<AppsFlyerAnalyticsSink>()) proxy_->InitAppsFlyer();
}

void AppsFlyerAnalyticsSink::SendEvent(const AnalyticsEvent& event) {
  const auto name = Cleaned(event.name);
  if (name.empty() || !eventWhitelist_.contains(LowerCase(name))) return;
  if (std::ranges::find(event.categories, "AppFlyerPurchase") != event.categories.end()) {
    const auto* revenue = Find<base::Decimal>(event.data, "revenue");
    // Thrown before either call to the proxy, so nothing of such an event goes out.
    if (!revenue) throw std::invalid_argument("a purchase without its revenue");
    const auto textOf = [&event](const char* key) {
      const auto* text = Find<std::string>(event.data, key);
      return text ? *text : "";
    };
    proxy_->SendAppsFlyerPurchaseEvent(textOf("currencyIsoCode"), *revenue, textOf("contentType"));
  }
  // A purchase gets here, too, and is sent a second time as a plain event. The name keeps its
  // capitals; only the lookup ignores them.
  proxy_->SendAppsFlyerEvent(name);
}

// ---- Adjust

void AdjustAnalyticsSink::Initialize() {
  // The flag is set before the call, so a second Initialize does nothing even if the first one
  // threw.
  if (!std::exchange(isInitialized_, true)) proxy_->InitAdjust();
}

void AdjustAnalyticsSink::SendEvent(const AnalyticsEvent& event) {
  std::map<std::string, std::string> payload;
  for (const char* key : {"screen_name", "argument_type", "argument_value", "game_type", "subgame"}) {
    const auto found = event.data.find(key);
    // A missing or null field is left out and not sent as an empty text.
    if (found != event.data.end() && !found->second.IsNull()) payload[key] = found->second.ToText();
  }
  proxy_->SendAdjustEvent(event.name, payload);
}

}  // namespace analytics
