#pragma once
#include <string>

#include "base/task.h"
#include "engine/scene/component.h"
#include "sdk/consent_platform.h"

namespace ads {

// Hears the consent platform.
class GoogleCMPCallback : public engine::Component {
 public:
  base::Completion<> consentInfoUpdated{*this};
  base::Event<const std::string&> formPresented;

  void OnRequestConsentInfoUpdateFinished(std::string message);
  void OnFormPresentationFinished(std::string tcString);
};
BOOST_DESCRIBE_STRUCT(GoogleCMPCallback, (engine::Component), ())

// The platform that asks players for their consent to personal advertisements.
class GoogleCmpManager {
 public:
  GoogleCmpManager();

  // The player's last answer in this run; empty before.
  const std::string& TransparencyConsentString() const { return tcString_; }
  bool HasConsent() const { return PurposesConsentsCount() > 0; }
  int PurposesConsentsCount() const;

  bool ConsentRequired();
  bool ValidateIntegration() { return platform_.ValidateIntegration(); }
  // Ends with the player's answer.
  base::Task<> ShowPopup();

 private:
  GoogleCMPCallback& Callback();

  sdk::IConsentPlatform& platform_;
  engine::Ref<GoogleCMPCallback> callback_;
  std::string tcString_;
};

}  // namespace ads
