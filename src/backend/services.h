#pragma once

namespace backend {

class Server;

// One for each file of that name: it tells the server which requests it answers.
void AddAuction(Server& server);
void AddCampaignFiles(Server& server);
void AddEventUploads(Server& server);
void AddFilms(Server& server);
void AddGameServer(Server& server);
void AddLiveOps(Server& server);
void AddPushTokens(Server& server);
void AddSupportRequests(Server& server);
void AddTimedEvents(Server& server);

void AddServices(Server& server);

}  // namespace backend
