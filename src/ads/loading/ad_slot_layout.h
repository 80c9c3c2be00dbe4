#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "ads/loading/ad_unit.h"
#include "ads/providers/ad_providers.h"

namespace ads {

using AdUnits = std::vector<std::shared_ptr<AdUnit>>;

// The units of a slot, in the order in which they are asked.
class IAdSlotLayout {
 public:
  virtual ~IAdSlotLayout() = default;
  virtual const ads::AdUnits& AdUnits() const = 0;
  // There may be other units now, or other settings for the same ones.
  virtual void Reload() = 0;
};

// Those that the settings name, while they do. The same units in the same order stay, and keep their ads.
class CustomAdSlotLayout final : public IAdSlotLayout {
 public:
  CustomAdSlotLayout(AdType type, std::string name, const AdProviders& providers, const AdUnitServices& services)
      : type_(type), name_(std::move(name)), providers_(providers), services_(services) {}

  const ads::AdUnits& AdUnits() const override { return adUnits_; }
  void Reload() override;

 private:
  bool IsSupported(const AdUnitDataExtended& entry) const;

  const AdType type_;
  const std::string name_;
  const AdProviders& providers_;
  const AdUnitServices services_;
  ads::AdUnits adUnits_;
};

// Those that a provider has made itself.
class ProxyAdSlotLayout final : public IAdSlotLayout {
 public:
  explicit ProxyAdSlotLayout(ads::AdUnits adUnits) : adUnits_(std::move(adUnits)) {}
  const ads::AdUnits& AdUnits() const override { return adUnits_; }
  void Reload() override {}

 private:
  ads::AdUnits adUnits_;
};

}  // namespace ads
