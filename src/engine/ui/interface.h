#pragma once
#include "base/event.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"

namespace engine {

// What the interface does in every frame: touches reach the elements, changed layouts are made again.
class Interface {
 public:
  explicit Interface(Engine& engine);

  PointerDispatcher& Pointer() { return pointer_; }
  LayoutQueue& Layouts() { return layouts_; }

  // What notches and rounded corners cover at the edges, in canvas units.
  Edges UnsafeEdges() const;

  // The back key of the phone, or Escape, went down in this frame, and no IBackHandler has taken it.
  base::Event<> backPressed;

 private:
  void HandleInput();
  bool IsBackTaken();
  void MakeLayouts();
  void RefreshControls();

  Engine& engine_;
  PointerDispatcher pointer_;
  LayoutQueue layouts_;
  std::size_t seenStates_ = 0;
};

// For what lies over the rest of the interface: whoever came last hears the back key first.
class IBackHandler {
 public:
  virtual ~IBackHandler() = default;
  // False leaves the key to those below.
  virtual bool BackPressed() = 0;
};

// Fills its parent but for what notches and rounded corners cover.
class SafeArea : public Component {
 public:
  virtual void Fit(Edges unsafe);

 protected:
  void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(SafeArea, (Component), ())

}  // namespace engine
