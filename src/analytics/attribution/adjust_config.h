#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "base/record.h"

namespace foundation {
class ValidationResult;
}

namespace analytics {

// What the app is to Adjust: the resource "AdjustConfig".
struct AdjustConfig {
  static constexpr const char* FileName = "AdjustConfig";

  std::string iosAppToken;
  std::string androidAppToken;
  std::string facebookAppId;
  bool isSandboxEnabled = false;
  bool isVerboseLogsEnabled = false;
};
BOOST_DESCRIBE_STRUCT(AdjustConfig, (),
                      (iosAppToken, androidAppToken, facebookAppId, isSandboxEnabled, isVerboseLogsEnabled))

// The remote settings "configs.adjust_config": by their names, the events that Adjust wants, and its tokens for them.
struct AdjustRemoteConfig {
  static constexpr const char* RemoteConfigKey = "configs.adjust_config";
  using Tokens = std::optional<std::map<std::string, std::string>>;

  Tokens iosTokenRemap{};
  Tokens androidTokenRemap{};
  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(AdjustRemoteConfig, (), (iosTokenRemap, androidTokenRemap))

// A member of the remote settings themselves. The app has no use for it, but it has to be in order.
struct AttributionConfig {
  std::int32_t attConsentTimeout = 0;
  static constexpr base::Named names[] = {{"attConsentTimeout", "appsflyer_att_timeout"}};
};
BOOST_DESCRIBE_STRUCT(AttributionConfig, (), (attConsentTimeout))

}  // namespace analytics
