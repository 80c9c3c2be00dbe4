#pragma once
#include <memory>
#include <optional>

#include "ads/advertising_id/advertising_id_plugin.h"
#include "ads/i_advertising_id_manager.h"
#include "foundation/i_data_source.h"

namespace ads {

// Asks the device anew at each fetch, and keeps the id for the next start.
class AdvertisingIdManager final : public IAdvertisingIdManager {
 public:
  using StoredId = foundation::IMutableDataSource<std::optional<std::string>>;

  AdvertisingIdManager(IAdvertisingIdPlugin& plugin, StoredId& storedId);

  base::Event<const std::string&>& AdvertisingIdChanged() override { return advertisingIdChanged_; }
  std::string AdvertisingId() const override { return advertisingId_; }
  AuthorizationStatus Status() const override { return plugin_.Status(); }
  base::Task<AuthorizationStatus> Authorize() override;
  base::Task<std::string> FetchAdvertisingId(int timeoutInMilliseconds, bool shouldTriggerChangedEvent) override;
  void RegisterAnalyticsEventListener(IAdvertisingIdAnalyticsEventListener* listener) override { listener_ = listener; }

 private:
  // The zero id if the answer doesn't come in time.
  base::Task<std::string> Ask(double seconds);

  base::Event<const std::string&> advertisingIdChanged_;
  IAdvertisingIdAnalyticsEventListener* listener_ = nullptr;
  IAdvertisingIdPlugin& plugin_;
  StoredId& storedId_;
  std::string advertisingId_;
};

}  // namespace ads
