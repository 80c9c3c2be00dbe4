/*
 * Declares the iOS side of haptics: a builder that only tracks time and last strength while the
 * wrapper collects the pieces, and a feedback that owns this builder. The factory chooses between
 * it and NoFeedback by asking the wrapper for support.
 */
#pragma once
#include "device/haptics/haptic_feedback.h"

namespace device {

// The device itself puts the pattern together, by the times at which its pieces begin.
class IOSHapticsBuilder final : public IShapeBuilder {
 public:
  explicit IOSHapticsBuilder(sdk::IIOSNativeWrapper& wrapper) : wrapper_(wrapper) {}
  IShapeBuilder& Buzz(std::int32_t duration, float scale) override;
  IShapeBuilder& Ramp(std::int32_t duration, float startScale, float targetScale) override;
  // After Reset or Pause the last strength is 0, so the ramp then rises from nothing.
  IShapeBuilder& Ramp(std::int32_t duration, float targetScale) override {
    return Ramp(duration, lastScale_, targetScale);
  }
  IShapeBuilder& Pause(std::int32_t duration) override;
  HapticShapePtr Register() override;
  // Clears the time and strength here together with the wrapper's pieces, as the two must start
  // over at the same moment.
  void Reset();

 private:
  sdk::IIOSNativeWrapper& wrapper_;
  std::int32_t timeOffset_ = 0;
  float lastScale_ = 0;
};

// Raw buzzes go straight to the wrapper, not through builder_ as on Android. The proxy and the
// wrapper are only referred to and must outlive it.
class IOSHapticFeedback final : public IHapticFeedback {
 public:
  IOSHapticFeedback(HostHapticFeedbackProxy& proxy, sdk::IIOSNativeWrapper& wrapper)
      : proxy_(proxy), wrapper_(wrapper) {}
  // The weakest touch can still be felt.
  static float StrengthOf(float scale);

  bool HapticFeedbackEnabled() const override { return proxy_.GetData().hapticFeedbackEnabled; }
  void SetHapticFeedbackEnabled(bool isEnabled) override;
  bool IsHapticSupported() const override { return wrapper_.IsHapticSupported(); }
  bool IsHapticAmplitudeSupported() const override { return true; }
  bool IsHapticUiSupported() const override { return true; }
  void Trigger(HapticType hapticType) override;
  void TriggerRaw(std::int32_t duration, float scale) override;
  void TriggerShape(const IHapticShape& shape) override;
  void StopAll() override { wrapper_.StopAll(); }
  IShapeBuilder& BuildNewShape() override;

 private:
  HostHapticFeedbackProxy& proxy_;
  sdk::IIOSNativeWrapper& wrapper_;
  // Has to stay below wrapper_: members are initialised in order of declaration, and this one
  // takes that reference.
  IOSHapticsBuilder builder_{wrapper_};
};

struct IOSFeedbackFactory {
  static std::unique_ptr<IHapticFeedback> Create(HostHapticFeedbackProxy& proxy);
};

}  // namespace device
