/*
 * Decides when the player must be asked for consent, shows the question and records the answer.
 * VelmorNativeGdprPopup is the gate: its ShouldShow combines the general popup conditions with the
 * stored applies flag and the consent status, and its Show pushes the VelmorGdprPopup screen and
 * waits until it has closed. The screen gets the regulation provider and analytics through its
 * intent, and OnContinue passes the acceptance to both.
 */
#include "meta/screens/consent_popup.h"

#include "analytics/i_analytics.h"
#include "base/waits.h"
#include "engine/device/device.h"
#include "engine/i_preferences.h"
#include "engine/ui/text.h"
#include "ui/localization_utils.h"
#include "ui/screens/navigation.h"

namespace meta {
namespace {

constexpr auto consentType = "gdpr_popup";
constexpr double sightOfSplash = 0.9;  // before anybody asks questions, the player sees whose game this is

engine::Device& ThisDevice() { return base::Context::Current().Get<engine::Device>(); }

}  // namespace

// ---- The popup

void VelmorGdprPopup::OnScreenLoaded() {
  // A system text such as "iOS 17" picks the iOS body; every other text, even an empty one, picks
  // the Android body, so exactly one is active.
  const bool isIOS = ThisDevice().Facts().operatingSystem.starts_with("iOS");
  iOSPopup->SetActive(isIOS);
  androidPopup->SetActive(!isIOS);
  Intent().analytics.SendGdprViewEvent(consentType);
}

void VelmorGdprPopup::OnContinue() {
  // A second tap while the screen is closing must not record and report the consent again.
  if (IsClosing()) return;
  ThisDevice().limitsUserTracking = false;
  Intent().dataRegulation.AcceptGdprConsent();
  Intent().analytics.SendGdprConsentEvent(consentType);
  Close();
}

void VelmorGdprPopup::PointerClicked(const engine::PointerEvent& event) {
  // The first text with a link under the pointer wins, and the return ends the search, so one tap
  // opens one page at most.
  for (auto* text : Object().FindAllBelow<engine::Text>())
    if (const auto link = text->LinkAt(event.position); !link.empty())
      return void(ThisDevice().OpenUrl(ui::LocalizationUtils::GetLocalizedText(link, link)));
}

// ---- When it is due

VelmorNativeGdprPopup::VelmorNativeGdprPopup(ConfigSource* popupConfigDataSource,
                                             foundation::IDataRegulationsInfoProvider& dataRegulation,
                                             ui::INavigation& navigation, analytics::IAnalytics& analytics,
                                             foundation::ILoggerFactory& loggerFactory)
    : Popup(popupConfigDataSource),
      dataRegulation_(dataRegulation),
      navigation_(navigation),
      analytics_(analytics),
      logger_(ui::GetPopupsLogger<VelmorNativeGdprPopup>(loggerFactory)) {}

void VelmorNativeGdprPopup::AssumeItApplies(engine::IPreferences& preferences) {
  // Writes only where nothing is stored: an earlier 0 stays 0.
  if (!preferences.HasKey(AppliesKey)) preferences.SetInt(AppliesKey, 1);
}

bool VelmorNativeGdprPopup::ShouldShow(const ui::TriggerCondition& condition) {
  if (!Popup::ShouldShow(condition)) return false;
  const int applies = base::Context::Current().Get<engine::IPreferences>().GetInt(AppliesKey);
  const auto status = dataRegulation_.GdprConsentStatus();
  // The logger gives null when this level is off, and then the message isn't even built.
  if (auto* info = logger_.Info())
    info->Log("AppliesForGDPR: " + std::to_string(applies) + " HasGDPRConsentStatus: " + base::EnumText(status));
  return applies == 1 && status != foundation::GdprConsentStatus::Accepted;
}

base::Task<> VelmorNativeGdprPopup::Show(std::string source) {
  co_await base::Delay(sightOfSplash);
  // The source is taken by value because the coroutine still needs it here, after the delay.
  co_await navigation_.Push<VelmorGdprPopup>({dataRegulation_, std::move(source), analytics_})->CloseTask();
}

}  // namespace meta
