#pragma once
#include "base/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace ads {

// Takes every touch that would go to the game in the middle of a show. It lies over the game and below all ads, and is
// active only as long as the show.
class AdBlocker : public engine::Component, public engine::IClickHandler {
 public:
  base::Event<> clicked;
  void PointerClicked(const engine::PointerEvent&) override { clicked(); }
};
BOOST_DESCRIBE_STRUCT(AdBlocker, (engine::Component), ())

}  // namespace ads
