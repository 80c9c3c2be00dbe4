#pragma once
#include <vector>

#include "ui/stagework/visual_component.h"

namespace ui::stagework {

// Initialises, ticks and closes others together with itself. Who they are stands in its template or is found by
// Precache (loading.h).
class Container : public VisualComponent, public IInteractive {
 public:
  using Children = std::vector<engine::Ref<VisualComponent>>;
  Children initialisables;
  Children tickables;
  Children interactives;

  void Initialize() override;
  void Tick(float deltaTime) override;
  bool NeedsTicks() const override;

  bool IsInteractive() const override { return isInteractive_; }
  // Its events come when the last of its children has begun, and when the last has ended.
  void SetInteractive(bool interactive, bool instant = false) override;
  base::Task<> InteractiveSet() const override;

  void AddChild(VisualComponent& child);
  void RemoveChild(VisualComponent& child);
  bool ContainsChild(const VisualComponent& child) const;

 private:
  bool isInteractive_ = false;
  Children tickablesBuffer_;
};
BOOST_DESCRIBE_STRUCT(Container, (VisualComponent), (initialisables, tickables, interactives))

// A container that opens and closes.
class Screen : public Container {
 public:
  Sequence opened;
  Sequence closed;
  base::Event<Screen&> openStart;
  base::Event<Screen&> openComplete;
  base::Event<Screen&> closeStart;
  base::Event<Screen&> closeComplete;

  void Initialize() override;
  void Open(bool instant = false) { Play(opened, instant); }
  void Close(bool instant = false) { Play(closed, instant); }
};
BOOST_DESCRIBE_STRUCT(Screen, (Container), (opened, closed))

}  // namespace ui::stagework
