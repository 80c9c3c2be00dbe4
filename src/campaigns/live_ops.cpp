/*
 * Puts the client together and passes calls and answers between the host and the request handlers.
 * The public methods hand their work to the one Parts object. Answers to init and trigger requests
 * come back through OnInit and OnCampaigns, which update the user, the address, the events cache
 * and the creatives, and raise the host's events. Several handlers are built with the token of the
 * init request, so Init belongs at the start.
 */
#include "campaigns/live_ops.h"

#include <stdexcept>
#include <utility>

#include "base/attempt.h"
#include "base/waits.h"
#include "campaigns/live_ops_creatives.h"
#include "campaigns/loaders/events_x_data_loader.h"
#include "campaigns/loaders/shop_cache.h"
#include "campaigns/requests/init_request_handler.h"
#include "campaigns/requests/on_demand_handlers.h"
#include "campaigns/requests/trigger_request_handler.h"
#include "campaigns/triggers/triggers.h"
#include "campaigns/triggers/triggers_facade.h"
#include "campaigns/web/engine_http_client.h"
#include "foundation/data/file_data_source.h"
#include "foundation/http/address.h"

namespace campaigns {

namespace {

std::string UrlFor(LiveOpsEnvironment environment) {
  return foundation::ResourcesDataSource<LiveOpsConfig>("QLXLiveOpsConfig")
      .Load()
      .result.UrlForEnvironment(environment);
}

}  // namespace

// All that the client is made of, each part from those above it, and what becomes of the service's answers.
struct LiveOps::Parts {
  // Members are built in the order of their declaration below, not of this list, so whatever a
  // part uses has to be declared above it. The client's own HTTP client and triggers facade are
  // built even if the setup brings others; the references httpClient and triggersFacade decide
  // which are used.
  Parts(LiveOps& itself, const Setup& setup)
      : liveOps(itself),
        ownHttpClient(UrlFor(setup.environment), logger),
        httpClient(setup.httpClient ? *setup.httpClient : ownHttpClient),
        requests(user, setup.appId, setup.platform),
        platform(setup.platform),
        triggersFacade(setup.triggersFacade ? *setup.triggersFacade : ownTriggersFacade),
        creatives(liveOps, logger, triggersFacade,
                  {.processDelegate = setup.processDelegate,
                   .openAppLink = [this](const std::string& link) { OpenAppLink(link); },
                   .instantiatePrefab = setup.instantiatePrefab,
                   .fileDownloader = setup.fileDownloader}) {
    // The callbacks hold this, so a Parts object must stay where it was built. LiveOps sees to
    // that by keeping it behind a pointer.
    creatives.Campaigns().creativeReceived.SubscribeForever([this](const CreativePtr& creative) {
      logger.Log("[QLXLiveOps] creative received \"" + creative->Model().internalName + "\"");
      liveOps.creativeReceived(creative);
    });
  }

  base::Task<> Announce();
  void OnInit(const InitResponse& response, const LiveOpsRequest& request);
  void OnCampaigns(const LiveOpsCampaignsResponse& response);
  void OpenAppLink(const std::string& link) const;

  LiveOps& liveOps;
  ILiveOpsLogger& logger = liveOps.logger_;
  EngineHttpClient ownHttpClient;
  IHttpClient& httpClient;
  ServerAccessMonitor serverAccess{liveOps, httpClient};
  campaigns::LiveOpsUser user{logger};
  LiveOpsRequestBuilder requests;
  Platform platform;
  FileDataCache<EventsCurrentResponse> eventsCache{logger, foundation::PersistentPath("LiveOps/v2/eventsX.json")};
  ShopCache shopCache{logger};

  // The one set of references that all the request handlers work with; they share the user and the
  // HTTP client, so a new address set in OnInit counts for each of them.
  const RequestHandler::Services services{liveOps, httpClient, requests, user, logger};
  InitRequestHandler init{services, [this](const auto& response, const auto& request) { OnInit(response, request); }};
  // The callback uses triggersFacade and creatives, which are declared further down. It may only
  // run once the constructor is through.
  TriggerRequestHandler sendTriggers{services, init.Token(), [this](const auto& response) { OnCampaigns(response); }};
  LoadShopRequestHandler loadShop{services, init.Token(), sendTriggers.Token()};
  PiggyBankRequestHandler loadPiggyBank{services, init.Token(),
                                        [this](auto piggyBank) { creatives.Distribute(std::move(piggyBank)); }};
  EventsCurrentRequestHandler eventsCurrent{services, init.Token(), eventsCache};
  OpenChestsRequestHandler openChests{services};

  campaigns::TriggersFacade ownTriggersFacade{sendTriggers, user, logger};
  ITriggersFacade& triggersFacade;
  LiveOpsCreatives creatives;
  // Shares eventsCache with OnInit, which fills it from the init answer.
  EventsXDataLoader eventsLoader{liveOps, eventsCurrent, init.Token(), serverAccess, eventsCache, logger};
};

// A test setup may send the client to another server, which then gets all that follows.
void LiveOps::Parts::OnInit(const InitResponse& response, const LiveOpsRequest& request) {
  const auto address = response.debug ? response.debug->baseHostOverride.value_or("") : "";
  if (foundation::IsWebAddress(address)) httpClient.SetUrl(address);
  user.SetShop(response.catalog);
  // Passes on what went out with this very request, because the host may have set further
  // attributes while the answer was on its way.
  user.ClearSentAttributes(request.attributes);
  eventsCache.CacheData(response.events ? std::optional(EventsCurrentResponse{response.events}) : std::nullopt);
}

// The service sends them once, whatever becomes of them at the host.
void LiveOps::Parts::OnCampaigns(const LiveOpsCampaignsResponse& response) {
  std::vector<std::int32_t> ids;
  for (const auto& creative : response.creatives) {
    // Each creative has an attempt of its own, so that a listener that fails over one doesn't keep
    // the others from being heard of and distributed.
    base::Attempt("who heard of a creative", [&] { liveOps.creativeModelReceived(creative); });
    ids.push_back(creative.id);
  }
  creatives.Distribute(response);
  // A trigger sent from here can bring another answer to this method. Without this return, an
  // answer with no creatives would cause the next request, and so on without end. Creatives 4, 7
  // and 9 cause a single trigger that carries all three ids.
  if (ids.empty()) return;
  logger.Log("[QLXLiveOps] Creative models received(" + std::to_string(ids.size()) + ")");
  triggersFacade.SendTrigger(CreativesReceivedTrigger(ids));
}

void LiveOps::Parts::OpenAppLink(const std::string& link) const {
  logger.Log("[QLXLiveOps][AppLink] app_link invoked \"" + link + "\"");
  liveOps.appLinkInvoked(link);
}

base::Task<> LiveOps::Parts::Announce() {
  // On an unsupported platform nothing is sent, and the caller gets a task that is already done,
  // so Init ends without an error.
  if (platform != Platform::Other) return init.InvokeAsync();
  logger.LogError(
      "[QLXLiveOps] Current build platform (Other) is not supported. Please switch target build platform to IOS or "
      "Android.");
  return base::Task<>::FromResult();
}

LiveOps::LiveOps(const Setup& setup) : parts_(std::make_unique<Parts>(*this, setup)) {}
// Defined here because the unique_ptr needs the complete Parts to delete it, and the header only
// declares that type.
LiveOps::~LiveOps() = default;

base::Task<> LiveOps::Init(std::string installId) {
  auto& user = parts_->user;
  user.installId = std::move(installId);
  // A missing address is a mistake in the setup and not a failure of the service, so it is thrown
  // to the host before any request is made.
  if (parts_->httpClient.Url().empty()) {
    constexpr auto problem = "[QLXLiveOps] QLXLiveOpsConfig has no address for this environment";
    logger_.LogError(problem);
    throw std::runtime_error(problem);
  }
  // The announcement is started before the triggers left in the queue are sent, and Init waits for
  // the announcement alone.
  const auto announced = parts_->Announce();
  if (!user.TriggerQueue().empty()) Detach(parts_->sendTriggers.InvokeAsync());
  co_await announced;
}

// ---- Who plays

void LiveOps::SetUserId(const std::string& userId) {
  logger_.Log("[QLXLiveOps] UserId \"" + userId + "\"");
  parts_->user.SetUserId(userId);
}

void LiveOps::SetAttribute(const std::string& key, std::int64_t value) {
  logger_.Log("[QLXLiveOps] Attribute \"" + key + "\" -> " + std::to_string(value));
  parts_->user.SetAttribute(key, value);
}

// ---- What happens

TriggerRequest LiveOps::Trigger(campaigns::Trigger trigger) {
  return parts_->triggersFacade.SendTrigger(std::move(trigger));
}

ITriggersFacade& LiveOps::TriggersFacade() { return parts_->triggersFacade; }

// ---- What the service has for the player

base::Task<ShopResult> LiveOps::LoadShopAsync() {
  auto& user = parts_->user;
  // While the init request holds its token, the shop comes from the cache, so the player needn't
  // wait for it. That shop also becomes the user's, which Shop() returns, and the flag is cleared
  // so that the result doesn't pass for a fresh one.
  if (parts_->init.Token().Free()) {
    logger_.Log("[QLXLiveOps] Init request was successful, request shop from server.");
    co_await parts_->loadShop.InvokeAsync();
    if (IsAlive()) parts_->shopCache.CacheShop(user.Shop());
  } else {
    logger_.Log("[QLXLiveOps] Init request in progress, load shop from cache.");
    user.SetShop(parts_->shopCache.LoadShop());
    user.lastShopRequestWasSuccessful = false;
  }
  co_return ShopResult{user.Shop(), user.lastShopRequestWasSuccessful};
}

const std::optional<campaigns::Shop>& LiveOps::Shop() const { return parts_->user.Shop(); }

base::Task<std::optional<EventsCurrentResponse>> LiveOps::LoadEvents() { return parts_->eventsLoader.LoadDataAsync(); }

base::Task<std::optional<EventsCurrentResponse>> LiveOps::OpenChestAsync(std::vector<ChestRequestModel> chests,
                                                                         bool repeatUntilSuccess) {
  auto events = co_await parts_->openChests.InvokeAsync(chests);
  // The first try is made in any case; without repeatUntilSuccess its failure is returned as
  // nullopt. Later tries send the same chests, one second after the failure before, until there
  // are events or the client has ended.
  while (!events && repeatUntilSuccess) {
    logger_.Log("[QLXLiveOps][Data] Result data is null, retrying to load with delay 1000ms.");
    co_await base::DelayRealtime(1);
    if (!IsAlive()) break;
    events = co_await parts_->openChests.InvokeAsync(chests);
  }
  co_return events;
}

// ---- Popups

std::vector<CreativePtr> LiveOps::Creatives() const { return parts_->creatives.Campaigns().Creatives(); }

base::Task<std::vector<CreativePtr>> LiveOps::LoadPiggyBankCreativesAsync() {
  // Taken before the request goes out, so the caller gets at once what is already there. The
  // answer reaches the creatives through Distribute, and a later call can find it.
  const auto pair = parts_->creatives.PiggyBanks().GetPiggyCreatives();
  Detach(parts_->loadPiggyBank.InvokeAsync());
  return pair;
}

LastingCreativeLoader& LiveOps::LastingCreativeLoader() { return parts_->creatives.LastingCreativeLoader(); }

// ---- Its parts

const InitRequestHandler& LiveOps::InitializationRequestHandler() const { return parts_->init; }
// The references given out here and below point into parts_, which is set once in the constructor,
// so they hold as long as the client does.
const LiveOpsUser& LiveOps::LiveOpsUser() const { return parts_->user; }
const CreativeProcessor& LiveOps::CreativeProcessor() const { return parts_->creatives.CampaignProcessor(); }
const PiggyBankCreativeContainer& LiveOps::PiggyBankCreativeContainer() const { return parts_->creatives.PiggyBanks(); }

}  // namespace campaigns
