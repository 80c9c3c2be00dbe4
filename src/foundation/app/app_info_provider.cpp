/*
 * Answers questions about the app from the facts of the device, the resource "AppData" and the
 * stored record of this install. Constructing the provider counts a start and saves the record.
 * Setters change the copy in memory first and then save the whole of it, so getters see a new
 * value at once.
 */
#include "foundation/app/app_info_provider.h"

#include <stdexcept>

#include "base/context.h"
#include "engine/device/device.h"
#include "foundation/app/command_line.h"

namespace foundation {

namespace {

const engine::DeviceFacts& Facts() { return base::Context::Current().Get<engine::Device>().Facts(); }

// The result refers to one of the arguments, so both must outlive it; the callers pass members of
// AppData.
template <class T>
const T& Choose(Environment environment, const T& production, const T& staging) {
  if (environment == Environment::Production) return production;
  if (environment == Environment::Staging) return staging;
  throw std::out_of_range("there is no such environment: " + std::to_string(int(environment)));
}

// A stored version that makes no sense counts as none.
SemanticVersion Previous(const std::optional<std::string>& stored, const SemanticVersion& current) try {
  // Without a stored version, as on the first start, the previous version equals the present one.
  return stored ? SemanticVersion(*stored) : current;
} catch (const std::invalid_argument&) {
  return current;
}

}  // namespace

const std::string& AppData::GetBaseUri(foundation::Environment of) const {
  return Choose(of, productionBaseUri, stagingBaseUri);
}

const std::string& AppData::GetSignatureKey(foundation::Environment of) const {
  return Choose(of, productionSignatureKey, stagingSignatureKey);
}

std::optional<std::string> AppData::TrimmedBaseUri(foundation::Environment of) const {
  const auto& uri = GetBaseUri(of);
  const auto start = uri.find_first_not_of('/');
  // An empty address, or one of slashes alone, has no start, and substr must not be reached with
  // npos.
  if (start == uri.npos) return std::nullopt;
  // "/host/" starts at 1 and ends at 4, so 4 + 1 - 1 = 4 characters remain: "host".
  return uri.substr(start, uri.find_last_not_of('/') + 1 - start);
}

std::optional<std::string> AppData::GetGameRuntimeUri(foundation::Environment of) const {
  constexpr int apiVersion = 4;
  const auto uri = TrimmedBaseUri(of);
  return uri ? std::optional(*uri + "/api/v" + std::to_string(apiVersion) + "/") : std::nullopt;
}

AppInfoData AppInfoData::New() {
  auto& context = base::Context::Current();
  AppInfoData data;
  data.installDate = context.Clock().UtcNow();
  data.installId = context.Randomness().NextId();
  data.externalId = context.Randomness().NextId();
  return data;
}

AppInfoProvider::AppInfoProvider(IDataSource<DebugConfig>& debugConfigSource, Sources sources)
    : appData_(ResourcesDataSource<AppData>("AppData").Load().result),
      debugConfigSource_(debugConfigSource),
      sources_(std::move(sources)),
      previousAppVersion_(Previous(appInfoData_.appVersion, AppVersion())) {
  // previousAppVersion_ has taken the stored version by now, which the next line overwrites. A new
  // record counts from 0, so its first start makes 1, and FirstStartup() looks for that.
  ++appInfoData_.appStartCount;
  appInfoData_.appVersion = AppVersion().ToString();
  appInfoDataSource_.Save(appInfoData_);
}

std::string AppInfoProvider::BuildNumber() const { return Facts().buildNumber; }
SemanticVersion AppInfoProvider::AppVersion() const { return SemanticVersion(Facts().appVersion); }
std::string AppInfoProvider::OperatingSystem() const { return Facts().operatingSystem; }
std::string AppInfoProvider::Idfv() const { return Facts().uniqueId; }

bool AppInfoProvider::IsDebugMode() const {
  // The option's presence is enough, whatever its value; the settings are not loaded then.
  if (CommandLine::Get("debug")) return true;
  const auto config = debugConfigSource_.Load();
  return !config.IsError() && config.result.isDebugMode;
}

void AppInfoProvider::SetGameServerToken(std::optional<std::string> token) {
  appInfoData_.gameServerToken = std::move(token);
  appInfoDataSource_.Save(appInfoData_);
}

void AppInfoProvider::SetAccountInfo(std::optional<liveops::AccountInfo> accountInfo) {
  appInfoData_.accountInfo = std::move(accountInfo);
  appInfoDataSource_.Save(appInfoData_);
}

void DataRegulationsInfoProvider::SetGdprConsentStatus(foundation::GdprConsentStatus status) {
  data_.gdprConsentStatus = status;
  // Saved before the listeners are told, and they are told even if the status is the same as
  // before.
  dataSource_.Save(data_);
  changed_(status);
}

}  // namespace foundation
