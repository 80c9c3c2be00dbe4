/*
 * Splits one lasting model into icon, popup and shop line, whose creatives are filled in later
 * through PartOf(), and tells when none is outstanding.
 */
#include "campaigns/creatives/lasting_creative.h"

#include <algorithm>
#include <utility>

namespace campaigns {

LastingCreative::LastingCreative(LastingCreativeModel model)
    : model_(std::make_shared<LastingCreativeModel>(std::move(model))) {
  // Each pointer shares ownership of the whole record, so a creative that keeps its part keeps all
  // of it alive.
  const auto part = [&](std::optional<CreativeModel>& creative) {
    return Part{creative ? CreativeModelPtr(model_, &*creative) : nullptr, nullptr};
  };
  parts_ = {part(model_->iconCreativeModel), part(model_->creativeModel), part(model_->shopCreativeModel)};
}

bool LastingCreative::IsLoaded() const {
  return std::ranges::all_of(parts_, [](const Part& part) { return !part.model || part.creative; });
}

LastingCreative::Part* LastingCreative::PartOf(const CreativeModel& model) {
  // Compared by address: an equal copy isn't found.
  const auto found = std::ranges::find(parts_, &model, [](const Part& part) { return part.model.get(); });
  return found == parts_.end() ? nullptr : &*found;
}

void LastingCreative::SetExpired() {
  // Set first, so that listeners already see it expired.
  isExpired_ = true;
  expired();
}

}  // namespace campaigns
