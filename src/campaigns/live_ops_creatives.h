#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "campaigns/creatives/creative_container.h"
#include "campaigns/creatives/creative_processor.h"
#include "campaigns/creatives/lasting_creative_loader.h"
#include "campaigns/files/asset_bundle_downloader.h"
#include "campaigns/popups/creative_interactivity.h"
#include "campaigns/popups/localization_proxy_process_delegate.h"
#include "campaigns/records/messages.h"

namespace campaigns {

class ITriggersFacade;

// What becomes of the creatives that the service sends: three roads, each with a processor and a container of its own.
class LiveOpsCreatives {
 public:
  struct Setup {
    std::shared_ptr<ILiveOpsProcessDelegate> processDelegate;
    std::function<void(const std::string& link)> openAppLink;
    InstantiatePrefab instantiatePrefab = InstantiateAboveAll;
    std::shared_ptr<ILiveOpsFileDownloader> fileDownloader = nullptr;  // in place of the client's own
  };

  LiveOpsCreatives(const base::Kept& client, ILiveOpsLogger& logger, ITriggersFacade& triggersFacade, Setup setup);

  // The answer to triggers.
  void Distribute(LiveOpsCampaignsResponse response);
  // The answer to a question for the piggy bank. Whoever waits for the pair gets it whole, or nothing.
  void Distribute(std::optional<PiggyBankModel> piggyBank);

  CreativeContainer& Campaigns() { return campaigns_; }
  const CreativeProcessor& CampaignProcessor() const { return campaignProcessor_; }
  PiggyBankCreativeContainer& PiggyBanks() { return piggyBanks_; }
  campaigns::LastingCreativeLoader& LastingCreativeLoader() { return lastingLoader_; }

 private:
  using CreativeAction = std::function<void(std::int32_t creativeId)>;

  CreativeProcessor ProcessorFor(ICreativeContainer& container, CreateLayoutInteractivity createLayoutInteractivity);
  std::shared_ptr<ILayoutInteractivity> Interactivity(const CreativeModel& model, CreativeAction showCreative);
  void ShowLastingCreative(std::int32_t creativeId) const;

  const base::Kept& client_;
  ILiveOpsLogger& logger_;
  ITriggersFacade& triggersFacade_;
  Setup setup_;
  LiveOpsLocalizationProxyProcessDelegate processDelegate_{setup_.processDelegate};
  std::shared_ptr<ILiveOpsFileDownloader> files_ =
      setup_.fileDownloader ? setup_.fileDownloader : std::make_shared<AssetBundleDownloader>(client_, logger_);
  PictureLoader pictures_{client_, logger_};
  SequentialOffersPositions positions_{logger_};

  CreativeContainer campaigns_;
  PiggyBankCreativeContainer piggyBanks_;
  LastingCreativeContainer lastingCreatives_{client_, logger_};
  CreativeProcessor campaignProcessor_, piggyBankProcessor_, lastingProcessor_;
  campaigns::LastingCreativeLoader lastingLoader_{client_, lastingCreatives_, lastingProcessor_, positions_, logger_};
};

}  // namespace campaigns
