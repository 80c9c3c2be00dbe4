/*
 * Puts a button over the game that opens the testers' screen, if the command line asks for it. The
 * button can also be dragged, so its handlers share one mark: a press clears it, a drag sets it,
 * and a click opens the screen only without it.
 */
#include "ads/debug_screen/debug_screen_overlay.h"

#include "ads/debug_screen/debug_screen.h"
#include "engine/engine.h"
#include "engine/ui/graphic.h"
#include "foundation/app/command_line.h"

namespace ads {

namespace {

constexpr engine::Color darker{0.75F, 0.75F, 0.75F};
constexpr float farthestOfClick = 5;

}  // namespace

void DebugScreenOverlayDraggableButton::CreateOverlay(AdManager& manager) {
  if (!foundation::CommandLine::Get("adoverlay")) return;
  auto& overlay = engine::Instantiate("HalvesterAdsDebugScreenOverlay", engine::Engine::Current().Scene().Lasting());
  auto* button = overlay.FindBelow<DebugScreenOverlayDraggableButton>();
  button->manager_ = &manager;
  // Any other position, or none, means the left edge.
  button->PlaceAtEdge(foundation::CommandLine::Get("adoverlay_position") == "centerright");
}

void DebugScreenOverlayDraggableButton::PlaceAtEdge(bool isRight) {
  auto rect = Object().RectInParent();
  rect.anchorMin = rect.anchorMax = {isRight ? 1.F : 0.F, 0.5F};
  // Half the button's width inward from the edge: a width of 80 gives 40 on the left and -40 on
  // the right.
  rect.position = {rect.size.x / (isRight ? -2 : 2), 0};
  Object().SetRectInParent(rect);
}

void DebugScreenOverlayDraggableButton::PointerPressed(const engine::PointerEvent&) {
  // Cleared by the next press and not by the release, so a click that follows the release still
  // knows of the drag.
  isDragging_ = false;
  Object().Get<engine::Graphic>().tint = darker;
}

void DebugScreenOverlayDraggableButton::PointerReleased(const engine::PointerEvent&) {
  Object().Get<engine::Graphic>().tint = {};
}

void DebugScreenOverlayDraggableButton::Dragged(const engine::PointerEvent& event) {
  isDragging_ = true;
  Object().SetAnchoredPosition(Object().AnchoredPosition() + event.moved);
}

void DebugScreenOverlayDraggableButton::PointerClicked(const engine::PointerEvent& event) {
  // A drag that returns to its start opens nothing. Without a drag, a slip of up to 5 is allowed:
  // 3 across and 4 up is exactly 5 and still a click.
  if (!isDragging_ && Distance(event.position, event.pressPosition) <= farthestOfClick) DebugScreen::Show(*manager_);
}

}  // namespace ads
