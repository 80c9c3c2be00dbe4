#pragma once
#include <optional>

#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"

namespace analytics {
class IAnalytics;
}

namespace ui {

// Covers everything until the first game is ready.
class SplashPanel : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> image;  // with all that is on it
  float fadeDuration = 0.5f;

  void Init(analytics::IAnalytics& analytics) { analytics_ = &analytics; }
  void Show();
  // Shows it first, if it was hidden, and fades it out.
  void Hide();
  // Popups before the first game lie on it: the player must be able to answer them.
  void MoveBehindPopups();
  void MoveAboveAll();

 private:
  void StopFading();

  analytics::IAnalytics* analytics_ = nullptr;
  engine::TimelinePtr fading_;
  std::optional<engine::Sorting> aboveAll_;  // known while it is behind
};
BOOST_DESCRIBE_STRUCT(SplashPanel, (engine::Component), (image, fadeDuration))

}  // namespace ui
