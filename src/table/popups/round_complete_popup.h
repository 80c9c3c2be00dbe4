/*
 * Declares a popup whose whole show runs inside LoadScreenAsync, so that OnScreenLoaded has
 * nothing left to do but close it.
 */
#pragma once
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "table/popups/result_intents.h"
#include "ui/screens/ui_screen.h"

namespace table {

// Two words at the end of a round. They go by themselves, sooner at a tap.
class RoundCompletePopup : public ui::UIScreen<RoundCompletePopupIntent> {
 public:
  engine::Ref<engine::CanvasGroup> roundText;
  engine::Ref<engine::CanvasGroup> completeText;
  engine::Ref<engine::CanvasGroup> mainContainer;
  engine::Ref<engine::CanvasGroup> background;  // fades with them; may be missing
  engine::Easing textShowAnimationCurve = soft;
  engine::Easing textHideAnimationCurve = soft;
  float textAppearTime = 0.3f;
  float completeTextDelay = 0.2f;
  // Counted from the start of the show, not from when the words are there. Below completeTextDelay
  // + textAppearTime, 0.5 s by default, hiding would begin while the second word still appears.
  float hideDelay = 1.6f;
  std::string showSound;

  engine::TimelinePtr Show();
  void OnSkipPressed();

  base::Task<> LoadScreenAsync() override;
  void OnScreenLoaded() override { Detach(CloseOnceOnTop()); }
  void OnClose() override;

 private:
  static inline const engine::Curve soft{{{0, 0, 0, 0}, {1, 1, 0, 0}}};

  // Null until the show starts, and it stays null if the token was cancelled before that.
  engine::TimelinePtr anim_;
};
BOOST_DESCRIBE_STRUCT(RoundCompletePopup, (ui::UIScreen<RoundCompletePopupIntent>),
                      (roundText, completeText, mainContainer, background, textShowAnimationCurve,
                       textHideAnimationCurve, textAppearTime, completeTextDelay, hideDelay, showSound))

}  // namespace table
