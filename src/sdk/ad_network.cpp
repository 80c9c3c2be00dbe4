/*
 * Simulates loading, showing and expiring ads, and reports each step through the caller's Tell.
 * Load puts an ad into ready_ under its unit, and Show or Expire takes it out again. Both Load and
 * Show first ask NextMood, and work with a copy of it, so later changes don't affect what is under
 * way.
 */
#include "sdk/ad_network.h"

#include <stdexcept>

#include "base/waits.h"

namespace sdk {

namespace {

constexpr int noAdIsReady = -24;

base::Task<> Frames(int count) {
  for (; count > 0; --count) co_await base::NextFrame();
}

AdReport With(AdReport report, AdNews news) {
  report.news = news;
  return report;
}

AdReport Failure(const AdReport& report, AdNews news, int errorCode) {
  return {report.format, news, report.adUnitId, {}, errorCode};
}

}  // namespace

AdNetworkMood AdNetwork::NextMood() {
  // Runs before the mood is read, so it can still change how this very call ends.
  if (moodSwing) moodSwing();
  if (mood.throws) throw std::runtime_error("The ad network is in a mood");
  return mood;
}

NetworkAd AdNetwork::NextAd() {
  auto ad = mood.ad;
  // With next_ at 31 the index is 31 % 3 = 1, "tip_bags", and the next ad is "tip_spades".
  if (ad.creativeIdentifier.empty()) ad.creativeIdentifier = creatives[next_++ % std::size(creatives)];
  return ad;
}

void AdNetwork::Load(AdFormat format, const std::string& adUnitId, Tell tell) {
  const auto next = NextMood();
  if (next.framesToLoad != AdNetworkMood::never)
    Detach(AnswerLoad({format, AdNews::Loaded, adUnitId, NextAd()}, std::move(tell), next));
}

base::Task<> AdNetwork::AnswerLoad(AdReport report, Tell tell, AdNetworkMood mood) {
  co_await Frames(mood.framesToLoad);
  if (mood.loadError) {
    tell(Failure(report, AdNews::LoadFailed, mood.loadError));
    co_return;
  }
  // Stored before telling, so that the listener can show the ad at once. A second load for the
  // unit replaces the first.
  ready_[report.adUnitId] = {report, tell};
  tell(report);
}

void AdNetwork::Show(AdFormat format, const std::string& adUnitId, Tell tell) {
  auto next = NextMood();
  // The ad is used up even if showing it then fails.
  const auto ad = ready_.extract(adUnitId);
  if (ad.empty() && !next.displayError) next.displayError = noAdIsReady;
  Detach(Play(ad.empty() ? AdReport{format, {}, adUnitId} : ad.mapped().report, std::move(tell), next));
}

base::Task<> AdNetwork::Play(AdReport report, Tell tell, AdNetworkMood mood) {
  if (mood.displayError) {
    if (mood.framesToShow == AdNetworkMood::never) co_return;
    co_await Frames(mood.framesToShow);
    tell(Failure(report, AdNews::DisplayFailed, mood.displayError));
    co_return;
  }
  const auto click = [=] { tell(With(report, AdNews::Clicked)); };
  if (mood.paysRevenue) tell(With(report, AdNews::RevenuePaid));
  if (mood.isClicked) click();
  if (mood.framesToShow == AdNetworkMood::never) co_return;
  bool isWatched = mood.isWatched;
  if (display) {
    // The display decides when the ad ends and whether it was watched; the mood's frames and
    // isWatched no longer count.
    isWatched = co_await display->Watch(report.format, report.ad.creativeIdentifier, click);
  } else {
    co_await Frames(mood.framesToShow);
  }
  // The reward is told before Hidden, so a listener knows of it when the ad closes.
  if (isWatched && report.format == AdFormat::Rewarded) {
    rewarded(report);
    tell(With(report, AdNews::RewardReceived));
  }
  tell(With(report, AdNews::Hidden));
  if (mood.repeatsEnd) tell(With(report, AdNews::Hidden));
}

void AdNetwork::Expire(const std::string& adUnitId) {
  // Taken out before telling, so the unit is no longer ready when the listener hears of it.
  const auto expired = ready_.extract(adUnitId);
  if (expired.empty()) return;
  const auto& [report, tell] = expired.mapped();
  tell(With(report, AdNews::Expired));
}

}  // namespace sdk
