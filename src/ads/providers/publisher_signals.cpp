/*
 * Sends the signals named in the settings to Liftoff and InMobi. Server signals bring their value
 * along in the settings, while client signals are just names there, and their values come from
 * this app's own show counts. Each is converted and sent in an attempt of its own. The two plugins
 * are looked up once, in the constructor, so the current context must have them by then.
 */
#include "ads/providers/publisher_signals.h"

#include <algorithm>

#include "base/attempt.h"
#include "base/json.h"
#include "engine/device/plugins.h"

namespace ads {

namespace {

using base::Json;

// A CPM is the price of a thousand impressions: 2.5 becomes 0.0025 for one.
constexpr double impressionsPerCpm = 1000;

engine::Plugins& Plugins() { return base::Context::Current().Get<engine::Plugins>(); }

// Numbers may also come as texts, and the other way round.
double NumberOf(const Json& value) {
  // Text is parsed as JSON, so "12.5" and 12.5 give the same number. Text that isn't a number
  // throws, which the attempt around the conversion takes.
  return (value.is_string() ? Json::parse(value.get<std::string>()) : value).get<double>();
}
// 7 becomes "7". Text is returned as it is, since dump would put quotes around it.
std::string TextOrNumberOf(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

template <class Tell>
void TellFromServer(const Signals& signals, const char* name, const Tell& tell) {
  const auto found = signals.server.find(name);
  // Null counts as absent: NumberOf would throw on it, and TextOrNumberOf would send the word
  // "null".
  if (found != signals.server.end() && !found->second.is_null()) base::Attempt(name, [&] { tell(found->second); });
}

}  // namespace

PublisherSignals::PublisherSignals(const AdsConfigManager& configManager, const AdStats& stats)
    : configManager_(configManager),
      stats_(stats),
      liftoff_(Plugins().Get<sdk::ILiftoffPublisherSignals>()),
      inMobi_(Plugins().Get<sdk::IInMobiPublisherSignals>()) {}

void PublisherSignals::SetSignals() const {
  // Held until the method ends, because the bindings below refer to its contents.
  const auto config = configManager_.Config();
  const auto& [liftoff, inMobi] = config->publisherSignals;
  TellFromServer(liftoff, "ltv_normalised_360",
                 [this](const Json& value) { liftoff_.SetLast30DaysUserPltvUsd(NumberOf(value)); });

  const auto tellAs = [this](const char* name, auto convert) {
    // Name and converter are copied, since the lambda is used after tellAs has returned and its
    // parameters are gone.
    return [this, name, convert](const Json& value) { inMobi_.Set(name, convert(value)); };
  };
  const auto perImpression = [](const Json& cpm) { return NumberOf(cpm) / impressionsPerCpm; };
  TellFromServer(inMobi, "acquisition_source", tellAs("ua_type", TextOrNumberOf));
  TellFromServer(inMobi, "avg_cpm_last_10_inter", tellAs("abp_10_int", perImpression));
  TellFromServer(inMobi, "avg_cpm_last_10_rv", tellAs("abp_10_rew", perImpression));

  const auto tellShows = [&](const char* wanted, const char* name, AdType type) {
    // Sent when the settings list the name, even if the count is still 0.
    if (std::ranges::count(inMobi.client, wanted))
      base::Attempt(name, [&] { inMobi_.Set(name, stats_.showCount[type]); });
  };
  tellShows("session_depth_inter", "s_dep_int", AdType::Interstitial);
  tellShows("session_depth_rv", "s_dep_rew", AdType::RewardedVideo);
}

void PublisherSignals::ClearSignals() const {
  base::Attempt("forgetting the publisher signals", [this] {
    liftoff_.ClearAll();
    inMobi_.ClearAll();
  });
}

}  // namespace ads
