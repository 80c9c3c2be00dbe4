#pragma once
#include "backend/server.h"
#include "engine/storage/files.h"

namespace backend {

// What goes over the wire, as those who speak it have agreed.
inline base::Json Example(const std::string& name) {
  return base::ParseJson(engine::ReadFile("src/backend/tests/examples/" + name).value()).value;
}

}  // namespace backend
