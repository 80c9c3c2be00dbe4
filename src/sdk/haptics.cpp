/*
 * Numbers the vibration patterns of one simulated phone, and writes down what the other is asked
 * as lines of text, in the order of the calls.
 */
#include "sdk/haptics.h"

#include "base/context.h"
#include "base/number_format.h"
#include "engine/device/device.h"

namespace sdk {

namespace {

// Appends the numbers from left to right, each after a space: "raw" with 40 and 0.5 becomes "raw
// 40 0.5". Integers pass through float, which is exact only up to 16777216.
template <class... Numbers>
std::string Call(std::string name, Numbers... numbers) {
  ((name += " " + base::NumberText(float(numbers))), ...);
  return name;
}

}  // namespace

std::shared_ptr<IAndroidNativeWrapper> IAndroidNativeWrapper::Simulated() {
  return std::make_shared<SimulatedAndroidHaptics>();
}

std::string SimulatedAndroidHaptics::Manufacturer() {
  return base::Context::Current().Get<engine::Device>().Facts().manufacturer;
}

std::int32_t SimulatedAndroidHaptics::RegisterShape(const AndroidShapeContainer& shape) {
  shapes.push_back(shape);
  // The pattern's index in shapes, from 0. Equal patterns get separate numbers.
  return std::int32_t(shapes.size()) - 1;
}

std::shared_ptr<IIOSNativeWrapper> IIOSNativeWrapper::Simulated() { return std::make_shared<SimulatedIOSHaptics>(); }

// The kind is noted by its number: Success gives "trigger 4".
void SimulatedIOSHaptics::Trigger(HapticType type) { calls.push_back(Call("trigger", std::int32_t(type))); }
void SimulatedIOSHaptics::TriggerShape(std::int32_t shapeId) { calls.push_back(Call("shape", shapeId)); }
void SimulatedIOSHaptics::TriggerRaw(std::int32_t duration, float scale) {
  calls.push_back(Call("raw", duration, scale));
}
void SimulatedIOSHaptics::BuilderBuzz(std::int32_t timeOffset, std::int32_t duration, float scale) {
  calls.push_back(Call("buzz", timeOffset, duration, scale));
}
void SimulatedIOSHaptics::BuilderRamp(std::int32_t timeOffset, std::int32_t duration, float startScale,
                                      float targetScale) {
  calls.push_back(Call("ramp", timeOffset, duration, startScale, targetScale));
}
std::int32_t SimulatedIOSHaptics::BuilderCreate() {
  calls.emplace_back("create");
  // Counts all notes, not only created patterns: after one "buzz", the first "create" returns 2.
  return std::int32_t(calls.size());
}

}  // namespace sdk
