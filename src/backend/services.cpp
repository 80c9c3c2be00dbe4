#include "backend/services.h"

namespace backend {

void AddServices(Server& server) {
  AddCampaignFiles(server);
  AddEventUploads(server);
  AddGameServer(server);
  AddTimedEvents(server);
}

}  // namespace backend
