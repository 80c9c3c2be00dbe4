#pragma once
#include <cstdint>
#include <string>

#include "ads/known/i_ad_info.h"
#include "ads/known/i_ad_type.h"

namespace ads {

// One place at one provider for which ads can be asked, as those see it who report of it or judge it.
class IAdUnit {
 public:
  virtual ~IAdUnit() = default;

  virtual AdType Type() const = 0;
  // The provider's name.
  virtual std::string Mediation() const = 0;
  virtual std::string AdUnitId() const = 0;
  virtual std::string Tag() const = 0;
  virtual std::string AdSlotId() const = 0;
  // The way of one ad from its request to its end has a number.
  virtual std::int32_t FunnelId() const = 0;
  // Of the present request, in US dollars for a thousand impressions; -1 without one.
  virtual float CpmFloor() const = 0;
  // The ad that it holds, or an empty one.
  virtual const ads::AdInfo& AdInfo() const = 0;
  // By which the best unit is found.
  virtual double RankingRevenue() const = 0;
};

}  // namespace ads
