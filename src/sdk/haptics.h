#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "sdk/write_down.h"

// What makes the device vibrate.
namespace sdk {

// What a player knows from all other apps.
enum class HapticType : std::int32_t { Selection, ImpactLight, ImpactMedium, ImpactHeavy, Success, Warning, Failure };

// A pattern in milliseconds. With amplitudes (1 to 255, 0 for a pause) each belongs to the timing of the same place;
// without them, the timings are off and on in turn.
struct AndroidShapeContainer {
  std::vector<std::int64_t> timings;
  std::vector<std::int32_t> amplitudes;

  void Reset() { *this = {}; }
  bool operator==(const AndroidShapeContainer&) const = default;
};

class IAndroidNativeWrapper {
 public:
  virtual ~IAndroidNativeWrapper() = default;

  virtual bool IsHapticSupported() = 0;
  virtual bool IsAmplitudeSupported() = 0;
  virtual std::string Manufacturer() = 0;
  virtual int ApiLevel() = 0;
  // The device keeps the pattern under the number that it gives back.
  virtual std::int32_t RegisterShape(const AndroidShapeContainer& shape) = 0;
  virtual void Trigger(HapticType type) = 0;
  virtual void TriggerShape(std::int32_t shapeId) = 0;
  virtual void TriggerRaw(const AndroidShapeContainer& shape) = 0;
  virtual void StopVibrating() = 0;
  static std::shared_ptr<IAndroidNativeWrapper> Simulated();
};

// A phone with a good motor, made by whom the device in the context names.
struct SimulatedAndroidHaptics final : IAndroidNativeWrapper {
  // A common kind, the number of a pattern, or a pattern played as it came.
  using Play = std::variant<HapticType, std::int32_t, AndroidShapeContainer>;

  bool isHapticSupported = true;
  bool isAmplitudeSupported = true;
  int apiLevel = 33;
  std::vector<AndroidShapeContainer> shapes;
  std::vector<Play> played;
  int stops = 0;

  bool IsHapticSupported() override { return isHapticSupported; }
  bool IsAmplitudeSupported() override { return isAmplitudeSupported; }
  std::string Manufacturer() override;
  int ApiLevel() override { return apiLevel; }
  std::int32_t RegisterShape(const AndroidShapeContainer& shape) override;
  void Trigger(HapticType type) override { WriteDown(played, type); }
  void TriggerShape(std::int32_t shapeId) override { WriteDown(played, shapeId); }
  void TriggerRaw(const AndroidShapeContainer& shape) override { WriteDown(played, shape); }
  void StopVibrating() override { ++stops; }
};

// The same for the other kind of phone. Strengths are from 0 to 1, times in milliseconds from the pattern's beginning.
class IIOSNativeWrapper {
 public:
  virtual ~IIOSNativeWrapper() = default;

  virtual bool IsHapticSupported() = 0;
  virtual void StopAll() = 0;
  virtual void Trigger(HapticType type) = 0;
  virtual void TriggerShape(std::int32_t shapeId) = 0;
  virtual void TriggerRaw(std::int32_t duration, float scale) = 0;
  virtual void BuilderBuzz(std::int32_t timeOffset, std::int32_t duration, float scale) = 0;
  virtual void BuilderRamp(std::int32_t timeOffset, std::int32_t duration, float startScale, float targetScale) = 0;
  virtual void BuilderReset() = 0;
  virtual std::int32_t BuilderCreate() = 0;
  static std::shared_ptr<IIOSNativeWrapper> Simulated();
};

// There is none: it only writes down what it was asked.
struct SimulatedIOSHaptics final : IIOSNativeWrapper {
  bool isHapticSupported = false;
  std::vector<std::string> calls;  // "buzz 0 100 0.5"

  bool IsHapticSupported() override { return isHapticSupported; }
  void StopAll() override { calls.emplace_back("stop"); }
  void Trigger(HapticType type) override;
  void TriggerShape(std::int32_t shapeId) override;
  void TriggerRaw(std::int32_t duration, float scale) override;
  void BuilderBuzz(std::int32_t timeOffset, std::int32_t duration, float scale) override;
  void BuilderRamp(std::int32_t timeOffset, std::int32_t duration, float startScale, float targetScale) override;
  void BuilderReset() override { calls.emplace_back("reset"); }
  std::int32_t BuilderCreate() override;
};

}  // namespace sdk
