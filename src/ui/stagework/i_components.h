#pragma once
#include "base/event.h"
#include "base/task.h"

// What the components of this library can do, whatever they are.
namespace ui::stagework {

class IInitialisable {
 public:
  virtual ~IInitialisable() = default;
  // Lower ones first.
  virtual int InitializeOrder() const { return 0; }
  virtual bool IsInitialized() const = 0;
  virtual void Initialize() = 0;
};

class ITickable {
 public:
  virtual ~ITickable() = default;
  virtual void Tick(float deltaTime) = 0;
  // Else nobody has to tick it, until it is told to do something.
  virtual bool NeedsTicks() const = 0;
};

class IClickable {
 public:
  virtual ~IClickable() = default;
  virtual void Click() = 0;
  base::Event<IClickable&> clicked;
};

class IToggleable {
 public:
  virtual ~IToggleable() = default;
  virtual bool IsOn() const = 0;
  virtual void SetToggle(bool state, bool instant = false, bool interrupt = true, bool fireEvents = true) = 0;
  base::Event<IToggleable&, bool> toggled;
};

class IInteractive {
 public:
  virtual ~IInteractive() = default;
  virtual bool IsInteractive() const = 0;
  virtual void SetInteractive(bool interactive, bool instant = false) = 0;
  // Ends with the change under way, also when another one takes its place.
  virtual base::Task<> InteractiveSet() const = 0;
  // With the value that it changes to.
  base::Event<IInteractive&, bool> setInteractiveStart;
  base::Event<IInteractive&, bool> setInteractiveComplete;
};

}  // namespace ui::stagework
