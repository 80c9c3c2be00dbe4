/*
 * Holds what the app knows about itself and this install: settings read once, a record that is
 * loaded at construction and saved after changes, and a consent status in a record of its own.
 * AppInfoProvider answers from these copies in memory, while device facts, the debug switch, the
 * advertising id and the language are asked for anew at each call. Its members are made in the
 * order of their declaration, and later ones need earlier ones.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <functional>
#include <optional>
#include <string>

#include "foundation/data/file_data_source.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_data_source.h"

namespace foundation {

// The app's own settings, the resource "AppData". The addresses of the real servers belong there.
struct AppData {
  std::string appId;
  std::string productionBaseUri = "http://localhost:8080";
  std::string productionSignatureKey;
  std::string stagingBaseUri = "http://localhost:8080";
  std::string stagingSignatureKey;
  // Picks the address and key behind ServerUrl(), GameRuntimeUri() and SignatureKey(); Staging
  // unless the resource says otherwise.
  foundation::Environment environment = Environment::Staging;
  std::string buildVariant = "default";

  // Exactly as written in the settings, outer slashes included, and possibly empty. The reference
  // lives as long as this object. Throws std::out_of_range for an environment other than
  // production and staging.
  const std::string& GetBaseUri(foundation::Environment of) const;
  const std::string& GetSignatureKey(foundation::Environment of) const;
  // These two are nothing without a base address.
  std::optional<std::string> ServerUrl() const { return TrimmedBaseUri(environment); }
  std::optional<std::string> GetGameRuntimeUri(foundation::Environment of) const;

 private:
  std::optional<std::string> TrimmedBaseUri(foundation::Environment of) const;
};
// Only members listed here are described, so a new one must be added for code that walks the
// description to see it.
BOOST_DESCRIBE_STRUCT(AppData, (),
                      (appId, productionBaseUri, productionSignatureKey, stagingBaseUri, stagingSignatureKey,
                       environment, buildVariant))

// What is known about this install, kept in "AppInfo/AppInfoData.json".
struct AppInfoData {
  base::DateTime installDate;
  // The constructor of AppInfoProvider raises this before anybody can ask, so the first start sees
  // 1.
  std::int32_t appStartCount = 0;
  std::optional<std::string> appVersion;  // of the last start
  std::optional<std::string> installId;
  std::optional<std::string> externalId;
  std::optional<std::string> gameServerToken;
  std::optional<liveops::AccountInfo> accountInfo;

  static constexpr const char* Path = "AppInfo/AppInfoData.json";
  // Of an install that begins now.
  static AppInfoData New();
};
BOOST_DESCRIBE_STRUCT(AppInfoData, (),
                      (installDate, appStartCount, appVersion, installId, externalId, gameServerToken, accountInfo))

struct DataRegulationsInfoData {
  foundation::GdprConsentStatus gdprConsentStatus = GdprConsentStatus::NotDetermined;

  static constexpr const char* Path = "AppInfo/DataRegulationsInfoData.json";
};
BOOST_DESCRIBE_STRUCT(DataRegulationsInfoData, (), (gdprConsentStatus))

// The part "debug" of the remote settings.
struct DebugConfig {
  bool isDebugMode = false;
};
BOOST_DESCRIBE_STRUCT(DebugConfig, (), (isDebugMode))

// Making one counts a start of the app: there is only one.
class AppInfoProvider final : public IAppInfoProvider {
 public:
  // Known to services that come later.
  struct Sources {
    // Both are called at each question and not in the constructor, so the services behind them may
    // be made later. An empty function throws std::bad_function_call when called.
    std::function<std::string()> advertisingId;
    std::function<std::string()> currentLanguageCode;
  };

  AppInfoProvider(IDataSource<DebugConfig>& debugConfigSource, Sources sources);

  std::string AppId() const override { return appData_.appId; }
  std::string BuildVariant() const override { return appData_.buildVariant; }
  std::string BuildNumber() const override;
  SemanticVersion AppVersion() const override;
  // Equal to AppVersion() on the first start and when the stored version could not be parsed.
  SemanticVersion PreviousAppVersion() const override { return previousAppVersion_; }
  bool IsDebugMode() const override;
  std::string CurrentLanguageCode() const override { return sources_.currentLanguageCode(); }

  std::string OperatingSystem() const override;
  std::string Idfv() const override;
  std::string AdvertisingId() const override { return sources_.advertisingId(); }

  std::string InstallId() const override { return appInfoData_.installId.value_or(""); }
  std::string ExternalId() const override { return appInfoData_.externalId.value_or(""); }
  base::DateTime InstallDate() const override { return appInfoData_.installDate; }
  std::int32_t AppStartCount() const override { return appInfoData_.appStartCount; }
  // Stays true for the whole first run: the count rises only in the constructor.
  bool FirstStartup() const override { return AppStartCount() == 1; }

  // Inside the class this name hides the enumeration, which is why the type is written with its
  // namespace.
  foundation::Environment Environment() const override { return appData_.environment; }
  std::string GetBaseUri(foundation::Environment environment) const override {
    return appData_.GetBaseUri(environment);
  }
  std::optional<std::string> GetGameRuntimeUri(foundation::Environment environment) const override {
    return appData_.GetGameRuntimeUri(environment);
  }
  std::optional<std::string> GameRuntimeUri() const override { return GetGameRuntimeUri(Environment()); }
  std::string SignatureKey() const override { return appData_.GetSignatureKey(Environment()); }
  std::optional<std::string> GameServerToken() const override { return appInfoData_.gameServerToken; }
  void SetGameServerToken(std::optional<std::string> token) override;
  std::optional<liveops::AccountInfo> AccountInfo() const override { return appInfoData_.accountInfo; }
  void SetAccountInfo(std::optional<liveops::AccountInfo> accountInfo) override;
  std::optional<liveops::UpdateRequest> UpdateRequest() const override { return updateRequest_; }
  void SetUpdateRequest(std::optional<liveops::UpdateRequest> updateRequest) override {
    updateRequest_ = std::move(updateRequest);
  }

 private:
  AppData appData_;
  // Must outlive the provider; each IsDebugMode() without the option on the command line loads
  // from it.
  IDataSource<DebugConfig>& debugConfigSource_;
  Sources sources_;
  // New() is evaluated at each construction, even if a record is stored already, and draws two ids
  // each time.
  BackgroundDataSource<AppInfoData> appInfoDataSource_{AppInfoData::Path, AppInfoData::New(),
                                                       engine::SafeFrom::PowerFailure};
  // Needs the source above it, and previousAppVersion_ below reads this record in turn, so these
  // three must stay in this order.
  AppInfoData appInfoData_ = appInfoDataSource_.Load().result;
  SemanticVersion previousAppVersion_;
  // Held in memory only; it is gone when the program ends.
  std::optional<liveops::UpdateRequest> updateRequest_;
};

// Keeps the consent status apart from the install's record and tells listeners of each call that
// sets it.
class DataRegulationsInfoProvider final : public IDataRegulationsInfoProvider {
 public:
  foundation::GdprConsentStatus GdprConsentStatus() const override { return data_.gdprConsentStatus; }
  void SetGdprConsentStatus(foundation::GdprConsentStatus status) override;
  base::Event<foundation::GdprConsentStatus>& GdprConsentStatusChanged() override { return changed_; }

 private:
  BackgroundDataSource<DataRegulationsInfoData> dataSource_{
      DataRegulationsInfoData::Path, {}, engine::SafeFrom::PowerFailure};
  DataRegulationsInfoData data_ = dataSource_.Load().result;
  base::Event<foundation::GdprConsentStatus> changed_;
};

}  // namespace foundation
