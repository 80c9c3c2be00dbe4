#pragma once
#include "engine/movement/movement.h"
#include "ui/stagework/visual_component.h"

namespace ui::stagework {

// Initialises and ticks the component on its object, or the looks alone. A container's children are ticked by that.
// While nothing moves it sleeps.
class VisualObjectUpdater : public engine::MovingComponent {
 public:
  enum class StartupPhase { OnCreate, BeforeFirstUpdate };
  BOOST_DESCRIBE_NESTED_ENUM(StartupPhase, OnCreate, BeforeFirstUpdate)

  bool autoInitialize = true;
  StartupPhase initializeOn = StartupPhase::OnCreate;
  bool autoTick = true;

  VisualObjectUpdater() : MovingComponent(Kind::Clips) {}
  void Wake() { WakeUp(); }

 protected:
  void Created() override;
  void Enabled() override { WakeUp(); }
  void Start() override;
  bool Move(float seconds) override;

 private:
  void Initialize();
  bool IsTickedByContainer() const;

  engine::Ref<VisualObject> visualObject_;
  engine::Ref<VisualComponent> visualComponent_;
};
BOOST_DESCRIBE_STRUCT(VisualObjectUpdater, (engine::MovingComponent), (autoInitialize, initializeOn, autoTick))

}  // namespace ui::stagework
