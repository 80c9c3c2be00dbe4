/*
 * Brings advertising up and joins its parts: the providers, the supply of ads, the shows, the
 * banner and the stored counts. Init wires up what needn't wait and starts a single coroutine.
 * This one makes the providers from the settings, initializes them in turn and only then creates
 * the supply, on which the shows and the first requests depend. Each ad type is then requested
 * after a delay of its own. Waits can outlast the manager, which is why the coroutines carry a
 * check from WatchLife.
 */
#include "ads/ad_manager.h"

#include "ads/fake/fake_ad_unit_selector.h"
#include "ads/known/log.h"
#include "base/context.h"
#include "base/waits.h"
#include "engine/audio/audio.h"
#include "foundation/app/command_line.h"

namespace ads {

namespace {

constexpr const char* debugLogsKey = "QLX_AdManager_EnableDebugLogs";
// At the first start of all: the settings on their way may name another main provider.
constexpr double longestWaitForSettings = 20;  // seconds

}  // namespace

AdManager::AdManager(IProxy& proxy, engine::IPreferences& preferences)
    : providerFactory(preferences), proxy_(proxy), preferences_(preferences) {}

// Needs a living blocker when called, as its click is subscribed to at once. Later it may go
// before the manager does, so the handlers test the reference each time.
void AdManager::SetAdBlocker(engine::Ref<AdBlocker> adBlocker) {
  const auto block = [adBlocker](bool isOn) {
    if (adBlocker) adBlocker->Object().SetActive(isOn);
  };
  shows_.adWillBeShown.SubscribeForever([block](const AdWillBeShownEventArgs&) { block(true); });
  shows_.adWasShown.SubscribeForever([block](const AdWasShownEventArgs&) { block(false); });
  // Kept in subscriptions_, unlike the two above: the event belongs to the blocker, not to a
  // member, while the handler uses this.
  subscriptions_.push_back(adBlocker->clicked.Subscribe([this] { shows_.OnTouchBehindAd(); }));
}

bool AdManager::DebugLogsEnabled() const { return preferences_.GetInt(debugLogsKey) == 1; }
void AdManager::SetDebugLogsEnabled(bool areEnabled) { preferences_.SetInt(debugLogsKey, areEnabled); }

base::Task<> AdManager::Init() {
  // Later calls get the task of the first, so nothing is subscribed or started twice.
  if (start_) return *start_;
  LogInfo("Init {0}", {Version});
  if (!foundation::CommandLine::Get("adlogs").value_or("").empty()) SetDebugLogsEnabled(true);
  configManager_.Init();
  subscriptions_.push_back(configManager_.Updated().Subscribe([this] {
    // Cleared first, so that no signal of the former settings stays beside the new ones.
    publisherSignals_.ClearSignals();
    publisherSignals_.SetSignals();
  }));
  // The system gives the sound to an ad and doesn't always give it back.
  shows_.adWasShown.SubscribeForever(
      [](const AdWasShownEventArgs&) { base::Context::Current().Get<engine::Audio>().Revive(); });
  return start_.emplace(Start());
}

// Whoever awaits Init doesn't learn of a failure: it is logged here and the task ends as usual.
base::Task<> AdManager::Start() {
  try {
    co_await InitAdProvider();
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "advertising can't start");
  }
}

base::Task<> AdManager::InitAdProvider() {
  const auto isAlive = WatchLife();
  // Only the first start waits, and for 20 seconds at most: WhenAny goes on with whichever ends
  // first. MakeProviders reads the settings, so it has to come after this.
  if (proxy_.FirstStartup())
    co_await WhenAny(proxy_.RemoteConfig().FetchingTask(), base::Delay(longestWaitForSettings));
  if (!isAlive()) co_return;
  MakeProviders();
  MigrateAnalyticsMilestones();

  const auto& clock = base::Context::Current().Clock();
  // Taken after the wait for settings, so the reported time covers the providers alone.
  const auto start = clock.UtcNow();
  LogInfo("Waiting for ad provider to be initialized");
  // One after another, so a slow provider delays all that follows. An exception from one leaves
  // this coroutine, and no supply is made.
  for (const auto& provider : providers_) {
    co_await provider->Init();
    if (!isAlive()) co_return;
  }
  co_await ownFilms_->Init();
  analytics_.LogEvent(AnalyticEvents::AdManagerInitialized, {{"time", (clock.UtcNow() - start).TotalMilliseconds()}});
  LogInfo("Ad provider initalized");

  initializeCompleted();
  supply_ = std::make_unique<AdSupply>(providers_, UnitServices());
  supply_->AddSlot(AdType::Interstitial, "halvester_interstitial", {ownFilms_->Unit(AdType::Interstitial)});
  // Has to follow the creation of supply_, whose selectors it wraps.
  OfferFakeAds();
  subscriptions_.push_back(proxy_.SessionStarted().Subscribe([this] { supply_->ResetRequestLimits(); }));
  subscriptions_.push_back(proxy_.ApplicationPaused().Subscribe([this](bool isPaused) {
    if (!isPaused) supply_->CheckIfAdsExpired();
  }));
  shows_.Start(*supply_);
  banner_.Start(*providers_.Main());
  // Detached, so the start is complete without waiting for either delay.
  Detach(RequestAfterPrefetchDelay(AdType::Interstitial));
  Detach(RequestAfterPrefetchDelay(AdType::RewardedVideo));
}

void AdManager::MakeProviders() {
  providers_.Add(providerFactory.Create(configManager_.Config()->mediation));
  analytics_.SetMediation(providers_.Main()->Name());
  // The networks are moved out and the list is left empty, so they belong to providers_ from here
  // on. They come after the provider that the settings name.
  for (auto& network : std::exchange(networks_, {})) providers_.Add(std::move(network));
  ownFilms_ = std::make_unique<HalvesterAdProvider>(configManager_, proxy_, banner_, UnitServices());
}

void AdManager::OfferFakeAds() {
  for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
    supply_->Watch(fakeAds_.Unit(type));
    auto& selector = supply_->selectors[type];
    // The new selector takes over the one it replaces. A second call would wrap it once more.
    selector = std::make_unique<FakeAdUnitSelector>(type, fakeAds_, configManager_, std::move(selector));
  }
}

// The counter of events and the stored numbers count the same ads. Earlier versions had only the numbers, and a kill
// may have cost these the last ad.
void AdManager::MigrateAnalyticsMilestones() {
  auto& counter = proxy_.Analytics().EventCounter();
  for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
    // A type without a counter offers 0. The counter is then set to whatever number stats_ holds,
    // so both agree afterwards.
    const auto* event = AnalyticEvents::AdImpressionOfType[type];
    stats_.RaiseImpressionLifetimeCount(type, counter.TryGetEventCount(event).value_or(0));
    counter.SetEventCount(event, stats_.ImpressionLifetimeCount(type));
  }
  // Comes after the loop, as the total has to include what was raised there.
  counter.SetEventCount(AnalyticEvents::AdImpression, stats_.ImpressionLifetimeCount());
}

// The settings may change the delay while it passes.
base::Task<> AdManager::RequestAfterPrefetchDelay(AdType type) {
  const auto isAlive = WatchLife();
  // A reference, so the condition below sees the time move on, while its start is a copy of the
  // moment the wait began.
  const double& now = base::Context::Current().Frames().realTime;
  const auto delay = [this, type] { return configManager_.Config()->Of(type).prefetchDelay; };
  LogInfo("Initial delay before {0} request {1} seconds", {spokenTypes[type], delay()});
  // The delay is read anew at each check: if it drops from 30 to 10 seconds after 12 have passed,
  // the wait ends at the next one. Life is tested first because delay() uses this, and again below
  // because the wait also ends when the manager is gone.
  co_await base::WaitUntil([=, &now, start = now] { return !isAlive() || now - start >= delay(); });
  if (isAlive()) Request(type);
}

void AdManager::Request(AdType type) {
  constexpr ByAdType<const char*> names{"RequestInterstitial", "RequestRewardedVideo"};
  // A request that comes too early is dropped with a warning, not kept for later.
  if (!Initialized()) return LogWarning("{0} was called before initialization completed", {names[type]});
  supply_->Request(type);
}

}  // namespace ads
