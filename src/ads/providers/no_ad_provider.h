#pragma once
#include <string>
#include <utility>

#include "ads/providers/ad_provider.h"

namespace ads {

// Stands where a network belongs that this app doesn't have. It says so at every request, or the slot would wait.
class NoAdProvider final : public AdProvider {
 public:
  explicit NoAdProvider(std::string name) : name_(std::move(name)) {}

  std::string Name() const override { return name_; }
  base::Task<> Init() override {
    SetInitialized();
    return base::Task<>::FromResult();
  }

 protected:
  void Load(AdType type, const std::string& adUnitId, float, const AdUnitData&) override {
    adEvents[type].failedToLoad({adUnitId, {}, "There is no such network"});
  }
  void Display(AdType type, const std::string& adUnitId) override {
    TellFailedToDisplay(type, {adUnitId, {}, "There is no such network"});
  }

 private:
  std::string name_;
};

}  // namespace ads
