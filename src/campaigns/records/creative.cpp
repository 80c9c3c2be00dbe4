/*
 * Turns raw timestamps of records into dates, reads the name of an element whatever its kind, and
 * gathers store ids from a creative's offers.
 */
#include "campaigns/records/creative.h"

namespace campaigns {

base::DateTime TimerLayoutValue::TimeStamp() const {
  return timeStampUnix ? DateOf(*timeStampUnix).WithKind(base::DateTimeKind::None) : base::DateTime();
}

const std::string& InternalNameOf(const AnyElementLayout& element) {
  // The lambda names its return type because a deduced one would copy the string and leave the
  // caller a reference to a dead temporary. Each alternative of the variant needs an internalName.
  return std::visit([](const auto& layout) -> const std::string& { return layout.internalName; }, element);
}

std::vector<std::string> CreativeModel::StoreProductIds() const {
  std::vector<std::string> ids;
  for (const AnyElementLayout& element : layout) {
    const auto* offer = std::get_if<ElementLayout<OfferContainerLayoutValue>>(&element);
    if (offer && offer->value) AddStoreProductIds(*offer->value, ids);
  }
  return ids;
}

std::optional<base::DateTime> LastingCreativeModel::ValidTo() const {
  if (!validTo) return std::nullopt;
  return DateOf(*validTo);
}

}  // namespace campaigns
