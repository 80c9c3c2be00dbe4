#pragma once
#include <string>
#include <vector>

#include "base/waits.h"
#include "engine/scene/templates.h"

namespace engine {

// Makes the prototypes of these templates, one a frame, so that no frame has to when one is needed.
inline base::Task<> PrepareTemplates(std::vector<std::string> names) {
  for (const auto& name : names) {
    co_await base::NextFrame();
    Prototype(name);
  }
}

}  // namespace engine
