#pragma once
#include <memory>
#include <string>

namespace sdk {

// Asks players what partners may do with their data, where the law wants it. It tells its news to the scene object
// GoogleCMPCallback: OnRequestConsentInfoUpdateFinished, once it knows whether it has to ask, and
// OnFormPresentationFinished with the player's answer, a text of the IAB's Transparency and Consent Framework.
class IConsentPlatform {
 public:
  virtual ~IConsentPlatform() = default;
  virtual bool ValidateIntegration() = 0;
  virtual bool ConsentRequired() = 0;
  virtual bool RequestConsentInfoUpdateFinished() = 0;
  // Always ends with the player's answer.
  virtual void ShowPopup() = 0;
  static std::shared_ptr<IConsentPlatform> Simulated();
};

// Asks until there is an answer, and keeps it on the phone.
struct SimulatedConsentPlatform final : IConsentPlatform {
  static constexpr const char* AnswerKey = "IABTCF_TCString";

  bool isValid = true;
  bool isUpdated = true;

  bool ValidateIntegration() override { return isValid; }
  bool ConsentRequired() override;
  bool RequestConsentInfoUpdateFinished() override { return isUpdated; }
  void ShowPopup() override;
};

}  // namespace sdk
