/*
 * Passes haptic calls from a scene component to whichever IHapticFeedback the current context
 * holds. Each call looks it up anew and does nothing when there is none, so a component may exist
 * before the feedback does. The methods named after a kind go through Trigger and share its check.
 */
#pragma once
#include "base/context.h"
#include "device/haptics/haptic_feedback.h"
#include "engine/scene/component.h"

namespace device {

// Lets controls and animations vibrate. Silent until the app has started its haptic feedback.
class HapticFeedbackSource : public engine::Component {
 public:
  void Trigger(HapticType type) const {
    if (auto* feedback = Feedback()) feedback->Trigger(type);
  }
  void TriggerRaw(std::int32_t duration, float scale) const {
    if (auto* feedback = Feedback()) feedback->TriggerRaw(duration, scale);
  }
  void TriggerShape(const IHapticShape& shape) const {
    if (auto* feedback = Feedback()) feedback->TriggerShape(shape);
  }
  void StopAll() {
    if (auto* feedback = Feedback()) feedback->StopAll();
  }
  // Nothing before the start.
  IShapeBuilder* BuildNewShape() const {
    // Looked up once and kept for both the check and the call. A caller must test the returned
    // pointer before adding pieces.
    auto* feedback = Feedback();
    return feedback ? &feedback->BuildNewShape() : nullptr;
  }

  void TriggerSelection() { Trigger(HapticType::Selection); }
  void TriggerImpactLight() { Trigger(HapticType::ImpactLight); }
  void TriggerImpactMedium() { Trigger(HapticType::ImpactMedium); }
  void TriggerImpactHeavy() { Trigger(HapticType::ImpactHeavy); }
  void TriggerSuccess() { Trigger(HapticType::Success); }
  void TriggerWarning() { Trigger(HapticType::Warning); }
  void TriggerFailure() { Trigger(HapticType::Failure); }

 private:
  // Find gives null while nothing is registered, and the callers above rely on that. The pointer
  // is not stored, so a later registration is noticed.
  static IHapticFeedback* Feedback() { return base::Context::Current().Find<IHapticFeedback>(); }
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackSource, (engine::Component), ())

}  // namespace device
