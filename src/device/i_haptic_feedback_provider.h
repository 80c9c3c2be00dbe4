#pragma once

namespace device {

// What touched controls ask to be felt by, reached through the context. Without one they are silent.
class IHapticFeedbackProvider {
 public:
  virtual ~IHapticFeedbackProvider() = default;
  virtual void TriggerButtonHaptic() = 0;
};

}  // namespace device
