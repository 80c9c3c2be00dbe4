/*
 * Answers each lookup of the advertising id from prepared fields, with a message to a scene
 * object.
 */
#include "sdk/google_advertising_id.h"

#include "engine/engine.h"

namespace sdk {

std::shared_ptr<IGoogleAdvertisingIdPlugin> IGoogleAdvertisingIdPlugin::Simulated() {
  return std::make_shared<SimulatedGoogleAdvertisingId>();
}

void SimulatedGoogleAdvertisingId::GetAdvertisingId() {
  ++lookups;
  // A silent service still counts the lookup, but sends neither message.
  if (isSilent) return;
  engine::Engine::Current().SendMessage("AdvertisingIdPluginCallback", found ? "OnSuccess" : "OnError",
                                        found.value_or("the service is missing"));
}

}  // namespace sdk
