// What the components do, as tasks that end when it is done. A play that is dropped ends its task too.
#pragma once
#include "ui/stagework/container.h"
#include "ui/stagework/toggle.h"

namespace ui::stagework {

inline base::Task<> PlayAsync(Sequence* sequence, VisualObject& visualObject, bool instant = false,
                              bool interrupt = true, bool fireEvents = true) {
  if (!sequence) return base::Task<>::FromResult();
  sequence->Play(visualObject, instant, interrupt, fireEvents);
  return sequence->Ended();
}

// These two wait for what the screen is still playing.
inline base::Task<> OpenAsync(Screen& screen, bool instant = false) {
  return PlayAsync(&screen.opened, screen.Object().Get<VisualObject>(), instant, false);
}
inline base::Task<> CloseAsync(Screen& screen, bool instant = false) {
  return PlayAsync(&screen.closed, screen.Object().Get<VisualObject>(), instant, false);
}

inline base::Task<> SetToggleAsync(Toggle& toggle, bool value, bool instant = false, bool interrupt = true,
                                   bool fireEvents = true) {
  toggle.SetToggle(value, instant, interrupt, fireEvents);
  return (value ? toggle.on : toggle.off).Ended();
}
inline base::Task<> SetIsOnWithoutNotifyAsync(Toggle& toggle, bool value, bool instant = false, bool interrupt = true) {
  return SetToggleAsync(toggle, value, instant, interrupt, false);
}

inline base::Task<> SetInteractiveAsync(IInteractive& component, bool value, bool instant = false) {
  component.SetInteractive(value, instant);
  return component.InteractiveSet();
}

}  // namespace ui::stagework
