/*
 * Takes the list made by the base class out of the layout, sorts it one above the surrounding
 * canvas, and flips it when the control is in the lower half of the screen.
 */
#include "ui/elements/debug_dropdown.h"

#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"

namespace ui::elements {
namespace {

// Puts the list's bottom edge at its parent's top. Negating the position keeps the gap: 2 below
// becomes 2 above.
void OpenUpwards(engine::SceneObject& list) {
  auto rect = list.RectInParent();
  rect.anchorMin.y = rect.anchorMax.y = 1;
  rect.pivot.y = 0;
  rect.position.y = -rect.position.y;
  list.SetRectInParent(rect);
}

}  // namespace

engine::SceneObject& DebugDropdown::CreateDropdownList(const engine::Template& original) {
  auto& list = DropDown::CreateDropdownList(original);
  list.Add<engine::LayoutElement>().ignoresLayout = true;
  const auto* ground = Object().FindAbove<engine::Canvas>();
  if (auto* canvas = list.Find<engine::Canvas>(); canvas && ground) {
    canvas->overridesSorting = true;
    canvas->sorting = ground->ShownAt();
    ++canvas->sorting.order;
  }
  const auto& camera = engine::Engine::Current().Camera();
  if (camera.ToScreen(Object().WorldPosition()).y < camera.ScreenSize().y / 2) OpenUpwards(list);
  return list;
}

}  // namespace ui::elements
