#pragma once
#include <optional>
#include <string>

#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace ui {

// A bubble that slides into its place, stays for a while and slides back. It closes early on a second toggle, a touch
// or a tap on its close area.
class TooltipController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> tooltipRect;
  engine::Ref<engine::CanvasGroup> tooltipCanvasGroup;
  float tooltipYOffset = -40;
  float tooltipAnimationDuration = 0.22f;
  engine::Ref<engine::SceneObject> tooltipCloseArea;
  bool closesAtTouch = false;  // anywhere; what lies there is touched all the same
  float autoCloseDelay = 3;
  float biddingOnboardingAutoCloseDelay = 6;
  std::string openSound;

  // `isTooltipShownOnOpen`: it comes with its popup, not after a tap, and stays longer.
  void ToggleTooltip(bool isTooltipShownOnOpen);
  // Nothing before the first toggle, which learns where the bubble rests.
  engine::TimelinePtr OpenTooltip();
  engine::TimelinePtr OpenTooltip(float tooltipShownDuration);
  void CloseTooltip();

  bool IsTooltipOpen() const { return isTooltipOpen_; }
  const engine::TimelinePtr& TooltipOpenSequence() const { return tooltipOpenSequence_; }
  void SetTooltipOpenSequence(engine::TimelinePtr sequence) { tooltipOpenSequence_ = std::move(sequence); }

 protected:
  void Update(float seconds) override;

 private:
  void SetShown(bool isShown);

  std::optional<float> tooltipStartPos_;
  float tooltipOffsetPos_ = 0;
  engine::TimelinePtr tooltipOpenSequence_;
  bool isTooltipOpen_ = false;
  bool isClosing_ = false;
};
BOOST_DESCRIBE_STRUCT(TooltipController, (engine::Component),
                      (tooltipRect, tooltipCanvasGroup, tooltipYOffset, tooltipAnimationDuration, tooltipCloseArea,
                       closesAtTouch, autoCloseDelay, biddingOnboardingAutoCloseDelay, openSound))

// What a power-up has to say, in the bubble on the same object. Texts are terms of the player's language.
class PowerupTooltipController : public engine::Component {
 public:
  engine::Ref<TooltipController> controller;
  engine::Ref<engine::Text> tooltipText;
  std::string ftue;
  std::string noAdAvailable;
  std::string connectionLost;

  void ShowFtue() { Show(ftue); }
  void ShowNoAdAvailable() { Show(noAdAvailable); }
  void ShowConnectionLost() { Show(connectionLost); }
  void CloseTooltip() { controller->CloseTooltip(); }

 private:
  void Show(const std::string& term);
};
BOOST_DESCRIBE_STRUCT(PowerupTooltipController, (engine::Component),
                      (controller, tooltipText, ftue, noAdAvailable, connectionLost))

}  // namespace ui
