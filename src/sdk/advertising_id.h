#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace sdk {

enum class AuthorizationStatus : std::int32_t { NotDetermined, Restricted, Denied, Authorized };

// Of every device whose owner doesn't want to be known.
inline constexpr auto ZeroAdvertisingId = "00000000-0000-0000-0000-000000000000";

// The number by which advertisers know this device.
class IAdvertisingIdPlugin {
 public:
  using AuthorizationCallback = std::function<void(AuthorizationStatus)>;
  using AdvertisingIdCallback = std::function<void(const std::string& advertisingId, bool trackingEnabled)>;

  virtual ~IAdvertisingIdPlugin() = default;
  virtual AuthorizationStatus Status() = 0;
  virtual void RequestAuthorization(AuthorizationCallback callback) = 0;
  virtual void RequestAdvertisingId(AdvertisingIdCallback callback) = 0;
  static std::shared_ptr<IAdvertisingIdPlugin> Simulated();
};

// Answers inside the call. The player doesn't want to be followed, unless a test says so.
struct SimulatedAdvertisingId final : IAdvertisingIdPlugin {
  std::string advertisingId = ZeroAdvertisingId;
  bool trackingEnabled = false;
  int requests = 0;

  AuthorizationStatus Status() override { return AuthorizationStatus::Authorized; }
  void RequestAuthorization(AuthorizationCallback callback) override {
    if (callback) callback(Status());
  }
  void RequestAdvertisingId(AdvertisingIdCallback callback) override {
    ++requests;
    if (callback) callback(advertisingId, trackingEnabled);
  }
};

inline std::shared_ptr<IAdvertisingIdPlugin> IAdvertisingIdPlugin::Simulated() {
  return std::make_shared<SimulatedAdvertisingId>();
}

}  // namespace sdk
