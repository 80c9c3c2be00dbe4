/*
 * Hangs badges in the layout for their side, and opens and closes event screens, which take input
 * only in between.
 */
#include "ui/widgets/event_view.h"

#include "engine/ui/layout.h"

namespace ui {

void BadgesLayout::Add(IBadge& badge) const {
  const auto orientation = badge.Orientation();
  auto* place = orientation == "left"    ? leftLayoutGroup.Get()
                : orientation == "right" ? rightLayoutGroup.Get()
                : orientation == "top"   ? top.Get()
                                         : nullptr;
  badge.SetParent(place);
  if (place) engine::MarkForLayout(*place);
}

base::Task<> BaseEventView::OpenAsync() {
  isOpen_ = true;
  Open();
  co_await opened.Ended();
  // CloseAsync may have run during the wait; without this check a closing screen would become
  // touchable again.
  if (IsAlive() && isOpen_) SetInteractive(true);
}

base::Task<> BaseEventView::CloseAsync() {
  isOpen_ = false;
  SetInteractive(false);
  Close();
  return closed.Ended();
}

}  // namespace ui
