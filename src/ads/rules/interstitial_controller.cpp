/*
 * Answers whether a placement may show an interstitial by running a table of named checks and
 * reporting their answers in one analytics event. The constructor fills the table, the game may
 * add or replace entries, and ShouldShow passes one Question to each check. Asking has a side
 * effect: past the early exits it raises a count kept in the preferences, which both newcomers
 * rules read. The frequency rule instead learns from InterstitialWillBeShown and AdWasShown, so
 * these must be called around each show.
 */
#include "ads/rules/interstitial_controller.h"

#include <algorithm>
#include <cmath>

#include "ads/known/log.h"
#include "ads/reports/analytic_events.h"
#include "ads/reports/analytics_helper.h"
#include "base/context.h"

namespace ads {

namespace {

// Revenue is per impression, the limits are per thousand: 0.005 becomes 5.
constexpr double impressionsPerCpm = 1000;

// How many interstitials were ever in question. The name is that of the first version.
constexpr const char* checkCountKey = "QLX_AdConfig_NewcomersIntertstitialCount";

// "01/15/2026 12:00:00"
std::string DateTimeText(const base::DateTime& date) {
  return base::FormatText("{0:D2}/{1:D2}/{2:D4} {3:D2}:{4:D2}:{5:D2}",
                          {date.Month(), date.Day(), date.Year(), date.Hour(), date.Minute(), date.Second()});
}

// The floor falls in two ways, by a fixed amount per step and by a power of the multiplier. With
// initialFloor 10, staticDecrease 1 and multiplierDecrease 0.5, step 0 gives 10 and step 2 gives
// (10 - 2) * 0.25 = 2. From step appliesForFirstNAdChecks on there is no floor.
float CalculateNewcomersRestrictionCpm(const NewcomersCpmRestriction& restriction, std::int32_t step) {
  if (step >= restriction.appliesForFirstNAdChecks) return 0;
  const float floor = restriction.initialFloor - restriction.staticDecrease * static_cast<float>(step);
  // The fixed decrease can outrun the initial floor; the result then stays at 0 instead of going
  // below.
  return std::max(0.f, floor * static_cast<float>(std::pow(double{restriction.multiplierDecrease}, step)));
}

}  // namespace

InterstitialController::InterstitialController(const AdsConfigManager& configManager, IProxy& proxy,
                                               engine::IPreferences& preferences)
    : configManager_(configManager), proxy_(proxy), preferences_(preferences), frequency_(proxy) {
  // Member rules need an object, so each is wrapped together with this, which ties the table to
  // this controller's address. The static rules go in as they are.
  const auto add = [this](const char* key, auto rule) {
    checks_.Add(key, [this, rule](const Question& question) { return (this->*rule)(question); });
  };
  add("newcomers_result", &InterstitialController::PassesNewcomersRule);
  add("frequency_result", &InterstitialController::PassesFrequencyRule);
  checks_.Add("probability_result", PassesProbabilityRule);
  checks_.Add("interstitial_cpm_result", PassesCpmRule);
  add("newcomers_cpm_result", &InterstitialController::PassesNewcomersCpmRule);
}

bool InterstitialController::ShouldShowForPlacement(const std::string& placement, const IAdUnit* adUnit) {
  return adUnit ? ShouldShow(placement, &adUnit->AdInfo(), adUnit->FunnelId())
                : ShouldShow(placement, nullptr, nullptr);
}

bool InterstitialController::ShouldShowForPlacement(const std::string& placement, const AdInfo& adInfo) {
  return ShouldShow(placement, &adInfo, nullptr);
}

bool InterstitialController::ShouldShow(const std::string& placement, const AdInfo* adInfo,
                                        const base::EventValue& funnelId) {
  LogInfo("Checking restriction rules for placement \"{0}\"", {placement});
  // These exits come before the count is raised, so a forced show does not use up one of a
  // newcomer's blocked checks.
  const bool isBypassed = preferences_.GetInt(RulesBypassPrefsKey) == 1;
  if (isBypassed || placement == InterstitialAlwaysShow) {
    LogInfo(isBypassed ? "Restriction rules disabled -> True" : "Debug always show placement -> True");
    SendAdEvent(proxy_.Analytics(), AnalyticEvents::AdCheck, {{"debug_always_pass", true}});
    return true;
  }
  const auto config = configManager_.Config();
  if (!config->placements) {
    LogInfo("Config.Placements is null -> True");
    return true;
  }
  const auto settings = config->placements->find(placement);
  if (settings == config->placements->end()) {
    LogWarning("No configuration for placement \"{0}\" -> False", {placement});
    return false;
  }

  // Stored before the rules run and whatever they answer, so asking twice counts twice. The rules
  // see the count with this check included.
  const std::int32_t checkCount = preferences_.GetInt(checkCountKey) + 1;
  preferences_.SetInt(checkCountKey, checkCount);
  // Holds references to the placement and its settings, so it must not outlive this call.
  const Question question{placement, settings->second, adInfo, checkCount};
  Payload payload;
  bool shouldShow = true;
  // There is no early stop: each rule runs even after a refusal, so that the event has an answer
  // under each key.
  for (const auto& [key, passes] : checks_) {
    const bool result = passes(question);
    payload.Set(key, result);
    shouldShow = shouldShow && result;
  }
  payload.Set("placement", placement);
  payload.Set("placement_id", placement);
  payload.Set("date_time", DateTimeText(base::Context::Current().Clock().UtcNow()));
  payload.Set("show_ad", shouldShow);
  payload.Set("funnel_id", funnelId);
  SendAdEvent(proxy_.Analytics(), AnalyticEvents::AdCheck, std::move(payload));
  LogInfo("Final rules result for placement \"{0}\" -> {1}", {placement, shouldShow});
  return shouldShow;
}

// The game's rule sees only the placement. Under a built-in key such as "frequency_result" it
// replaces that rule, and unregistering it later leaves no rule there at all.
void InterstitialController::RegisterInterstitialRestriction(const std::string& analyticsKey, Restriction restriction) {
  checks_.Set(analyticsKey, [restriction = std::move(restriction)](const Question& question) {
    return restriction(question.placement);
  });
}

bool InterstitialController::PassesNewcomersRule(const Question& question) const {
  const auto& rule = question.settings.restrictions.newcomersRestrictions;
  if (!rule || (rule->firstSessionOnly && !proxy_.FirstStartup())) return true;
  // Strictly greater: with blockFirstImpressions 3, checks 1 to 3 are refused and check 4 is the
  // first to pass.
  const bool hasSeenEnough = question.checkCount > rule->blockFirstImpressions;
  LogInfo("Newcomers count rule: {0} > {1} -> {2}", {question.checkCount, rule->blockFirstImpressions, hasSeenEnough});
  if (!hasSeenEnough) return false;
  // Enough checks alone do not do; the time played must exceed its limit, too.
  const double played = proxy_.LifetimeSessionLength(rule->timeCountsInBackground);
  const bool hasPlayedEnough = played > rule->blockFirstSeconds;
  LogInfo("Newcomers time rule: {0} > {1} -> {2}", {played, rule->blockFirstSeconds, hasPlayedEnough});
  return hasPlayedEnough;
}

bool InterstitialController::PassesFrequencyRule(const Question& question) const {
  const auto& restrictions = question.settings.restrictions.frequencyRestrictions;
  return !restrictions || frequency_.Allows(*restrictions);
}

bool InterstitialController::PassesProbabilityRule(const Question& question) {
  // Drawn anew for each check. A draw of 0.3 passes a probability of 0.5, one of 0.7 does not.
  const double random = base::Context::Current().Randomness().NextDouble();
  const float probability = question.settings.interstitialProbability;
  LogInfo("Checking probability: random = {0}, probability = {1} -> {2}", {random, probability, random <= probability});
  return random <= probability;
}

bool InterstitialController::PassesCpmRule(const Question& question) {
  const auto& restrictions = question.settings.restrictions.impressionRestrictions;
  // Without an ad or a limit there is nothing to compare. An ad exactly at the minimum passes.
  if (!question.ad || !restrictions) return true;
  const double cpm = question.ad->revenue * impressionsPerCpm;
  LogInfo("Checking interstitial revenue: min cpm = {0}, actual cpm = {1} -> {2}",
          {restrictions->minCpmValue, cpm, restrictions->minCpmValue <= cpm});
  return restrictions->minCpmValue <= cpm;
}

bool InterstitialController::PassesNewcomersCpmRule(const Question& question) const {
  const auto& restriction = configManager_.Config()->newcomersCpmRestriction;
  if (!question.ad || !restriction) return true;
  // The count includes this check, so a count of 1 gives step 0 and the full initial floor.
  const float minCpm = CalculateNewcomersRestrictionCpm(*restriction, question.checkCount - 1);
  const double cpm = question.ad->revenue * impressionsPerCpm;
  LogInfo("Checking newcomers cpm restriction: min cpm = {0}, actual cpm = {1} -> {2} ", {minCpm, cpm, cpm >= minCpm});
  return cpm >= minCpm;
}

void InterstitialController::InterstitialWillBeShown(const std::string& placement) {
  const auto& placements = configManager_.Config()->placements;
  if (placements && placements->contains(placement)) frequency_.InterstitialWillBeShown();
}

void InterstitialController::AdWasShown(AdType type, const std::string& placement, const std::string& networkName) {
  const auto& placements = configManager_.Config()->placements;
  // Interstitials count only at configured placements; another type counts wherever it was shown,
  // as long as there are placements at all.
  if (!placements || (type == AdType::Interstitial && !placements->contains(placement))) return;
  frequency_.AdWasShown(type, placement, networkName);
  if (type == AdType::Interstitial) return;
  // The reset reaches each placement with frequency settings, not just the one where the ad was
  // shown.
  for (const auto& [name, settings] : *placements) {
    if (const auto& restrictions = settings.restrictions.frequencyRestrictions)
      frequency_.ResetCountersAfterRewardedVideo(*restrictions);
  }
}

}  // namespace ads
