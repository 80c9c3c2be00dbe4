// Buttons and toggles whose looks are clips of their own, for templates that have no use for visual objects.
#pragma once
#include <concepts>

#include "engine/movement/clip_player.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

namespace ui {

// A control that tells whether it can be used.
template <std::derived_from<engine::Selectable> TControl>
class InteractabilityTeller : public TControl {
 public:
  // Tells whether the control can be used now, which is true for every state but Disabled.
  base::Event<bool> onSetInteractable;

 protected:
  void ChangeState(engine::Selectable::State state, bool instantly) override {
    // The base changes first, so listeners meet a control that is already in its new state.
    TControl::ChangeState(state, instantly);
    const bool isEnabled = state != engine::Selectable::State::Disabled;
    // Moves between enabled states, as in a press, are not told again. Disabled passes this line
    // each time.
    if (isEnabled && previouslyEnabled_) return;
    previouslyEnabled_ = isEnabled;
    onSetInteractable(isEnabled);
  }

 private:
  // Starts as false so that the first enabled state is told too.
  bool previouslyEnabled_ = false;
};

// Adds to the engine's button the events that ButtonAnimation needs, and remembers whether a
// pressed finger has slid off.
class HalvesterButton : public InteractabilityTeller<engine::Button> {
 public:
  base::Event<bool> onFingerMoveOutWhilePressed;  // false: it is back
  base::Event<> onPointerDown;
  // Raised for a release outside as well; FingerMovedOutWhilePressed still gives the answer for
  // that press while listeners run.
  base::Event<> onPointerUp;
  base::Event<> onClearState;

  bool FingerMovedOutWhilePressed() const { return fingerMovedOutWhilePressed_; }

  void PointerPressed(const engine::PointerEvent& event) override;
  void PointerReleased(const engine::PointerEvent& event) override;
  void PointerEntered(const engine::PointerEvent& event) override;
  void PointerExited(const engine::PointerEvent& event) override;

 protected:
  // Forgets the press without raising onPointerUp; onClearState is told instead.
  void ClearStateInstantly() override;

 private:
  void FingerMoved(bool isOut);

  bool pressed_ = false;
  // Has a meaning only while pressed_ is true, and is cleared together with it.
  bool fingerMovedOutWhilePressed_ = false;
};
BOOST_DESCRIBE_STRUCT(HalvesterButton, (engine::Button), ())

class HalvesterToggle : public InteractabilityTeller<engine::Toggle> {};
BOOST_DESCRIBE_STRUCT(HalvesterToggle, (engine::Toggle), ())

// Plays clips on the clip player of its object as the control there changes.
class BaseControlAnimation : public engine::Component {
 public:
  engine::ClipPtr activeStateAnimation;  // pressed, or on
  engine::ClipPtr normalStateAnimation;
  engine::ClipPtr disabledAnimation;
  engine::ClipPtr enabledAnimation;

 protected:
  void Created() override;
  void Start() override { SetupInitialState(); }
  // The first time this comes before Start, which does the setup then. Later it brings back the
  // looks after the object was switched off.
  void Enabled() override {
    if (HasStarted()) SetupInitialState();
  }

  virtual const engine::Selectable& Control() const = 0;
  // The clip whose looks fit the control's present state; SetupInitialState samples it.
  virtual const engine::ClipPtr& StateAnimation() const = 0;

  void SetupInitialState();
  // Does nothing for an empty clip, so a template may leave some out. The player finds the clip by
  // its name.
  void PlayClip(const engine::ClipPtr& clip);
  void PlayInteractabilityAfter(double seconds);

 private:
  base::Routine FollowInteractability(double seconds);

  engine::Ref<engine::ClipPlayer> animationComponent_;
  // The routine that waits to show the interactability; at most one is kept waiting.
  base::Routines::Id following_;
};
BOOST_DESCRIBE_STRUCT(BaseControlAnimation, (engine::Component),
                      (activeStateAnimation, normalStateAnimation, disabledAnimation, enabledAnimation))

class ButtonAnimation : public BaseControlAnimation {
 public:
  // Needed from creation on, as Created subscribes to its events.
  engine::Ref<HalvesterButton> button;

 protected:
  void Created() override;
  const engine::Selectable& Control() const override { return *button; }
  // Always the resting looks: a press doesn't survive being switched off.
  const engine::ClipPtr& StateAnimation() const override { return normalStateAnimation; }

 private:
  void Play(const engine::ClipPtr& clip) {
    // Keeps presses from playing over the looks of a disabled button.
    if (button->IsInteractable()) PlayClip(clip);
  }
};
BOOST_DESCRIBE_STRUCT(ButtonAnimation, (BaseControlAnimation), (button))

class ToggleAnimation : public BaseControlAnimation {
 public:
  engine::Ref<HalvesterToggle> toggle;

 protected:
  void Created() override;
  const engine::Selectable& Control() const override { return *toggle; }
  const engine::ClipPtr& StateAnimation() const override {
    // Read from the toggle at each call, so a listener to its change gets the clip of the new
    // side.
    return toggle->isOn ? activeStateAnimation : normalStateAnimation;
  }
};
BOOST_DESCRIBE_STRUCT(ToggleAnimation, (BaseControlAnimation), (toggle))

}  // namespace ui
