/*
 * Decides whether the consent form is due, shows it, and passes the outcome on to the data
 * regulations and the analytics. The general popup rules and the consent manager must both agree
 * before it appears. Show goes on only after the player's answer, and then records either a denial
 * or an acceptance.
 */
#include "ads/consent/google_cmp_popup.h"

#include "analytics/i_analytics.h"
#include "base/number_format.h"

namespace ads {

namespace {

constexpr const char* gdprPopupType = "google_cmp_popup";

}  // namespace

GoogleCmpPopup::GoogleCmpPopup(ConfigSource* popupConfigDataSource, foundation::ILoggerFactory& loggerFactory,
                               analytics::IAnalytics& analytics,
                               foundation::IDataRegulationsInfoProvider& dataRegulations,
                               GoogleCmpManager& googleCmpManager)
    : Popup(popupConfigDataSource),
      analytics_(analytics),
      dataRegulations_(dataRegulations),
      googleCmpManager_(googleCmpManager),
      logger_(ui::GetPopupsLogger<GoogleCmpPopup>(loggerFactory)) {}

void GoogleCmpPopup::Log(const std::string& message) const {
  if (auto* info = logger_.Info()) info->Log(message);
}

bool GoogleCmpPopup::ShouldIncrementAppStartCount(std::int32_t appStartCount) {
  // Starts of the app count only while consent is required. The manager isn't asked at all if the
  // general rules already say no.
  return Popup::ShouldIncrementAppStartCount(appStartCount) && googleCmpManager_.ConsentRequired();
}

bool GoogleCmpPopup::ShouldShow(const ui::TriggerCondition& condition) {
  if (!googleCmpManager_.ValidateIntegration() || !Popup::ShouldShow(condition)) return false;
  const bool isRequired = googleCmpManager_.ConsentRequired();
  Log("ConsentRequired: " + base::BoolText(isRequired));
  return isRequired;
}

base::Task<> GoogleCmpPopup::Show(std::string source) {
  Log("GoogleCmpPopup.Show(" + source + ")");
  // Sent before the form is up, so a view counts even if the player never answers.
  analytics_.SendGdprViewEvent(gdprPopupType);
  co_await googleCmpManager_.ShowPopup();
  // One purpose is enough for consent. A text that can't be parsed counts as 0 purposes and so
  // ends as a denial.
  const bool hasConsent = googleCmpManager_.HasConsent();
  Log("GoogleCmpPopup.Show(" + source + ") Consent: " + base::BoolText(hasConsent));
  // A denial ends here: the consent event and its text are sent only after an acceptance.
  if (!hasConsent) co_return dataRegulations_.DenyGdprConsent();
  dataRegulations_.AcceptGdprConsent();
  analytics_.SendGoogleCmpGdprConsentEvent(gdprPopupType, googleCmpManager_.TransparencyConsentString());
}

}  // namespace ads
