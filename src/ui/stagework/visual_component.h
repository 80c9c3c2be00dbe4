#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "ui/stagework/i_components.h"
#include "ui/stagework/sequence.h"

namespace ui::stagework {

// A component that owns the looks on its object. It is initialised once and ticked by a VisualObjectUpdater or by the
// container that it is in.
class VisualComponent : public engine::Component, public IInitialisable, public ITickable {
 public:
  bool IsInitialized() const override { return visualObject_ && visualObject_->IsInitialized(); }
  void Initialize() override;
  void Tick(float deltaTime) override;
  // Whoever does more in Tick says here when.
  bool NeedsTicks() const override { return visualObject_ && visualObject_->NeedsTicks(); }

  // Nothing before it is initialised or if there is none.
  stagework::VisualObject* VisualObject() const { return visualObject_.Get(); }

 protected:
  void Play(Sequence& sequence, bool instant = false, bool interrupt = true, bool fireEvents = true);

 private:
  engine::Ref<stagework::VisualObject> visualObject_;
};
BOOST_DESCRIBE_STRUCT(VisualComponent, (engine::Component), ())

// One that a finger can press, and that can be closed to it. It always comes up again, but goes down and reacts only
// while it is interactive.
class PressableComponent : public VisualComponent,
                           public IInteractive,
                           public engine::IPressHandler,
                           public engine::IOverHandler,
                           public engine::IClickHandler {
 public:
  Sequence up;
  Sequence down;
  Sequence interactive;
  Sequence noninteractive;

  void Initialize() override;
  bool IsInteractive() const override { return isInteractive_; }
  void SetInteractive(bool isInteractive, bool instant = false) override;
  base::Task<> InteractiveSet() const override { return (isInteractive_ ? interactive : noninteractive).Ended(); }

  virtual void Click() = 0;
  void Down();
  void Up();

  void PointerPressed(const engine::PointerEvent&) override { Down(); }
  void PointerReleased(const engine::PointerEvent&) override { Up(); }
  void PointerClicked(const engine::PointerEvent&) override { Click(); }
  void PointerExited(const engine::PointerEvent&) override { Up(); }

 protected:
  // Before the component begins to be interactive.
  virtual void SubscribeToSequences() {}
  // Nobody would tell it that the finger has gone.
  void Disabled() override {
    if (isDown_) Up();
  }

 private:
  bool isInteractive_ = false;
  bool isDown_ = false;
};
BOOST_DESCRIBE_STRUCT(PressableComponent, (VisualComponent), (up, down, interactive, noninteractive))

}  // namespace ui::stagework
