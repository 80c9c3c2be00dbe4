/*
 * Receives campaign answers and, separately, builds lasting creatives from the newest one on
 * request. A load copies the models, puts in the positions and ids, registers the result with the
 * container, feeds the processor and waits until the container has all parts or has left them out.
 * The kept answer itself stays as it came, so each load starts afresh from it.
 */
#include "campaigns/creatives/lasting_creative_loader.h"

#include <memory>
#include <utility>

#include "base/attempt.h"
#include "base/waits.h"
#include "campaigns/creatives/model_compilers.h"
#include "foundation/data/file_data_source.h"

namespace campaigns {

LastingCreativeLoader::LastingCreativeLoader(const base::Kept& client, LastingCreativeContainer& container,
                                             CreativeProcessor& processor, SequentialOffersPositions& positions,
                                             ILiveOpsLogger& logger)
    : ClientPart(client),
      container_(container),
      processor_(processor),
      positions_(positions),
      dataCache_(logger, foundation::PersistentPath("LiveOps/LastingCreatives.json")) {}

void LastingCreativeLoader::Distribute(const LiveOpsCampaignsResponse& response) {
  dataCache_.CacheData(response);
  // An answer without the field leaves the earlier models in force; an empty list replaces them
  // and is announced.
  if (!response.lastingCreatives) return;
  latest_ = response.lastingCreatives;
  base::Attempt("who heard of lasting creatives", [this] { lastingCreativeModelsAvailable(); });
}

std::vector<LastingCreativeModel> LastingCreativeLoader::LatestModels() {
  // The file counts only until this run has received an answer with lasting creatives.
  if (latest_) return *latest_;
  const auto stored = dataCache_.LoadData();
  return stored && stored->lastingCreatives ? *stored->lastingCreatives : std::vector<LastingCreativeModel>();
}

base::Task<LastingCreativeContainer::Collection> LastingCreativeLoader::LoadLastingCreatives() {
  co_await loads_.Turn();
  // Held to the end of the coroutine, the wait for the container included, so that the next load
  // can't replace the collection halfway.
  const RequestToken::Busy busy(loads_);
  LastingCreativeContainer::Collection all;
  if (!IsAlive()) co_return all;
  auto models = LatestModels();
  positions_.Populate(models);
  for (auto& model : models) {
    if (!model.iconCreativeModel || !model.creativeModel) continue;
    CompileLastingCreativeModel(model);
    all.push_back(std::make_shared<LastingCreative>(std::move(model)));
  }
  // Must come before the models are queued: the container drops creatives whose models it doesn't
  // know.
  container_.EnqueueLastingCreatives(all);
  for (const auto& lasting : all)
    for (const auto& part : lasting->Parts())
      if (part.model) processor_.ProcessCreativeModel(part.model);
  while (IsAlive() && container_.IsLoading()) co_await base::NextFrame();
  // Taken from the container, not from the local list, which still has those that failed.
  co_return container_.LastingCreatives();
}

}  // namespace campaigns
