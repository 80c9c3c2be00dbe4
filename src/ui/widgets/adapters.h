// Small parts that templates put beside a widget: its events for binding, what the finger feels, colours, the safe
// area.
#pragma once
#include <vector>

#include "engine/ui/graphic.h"
#include "engine/ui/interface.h"
#include "ui/stagework/button.h"
#include "ui/stagework/toggle.h"
#include "ui/widgets/radio_button.h"

namespace ui {

// Repeats the clicks of the button on the same object, which has to exist when the adapter is
// created.
class StageworkButtonAdapter : public engine::Component {
 public:
  base::Event<> clicked;
  base::Event<> clickedNonInteractive;

 protected:
  void Created() override;

 private:
  // Kept as members because the handlers capture this and must not be called after the adapter is
  // gone.
  base::Subscription clicked_, clickedNonInteractive_;
};
// Only the fields named here are known to reflection, so a new event has to be added to the list
// as well.
BOOST_DESCRIBE_STRUCT(StageworkButtonAdapter, (engine::Component), (clicked, clickedNonInteractive))

class StageworkToggleAdapter : public engine::Component {
 public:
  // Carries the new state; exactly one of the two events below follows it.
  base::Event<bool> toggled;
  base::Event<> toggledOn;
  base::Event<> toggledOff;

 protected:
  void Created() override;

 private:
  base::Subscription toggled_;
};
BOOST_DESCRIBE_STRUCT(StageworkToggleAdapter, (engine::Component), (toggled, toggledOn, toggledOff))

class StageworkRadioButtonAdapter : public engine::Component {
 public:
  // Tells of switching off as well, with false.
  base::Event<bool> checked;

 protected:
  void Created() override;

 private:
  base::Subscription checked_;
};
BOOST_DESCRIBE_STRUCT(StageworkRadioButtonAdapter, (engine::Component), (checked))

// ---- What the finger feels

class HapticFeedbackTrigger : public engine::Component {
 public:
  // Looks the provider up at each call, so one that is set or replaced later is used from then on.
  void PlayHapticFeedback();
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackTrigger, (engine::Component), ())

class HapticFeedbackButtonAdapter : public HapticFeedbackTrigger {
 public:
  // Has to be set before the component is enabled, because Enabled subscribes to it directly.
  engine::Ref<stagework::Button> button;

 protected:
  void Enabled() override;
  // An empty subscription replaces the old one and so ends it; Enabled makes a new one next time.
  void Disabled() override { clicked_ = {}; }

 private:
  base::Subscription clicked_;
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackButtonAdapter, (HapticFeedbackTrigger), (button))

// Only when it is switched on.
class HapticFeedbackRadioButtonAdapter : public HapticFeedbackTrigger {
 public:
  engine::Ref<RadioButton> button;

 protected:
  void Enabled() override;
  void Disabled() override { checked_ = {}; }

 private:
  base::Subscription checked_;
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackRadioButtonAdapter, (HapticFeedbackTrigger), (button))

class HapticFeedbackToggleAdapter : public HapticFeedbackTrigger {
 public:
  // Felt in both directions, unlike the radio button.
  engine::Ref<stagework::Toggle> toggle;

 protected:
  void Enabled() override;
  void Disabled() override { toggled_ = {}; }

 private:
  base::Subscription toggled_;
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackToggleAdapter, (HapticFeedbackTrigger), (toggle))

// ---- Looks

class GraphicColorShift : public engine::Component {
 public:
  // What both colours are applied to; entries may be empty.
  std::vector<engine::Ref<engine::Graphic>> uiElements;
  // ResetColor sets this colour, not the one a graphic had before the shift.
  engine::Color startColor;
  engine::Color shiftColor;

  void ShiftColor() { SetColor(shiftColor); }
  void ResetColor() { SetColor(startColor); }

 private:
  void SetColor(engine::Color color);
};
BOOST_DESCRIBE_STRUCT(GraphicColorShift, (engine::Component), (uiElements, startColor, shiftColor))

// Keeps clear of notches and rounded corners.
using SafeAreaChecker = engine::SafeArea;

}  // namespace ui
