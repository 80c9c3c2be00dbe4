#pragma once
#include <memory>
#include <string>
#include <vector>

#include "ads/loading/ad_slot_loader.h"

namespace ads {

// All slots of one kind of ad. They load when somebody asks; those that the settings give a parent load after it.
class AdSlots {
 public:
  // As the settings are now; later ones can change the units of a slot, but not the slots.
  AdSlots(AdType type, const AdProviders& providers, const AdUnitServices& services);
  AdSlots(const AdSlots&) = delete;
  AdSlots& operator=(const AdSlots&) = delete;
  ~AdSlots();

  // A slot for units that the settings don't name.
  void Add(const std::string& name, ads::AdUnits adUnits);

  AdType Type() const { return type_; }

  void Load();
  void ResetRequestLimits();
  // Of all slots, in their order.
  ads::AdUnits AdUnits() const;

 private:
  void Chain(AdSlotLoader& loader, const std::string& parent);

  const AdType type_;
  const AdUnitServices services_;
  std::vector<std::shared_ptr<AdSlotLoader>> loaders_;
  std::vector<AdSlotLoader*> roots_;
};

}  // namespace ads
