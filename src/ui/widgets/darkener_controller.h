#pragma once
#include <functional>

#include "engine/movement/timeline.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"

namespace ui {

// Dims the whole screen behind what is shown over it. Its sequences start by themselves unless they become part of
// another.
class DarkenerController : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> darkenerCanvasGroup;
  engine::Ref<engine::Button> darkenerButton;
  engine::Ref<engine::Picture> radialGlow;
  float backgroundFadeDuration = 0.22f;

  bool IsDarkenerActive() const { return darkenerCanvasGroup->Object().IsActiveSelf(); }
  engine::TimelinePtr ShowDarkener();
  engine::TimelinePtr ShowRadialGlow(float fadeDuration);
  engine::TimelinePtr HideDarkener();

  // A tap on the dimmed ground. The listener is removed by letting go of the subscription.
  base::Subscription AddDarkenerButtonListener(std::function<void()> call);
  void RemoveAllDarkenerButtonListeners() { darkenerButton->clicked.UnsubscribeAll(); }
};
BOOST_DESCRIBE_STRUCT(DarkenerController, (engine::Component),
                      (darkenerCanvasGroup, darkenerButton, radialGlow, backgroundFadeDuration))

}  // namespace ui
