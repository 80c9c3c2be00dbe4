#pragma once
#include <functional>
#include <string>
#include <vector>

#include "ads/i_advertising_id_manager.h"
#include "engine/scene/component.h"

namespace ads {

// What the platform says of the advertising id, and of whether it may be used.
class IAdvertisingIdPlugin {
 public:
  using AuthorizationCallback = std::function<void(AuthorizationStatus)>;
  using AdvertisingIdCallback = std::function<void(const std::string& advertisingId, bool trackingEnabled)>;

  virtual ~IAdvertisingIdPlugin() = default;
  virtual AuthorizationStatus Status() const = 0;
  virtual void RequestAuthorization(const AuthorizationCallback& callback) = 0;
  virtual void RequestAdvertisingId(AdvertisingIdCallback callback) = 0;
};

// Hears the phone's answers: it sends them to the scene object of this name.
class AdvertisingIdPluginCallback : public engine::Component {
 public:
  base::Event<const std::string&> success;
  base::Event<> error;

  void OnSuccess(std::string answer) { success(answer); }
  void OnError(std::string) { error(); }
};
BOOST_DESCRIBE_STRUCT(AdvertisingIdPluginCallback, (engine::Component), ())

// Nobody is asked for permission here. Whoever limits tracking has the id of somebody unknown.
class AndroidAdvertisingIdPlugin final : public IAdvertisingIdPlugin {
 public:
  AuthorizationStatus Status() const override { return AuthorizationStatus::Authorized; }
  void RequestAuthorization(const AuthorizationCallback& callback) override { callback(Status()); }
  // The phone answers all who wait at once.
  void RequestAdvertisingId(AdvertisingIdCallback callback) override;

 private:
  void Receive();
  void Deliver(const std::string& answer);
  void Answer(const std::string& advertisingId, bool trackingEnabled);

  std::vector<AdvertisingIdCallback> waiting_;
  engine::Ref<AdvertisingIdPluginCallback> receiver_;
  std::vector<base::Subscription> subscriptions_;
};

// Of a platform without such ids.
class DummyAdvertisingIdPlugin final : public IAdvertisingIdPlugin {
 public:
  AuthorizationStatus Status() const override { return AuthorizationStatus::Authorized; }
  void RequestAuthorization(const AuthorizationCallback& callback) override {
    if (callback) callback(Status());
  }
  void RequestAdvertisingId(AdvertisingIdCallback callback) override {
    if (callback) callback(AdvertisingIdConstants::ZeroAdvertisingId, false);
  }
};

}  // namespace ads
