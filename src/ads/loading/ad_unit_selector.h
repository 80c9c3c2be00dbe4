#pragma once
#include <memory>
#include <vector>

#include "ads/reports/analytics_helper.h"

namespace ads {

class AdUnit;

// What may be shown now, best first. An ad is ready if the first one is loaded.
class IAdUnitSelector {
 public:
  virtual ~IAdUnitSelector() = default;
  // A list of its own for every call. What a selector has to report of its choice goes into the payload, if there is
  // one.
  virtual std::vector<std::shared_ptr<AdUnit>> Select(Payload* payload) = 0;
};

}  // namespace ads
