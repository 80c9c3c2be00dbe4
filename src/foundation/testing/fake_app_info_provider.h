/*
 * Stands in for the real app info with plain public fields: a test writes a field, and the
 * matching getter returns it at the next call. Code under test may also write back through the
 * three setters, which end in the same fields, so a test can read there what was stored. Nothing
 * is saved or checked here, and a few getters derive their answer from a field instead of
 * returning it.
 */
#pragma once
#include <string>
#include <utility>

#include "foundation/i_app_info_provider.h"

namespace foundation::testing {

// An app that is whatever the test says.
struct FakeAppInfoProvider final : IAppInfoProvider {
  std::string appId = "app";
  std::string buildVariant = "default";
  std::string buildNumber = "1";
  std::string appVersion = "1.2.0";
  // Equal to appVersion by default, as after a start without an update. Change just one of the two
  // to play an update.
  std::string previousAppVersion = "1.2.0";
  bool isDebugMode = false;
  std::string currentLanguageCode = "en";
  std::string operatingSystem = "Android OS 13";
  std::string idfv = "device-id";
  std::string advertisingId = "advertising-id";
  std::string installId = "install-id";
  std::string externalId = "external-id";
  base::DateTime installDate = base::DateTime::Utc(2026, 1, 1);
  std::int32_t appStartCount = 1;
  foundation::Environment environment = foundation::Environment::Staging;
  std::string baseUri = "http://server";
  std::string signatureKey;
  // This and the two fields below stay absent until the test or a setter fills them.
  std::optional<std::string> gameServerToken;
  std::optional<liveops::AccountInfo> accountInfo;
  std::optional<liveops::UpdateRequest> updateRequest;

  std::string AppId() const override { return appId; }
  std::string BuildVariant() const override { return buildVariant; }
  std::string BuildNumber() const override { return buildNumber; }
  // The text is parsed at each call, so a malformed version in the field throws here and not where
  // the test set it.
  SemanticVersion AppVersion() const override { return SemanticVersion(appVersion); }
  SemanticVersion PreviousAppVersion() const override { return SemanticVersion(previousAppVersion); }
  bool IsDebugMode() const override { return isDebugMode; }
  std::string CurrentLanguageCode() const override { return currentLanguageCode; }
  std::string OperatingSystem() const override { return operatingSystem; }
  std::string Idfv() const override { return idfv; }
  std::string AdvertisingId() const override { return advertisingId; }
  std::string InstallId() const override { return installId; }
  std::string ExternalId() const override { return externalId; }
  base::DateTime InstallDate() const override { return installDate; }
  std::int32_t AppStartCount() const override { return appStartCount; }
  // Follows from the counter: 1 means a first start, and a test that sets 2 gets a returning
  // player.
  bool FirstStartup() const override { return appStartCount == 1; }
  foundation::Environment Environment() const override { return environment; }
  std::string GetBaseUri(foundation::Environment) const override { return baseUri; }
  std::optional<std::string> GetGameRuntimeUri(foundation::Environment) const override { return baseUri + "/api/v4/"; }
  std::optional<std::string> GameRuntimeUri() const override { return GetGameRuntimeUri(environment); }
  std::string SignatureKey() const override { return signatureKey; }
  std::optional<std::string> GameServerToken() const override { return gameServerToken; }
  void SetGameServerToken(std::optional<std::string> token) override { gameServerToken = std::move(token); }
  std::optional<liveops::AccountInfo> AccountInfo() const override { return accountInfo; }
  void SetAccountInfo(std::optional<liveops::AccountInfo> info) override { accountInfo = std::move(info); }
  std::optional<liveops::UpdateRequest> UpdateRequest() const override { return updateRequest; }
  void SetUpdateRequest(std::optional<liveops::UpdateRequest> request) override { updateRequest = std::move(request); }
};

}  // namespace foundation::testing
