/*
 * Turns the plugin's callbacks into tasks and holds the last id, in memory and in the store. Until
 * a fetch ends, the id is the stored one, or the zero id if nothing was stored. A fetch waits for
 * the plugin only for a limited time, and saves the result only if it differs from the id held
 * before.
 */
#include "ads/advertising_id/advertising_id_manager.h"

#include "base/waits.h"

namespace ads {

namespace {

constexpr auto nobody = AdvertisingIdConstants::ZeroAdvertisingId;

base::Task<std::string> Request(IAdvertisingIdPlugin& plugin) {
  const base::Completion<std::string> answer;
  // The callback holds its own copy of the completion, so an answer that comes after the time is
  // up still has somewhere to go.
  plugin.RequestAdvertisingId([answer](const std::string& id, bool mayFollow) { answer.Set(mayFollow ? id : nobody); });
  return answer.Get();
}

}  // namespace

AdvertisingIdManager::AdvertisingIdManager(IAdvertisingIdPlugin& plugin, StoredId& storedId)
    : plugin_(plugin), storedId_(storedId), advertisingId_(storedId.Load().result.value_or(nobody)) {}

base::Task<AuthorizationStatus> AdvertisingIdManager::Authorize() {
  const base::Completion<AuthorizationStatus> answer;
  plugin_.RequestAuthorization([this, answer](AuthorizationStatus status) {
    // The listener hears of the consent before the waiting task gets its answer.
    if (status == AuthorizationStatus::Authorized && listener_) listener_->OnAdvertisingIdConsentGranted();
    answer.Set(status);
  });
  return answer.Get();
}

base::Task<std::string> AdvertisingIdManager::Ask(double seconds) {
  const auto answer = Request(plugin_);
  if (!answer.IsCompleted()) {
    const base::CancellationSource answered;
    co_await base::WhenAny(answer, base::DelayRealtime(seconds, answered.Token()));
    // Ends the delay when the answer came first; otherwise it would run on for nothing.
    answered.Cancel();
  }
  co_return answer.IsCompleted() ? answer.Result() : nobody;
}

base::Task<std::string> AdvertisingIdManager::FetchAdvertisingId(int timeoutInMilliseconds,
                                                                 bool shouldTriggerChangedEvent) {
  const auto previous = advertisingId_;
  advertisingId_ = co_await Ask(timeoutInMilliseconds / 1000.0);
  // Silence counts as the zero id, so a timeout after a known id is a change too: it is saved and,
  // if wanted, announced.
  if (advertisingId_ != previous) {
    storedId_.Save(advertisingId_);
    if (shouldTriggerChangedEvent) advertisingIdChanged_(advertisingId_);
  }
  co_return advertisingId_;
}

}  // namespace ads
