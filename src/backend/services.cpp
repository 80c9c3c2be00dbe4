/*
 * Registers the groups of services with the server, whose constructor calls this before anything
 * is answered.
 */
#include "backend/services.h"

namespace backend {

void AddServices(Server& server) {
  AddAuction(server);
  AddCampaignFiles(server);
  AddEventUploads(server);
  AddFilms(server);
  AddGameServer(server);
  AddLiveOps(server);
  AddPushTokens(server);
  AddSupportRequests(server);
  AddTimedEvents(server);
}

}  // namespace backend
