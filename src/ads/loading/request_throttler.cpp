/*
 * Compares the memory in use with a limit for the type of ad, read from the settings at each call,
 * so a changed limit counts at once.
 */
#include "ads/loading/request_throttler.h"

#include "ads/known/log.h"
#include "base/context.h"
#include "engine/device/device.h"

namespace ads {

bool RequestThrottler::ShouldThrottle() const {
  const float threshold = configManager_.Config()->Of(type_).requestThrottlingThreshold;
  // Bytes to whole mebibytes, rounded down: 536870912 becomes 512.
  const auto megabytes = base::Context::Current().Get<engine::Device>().Facts().usedMemoryBytes >> 20;
  LogVerbose("Throttling current memory check: {0}", {megabytes});
  // A threshold of 0 or less turns throttling off, and usage equal to the threshold is still
  // allowed.
  const bool shouldThrottle = threshold > 0 && static_cast<float>(megabytes) > threshold;
  if (shouldThrottle)
    LogInfo("Throttling request due to current memory {0} exceeding limit {1}", {megabytes, threshold});
  return shouldThrottle;
}

}  // namespace ads
