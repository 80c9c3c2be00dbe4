/*
 * Decides whether enough lies between two ads. Restrictions combine groups and groups combine
 * rules; a rule compares either the seconds since the last fitting ad with a cooldown, or the rise
 * of a registered counter with a minimum. AdWasShown, InterstitialWillBeShown and the resets
 * supply the moments, counts and starting values that these checks read, so the answers depend on
 * their being called for each ad.
 */
#include "ads/rules/frequency_rule.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <limits>

#include "ads/known/log.h"
#include "base/context.h"

namespace ads {

namespace {

// All are asked, also when the answer is known: each one writes down why.
template <class Item, class Allows>
bool Combine(const std::string& operation, const std::vector<Item>& items, const Allows& allows) {
  // Without items "and" allows and "or" refuses; an unknown operation refuses whatever the items
  // say.
  const auto allowing = std::ranges::count_if(items, allows);
  if (operation == "and") return allowing == std::ssize(items);
  return operation == "or" && allowing > 0;
}

// How those places are called that stand for all of a kind.
constexpr ByAdType<const char*> anyOfType{"any_int", "any_rv"};

std::vector<std::string> PlacementsOf(const Rule& rule) {
  // A list in the settings replaces the two flags altogether, even when it is empty.
  if (rule.minTimePlacements) return *rule.minTimePlacements;
  std::vector<std::string> placements;
  if (rule.resetTimerAfterInterstitial) placements.emplace_back(anyOfType.interstitial);
  if (rule.resetTimerAfterRewardedVideo) placements.emplace_back(anyOfType.rewarded);
  return placements;
}

}  // namespace

DateTimeWithPause DateTimeWithPause::UtcNow(const IProxy& proxy) {
  DateTimeWithPause now;
  now.date_ = base::Context::Current().Clock().UtcNow();
  now.pause_ = proxy.TotalPauseTime();
  return now;
}

double DateTimeWithPause::SecondsPassed(const IProxy& proxy, bool includePauseTime) const {
  const auto now = UtcNow(proxy);
  const double passed = (now.date_ - date_).TotalSeconds();
  // Takes off only the pause since this moment: with 100 seconds passed and a pause total grown
  // from 10 to 40, 70 remain.
  return includePauseTime ? passed : passed - (now.pause_ - pause_);
}

bool FrequencyRule::Allows(const FrequencyRestrictions& restrictions) const {
  return Combine(restrictions.operation, restrictions.groups, [this](const Group& group) { return Allows(group); });
}

bool FrequencyRule::Allows(const Group& group) const {
  const bool allows = Combine(group.operation, group.rules, [this](const Rule& rule) { return Allows(rule); });
  LogInfo("Group \"{0}\" -> {1}", {group.operation, allows});
  return allows;
}

bool FrequencyRule::Allows(const Rule& rule) const {
  if (rule.type == "time_based") return HasTimePassed(rule);
  // A rule of an unknown type holds nothing back.
  return rule.type != "custom" || HasCountRisen(rule);
}

bool FrequencyRule::HasTimePassed(const Rule& rule) const {
  const auto placements = PlacementsOf(rule);
  const double elapsed = SecondsSince(placements, rule.timerCountsInBackground);
  const float cooldown = Cooldown(rule);
  const std::string& network = networkThatShowedLastImpression_;
  LogInfo("Checking time based rule [{0}]: {1} > {2} ({3}) -> {4}",
          {boost::join(placements, ","), elapsed, cooldown, network.empty() ? "none" : network, elapsed > cooldown});
  // Just reaching the cooldown is not enough.
  return elapsed > cooldown;
}

// The most recent fitting ad decides. A name fits its own placement, all of one kind through
// anyOfType, or everything as "any". If nothing fits, the result is infinity, which passes any
// finite cooldown.
double FrequencyRule::SecondsSince(const std::vector<std::string>& placements, bool includePauseTime) const {
  double shortest = std::numeric_limits<double>::infinity();
  for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
    for (const auto& [placement, time] : shownTimes_[type]) {
      const bool counts = std::ranges::any_of(placements, [&](const std::string& name) {
        return name == placement || name == anyOfType[type] || name == "any";
      });
      if (counts) shortest = std::min(shortest, time.SecondsPassed(proxy_, includePauseTime));
    }
  }
  return shortest;
}

float FrequencyRule::Cooldown(const Rule& rule) const {
  float cooldown = rule.minTimeBetweenInterstitials;
  // Once the settings have a table per network, growth and limits below no longer apply: a network
  // missing from it gets the plain base value.
  if (const auto& perNetwork = rule.minTimeBetweenInterstitialsPerNetwork) {
    const auto found = perNetwork->find(networkThatShowedLastImpression_);
    return found == perNetwork->end() ? cooldown : found->second;
  }
  // Worked out anew from the base each time. With base 30, multiplier 1.5 and adjustment 5, two
  // interstitials give 50, then 80 seconds.
  for (std::int32_t i = 0; i < interstitialShownCount_; ++i)
    cooldown = cooldown * rule.minTimeMultiplier + rule.minTimeAdjustment;
  if (rule.minTimeMaxValue > 0) cooldown = std::min(cooldown, rule.minTimeMaxValue);
  // Limits of 0 or less are ignored. The minimum is applied last, so it wins if it lies above the
  // maximum.
  if (rule.minTimeMinValue > 0) cooldown = std::max(cooldown, rule.minTimeMinValue);
  return cooldown;
}

bool FrequencyRule::HasCountRisen(const Rule& rule) const {
  const auto found = counters_.find(rule.key);
  // A rule whose counter nobody registered doesn't block ads.
  if (found == counters_.end()) return true;
  const auto& [value, before] = found->second;
  const std::int32_t now = value();
  // Widened to 64 bits so that the difference can't overflow. From 4 with a minimum of 3, the rule
  // allows at 7.
  const bool hasRisen = std::int64_t{now} - before >= rule.minCountBetweenInterstitials;
  LogInfo("Checking custom counter rule \"{0}\": {1} - {2} > {3} -> {4}",
          {rule.key, now, before, rule.minCountBetweenInterstitials, hasRisen});
  return hasRisen;
}

void FrequencyRule::RegisterCustomCounter(const std::string& key, Counter counter) {
  if (counters_.contains(key)) return;
  // Read before the counter is moved away below. The rise is counted from registration, so a new
  // counter may hold back the first ad too.
  const std::int32_t now = counter();
  counters_.emplace(key, CustomCounter{std::move(counter), now});
}

void FrequencyRule::ResetCountersAfterRewardedVideo(const FrequencyRestrictions& restrictions) {
  for (const auto& group : restrictions.groups) {
    for (const auto& rule : group.rules) {
      const auto found = counters_.find(rule.key);
      // The starting value belongs to the key, so other rules with the same key begin anew as
      // well.
      if (rule.type == "custom" && rule.resetTimerAfterRewardedVideo && found != counters_.end())
        found->second.before = found->second.value();
    }
  }
}

void FrequencyRule::InterstitialWillBeShown() {
  // Grows only for interstitials and lengthens the cooldown; nothing here sets it back.
  ++interstitialShownCount_;
  ResetCustomCounters();
}

void FrequencyRule::ResetCustomCounters() {
  for (auto& [key, counter] : counters_) counter.before = counter.value();
}

void FrequencyRule::AdWasShown(AdType type, const std::string& placement, const std::string& networkName) {
  shownTimes_[type][placement] = DateTimeWithPause::UtcNow(proxy_);
  // Rewarded ads set this too, so they also choose which network's cooldown holds next.
  networkThatShowedLastImpression_ = networkName;
}

}  // namespace ads
