#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "analytics/i_attribution_manager.h"
#include "base/json.h"
#include "liveops/i_account_info.h"

// What the game server is told, and what it answers.
namespace liveops::server {

// Of a request that was refused.
struct ErrorResponse {
  std::int64_t errorCode = 0;
  std::optional<std::string> message;

  static constexpr base::Named names[] = {{"errorCode", "code"}};
};
BOOST_DESCRIBE_STRUCT(ErrorResponse, (), (errorCode, message))

namespace GameServerErrorCodes {
inline constexpr std::int64_t TokenIsEmpty = 2000;
inline constexpr std::int64_t InvalidToken = 2020;
inline constexpr std::int64_t UserBanned = 3002;
}  // namespace GameServerErrorCodes

// ---- Requests

struct ScreenInfo {
  std::string height;
  std::string width;
  float dpi = 0;
};
BOOST_DESCRIBE_STRUCT(ScreenInfo, (), (height, width, dpi))

struct AttributionProviderInfo {
  analytics::AttributionData adjust;
};
BOOST_DESCRIBE_STRUCT(AttributionProviderInfo, (), (adjust))

// Of an install that the server knows by its token.
struct InitRequest {
  std::optional<std::string> userToken;
  std::string appVersion;
  std::string deviceId;
  std::string deviceModel;
  std::string operatingSystem;
  std::string languageCode;
  std::string advertisingId;
  std::int32_t sessionId = 0;
  ScreenInfo screen;
  std::string utcOffset;
  AttributionProviderInfo attribution;
  std::vector<std::string> installedApps;
  std::map<std::string, std::string> customAttributes;
  std::string installMode;
  std::string appSetId;
  std::string buildVariant;
  std::int64_t ramCapacity = 0;  // in megabytes

  static constexpr base::Named names[] = {{"userToken", "token"},
                                          {"deviceId", "idfv"},
                                          {"operatingSystem", "os"},
                                          {"advertisingId", "idfa"},
                                          {"installedApps", "installed_applications"},
                                          {"appSetId", "set_app_id"}};
};
BOOST_DESCRIBE_STRUCT(InitRequest, (),
                      (userToken, appVersion, deviceId, deviceModel, operatingSystem, languageCode, advertisingId,
                       sessionId, screen, utcOffset, attribution, installedApps, customAttributes, installMode,
                       appSetId, buildVariant, ramCapacity))

// Of one that it doesn't know yet.
struct InstallRequest : InitRequest {
  std::string appId;
  std::string installId;
  std::string externalId;
};
BOOST_DESCRIBE_STRUCT(InstallRequest, (InitRequest), (appId, installId, externalId))

// ---- Answers

struct ProgressInfo {
  std::int32_t version = 0;
  std::optional<std::string> installId;
  std::int32_t experiencePoints = 0;
  std::int32_t level = 0;
  std::int32_t balance = 0;
  std::int32_t hardBalance = 0;
  std::optional<std::string> minimumSupportedVersion;
  std::int64_t updatedAt = 0;
  base::Extension extensionData;

  static constexpr base::Named names[] = {{"experiencePoints", "xp"}};
};
BOOST_DESCRIBE_STRUCT(ProgressInfo, (),
                      (version, installId, experiencePoints, level, balance, hardBalance, minimumSupportedVersion,
                       updatedAt, extensionData))

struct InitResponse {
  std::optional<AccountInfo> account;
  base::Json settings;  // the remote settings; null without any
  std::optional<ProgressInfo> progress;
  std::optional<UpdateRequest> updateRequest;
  base::Extension extensionData;

  static constexpr base::Named names[] = {{"updateRequest", "update_required"}};
};
BOOST_DESCRIBE_STRUCT(InitResponse, (), (account, settings, progress, updateRequest, extensionData))

struct InstallResponse : InitResponse {
  std::optional<std::string> token;
};
BOOST_DESCRIBE_STRUCT(InstallResponse, (InitResponse), (token))

}  // namespace liveops::server
