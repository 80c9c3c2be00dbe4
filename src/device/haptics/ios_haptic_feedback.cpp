/*
 * Builds and plays vibrations through the iOS wrapper. The builder keeps a running time and sends
 * each buzz or ramp with the moment at which it begins; Register turns them into an id that
 * TriggerShape plays later. Single buzzes and raw triggers have their strength raised by
 * StrengthOf first.
 */
#include "device/haptics/ios_haptic_feedback.h"

#include <algorithm>

#include "base/context.h"
#include "device/haptics/android_feedback.h"
#include "engine/device/plugins.h"

namespace device {

// Maps 0 to 0.25, 0.5 to 0.625 and 1 to 1. Values outside 0 to 1 are clamped first.
float IOSHapticFeedback::StrengthOf(float scale) { return 0.25f + 0.75f * std::clamp(scale, 0.0f, 1.0f); }

IShapeBuilder& IOSHapticsBuilder::Buzz(std::int32_t duration, float scale) {
  wrapper_.BuilderBuzz(timeOffset_, duration, IOSHapticFeedback::StrengthOf(scale));
  timeOffset_ += duration;
  // Keeps the caller's scale, not the raised strength, for a Ramp that continues from here.
  lastScale_ = scale;
  return *this;
}

IShapeBuilder& IOSHapticsBuilder::Ramp(std::int32_t duration, float startScale, float targetScale) {
  wrapper_.BuilderRamp(timeOffset_, duration, startScale, targetScale);
  timeOffset_ += duration;
  lastScale_ = targetScale;
  return *this;
}

IShapeBuilder& IOSHapticsBuilder::Pause(std::int32_t duration) {
  // Nothing is sent: a pause is only a later start for the next piece. After a buzz of 100 and a
  // pause of 50, the next one begins at 150.
  timeOffset_ += duration;
  lastScale_ = 0;
  return *this;
}

HapticShapePtr IOSHapticsBuilder::Register() {
  const auto id = wrapper_.BuilderCreate();
  // Must follow BuilderCreate, as it also clears the pieces held by the wrapper.
  Reset();
  return std::make_shared<NativeCachedShape>(id);
}

void IOSHapticsBuilder::Reset() {
  timeOffset_ = 0;
  lastScale_ = 0;
  wrapper_.BuilderReset();
}

void IOSHapticFeedback::SetHapticFeedbackEnabled(bool isEnabled) {
  proxy_.SetData({isEnabled});
  StopAll();
}

void IOSHapticFeedback::Trigger(HapticType hapticType) {
  if (HapticFeedbackEnabled()) wrapper_.Trigger(hapticType);
}

void IOSHapticFeedback::TriggerRaw(std::int32_t duration, float scale) {
  if (HapticFeedbackEnabled()) wrapper_.TriggerRaw(duration, StrengthOf(scale));
}

void IOSHapticFeedback::TriggerShape(const IHapticShape& shape) {
  const auto* cached = dynamic_cast<const NativeCachedShape*>(&shape);
  if (cached && HapticFeedbackEnabled()) wrapper_.TriggerShape(cached->id);
}

IShapeBuilder& IOSHapticFeedback::BuildNewShape() {
  builder_.Reset();
  return builder_;
}

std::unique_ptr<IHapticFeedback> IOSFeedbackFactory::Create(HostHapticFeedbackProxy& proxy) {
  auto& wrapper = base::Context::Current().Get<engine::Plugins>().Get<sdk::IIOSNativeWrapper>();
  if (wrapper.IsHapticSupported()) return std::make_unique<IOSHapticFeedback>(proxy, wrapper);
  if (auto* log = proxy.InfoLogger()) log->Log("[QLXSDK][Haptic] There is no support haptic feedback");
  return std::make_unique<NoFeedback>(proxy);
}

}  // namespace device
