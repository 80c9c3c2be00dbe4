#include "campaigns/live_ops_creatives.h"

#include <algorithm>
#include <utility>

#include "campaigns/creatives/model_compilers.h"

namespace campaigns {

LiveOpsCreatives::LiveOpsCreatives(const base::Kept& client, ILiveOpsLogger& logger, ITriggersFacade& triggersFacade,
                                   Setup setup)
    : client_(client),
      logger_(logger),
      triggersFacade_(triggersFacade),
      setup_(std::move(setup)),
      campaignProcessor_(ProcessorFor(campaigns_,
                                      [this](const CreativeModelPtr& model) {
                                        return std::make_shared<LiveOpsLayoutInteractivity>(*model, triggersFacade_,
                                                                                            logger_, Effects());
                                      })),
      piggyBankProcessor_(ProcessorFor(piggyBanks_,
                                       [this](const CreativeModelPtr& model) {
                                         return std::make_shared<PiggyBankLayoutInteractivity>(*model, triggersFacade_,
                                                                                               logger_);
                                       })),
      lastingProcessor_(ProcessorFor(lastingCreatives_, [this](const CreativeModelPtr& model) {
        auto effects = Effects();
        effects.showCreative = [this](std::int32_t creativeId) { ShowLastingCreative(creativeId); };
        return std::make_shared<LiveOpsLayoutInteractivity>(*model, triggersFacade_, logger_, std::move(effects));
      })) {}

CreativeProcessor LiveOpsCreatives::ProcessorFor(ICreativeContainer& container,
                                                 CreateLayoutInteractivity createLayoutInteractivity) {
  return {client_,
          *files_,
          pictures_,
          {processDelegate_, logger_, setup_.instantiatePrefab},
          std::move(createLayoutInteractivity),
          container};
}

LiveOpsLayoutInteractivity::Effects LiveOpsCreatives::Effects() {
  return {.openAppLink = setup_.openAppLink,
          .incrementPosition = [this](std::int32_t creativeId) { positions_.IncrementPosition(creativeId); },
          .showCreative = {}};
}

void LiveOpsCreatives::ShowLastingCreative(std::int32_t creativeId) const {
  const auto& all = lastingCreatives_.LastingCreatives();
  const auto found =
      std::ranges::find(all, creativeId, [](const auto& each) { return std::int32_t(each->Model().id); });
  if (found != all.end()) (*found)->TriggerIconClick();
}

void LiveOpsCreatives::Distribute(LiveOpsCampaignsResponse response) {
  positions_.Populate(response);
  lastingLoader_.Distribute(response);
  for (auto& model : response.creatives)
    campaignProcessor_.ProcessCreativeModel(std::make_shared<CreativeModel>(std::move(model)));
}

void LiveOpsCreatives::Distribute(std::optional<PiggyBankModel> piggyBank) {
  if (!piggyBank || !piggyBank->piggyIconCreativeModel || !piggyBank->piggyCreativeModel) {
    for (int i = 0; i < PiggyBankCreativeContainer::PiggyCreativesAmount; ++i) piggyBanks_.EnqueueCreative(nullptr);
    return;
  }
  CompilePiggyBankModel(*piggyBank);
  for (auto* model : {&piggyBank->piggyIconCreativeModel, &piggyBank->piggyCreativeModel})
    piggyBankProcessor_.ProcessCreativeModel(std::make_shared<CreativeModel>(std::move(**model)));
}

}  // namespace campaigns
