#pragma once
#include "ads/ad_manager.h"
#include "engine/ui/pointer.h"

namespace ads {

// Opens the testers' screen. It can be pulled out of the way.
class DebugScreenOverlayDraggableButton : public engine::Component,
                                          public engine::IPressHandler,
                                          public engine::IDragHandler,
                                          public engine::IClickHandler {
 public:
  // Only if the program was started with the option "adoverlay". "adoverlay_position" says where: at the left edge, or
  // "centerright".
  static void CreateOverlay(AdManager& manager);

  void PointerPressed(const engine::PointerEvent& event) override;
  void PointerReleased(const engine::PointerEvent& event) override;
  void Dragged(const engine::PointerEvent& event) override;
  void PointerClicked(const engine::PointerEvent& event) override;

 private:
  void PlaceAtEdge(bool isRight);

  AdManager* manager_ = nullptr;
  bool isDragging_ = false;
};
BOOST_DESCRIBE_STRUCT(DebugScreenOverlayDraggableButton, (engine::Component), ())

}  // namespace ads
