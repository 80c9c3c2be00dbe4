/*
 * Builds one loader for each slot in the settings and links them into chains, in which an ad
 * loaded by a parent starts its children. Calls from outside go to the roots alone, that is, to
 * slots without a parent and those that Add() brings; the others are reached through the loaded
 * event of their parent.
 */
#include "ads/loading/ad_slots.h"

#include <algorithm>

#include "ads/known/log.h"

namespace ads {

AdSlots::AdSlots(AdType type, const AdProviders& providers, const AdUnitServices& services)
    : type_(type), services_(services) {
  const auto config = services.configManager.Config();
  const auto& slots = config->Of(type).adSlots;
  if (!slots) {
    LogInfo("No adslot layout for {0}s", {spokenTypes[type]});
    return;
  }
  LogInfo("Using server controlled {0} adslot layout", {spokenTypes[type]});
  // A faulty layout is only reported, by its first error, and is used all the same.
  if (const auto result = foundation::Validate(*slots); result.IsError())
    LogWarning("Incorrect configuration. {0}", {result.Errors().front()});
  for (const auto& [name, slot] : slots->adSlots) {
    auto layout = std::make_unique<CustomAdSlotLayout>(type, name, providers, services);
    loaders_.push_back(std::make_shared<AdSlotLoader>(type, name, std::move(layout), services));
  }
  // A second pass, because a parent may stand behind its child in the settings.
  for (const auto& loader : loaders_) Chain(*loader, slots->adSlots.at(loader->Name()).parent);
}

// A slot whose parent nobody knows never loads.
void AdSlots::Chain(AdSlotLoader& loader, const std::string& parent) {
  if (parent.empty()) return roots_.push_back(&loader);
  const auto found = std::ranges::find(loaders_, parent, [](const auto& other) { return other->Name(); });
  if (found == loaders_.end())
    return LogWarning("Failed to find parent adslot \"{0}\" for adslot \"{1}\"", {parent, loader.Name()});
  (*found)->loaded.SubscribeForever([&loader](const AdInfo& ad) { loader.LoadAfter(ad); });
}

void AdSlots::Add(const std::string& name, ads::AdUnits adUnits) {
  auto layout = std::make_unique<ProxyAdSlotLayout>(std::move(adUnits));
  // The raw pointer stays good when loaders_ grows, since it points to the loader and not into the
  // vector.
  roots_.push_back(
      loaders_.emplace_back(std::make_shared<AdSlotLoader>(type_, name, std::move(layout), services_)).get());
}

AdSlots::~AdSlots() {
  // A loader may still be waiting for a retry; this tells it to stop when it wakes.
  for (const auto& loader : loaders_) loader->Destroy();
}

void AdSlots::Load() {
  for (auto* loader : roots_) loader->Load();
}

void AdSlots::ResetRequestLimits() {
  // The other slots clear their counts in LoadAfter(), each time their parent has loaded.
  for (auto* loader : roots_) loader->ResetRequestLimit();
}

AdUnits AdSlots::AdUnits() const {
  ads::AdUnits adUnits;
  for (const auto& loader : loaders_) adUnits.insert(adUnits.end(), loader->AdUnits().begin(), loader->AdUnits().end());
  return adUnits;
}

}  // namespace ads
