#include "backend/services.h"

namespace backend {

void AddServices(Server& server) {
  AddEventUploads(server);
  AddGameServer(server);
  AddTimedEvents(server);
}

}  // namespace backend
