#pragma once
#include <boost/describe/class.hpp>
#include <optional>
#include <string>

#include "base/event.h"
#include "base/ordered_map.h"

namespace analytics {

// Who sent the player here. All is absent if nobody did.
struct AttributionData {
  using Fields = base::OrderedMap<std::string, std::optional<std::string>>;

  std::optional<std::string> mediaSource{};
  std::optional<std::string> campaign{};
  std::optional<Fields> raw{};  // everything else that is known, by the names that the partner gave it
};
BOOST_DESCRIBE_STRUCT(AttributionData, (), (mediaSource, campaign, raw))

class IAttributionManager {
 public:
  virtual ~IAttributionManager() = default;

  virtual base::Event<const AttributionData&>& AttributionChanged() = 0;
  virtual AttributionData Attribution() const = 0;
  virtual void Initialize() = 0;
};

}  // namespace analytics
