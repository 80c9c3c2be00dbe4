#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/context.h"
#include "sdk/write_down.h"

namespace sdk {

// Finds out which advertisement led a player to the app, and learns what became of it.
class IAdjust {
 public:
  using Texts = std::vector<std::pair<std::string, std::string>>;
  using Text = std::optional<std::string>;

  // What it knows of the way to the app; all is absent if nobody sent the player.
  struct Attribution {
    Text trackerToken{}, trackerName{}, network{}, campaign{}, adgroup{}, creative{}, clickLabel{}, costType{};
    std::optional<double> costAmount{};
    Text costCurrency{}, fbInstallReferrer{};
  };
  enum class Environment { Sandbox, Production };
  enum class LogLevel { Verbose, Error };
  struct Configuration {
    std::string appToken;
    Environment environment = Environment::Production;
    std::string externalDeviceId{};
    LogLevel logLevel = LogLevel::Error;
    bool sendsInBackground = false;
    int attConsentWaitingInterval = 0;  // in seconds
    bool tracksPreinstalls = false;
    std::string facebookAppId{};
    // On the main thread, on a later frame.
    std::function<void(const Attribution&)> attributionChanged{};
  };
  struct Event {
    std::string token;
    Texts callbackParameters{};
  };
  struct AdRevenue {
    std::string source, network, adUnit, placement;
    double revenue = 0;
    std::string currency;
  };

  virtual ~IAdjust() = default;
  virtual void AddGlobalCallbackParameter(const std::string& key, const std::string& value) = 0;
  virtual void InitSdk(Configuration configuration) = 0;
  // Its own number for this install, on a later frame.
  virtual void GetAdid(std::function<void(const std::string& adid)> answer) = 0;
  virtual void SetPushToken(const std::string& token) = 0;
  virtual void TrackEvent(Event event) = 0;
  virtual void TrackAdRevenue(AdRevenue revenue) = 0;
  static std::shared_ptr<IAdjust> Simulated();
};

// Nobody sent the player, unless somebody says otherwise before the start or by Report.
struct SimulatedAdjust final : IAdjust {
  Attribution attribution;
  std::optional<Configuration> configuration;  // once it was started
  Texts globalParameters;
  std::string pushToken;
  std::vector<Event> events;
  std::vector<AdRevenue> adRevenues;

  void Report(Attribution found) {
    attribution = std::move(found);
    base::Context::Current().Post(
        [tell = configuration.value().attributionChanged, found = attribution] { tell(found); });
  }

  void AddGlobalCallbackParameter(const std::string& key, const std::string& value) override {
    globalParameters.emplace_back(key, value);
  }
  void InitSdk(Configuration its) override {
    configuration = std::move(its);
    Report(attribution);
  }
  void GetAdid(std::function<void(const std::string& adid)> answer) override {
    base::Context::Current().Post([answer = std::move(answer)] { answer("00000000000000000000000000000003"); });
  }
  void SetPushToken(const std::string& token) override { pushToken = token; }
  void TrackEvent(Event event) override { WriteDown(events, std::move(event)); }
  void TrackAdRevenue(AdRevenue revenue) override { WriteDown(adRevenues, std::move(revenue)); }
};

inline std::shared_ptr<IAdjust> IAdjust::Simulated() { return std::make_shared<SimulatedAdjust>(); }

}  // namespace sdk
