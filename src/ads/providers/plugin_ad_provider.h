#pragma once
#include <string>

#include "ads/providers/ad_provider.h"
#include "base/json_fwd.h"
#include "engine/scene/component.h"

namespace ads {

// Hears what a network on the platform's side tells.
class CallbackHelper : public engine::Component {
 public:
  base::Event<const std::string&> callback;
  void MessageFromNative(std::string message) { callback(message); }
};
BOOST_DESCRIBE_STRUCT(CallbackHelper, (engine::Component), ())

// A provider whose network lives on the platform's side and tells its news in messages.
class PluginAdProvider : public AdProvider {
 protected:
  virtual std::string NameForLogs() const = 0;
  // The scene object that hears the network.
  virtual std::string CallbackHelperName() const = 0;
  void CreateCallbackHelper();

  // An unknown action does nothing. Throws if the message isn't what it should be.
  virtual void ProcessCallback(const std::string& action, const base::Json& payload);
  virtual AdInfo ConvertAdInfo(const base::Json& payload) const;
  virtual ErrorInfo ConvertErrorInfo(const base::Json& payload) const;

 private:
  void OnMessage(const std::string& message);
  void OnSenselessNews(const std::string& action, const std::string& adUnitId);

  base::Subscription callback_;
};

}  // namespace ads
