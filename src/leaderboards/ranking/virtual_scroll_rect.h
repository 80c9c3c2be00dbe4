#pragma once
#include <vector>

#include "engine/scene/templates.h"
#include "engine/ui/layout_part.h"
#include "engine/ui/scroll_view.h"

namespace leaderboards {

// A column of any length with only as many rows as its window shows: who leaves it at one end comes in at the other,
// with another index. It stands on the object of its scroll view, whose content must hang at its top. In a layout it
// wishes to show all rows.
class VirtualScrollRect : public engine::Component, public engine::LayoutPart {
 public:
  engine::Ref<engine::ScrollView> scrollView;
  engine::Template itemTemplate;  // hangs at the top of the content
  float spacing = 0;
  float roomBelow = 0;  // the last row, where something covers the window's end

  // The row shows this index from now on. Whoever listens fills it.
  base::Event<engine::SceneObject&, int> ItemIndexChanged;
  base::Event<> ScrollChanged;

  // Begins anew at the top.
  void Populate(int maxItems);
  // The row that shows it, or nothing while it is far from the window.
  engine::SceneObject* ItemAt(int virtualIndex) const;
  int ItemCount() const { return int(items_.size()); }

  // How far the list has been moved up: 0 shows its start.
  float Scroll() const;
  void SetScroll(float value);
  float GetMaxScroll() const;
  // Where a row, or a place between two, stands in the window: at its lower end (0), at its upper end (1) or between.
  float GetTargetScrollFromIndex(float virtualIndex, float offset = 0.5f) const;
  // Of the upper end of a row, within the content.
  float GetItemPositionAtIndex(float virtualIndex) const { return -Pitch() * virtualIndex; }
  // Of the middle of a row, within the window; 0 is the upper end of that.
  float GetItemViewportPosition(float virtualIndex) const;

  float ItemSize() const { return itemSize_; }
  float ViewportSize() const { return Object().Size().y; }

  bool IsInteractable() const { return scrollView->IsEnabled(); }
  // Else no finger moves it.
  void SetInteractable(bool value) { scrollView->SetEnabled(value); }

  engine::Wish WishAlong(engine::Axis axis) override;
  std::size_t LayoutInputs() const override { return engine::HashOf(maxItems_); }

 protected:
  void Created() override;
  void Resized() override;

 private:
  struct Item {
    engine::Ref<engine::SceneObject> object;
    int index = -1;
  };

  float Pitch() const { return itemSize_ + spacing; }
  // Enough for a row that is half out at either end, and for one more there that may be stepping in.
  void MakeItems();
  void ShowItems();

  std::vector<Item> items_;  // row i shows an index that leaves the remainder i
  int maxItems_ = 0;
  float itemSize_ = 0;
  base::Subscription scrolled_;
};
BOOST_DESCRIBE_STRUCT(VirtualScrollRect, (engine::Component), (scrollView, itemTemplate, spacing, roomBelow))

}  // namespace leaderboards
