#include "backend/services.h"

namespace backend {

void AddServices(Server& server) { AddTimedEvents(server); }

}  // namespace backend
