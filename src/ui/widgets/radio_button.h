#pragma once
#include "ui/stagework/visual_component.h"
#include "ui/widgets/highlightable.h"

namespace ui {

class RadioButton;

class ICheckable {
 public:
  virtual ~ICheckable() = default;
  virtual bool IsOn() const = 0;
  virtual void SetChecked(bool value, bool instant = false, bool interrupt = true, bool fireEvents = true) = 0;
  base::Event<ICheckable&, bool> checked;
};

// A click switches it on, never off: that is for whoever knows the others of its group.
class RadioButton : public stagework::PressableComponent, public ICheckable {
 public:
  stagework::Sequence on;
  stagework::Sequence off;

  bool IsOn() const override { return isOn_; }
  void SetChecked(bool value, bool instant = false, bool interrupt = true, bool fireEvents = true) override;
  void Click() override;

 protected:
  void SubscribeToSequences() override;

 private:
  bool isOn_ = false;
};
BOOST_DESCRIBE_STRUCT(RadioButton, (stagework::PressableComponent), (on, off, checked))

// A bid to choose, which can be suggested and can ask for attention.
class BidRadioButton : public RadioButton {
 public:
  stagework::Sequence hintOn;
  stagework::Sequence hintOff;
  engine::Ref<Highlightable> pulseHighlight;

  bool Hint() const { return hint_; }
  void SetHint(bool state, bool instant = false);
  void PulseHighlight();
  void StopPulseHightlight();

 private:
  bool hint_ = false;
};
BOOST_DESCRIBE_STRUCT(BidRadioButton, (RadioButton), (hintOn, hintOff, pulseHighlight))

}  // namespace ui
