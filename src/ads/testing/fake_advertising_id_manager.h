/*
 * Serves an advertising id from memory, with authorization granted from the start. Change replaces
 * the id and announces it, while a fetch only reads the current one or fails.
 */
#pragma once
#include <utility>

#include "ads/i_advertising_id_manager.h"

namespace ads::testing {

// A device whose id the test knows, and changes: manager.Change("another").
struct FakeAdvertisingIdManager final : IAdvertisingIdManager {
  std::string advertisingId = AdvertisingIdConstants::ZeroAdvertisingId;
  std::string error;  // of the next fetches
  base::Event<const std::string&> changed;
  IAdvertisingIdAnalyticsEventListener* listener = nullptr;

  void Change(std::string id) {
    // Stored before the event, so a listener that asks for AdvertisingId() gets the new one.
    advertisingId = std::move(id);
    changed(advertisingId);
  }

  base::Event<const std::string&>& AdvertisingIdChanged() override { return changed; }
  std::string AdvertisingId() const override { return advertisingId; }
  AuthorizationStatus Status() const override { return AuthorizationStatus::Authorized; }
  base::Task<AuthorizationStatus> Authorize() override {
    return base::Task<AuthorizationStatus>::FromResult(AuthorizationStatus::Authorized);
  }
  base::Task<std::string> FetchAdvertisingId(int, bool) override {
    // The text stays set, so fetches go on failing until the test clears it.
    if (!error.empty()) throw std::runtime_error(error);
    co_return advertisingId;
  }
  void RegisterAnalyticsEventListener(IAdvertisingIdAnalyticsEventListener* newListener) override {
    listener = newListener;
  }
};

}  // namespace ads::testing
