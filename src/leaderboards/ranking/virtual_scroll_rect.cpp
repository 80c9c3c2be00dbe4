/*
 * Shows a long list with a small pool of row objects. Populate sizes the content for all rows, and
 * both scroll events and SetScroll end in ShowItems, which hands each index near the window to an
 * object and raises ItemIndexChanged where the index is new. The scroll value is the content's own
 * y, so there is no second copy to keep in step.
 */
#include "leaderboards/ranking/virtual_scroll_rect.h"

#include <algorithm>
#include <cmath>

namespace leaderboards {

void VirtualScrollRect::Created() {
  itemSize_ = Prototype(itemTemplate).SizeDelta().y;
  scrolled_ = scrollView->scrolled.Subscribe([this](engine::Vector2) {
    ShowItems();
    ScrollChanged();
  });
}

void VirtualScrollRect::Resized() {
  MakeItems();
  // Setting the same value clamps it to the limit of the new window size.
  SetScroll(Scroll());
}

void VirtualScrollRect::Populate(int maxItems) {
  maxItems_ = maxItems;
  // Forgetting the indices makes ShowItems announce the rows again, even those whose index stays
  // the same but whose data may not.
  for (auto& item : items_) item.index = -1;
  auto& content = *scrollView->content;
  content.SetSizeDelta({content.SizeDelta().x, std::max(0.f, Pitch() * float(maxItems) - spacing) + roomBelow});
  MakeItems();
  SetScroll(0);
}

void VirtualScrollRect::MakeItems() {
  // A window of 500 with a pitch of 100 takes 5 + 3 = 8 rows, but a list of 4 only 4. The pool
  // never shrinks; surplus rows are switched off below.
  const int wanted = std::min(maxItems_, int(std::ceil(ViewportSize() / Pitch())) + 3);
  while (ItemCount() < wanted) items_.push_back({Instantiate(itemTemplate, *scrollView->content)});
  for (int i = 0; i < ItemCount(); ++i) items_[std::size_t(i)].object->SetActive(i < maxItems_);
}

void VirtualScrollRect::ShowItems() {
  const int count = std::min(ItemCount(), maxItems_);
  // Starts one row above the window. With 8 objects, 20 items, a pitch of 100 and a scroll of 250
  // it shows 1 to 8, and index 8 takes object 0.
  const int start = std::clamp(int(std::floor(Scroll() / Pitch())) - 1, 0, maxItems_ - count);
  for (int index = start; index < start + count; ++index) {
    auto& item = items_[std::size_t(index % count)];
    if (std::exchange(item.index, index) == index) continue;
    item.object->SetAnchoredPosition({item.object->AnchoredPosition().x, GetItemPositionAtIndex(float(index))});
    ItemIndexChanged(*item.object, index);
  }
}

engine::SceneObject* VirtualScrollRect::ItemAt(int virtualIndex) const {
  const auto found = std::ranges::find(items_, virtualIndex, &Item::index);
  return found == items_.end() ? nullptr : found->object.Get();
}

float VirtualScrollRect::Scroll() const { return scrollView->content->AnchoredPosition().y; }

void VirtualScrollRect::SetScroll(float value) {
  auto& content = *scrollView->content;
  content.SetAnchoredPosition({content.AnchoredPosition().x, std::clamp(value, 0.f, GetMaxScroll())});
  ShowItems();
  ScrollChanged();
}

float VirtualScrollRect::GetMaxScroll() const {
  return std::max(0.f, scrollView->content->SizeDelta().y - ViewportSize());
}

float VirtualScrollRect::GetTargetScrollFromIndex(float virtualIndex, float offset) const {
  const float target = Pitch() * virtualIndex - (ViewportSize() - itemSize_) * (1 - offset);
  return std::clamp(target, 0.f, GetMaxScroll());
}

float VirtualScrollRect::GetItemViewportPosition(float virtualIndex) const {
  return Scroll() + GetItemPositionAtIndex(virtualIndex) - itemSize_ / 2;
}

engine::Wish VirtualScrollRect::WishAlong(engine::Axis axis) {
  if (axis == engine::Axis::Horizontal) return {};
  return {.min = 0, .preferred = scrollView->content->SizeDelta().y};
}

}  // namespace leaderboards
