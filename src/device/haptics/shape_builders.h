#pragma once
#include "device/haptics/haptic_feedback.h"

// Three ways to write a pattern down for a device.
namespace device {

class BaseShapeBuilder : public IShapeBuilder {
 public:
  explicit BaseShapeBuilder(sdk::IAndroidNativeWrapper& helper) : helper_(helper) {}

  using IShapeBuilder::Ramp;
  IShapeBuilder& Ramp(std::int32_t duration, float targetScale) final {
    return Ramp(duration, lastScale_, targetScale);
  }
  HapticShapePtr Register() final;
  virtual void Reset();
  // One buzz, now.
  void TriggerRaw(std::int32_t duration, float scale);

  const sdk::AndroidShapeContainer& ShapeContainer() const { return shape_; }

 protected:
  sdk::AndroidShapeContainer shape_;
  float lastScale_ = 0;

 private:
  sdk::IAndroidNativeWrapper& helper_;
};

// For devices that vary their strength.
class ShapeBuilderAmplitude final : public BaseShapeBuilder {
 public:
  using BaseShapeBuilder::BaseShapeBuilder;
  using BaseShapeBuilder::Ramp;
  IShapeBuilder& Buzz(std::int32_t duration, float scale) override;
  IShapeBuilder& Ramp(std::int32_t duration, float startScale, float targetScale) override;
  IShapeBuilder& Pause(std::int32_t duration) override;

 private:
  void Add(std::int64_t duration, std::int32_t amplitude) {
    shape_.timings.push_back(duration);
    shape_.amplitudes.push_back(amplitude);
  }
};

// A motor that only goes on and off feels stronger the longer it is on.
class ShapeBuilderOffOnIntervals : public BaseShapeBuilder {
 public:
  explicit ShapeBuilderOffOnIntervals(sdk::IAndroidNativeWrapper& helper) : BaseShapeBuilder(helper) {
    shape_.timings = {0};
  }
  using BaseShapeBuilder::Ramp;
  void Reset() override;
  IShapeBuilder& Buzz(std::int32_t duration, float scale) override;
  IShapeBuilder& Ramp(std::int32_t duration, float startScale, float targetScale) override;
  IShapeBuilder& Pause(std::int32_t duration) override;
};

// Whatever was asked for is one short buzz.
class ShapeBuilderShortBuzz final : public ShapeBuilderOffOnIntervals {
 public:
  using ShapeBuilderOffOnIntervals::Ramp;
  using ShapeBuilderOffOnIntervals::ShapeBuilderOffOnIntervals;
  IShapeBuilder& Buzz(std::int32_t duration, float scale) override;
  IShapeBuilder& Ramp(std::int32_t duration, float startScale, float targetScale) override;
};

}  // namespace device
