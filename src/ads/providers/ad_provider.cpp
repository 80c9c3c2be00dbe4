/*
 * Wraps the loads and shows of derived providers, so that an exception becomes a failure event
 * instead of reaching the caller. A show is begun before Display runs, because Display may end it
 * inside the call. Both endings raise their event first and end the pending show afterwards.
 */
#include "ads/providers/ad_provider.h"

#include <exception>

#include "base/context.h"

namespace ads {

ErrorInfo AdProvider::CaughtError(const std::string& adUnitId) {
  // Works only inside a catch block: elsewhere there is no current exception.
  const auto error = std::current_exception();
  base::Context::Current().Log().Exception(error, "ad unit " + adUnitId);
  return {adUnitId, {}, base::DescribeError(error)};
}

void AdProvider::Request(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) {
  try {
    Load(type, adUnitId, cpmFloor, settings);
  } catch (...) {
    adEvents[type].failedToLoad(CaughtError(adUnitId));
  }
}

void AdProvider::Show(AdType type, const std::string& adUnitId, PendingShow::Finished finished) {
  shows_[type].Begin(adUnitId, std::move(finished));
  try {
    Display(type, adUnitId);
  } catch (...) {
    TellFailedToDisplay(type, CaughtError(adUnitId));
  }
}

void AdProvider::EndSilentShow(AdType type) {
  // A show that has already ended is left alone, so it isn't told as hidden twice.
  if (shows_[type].IsPending()) TellHidden(type, AdInfo::Empty(shows_[type].AdUnitId()));
}

void AdProvider::TellHidden(AdType type, const AdInfo& adInfo) {
  adEvents[type].hidden(adInfo);
  shows_[type].End(adInfo.adUnitId);
}

void AdProvider::TellFailedToDisplay(AdType type, const ErrorInfo& error) {
  adEvents[type].failedToDisplay(error);
  shows_[type].End(error.adUnit);
}

}  // namespace ads
