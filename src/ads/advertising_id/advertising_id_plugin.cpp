/*
 * Asks the phone for the advertising id and hands one answer to all callbacks that wait. A cached
 * answer is delivered within the call; otherwise the receiver's events lead to Deliver or, on an
 * error, straight to Answer with the zero id.
 */
#include "ads/advertising_id/advertising_id_plugin.h"

#include <strings.h>

#include <utility>

#include "base/context.h"
#include "engine/device/plugins.h"
#include "engine/engine.h"
#include "sdk/google_advertising_id.h"

namespace ads {

void AndroidAdvertisingIdPlugin::RequestAdvertisingId(AdvertisingIdCallback callback) {
  auto& phone = base::Context::Current().Get<engine::Plugins>().Get<sdk::IGoogleAdvertisingIdPlugin>();
  const auto cached = phone.GetCachedAdvertisingId();
  if (!cached) {
    // The receiver must exist before the phone is asked, for the answer is sent to a scene object.
    Receive();
    phone.GetAdvertisingId();
  }
  // Joins the list before Deliver runs, or a cached answer would miss this callback.
  waiting_.push_back(std::move(callback));
  if (cached) Deliver(*cached);
}

void AndroidAdvertisingIdPlugin::Receive() {
  if (receiver_) return;
  auto& root = engine::Engine::Current().Scene().Root();
  receiver_ = root.AddChild("AdvertisingIdPluginCallback").Add<AdvertisingIdPluginCallback>();
  subscriptions_.clear();
  subscriptions_.push_back(receiver_->success.Subscribe([this](const std::string& answer) { Deliver(answer); }));
  subscriptions_.push_back(
      receiver_->error.Subscribe([this] { Answer(AdvertisingIdConstants::ZeroAdvertisingId, false); }));
}

// Only who is said not to limit tracking may be followed.
void AndroidAdvertisingIdPlugin::Deliver(const std::string& answer) {
  // "abc;false" gives the id "abc" and true; "abc;true", or a text without a semicolon, gives the
  // zero id and false.
  const auto end = answer.find(';');
  const bool mayFollow = end != answer.npos && strcasecmp(answer.c_str() + end + 1, "false") == 0;
  Answer(mayFollow ? answer.substr(0, end) : AdvertisingIdConstants::ZeroAdvertisingId, mayFollow);
}

void AndroidAdvertisingIdPlugin::Answer(const std::string& advertisingId, bool trackingEnabled) {
  // The list is emptied before the callbacks run, so one that asks again joins a new list instead
  // of changing the one being walked.
  for (const auto& callback : std::exchange(waiting_, {})) callback(advertisingId, trackingEnabled);
}

}  // namespace ads
