#pragma once
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "ui/screens/ui_screen.h"

namespace ui {

// Congratulates at the end of the tutorial, and goes by itself.
class OnboardingCompletePopup : public UIScreen<EmptyIntent> {
 public:
  engine::Ref<engine::CanvasGroup> mainContainerCanvasGroup;
  engine::Ref<engine::CanvasGroup> backgroundCanvasGroup;
  float appearDuration = 0.4f;
  float hideDelay = 1.6f;
  engine::Easing showCurve = engine::Ease::Linear;
  engine::Easing hideCurve = engine::Ease::Linear;
  std::string showSound;

  // Appears, stays for a moment and disappears.
  engine::TimelinePtr Show() const;
  base::Task<> StartOpenAnimation() override;

 protected:
  void Created() override { Hide(); }

 private:
  void Hide() const;
  void AppendFadeTo(engine::Timeline& timeline, float alpha) const;
};
BOOST_DESCRIBE_STRUCT(OnboardingCompletePopup, (UIScreen<EmptyIntent>),
                      (mainContainerCanvasGroup, backgroundCanvasGroup, appearDuration, hideDelay, showCurve, hideCurve,
                       showSound))

}  // namespace ui
