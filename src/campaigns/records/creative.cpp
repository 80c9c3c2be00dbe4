#include "campaigns/records/creative.h"

#include <algorithm>

namespace campaigns {

base::DateTime TimerLayoutValue::TimeStamp() const {
  if (!timeStampUnix) return {};
  // Whoever counts in milliseconds would leave the calendar.
  const auto last = base::DateTime::Utc(9999, 12, 31).UnixSeconds();
  const auto seconds = std::clamp<std::int64_t>(*timeStampUnix, 0, last);
  return base::DateTime::FromUnixSeconds(seconds).WithKind(base::DateTimeKind::None);
}

const std::string& InternalNameOf(const AnyElementLayout& element) {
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
  return base::DateTime::FromUnixSeconds(*validTo);
}

}  // namespace campaigns
