/*
 * Turns the payload of each ad into events for AppsFlyer, and at the end of a game judges the
 * player by the ads seen so far. Track sets the time-frame flag before the steps that ask for it,
 * and SendRevenue raises the cumulative sum before the two threshold checks read it, so their
 * order matters. Sums, steps and days live in preferences and carry over from run to run.
 * GcProPreprocessor reads the per-ad revenues that RememberCpm has stored there.
 */
#include "analytics/attribution/appsflyer_revenue.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "base/number_format.h"
#include "engine/device/plugins.h"
#include "sdk/appsflyer.h"

namespace analytics {
namespace {

// RememberCpm stops at this many, so an average over more interstitials than this comes out as -1.
constexpr std::size_t mostCpmValues = 100;
constexpr std::int64_t lastDayOfItsOwn = 7;

base::DateTime Now() { return base::Context::Current().Clock().UtcNow(); }

sdk::IAppsFlyer::Parameters Dollars(const base::Decimal& revenue) {
  // Five decimals, as many as SendRevenue keeps when it rounds down, so the text loses nothing of
  // that sum.
  return {{"af_currency", "USD"}, {"af_revenue", base::FormatNumber(revenue, "0.00000")}};
}

sdk::IAppsFlyer::MediationNetwork NetworkOf(const std::string& provider) {
  using enum sdk::IAppsFlyer::MediationNetwork;
  if (provider == "max") return ApplovinMax;
  return provider == "ironsource" ? IronSource : Custom;
}

std::int64_t CountUntil(std::int64_t last, const auto& days) {
  // Counts the marked days from 0 to last, both included. The clamp keeps the end inside the
  // array: with 15 days, a last of 20 counts all 15, and a last of -1 counts none.
  return std::count(days.begin(), days.begin() + std::clamp<std::int64_t>(last + 1, 0, std::ssize(days)), true);
}

}  // namespace

sdk::IAppsFlyer& AppsFlyer() { return base::Context::Current().Get<engine::Plugins>().Get<sdk::IAppsFlyer>(); }

void SendToAppsFlyer(foundation::ILogger& logger, const std::string& name,
                     const std::map<std::string, std::string>& parameters) {
  if (auto* log = logger.Info()) log->Log("[QLXSDK][AppsFlyer] Send event: \"" + name + "\"");
  AppsFlyer().SendEvent(name, parameters);
}

// ---- Revenue

AppsflyerRevenue::Ad::Ad(const EventValues& payload)
    : provider(payload.at("ad_provider_name").ToText()),
      network(payload.at("network_name").ToText()),
      unit(payload.at("ad_unit").ToText()),
      format(payload.at("ad_format").ToText()) {
  const auto* amount = payload.at("revenue").As<double>();
  if (!amount) throw std::invalid_argument("an ad's revenue is no double");
  revenue = *amount;
}

void AppsflyerRevenue::Track(const AnalyticsEvent& event) {
  // Read before anything is stored: a payload that throws here leaves the sums and days as they
  // were.
  const Ad ad(event.payload);
  const auto config = AppsflyerRemoteConfig::In(services_.remoteConfig);
  RememberCpm(ad);
  // Sums and steps go on growing after the time frame; only the events sent through
  // SendInTimeFrame are held back.
  isInTimeFrame_ = (Now() - services_.appInfo.InstallDate()).TotalHours() <= config.timeout;
  SendRevenue(ad);
  CheckNextThreshold(config);
  CheckCustomThreshold(config);
  CheckDayRetention(ad);
  LogAdRevenue(ad);
}

void AppsflyerRevenue::RememberCpm(const Ad& ad) {
  if (ad.format != "interstitial") return;
  auto values = preferences_.GetObject<std::vector<double>>(AppsflyerKeys::CpmValues);
  // The first values are kept and later ones dropped, because AverageCpm reads from the front.
  if (values.size() >= mostCpmValues) return;
  values.push_back(ad.revenue);
  preferences_.SetObject(AppsflyerKeys::CpmValues, values);
}

// In hundred-thousandths of a dollar; what is smaller waits for the next one.
void AppsflyerRevenue::SendRevenue(const Ad& ad) {
  // With 0.000007 left over and an ad of 0.000016, the sum is 0.000023: 0.00002 is reported and
  // 0.000003 waits.
  const auto sum = base::Decimal::FromDouble(ad.revenue) + preferences_.GetDecimal(AppsflyerKeys::RevenueReminder);
  const auto reported = sum.Floor(5);
  preferences_.SetDecimal(AppsflyerKeys::RevenueReminder, sum - reported);
  // Only reported amounts are added, so the thresholds follow what was rounded down and not the
  // raw revenue.
  preferences_.SetDecimal(AppsflyerKeys::CumulativeRevenue,
                          preferences_.GetDecimal(AppsflyerKeys::CumulativeRevenue) + reported);
  SendInTimeFrame("client_ad_revenue", Dollars(reported));
}

// A staircase whose last step repeats for ever, one step for each ad. The steps are those in force when the first was
// reached.
void AppsflyerRevenue::CheckNextThreshold(const AppsflyerRemoteConfig& config) {
  const std::vector usual{base::Decimal::Of("0.05"), base::Decimal::Of("0.02")};
  // Saved steps win over the configured ones, so a new configuration can't move targets once a
  // step has been reached.
  const auto steps =
      preferences_.GetObject(AppsflyerKeys::SavedRevenueThresholds, config.thresholdSteps.value_or(usual));
  // Without a step there is no last one to repeat, and size() - 1 in stepAt would wrap around.
  if (steps.empty()) return;
  const auto reached = preferences_->GetInt(AppsflyerKeys::ReachedThresholdsCount);
  const auto stepAt = [&steps](int index) { return steps[std::min<std::size_t>(index, steps.size() - 1)]; };
  base::Decimal target;
  // The target is the sum of all steps up to the next one. With the usual steps the targets are
  // 0.05, 0.07, 0.09 and so on.
  for (int i = 0; i <= reached; ++i) target += stepAt(i);
  if (preferences_.GetDecimal(AppsflyerKeys::CumulativeRevenue) < target) return;

  // Counted even when the time frame is over, so such a step is passed without an event. After a
  // jump from 0 to 0.10, this ad takes the 0.05 step, and the next two ads take 0.02 each.
  preferences_->SetInt(AppsflyerKeys::ReachedThresholdsCount, reached + 1);
  SendInTimeFrame("ccrtcumulative", Dollars(stepAt(reached)));
  if (!preferences_->HasKey(AppsflyerKeys::SavedRevenueThresholds))
    preferences_.SetObject(AppsflyerKeys::SavedRevenueThresholds, steps);
}

void AppsflyerRevenue::CheckCustomThreshold(const AppsflyerRemoteConfig& config) {
  const auto revenue = preferences_.GetDecimal(AppsflyerKeys::CumulativeRevenue);
  // The flag makes this happen once for an install. It is also set when the time frame holds the
  // AppsFlyer event back, while the event to our own analytics goes out either way.
  if (preferences_.GetBool(AppsflyerKeys::ThresholdReached) || revenue < config.appsflyerThreshold) return;
  SendInTimeFrame("CustomClientRevenueThresholdReached", {});
  services_.analytics.SendCCRTNoTimeframeEvent(revenue.ToDouble());
  preferences_.SetBool(AppsflyerKeys::ThresholdReached, true);
}

// The first ad of a day proves that the player has come back.
void AppsflyerRevenue::CheckDayRetention(const Ad& ad) {
  if (ad.format == "banner") return;
  // Calendar days, not spans of 24 hours: an install at 23:00 and an ad at 01:00 make day 1. A
  // clock set back before the install gives day 0 and not a negative index.
  const auto today = std::max((Now().Date() - services_.appInfo.InstallDate().Date()).Days(), 0);
  auto days = preferences_.GetObject<Days>(AppsflyerKeys::DaysRetentionTargetReached);
  // The range is checked first, as the exchange writes into the array. It marks the day and tells
  // whether it was marked already, so later ads of the same day stop here.
  if (today >= std::ssize(days) || std::exchange(days[std::size_t(today)], true)) return;
  preferences_.SetObject(AppsflyerKeys::DaysRetentionTargetReached, days);

  // Day 0 is marked but has no event of its own; it still counts for the cumulative ones.
  if (today > 0 && today <= lastDayOfItsOwn) {
    const auto number = std::to_string(today);
    SendToAppsFlyer(services_.logger, "retention_d" + number);
    // Holds only if no day is missing: on day 3, days 0 to 3 must all be marked, which makes 4.
    if (CountUntil(today, days) == today + 1) SendToAppsFlyer(services_.logger, "cumulative_ret_d" + number);
  }
  CheckCustomRetention(days, today);
}

void AppsflyerRevenue::CheckCustomRetention(const Days& days, int today) {
  const auto [wanted, error] = services_.retentionSettings.Load();
  if (error || today > wanted.targetTimeFrame) return;
  // Gaps are allowed here: with a time frame of 10 and 5 return times, any 5 marked days from 0 to
  // 10 are enough, day 0 among them.
  if (CountUntil(wanted.targetTimeFrame, days) < wanted.targetReturnTimes) return;
  if (preferences_.GetBool(AppsflyerKeys::CustomRetentionEventWasSent)) return;
  SendToAppsFlyer(services_.logger, "cumulative_ret_dx");
  preferences_.SetBool(AppsflyerKeys::CustomRetentionEventWasSent, true);
}

void AppsflyerRevenue::LogAdRevenue(const Ad& ad) {
  // Gets the raw revenue of every tracked ad, whatever the time frame, and not the rounded sum of
  // SendRevenue.
  AppsFlyer().LogAdRevenue({.monetizationNetwork = ad.network,
                            .mediationNetwork = NetworkOf(ad.provider),
                            .currency = "USD",
                            .revenue = ad.revenue,
                            .additionalParameters = {{"ad_type", ad.format}, {"ad_unit", ad.unit}}});
}

void AppsflyerRevenue::SendInTimeFrame(const std::string& name,
                                       const std::map<std::string, std::string>& parameters) const {
  if (isInTimeFrame_) SendToAppsFlyer(services_.logger, name, parameters);
}

// ---- Good players

void GcProPreprocessor::ProcessEvent(AnalyticsEvent& event) {
  if (event.name != "Game_End") return;
  // Counted before the configuration is looked at, so games played without one still count once it
  // arrives.
  const auto games = preferences_->GetInt(AppsflyerKeys::CompletedGamesCount) + 1;
  preferences_->SetInt(AppsflyerKeys::CompletedGamesCount, games);
  const auto config = remoteConfig_.Load().result;
  if (config.events.empty() || preferences_.GetBool(AppsflyerKeys::GcProEventLogged)) return;
  const auto& wanted = config.events.front();
  if (games < wanted.games || AverageCpm(wanted.interstitialCount) < wanted.interstitialAvgCpm) return;
  // The event flag stays unset for other players, so the conditions are checked again at their
  // next game.
  if (!preferences_.GetBool(AppsflyerKeys::IsFreshUser)) return;
  analytics_.SendGcProEvent();
  preferences_.SetBool(AppsflyerKeys::GcProEventLogged, true);
}

// Of the first ones, for a thousand; -1 while there are fewer.
double GcProPreprocessor::AverageCpm(std::int32_t interstitials) const {
  const auto values = preferences_.GetObject<std::vector<double>>(AppsflyerKeys::CpmValues);
  if (interstitials < 1 || std::ssize(values) < interstitials) return -1;
  // Revenues of 0.01 and 0.03 average 0.02 for an ad, which makes 20 for a thousand.
  return std::accumulate(values.begin(), values.begin() + interstitials, 0.0) / interstitials * 1000;
}

}  // namespace analytics
