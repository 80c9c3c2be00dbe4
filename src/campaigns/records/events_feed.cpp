/*
 * Filters the cards of a collection and the activities of an event through one shared helper,
 * which copies the matches in their order and leaves the source list unchanged.
 */
#include "campaigns/records/events_feed.h"

#include <algorithm>
#include <iterator>

namespace campaigns {
namespace {

template <class T, class Wanted>
std::vector<T> Only(const std::vector<T>& all, Wanted isWanted) {
  std::vector<T> some;
  std::ranges::copy_if(all, std::back_inserter(some), isWanted);
  return some;
}

}  // namespace

std::vector<CollectionCard> CollectionModel::GetNewCards() const {
  // Any non-zero number counts as new, not just 1.
  return Only(cards, [](const CollectionCard& card) { return card.newValue != 0; });
}

std::vector<ActivityModel> EventModel::Activities() const {
  return Only(activities, [](const ActivityModel& activity) { return activity.type != ActivityType::None; });
}

}  // namespace campaigns
