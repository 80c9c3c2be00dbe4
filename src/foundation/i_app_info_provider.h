#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>

#include "base/date_time.h"
#include "base/event.h"
#include "foundation/i_semantic_version.h"
#include "liveops/i_account_info.h"

namespace foundation {

// The servers that the app talks to.
enum class Environment { Production, Staging };
BOOST_DESCRIBE_ENUM(Environment, Production, Staging)

// Which app this is, which build of it, on which device and in which install.
class IAppInfoProvider {
 public:
  virtual ~IAppInfoProvider() = default;

  // ---- The app
  virtual std::string AppId() const = 0;
  virtual std::string BuildVariant() const = 0;
  virtual std::string BuildNumber() const = 0;
  virtual SemanticVersion AppVersion() const = 0;
  // Differs from the present one on the first start after an update only.
  virtual SemanticVersion PreviousAppVersion() const = 0;
  virtual bool IsDebugMode() const = 0;
  virtual std::string CurrentLanguageCode() const = 0;

  // ---- The device
  virtual std::string OperatingSystem() const = 0;
  virtual std::string Idfv() const = 0;
  virtual std::string AdvertisingId() const = 0;

  // ---- The install
  virtual std::string InstallId() const = 0;
  virtual std::string ExternalId() const = 0;
  virtual base::DateTime InstallDate() const = 0;
  virtual std::int32_t AppStartCount() const = 0;
  virtual bool FirstStartup() const = 0;

  // ---- The game server
  virtual foundation::Environment Environment() const = 0;
  // These two throw std::out_of_range for an environment that doesn't exist.
  virtual std::string GetBaseUri(foundation::Environment environment) const = 0;
  // Nothing without a base address.
  virtual std::optional<std::string> GetGameRuntimeUri(foundation::Environment environment) const = 0;
  virtual std::optional<std::string> GameRuntimeUri() const = 0;
  // Secret, as the token is. Empty without one.
  virtual std::string SignatureKey() const = 0;
  virtual std::optional<std::string> GameServerToken() const = 0;
  virtual void SetGameServerToken(std::optional<std::string> token) = 0;
  // Nothing until the server has answered for the first time.
  virtual std::optional<liveops::AccountInfo> AccountInfo() const = 0;
  virtual void SetAccountInfo(std::optional<liveops::AccountInfo> accountInfo) = 0;
  // Forgotten with the end of the program.
  virtual std::optional<liveops::UpdateRequest> UpdateRequest() const = 0;
  virtual void SetUpdateRequest(std::optional<liveops::UpdateRequest> updateRequest) = 0;
};

enum class GdprConsentStatus { NotDetermined, Accepted, Denied };
BOOST_DESCRIBE_ENUM(GdprConsentStatus, NotDetermined, Accepted, Denied)

class IDataRegulationsInfoProvider {
 public:
  virtual ~IDataRegulationsInfoProvider() = default;

  virtual foundation::GdprConsentStatus GdprConsentStatus() const = 0;
  virtual void SetGdprConsentStatus(foundation::GdprConsentStatus status) = 0;
  // With every answer, also with the same one again.
  virtual base::Event<foundation::GdprConsentStatus>& GdprConsentStatusChanged() = 0;

  void AcceptGdprConsent() { SetGdprConsentStatus(GdprConsentStatus::Accepted); }
  void DenyGdprConsent() { SetGdprConsentStatus(GdprConsentStatus::Denied); }
};

}  // namespace foundation
