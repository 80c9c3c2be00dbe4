/*
 * Splits vibration on Android into two choices that AndroidFeedback joins: how patterns are built,
 * and how the common kinds are played. Callers see only IHapticFeedback, behind which each trigger
 * checks the proxy's switch before it reaches the wrapper, the builder or the UI haptics.
 * NoFeedback stands in for all of it and answers every call without vibrating, so callers need no
 * null checks.
 */
#pragma once
#include <map>
#include <memory>

#include "device/haptics/shape_builders.h"

namespace device {

// How the common kinds are played.
class IAndroidUiHaptic {
 public:
  virtual ~IAndroidUiHaptic() = default;
  virtual void TriggerHaptic(HapticType type) = 0;
  virtual bool IsUiHapticSupported() const = 0;
};

// As the device itself plays them.
class AndroidUiHaptic final : public IAndroidUiHaptic {
 public:
  explicit AndroidUiHaptic(sdk::IAndroidNativeWrapper& wrapper) : wrapper_(wrapper) {}
  void TriggerHaptic(HapticType type) override { wrapper_.Trigger(type); }
  bool IsUiHapticSupported() const override { return true; }

 private:
  sdk::IAndroidNativeWrapper& wrapper_;
};

// As patterns of our own.
class AndroidUiHapticFallback final : public IAndroidUiHaptic {
 public:
  // Uses the builder only during construction and leaves it reset, ready for other patterns.
  AndroidUiHapticFallback(sdk::IAndroidNativeWrapper& wrapper, BaseShapeBuilder& builder);
  void TriggerHaptic(HapticType type) override;
  bool IsUiHapticSupported() const override { return false; }

 private:
  sdk::IAndroidNativeWrapper& wrapper_;
  // Filled by the constructor and only read afterwards. Several types may point to the same shape.
  std::map<HapticType, HapticShapePtr> shapes_;
};

// Owns its builder and its UI haptics, but only refers to the proxy and the wrapper, which must
// both outlive it.
class AndroidFeedback final : public IHapticFeedback {
 public:
  AndroidFeedback(HostHapticFeedbackProxy& proxy, sdk::IAndroidNativeWrapper& wrapper,
                  std::unique_ptr<BaseShapeBuilder> builder, std::unique_ptr<IAndroidUiHaptic> uiHaptic);

  // Read from the proxy at each call, so a change made through SetData counts from the next
  // trigger on.
  bool HapticFeedbackEnabled() const override { return proxy_.GetData().hapticFeedbackEnabled; }
  void SetHapticFeedbackEnabled(bool isEnabled) override;
  bool IsHapticSupported() const override { return wrapper_.IsHapticSupported(); }
  bool IsHapticAmplitudeSupported() const override { return wrapper_.IsAmplitudeSupported(); }
  bool IsHapticUiSupported() const override { return uiHaptic_->IsUiHapticSupported(); }

  void Trigger(HapticType hapticType) override;
  void TriggerRaw(std::int32_t duration, float scale) override;
  void TriggerShape(const IHapticShape& shape) override;
  // Not held back by the switch: SetHapticFeedbackEnabled(false) stores false first and then calls
  // this.
  void StopAll() override { wrapper_.StopVibrating(); }
  IShapeBuilder& BuildNewShape() override;

 private:
  HostHapticFeedbackProxy& proxy_;
  sdk::IAndroidNativeWrapper& wrapper_;
  std::unique_ptr<BaseShapeBuilder> builder_;
  std::unique_ptr<IAndroidUiHaptic> uiHaptic_;
};

// For devices that can't vibrate, or shouldn't.
class NoFeedback final : public IHapticFeedback, private IShapeBuilder {
 public:
  explicit NoFeedback(HostHapticFeedbackProxy& proxy) : proxy_(proxy) {}

  // False whatever the proxy has stored, and setting it stores nothing.
  bool HapticFeedbackEnabled() const override { return false; }
  void SetHapticFeedbackEnabled(bool isEnabled) override;
  bool IsHapticSupported() const override { return false; }
  bool IsHapticAmplitudeSupported() const override { return false; }
  bool IsHapticUiSupported() const override { return false; }
  void Trigger(HapticType) override {}
  void TriggerRaw(std::int32_t, float) override {}
  void TriggerShape(const IHapticShape&) override {}
  void StopAll() override {}
  // It is its own builder: the pieces are ignored, and a chain of calls works as it does on a real
  // one.
  IShapeBuilder& BuildNewShape() override { return *this; }

 private:
  IShapeBuilder& Buzz(std::int32_t, float) override { return *this; }
  IShapeBuilder& Ramp(std::int32_t, float, float) override { return *this; }
  IShapeBuilder& Ramp(std::int32_t, float) override { return *this; }
  IShapeBuilder& Pause(std::int32_t) override { return *this; }
  // Each call returns the same shape, never null, so callers may dereference it as they would a
  // real one.
  HapticShapePtr Register() override { return emptyShape_; }

  HostHapticFeedbackProxy& proxy_;
  HapticShapePtr emptyShape_ = std::make_shared<IHapticShape>();
};

}  // namespace device
