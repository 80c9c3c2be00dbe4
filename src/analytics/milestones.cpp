/*
 * Decides at which counts an event goes out again and under what name. MilestoneName gets the
 * counts from CountsOf, where remote settings take precedence over the built-in table, and makes
 * the name from the built-in format if there is one. IsSentPlain asks the built-in table alone, so
 * remote settings can't silence a plain event.
 */
#include "analytics/milestones.h"

#include <algorithm>

#include "base/number_format.h"

namespace analytics {
namespace {

const std::vector<int32_t> games = {1,    2,    3,    4,    5,    10,   20,   25,   30,   40,   50,   60,  70,
                                    75,   80,   90,   100,  110,  120,  125,  130,  140,  150,  175,  200, 250,
                                    300,  350,  400,  450,  500,  550,  600,  650,  700,  750,  800,  900, 1000,
                                    1100, 1200, 1250, 1300, 1400, 1500, 1750, 2000, 2250, 2500, 2750, 3000};
// The same as games, with 1350 put in before 1400. It has to stand below games: constants of one
// file are initialized from top to bottom, and further up it would copy an empty list.
const std::vector<int32_t> wins = [] {
  std::vector<int32_t> counts = games;
  counts.insert(std::ranges::find(counts, 1400), 1350);
  return counts;
}();
const std::vector<int32_t> ads = {5, 10, 15, 20, 25, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120, 130, 140, 150};
const std::vector<int32_t> levels = {2,  3,  4,  5,  6,  7,   8,   9,   10,  15,  20,  25,  30,  35,  40,  50,  60, 65,
                                     70, 75, 80, 85, 90, 100, 110, 120, 130, 140, 150, 175, 200, 225, 250, 275, 300};

}  // namespace

const std::map<std::string, Milestone>& BuiltInMilestones() {
  // Built on the first call from copies of the lists above, so that call mustn't come before they
  // are initialized.
  static const std::map<std::string, Milestone> milestones = {
      {"Card_Played", {{1, 2, 5, 10, 20, 50, 100}, "Card_Played_{0}", true}},
      {"GameComplete", {games, "GameComplete_{0}", true}},
      {"Match_win", {wins, "Match_win_{0}", true}},
      {"RoundComplete", {{1, 2, 3, 4, 5, 10, 15, 20, 25, 30, 40, 50}, "RoundComplete_{0}", true}},
      {"Game_End", {{5, 25, 50, 100, 125, 150, 175, 200}, "Game_End{0}"}},
      {"xp_level", {levels, "xp_level_{0}", true}},
      {"Ad_Impression", {ads, "Ad_Impression{0}", true}},
      {"Ad_Impression_Interstitial", {ads, "Ad_Impression_Interstitial{0}"}},
      {"Ad_Impression_Rewarded", {ads, "Ad_Impression_Rewarded{0}"}},
  };
  return milestones;
}

bool MilestoneHelper::IsSentPlain(const std::string& eventName) {
  const auto found = BuiltInMilestones().find(eventName);
  return found == BuiltInMilestones().end() || !found->second.milestonesOnly;
}

std::optional<std::string> MilestoneHelper::MilestoneName(const std::string& eventName, int count) {
  const std::vector<int32_t>* counts = CountsOf(eventName);
  // Only an exact hit counts: if a count jumps from 4 to 6, the milestone 5 is passed over.
  if (counts == nullptr || std::ranges::find(*counts, count) == counts->end()) return std::nullopt;
  const auto builtIn = BuiltInMilestones().find(eventName);
  // Known from the remote settings alone: "Level_Up" at 3 becomes "Level_Up_3".
  if (builtIn == BuiltInMilestones().end()) return eventName + "_" + std::to_string(count);
  return base::FormatText(builtIn->second.format, {count});
}

const std::vector<int32_t>* MilestoneHelper::CountsOf(const std::string& eventName) {
  // Asks again on each call until there are milestones. An empty map counts as having come and
  // ends the asking.
  if (!remote_) remote_ = proxy_->GetConfigData().analyticsMilestones;
  if (remote_) {
    // A remote list replaces the built-in one and isn't merged with it. If it is empty, the event
    // has no milestones at all.
    if (const auto found = remote_->find(eventName); found != remote_->end()) return &found->second;
  }
  const auto builtIn = BuiltInMilestones().find(eventName);
  return builtIn == BuiltInMilestones().end() ? nullptr : &builtIn->second.counts;
}

}  // namespace analytics
