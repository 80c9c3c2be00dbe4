/*
 * Answers with a message to the named scene object, and counts the question even when isSilent
 * holds the answer back.
 */
#include "sdk/app_set.h"

#include "engine/engine.h"

namespace sdk {

std::shared_ptr<IAppSetUtility> IAppSetUtility::Simulated() { return std::make_shared<SimulatedAppSet>(); }

void SimulatedAppSet::GetAppSetId(std::string object, std::string operation) {
  ++questions;
  if (!isSilent) engine::Engine::Current().SendMessage(std::move(object), std::move(operation), found);
}

}  // namespace sdk
