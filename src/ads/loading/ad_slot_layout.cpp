/*
 * Brings a slot's ad units in line with the current config. Reload copies the slot's entries,
 * drops those without a provider, then either updates the present units or replaces them all.
 */
#include "ads/loading/ad_slot_layout.h"

#include <algorithm>

#include "ads/known/log.h"

namespace ads {

namespace {

bool IsMadeOf(const std::shared_ptr<AdUnit>& unit, const AdUnitDataExtended& entry) {
  return unit->Mediation() == entry.adUnit.mediation && unit->AdUnitId() == entry.adUnit.AdUnitId();
}

}  // namespace

void CustomAdSlotLayout::Reload() {
  const auto config = services_.configManager.Config();
  const auto& slots = config->Of(type_).adSlots;
  // A slot that is gone from the settings keeps the units it has.
  if (!slots || !slots->adSlots.contains(name_)) return;
  auto entries = slots->adSlots.at(name_).adUnits;
  std::erase_if(entries, [this](const auto& entry) { return !IsSupported(entry); });

  // Order counts too: the same units in the same order keep their objects and only get new
  // settings, while a, b turned into b, a is rebuilt.
  if (std::ranges::equal(adUnits_, entries, IsMadeOf)) {
    for (std::size_t i = 0; i < entries.size(); ++i) adUnits_[i]->SetSettings(std::move(entries[i]));
    return;
  }
  for (const auto& unit : adUnits_) unit->Destroy();
  adUnits_.clear();
  for (auto& entry : entries) {
    // Find can't give null here, since IsSupported has already dropped such entries.
    auto& provider = *providers_.Find(entry.adUnit.mediation);
    adUnits_.push_back(std::make_shared<AdUnit>(provider, type_, std::move(entry), services_));
  }
}

bool CustomAdSlotLayout::IsSupported(const AdUnitDataExtended& entry) const {
  const auto& unit = entry.adUnit;
  if (providers_.Find(unit.mediation)) return true;
  LogWarning("Unsupported mediation \"{0}\" for {1} ad unit \"{2}\"",
             {unit.mediation, analyticsTypes[type_], unit.AdUnitId()});
  return false;
}

}  // namespace ads
