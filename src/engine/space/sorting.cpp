/*
 * Keeps a flat list of the running drawables and a sorted copy of their pointers. BackToFront
 * walks the tree again when the scene's edition has changed, but checks the order at each call.
 */
#include "engine/space/sorting.h"

#include <algorithm>
#include <tuple>

namespace engine {

const std::vector<Drawable*>& DrawingOrder::BackToFront() {
  if (edition_ != scene_.Edition()) {
    edition_ = scene_.Edition();
    entries_.clear();
    List(scene_.Root(), nullptr, 0);
    List(scene_.Lasting(), nullptr, 0);
    // Makes the sizes differ below, so that the answer is filled again even if the new entries
    // already lie in order.
    sorted_.clear();
  }
  // Anybody may change a sorting at any time; asking whether is cheaper than keeping watch.
  if (sorted_.size() != entries_.size() || !std::is_sorted(entries_.begin(), entries_.end(), IsBehind)) {
    std::sort(entries_.begin(), entries_.end(), IsBehind);
    sorted_.clear();
    for (const auto& entry : entries_) sorted_.push_back(entry.drawable);
  }
  return sorted_;
}

void DrawingOrder::List(const SceneObject& object, SortingGroup* group, int groupPlace) {
  if (!object.IsActive()) return;
  for (const auto& component : object.Components()) {
    if (!component->IsRunning()) continue;
    // Groups are looked for before the drawables are listed, so one that comes after a drawable in
    // the same object still holds it.
    if (auto* found = dynamic_cast<SortingGroup*>(component.get()); found && !group) {
      group = found;
      groupPlace = int(entries_.size());
    }
  }
  for (const auto& component : object.Components()) {
    auto* drawable = component->IsRunning() ? dynamic_cast<Drawable*>(component.get()) : nullptr;
    const int place = int(entries_.size());
    // A group has the place of its first drawable, a number that no entry outside it shares, so
    // nothing with an equal sorting gets between its members.
    if (drawable) entries_.push_back({drawable, group, group ? groupPlace : place, place});
  }
  for (const auto& child : object.Children()) List(*child, group, groupPlace);
}

bool DrawingOrder::IsBehind(const Entry& a, const Entry& b) {
  return std::tie(a.Outer(), a.groupPlace, a.drawable->sorting, a.place) <
         std::tie(b.Outer(), b.groupPlace, b.drawable->sorting, b.place);
}

}  // namespace engine
