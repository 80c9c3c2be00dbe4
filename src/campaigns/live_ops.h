#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/kept.h"
#include "campaigns/creatives/creative.h"
#include "campaigns/live_ops_config.h"
#include "campaigns/logger.h"
#include "campaigns/records/messages.h"
#include "campaigns/triggers/trigger_request.h"

namespace campaigns {

class CreativeProcessor;
class IHttpClient;
class ILiveOpsProcessDelegate;
class ITriggersFacade;
class InitRequestHandler;
class LastingCreativeLoader;
class LiveOpsUser;
class PiggyBankCreativeContainer;

struct ShopResult {
  std::optional<campaigns::Shop> shop;  // the last one there was, if the request failed
  bool requestWasSuccessful = false;
};

// The client of the live-ops service: tells it who plays and what happens, and gives what it answers with. A failure
// there is never an error here.
class LiveOps final : public base::Kept {
 public:
  struct Setup {
    LiveOpsEnvironment environment{};
    std::string appId;
    campaigns::Platform platform = campaigns::Platform::Android;
    std::shared_ptr<ILiveOpsProcessDelegate> processDelegate = nullptr;  // what popups ask of the app
    InstantiatePrefab instantiatePrefab = InstantiateAboveAll;
    // In place of the client's own.
    std::shared_ptr<ILiveOpsFileDownloader> fileDownloader = nullptr;
    IHttpClient* httpClient = nullptr;
    ITriggersFacade* triggersFacade = nullptr;
  };

  explicit LiveOps(const Setup& setup);
  ~LiveOps() override;

  // Announces the player, which everything else waits for; ends when the service has answered.
  base::Task<> Init(std::string installId);

  // ---- Who plays. What is said here goes with the next request, also after a restart.

  void SetUserId(const std::string& userId);
  void SetAttribute(const std::string& key, std::int64_t value);

  // ---- What happens

  TriggerRequest Trigger(campaigns::Trigger trigger);
  // For several at once. A shop puts a TriggersFacadeProxy before it.
  ITriggersFacade& TriggersFacade();
  // With each creative that a trigger brought, before anything of it is fetched.
  base::Event<const CreativeModel&> creativeModelReceived;

  // ---- What the service has for the player

  base::Task<ShopResult> LoadShopAsync();
  const std::optional<campaigns::Shop>& Shop() const;
  // The timed events; while the service can't be reached, those that it gave last.
  base::Task<std::optional<EventsCurrentResponse>> LoadEvents();
  // The events with what was in the chests. Nothing if that failed, unless it is to be repeated.
  base::Task<std::optional<EventsCurrentResponse>> OpenChestAsync(std::vector<ChestRequestModel> chests,
                                                                  bool repeatUntilSuccess);

  // ---- Popups, which wait here until the host shows them or closes them unseen

  std::vector<CreativePtr> Creatives() const;
  base::Event<const CreativePtr&> creativeReceived;
  // The icon and the popup, of which one may be absent; none if there is no piggy bank.
  base::Task<std::vector<CreativePtr>> LoadPiggyBankCreativesAsync();
  campaigns::LastingCreativeLoader& LastingCreativeLoader();
  // The player wants to go there.
  base::Event<const std::string&> appLinkInvoked;

  // Says in the log what goes on.
  bool DebugLogsEnabled() const { return logger_.Enabled(); }
  void SetDebugLogsEnabled(bool areEnabled) { logger_.SetEnabled(areEnabled); }

  // ---- Its parts, for a host that wants to look at what goes on in them

  const InitRequestHandler& InitializationRequestHandler() const;
  const campaigns::LiveOpsUser& LiveOpsUser() const;
  const campaigns::CreativeProcessor& CreativeProcessor() const;  // that of campaigns
  const campaigns::PiggyBankCreativeContainer& PiggyBankCreativeContainer() const;

 private:
  struct Parts;

  EngineLiveOpsLogger logger_{false};
  std::unique_ptr<Parts> parts_;
};

}  // namespace campaigns
