/*
 * Wires three kinds of creatives, each with a processor and a container, and gives every layout
 * the interactivity that fits its kind. Responses enter through the two Distribute overloads,
 * which hand models to the processors as shared pointers. Later the player's acts come back
 * through the lambdas made here, which reach positions_, triggersFacade_ and the host's setup_.
 */
#include "campaigns/live_ops_creatives.h"

#include <algorithm>
#include <utility>

#include "campaigns/creatives/model_compilers.h"

namespace campaigns {

// The processors draw on setup_, processDelegate_, files_ and pictures_, so these must stay
// declared before them in the class. The lambdas keep this, so the object has to stay in place for
// as long as a creative may call back.
LiveOpsCreatives::LiveOpsCreatives(const base::Kept& client, ILiveOpsLogger& logger, ITriggersFacade& triggersFacade,
                                   Setup setup)
    : client_(client),
      logger_(logger),
      triggersFacade_(triggersFacade),
      setup_(std::move(setup)),
      campaignProcessor_(
          ProcessorFor(campaigns_, [this](const CreativeModel& model) { return Interactivity(model, nullptr); })),
      piggyBankProcessor_(ProcessorFor(piggyBanks_,
                                       [this](const auto& model) {
                                         return std::make_shared<PiggyBankLayoutInteractivity>(model, triggersFacade_,
                                                                                               logger_);
                                       })),
      lastingProcessor_(ProcessorFor(lastingCreatives_, [this](const CreativeModel& model) {
        // Only lasting creatives get an action for their icon; campaigns get nullptr, and the same
        // tap does nothing there.
        return Interactivity(model, [this](std::int32_t creativeId) { ShowLastingCreative(creativeId); });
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

std::shared_ptr<ILayoutInteractivity> LiveOpsCreatives::Interactivity(const CreativeModel& model,
                                                                      CreativeAction showCreative) {
  return std::make_shared<LiveOpsLayoutInteractivity>(
      model, triggersFacade_, logger_,
      LiveOpsLayoutInteractivity::Effects{
          .openAppLink = setup_.openAppLink,
          .incrementPosition = [this](std::int32_t creativeId) { positions_.IncrementPosition(creativeId); },
          .showCreative = std::move(showCreative)});
}

void LiveOpsCreatives::ShowLastingCreative(std::int32_t creativeId) const {
  const auto& all = lastingCreatives_.LastingCreatives();
  // The creative is looked up at the moment of the tap, so an icon whose creative has left the
  // container does nothing.
  const auto found =
      std::ranges::find(all, creativeId, [](const auto& each) { return std::int32_t(each->Model().id); });
  if (found != all.end()) (*found)->TriggerIconClick();
}

void LiveOpsCreatives::Distribute(LiveOpsCampaignsResponse response) {
  // Both calls need the response before the loop below, which moves the models out of it.
  lastingLoader_.Distribute(response);
  positions_.Populate(response);
  for (auto& model : response.creatives)
    campaignProcessor_.ProcessCreativeModel(std::make_shared<CreativeModel>(std::move(model)));
}

void LiveOpsCreatives::Distribute(std::optional<PiggyBankModel> piggyBank) {
  CreativeModelPtr icon, popup;
  if (piggyBank && piggyBank->piggyIconCreativeModel && piggyBank->piggyCreativeModel) {
    // Has to run before the moves, which empty the two models inside piggyBank.
    CompilePiggyBankModel(*piggyBank);
    icon = std::make_shared<CreativeModel>(std::move(*piggyBank->piggyIconCreativeModel));
    popup = std::make_shared<CreativeModel>(std::move(*piggyBank->piggyCreativeModel));
  }
  // With either half missing both pointers are null, and they are still passed on, so that the
  // processor hears of the missing pair. The icon goes first.
  for (const auto& model : {icon, popup}) piggyBankProcessor_.ProcessCreativeModel(model);
}

}  // namespace campaigns
