#pragma once
#include <optional>
#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "campaigns/client_part.h"
#include "campaigns/creatives/creative_processor.h"
#include "campaigns/creatives/lasting_creative_container.h"
#include "campaigns/creatives/sequential_offers_positions.h"
#include "campaigns/data_cache.h"
#include "campaigns/records/messages.h"
#include "campaigns/requests/request_token.h"

namespace campaigns {

// Keeps the latest answer, also for the next start, and makes its lasting creatives when somebody asks for them. Only
// then do they get the player's positions.
class LastingCreativeLoader final : public ClientPart {
 public:
  LastingCreativeLoader(const base::Kept& client, LastingCreativeContainer& container, CreativeProcessor& processor,
                        SequentialOffersPositions& positions, ILiveOpsLogger& logger);

  void Distribute(const LiveOpsCampaignsResponse& response);
  // An answer has brought some, or the news that there are none.
  base::Event<> lastingCreativeModelsAvailable;

  // One load after the other, each of what is the latest when its turn comes.
  base::Task<LastingCreativeContainer::Collection> LoadLastingCreatives();

 private:
  std::vector<LastingCreativeModel> LatestModels();

  LastingCreativeContainer& container_;
  CreativeProcessor& processor_;
  SequentialOffersPositions& positions_;
  FileDataCache<LiveOpsCampaignsResponse> dataCache_;
  std::optional<std::vector<LastingCreativeModel>> latest_;
  RequestToken loads_;
};

}  // namespace campaigns
