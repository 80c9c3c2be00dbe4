#pragma once
#include "base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

// A value between two others, set by pulling a handle.
class Slider : public Selectable, public IDragHandler {
 public:
  float value = 0;  // change it by SetValue
  float minimum = 0;
  float maximum = 1;
  bool wholeNumbers = false;
  bool isVertical = false;
  // Stretched from the start to the value, within its own parent.
  Ref<SceneObject> filled;
  // Put where the value is, within its own parent.
  Ref<SceneObject> handle;
  base::Event<float> changed;

  void SetValue(float value);
  // Nobody is told.
  void SetValueSilently(float value);
  // From 0 to 1.
  float Share() const { return maximum == minimum ? 0 : (value - minimum) / (maximum - minimum); }

  void PointerPressed(const PointerEvent& event) override;
  void Dragged(const PointerEvent& event) override;

 protected:
  void Enabled() override;

 private:
  float Allowed(float value) const;
  void Follow(const PointerEvent& event);
  void ShowValue();
};
BOOST_DESCRIBE_STRUCT(Slider, (Selectable),
                      (value, minimum, maximum, wholeNumbers, isVertical, filled, handle, changed))

}  // namespace engine
