/*
 * Sends a simulated attribution service's messages to the scene object named in InitSDK, which
 * therefore has to come before StartSDK.
 */
#include "sdk/appsflyer.h"

#include "engine/engine.h"

namespace sdk {

std::shared_ptr<IAppsFlyer> IAppsFlyer::Simulated() { return std::make_shared<SimulatedAppsFlyer>(); }

void SimulatedAppsFlyer::Report(const std::string& message, const std::string& text) const {
  engine::Engine::Current().SendMessage(receiver, message, text);
}

void SimulatedAppsFlyer::StartSDK() {
  isStarted = true;
  Report("onConversionDataSuccess", conversionData);
}

}  // namespace sdk
