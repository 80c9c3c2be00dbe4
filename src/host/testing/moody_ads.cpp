/*
 * Makes the advertising network of a running game unreliable by chance and checks that rewards
 * still arrive. MakeAdsMoody gives the network a function that draws a new mood, adds listeners
 * that sometimes throw, and keeps a ledger of each rewarded show. One seeded generator feeds moods
 * and listeners alike, so the order of the draws is part of what a seed means.
 */
#include "host/testing/moody_ads.h"

#include <memory>
#include <stdexcept>

#include "base/seeded_random.h"
#include "base/waits.h"
#include "host/host.h"

namespace host::testing {
namespace {

using Random = std::shared_ptr<base::SeededRandom>;

// The draws are made in a fixed order from the shared generator. Adding, removing or moving one
// changes all later moods of the same seed.
sdk::AdNetworkMood NextMood(base::SeededRandom& random) {
  constexpr int late = 600, forgotten = 30000;  // frames
  const auto isOneOf = [&](int count) { return random.Next(count) == 0; };
  sdk::AdNetworkMood mood;
  mood.throws = isOneOf(10);
  mood.loadError = isOneOf(5);
  mood.displayError = isOneOf(5);
  // One load in twenty takes 30000 frames, the others 0 to 599. The next line then overrules
  // either with "never" once in 300 times.
  mood.framesToLoad = isOneOf(20) ? forgotten : random.Next(late);
  if (isOneOf(300)) mood.framesToLoad = sdk::AdNetworkMood::never;  // that slot stays empty
  mood.framesToShow = isOneOf(5) ? sdk::AdNetworkMood::never : random.Next(late);
  mood.paysRevenue = !isOneOf(5);
  mood.isClicked = isOneOf(5);
  mood.repeatsEnd = isOneOf(5);
  return mood;
}

void ThrowAtTimes(ads::AdEvents& events, const Random& random) {
  const auto listener = [random](const auto&) {
    // The text contains moodyAdsError, by which such an error can be told from a real one.
    if (random->Next(10) == 0) throw std::runtime_error("A listener is in a mood");
  };
  events.loaded.SubscribeForever(listener);
  events.failedToLoad.SubscribeForever(listener);
  events.shown.SubscribeForever(listener);
  events.hidden.SubscribeForever(listener);
  events.failedToDisplay.SubscribeForever(listener);
}

// Compares what an ad earned with what the player got for it.
struct Ledger {
  // The item, taken from the show's placement.
  std::string item;  // of the last show
  bool isEarned = false;
  // The last known number, needed to tell a gain from a use.
  std::int64_t quantity = 0;
  int received = 0;
};

base::Task<> CloseLedger(std::shared_ptr<Ledger> ledger) {
  // The reward may be handed out by a listener that runs after this one, so the books are closed a
  // frame later.
  co_await base::NextFrame();
  if (ledger->received != int(ledger->isEarned))
    base::Context::Current().Log().Error("An ad for " + ledger->item + " earned " + std::to_string(ledger->isEarned) +
                                         " rewards, and the player got " + std::to_string(ledger->received));
}

void WatchRewards(Host& host) {
  const auto ledger = std::make_shared<Ledger>();
  host.AdManager().adWillBeShown.SubscribeForever([ledger, &host](const ads::AdWillBeShownEventArgs& show) {
    if (show.type != ads::AdType::RewardedVideo) return;
    // The placement is the prefix followed by the item's type, so cutting off the prefix leaves
    // the type that the inventory knows.
    const auto item = show.placement.substr(std::string_view("rewarded_").size());
    *ledger = {item, false, host.Inventory().QuantityOf(item)};
  });
  host.modules.ads.network->rewarded.SubscribeForever([ledger](const sdk::AdReport&) { ledger->isEarned = true; });
  host.Inventory().OnItemQuantityChanged().SubscribeForever([ledger](std::string_view type, std::int64_t quantity) {
    // The exchange stores each new number, so only a rise counts: 0 to 1 is a reward, 1 to 0 is a
    // use, and 0 to 1 again is a second reward, which CloseLedger reports.
    if (type == ledger->item && quantity > std::exchange(ledger->quantity, quantity)) ++ledger->received;
  });
  host.AdManager().adWasShown.SubscribeForever([ledger](const ads::AdWasShownEventArgs& show) {
    // Whether a fake ad earns anything is up to who closes it.
    if (show.type != ads::AdType::RewardedVideo || show.ads.back().networkName == "fake") return;
    // An interstitial in the place of a rewarded video is always worth it.
    const auto& unit = show.ads.back().adUnitId;
    if (unit != "velmor_rewarded" && unit != "evening_reward") ledger->isEarned = true;
    Detach(CloseLedger(ledger));
  });
}

}  // namespace

void MakeAdsMoody(Host& host, std::int32_t seed) {
  for (const auto type : meta::ItemTypes::Types)
    if (type != meta::ItemTypes::Xp) host.Inventory().Set(type, 0);
  auto& ads = host.modules.ads;
  const auto random = std::make_shared<base::SeededRandom>(seed);
  ads.network->moodSwing = [&network = *ads.network, random] { network.mood = NextMood(*random); };
  ThrowAtTimes(ads.manager.MainProvider()->adEvents.interstitial, random);
  ThrowAtTimes(ads.manager.MainProvider()->adEvents.rewarded, random);
  WatchRewards(host);
}

}  // namespace host::testing
