/*
 * Declares a bubble of text that fades in and out, and two kinds that pick their words from
 * configured texts. Init switches the bubble off and may set its words; showing and hiding then
 * return animations for the caller to play. The flag and the two kept animations let each request
 * see and stop what the one before it began.
 */
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/event.h"
#include "engine/movement/ease.h"
#include "engine/scene/field_forms.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace ui {

class TweenAnimation;

// A bubble that fades in and out. The caller plays the animations; the newest decides how it ends.
class Tooltip : public engine::Component {
 public:
  engine::Ref<engine::Text> tooltipText;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  float showDuration = 0.22f;
  engine::Ease showEase = engine::Ease::OutCubic;
  float hideDuration = 0.16f;
  engine::Ease hideEase = engine::Ease::OutCubic;
  // Played when the bubble appears from being switched off, not when a hide is turned round
  // halfway.
  std::string showSound;
  // Raised inside the call that builds the animation, before it plays, and not if the bubble is
  // already shown.
  base::Event<> onShow;
  base::Event<> onHide;

  void Init() { Disable(); }
  void Init(std::string text);
  void Enable() { Object().SetActive(true); }
  void Disable() { Object().SetActive(false); }
  // True from the call of ShowTooltip until that of HideTooltip, however far the fades have come.
  bool IsShown() const { return shown_; }
  std::shared_ptr<TweenAnimation> ShowTooltip();
  // Ends when it has been there for so long.
  std::shared_ptr<TweenAnimation> ShowTooltip(float duration);
  std::shared_ptr<TweenAnimation> HideTooltip();
  // Replaces {[KEY]}.
  void SetParameter(std::string_view key, std::string_view value);

 private:
  std::shared_ptr<TweenAnimation> showAnimation_;
  std::shared_ptr<TweenAnimation> hideAnimation_;
  bool shown_ = false;
};
BOOST_DESCRIBE_STRUCT(Tooltip, (engine::Component),
                      (tooltipText, canvasGroup, showDuration, showEase, hideDuration, hideEase, showSound, onShow,
                       onHide))

// Texts are terms of the player's language.
struct SeatToText {
  int seat = 0;
  std::string text;
};
BOOST_DESCRIBE_STRUCT(SeatToText, (), (seat, text))

class BustedNilTooltip : public Tooltip {
 public:
  // The first entry for a seat counts; an empty text leaves the label as it is.
  std::vector<SeatToText> seatsText;
  void SetVariant(int seat);
};
BOOST_DESCRIBE_STRUCT(BustedNilTooltip, (Tooltip), (seatsText))

class SandbagPenaltyTooltip : public Tooltip {
 public:
  std::string thisTeam;
  std::string opponentTeam;
  void SetVariant(bool opponentText);
};
BOOST_DESCRIBE_STRUCT(SandbagPenaltyTooltip, (Tooltip), (thisTeam, opponentTeam))

}  // namespace ui
