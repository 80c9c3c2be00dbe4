/*
 * Orders units by whether they hold an ad and then by ranking revenue, and merges in those of the
 * other kind where the settings let them replace this one.
 */
#include "ads/loading/ad_unit_selector.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace ads {

namespace {

std::pair<bool, double> WorthOf(const std::shared_ptr<AdUnit>& unit) {
  // Pairs compare from left to right: a loaded ad worth 0.01 beats a unit without one, whatever
  // its revenue says.
  return {unit->IsLoaded(), unit->RankingRevenue()};
}

// Among equals those come first that were there before.
void Rank(const AdUnits& adUnits, AdUnits& ranked) {
  // `ranked` must already be in falling order; a second call then merges more units into it.
  for (const auto& unit : adUnits)
    ranked.insert(std::ranges::upper_bound(ranked, WorthOf(unit), std::greater(), WorthOf), unit);
}

}  // namespace

std::shared_ptr<AdUnit> SelectAdUnitWithMaximumRevenue(const AdUnits& adUnits) {
  const auto worth = [](const std::shared_ptr<AdUnit>& unit) {
    // Three classes: 2 for loaded, 1 for configured, 0 for the rest. Revenue counts only among
    // loaded units, and the first of equals wins.
    return unit->IsLoaded() ? std::pair(2, unit->RankingRevenue()) : std::pair(int(unit->IsConfigured()), 0.0);
  };
  const auto best = std::ranges::max_element(adUnits, {}, worth);
  return best == adUnits.end() ? nullptr : *best;
}

AdUnits AdUnitSelector::Select(Payload* payload) const {
  AdUnits adUnits;
  Rank(slots_.AdUnits(), adUnits);
  if (!configManager_.Config()->Of(slots_.Type()).isReplacedByOther) return adUnits;

  // Asked before the other kind is merged in, since the front may be a different unit afterwards.
  const bool hasOne = !adUnits.empty() && adUnits.front()->IsLoaded();
  Rank(otherSlots_.AdUnits(), adUnits);
  if (payload && !adUnits.empty() && adUnits.front()->Type() != slots_.Type())
    payload->Set("swap_reason", hasOne ? "cpm" : "no_fill");
  return adUnits;
}

}  // namespace ads
