#include "host/modules.h"

namespace host {

// Here and not in the header: making all modules takes the compiler ten seconds.
Modules::Modules(SceneParts itsScene) : scene(std::move(itsScene)) {}

}  // namespace host
