/*
 * Declares the popup that joins the general popup rules with the consent manager. The manager
 * knows whether consent is needed, shows the form and holds the answer; the popup reads it there
 * afterwards and reports it.
 */
#pragma once
#include "ads/consent/google_cmp_manager.h"
#include "foundation/i_app_info_provider.h"
#include "ui/popups/popup.h"

namespace analytics {
class IAnalytics;
}

namespace ads {

// Shows the consent platform's form where consent is required, and keeps what came of it.
class GoogleCmpPopup final : public ui::Popup {
 public:
  // All but the config source are taken by reference, and must outlive the popup.
  GoogleCmpPopup(ConfigSource* popupConfigDataSource, foundation::ILoggerFactory& loggerFactory,
                 analytics::IAnalytics& analytics, foundation::IDataRegulationsInfoProvider& dataRegulations,
                 GoogleCmpManager& googleCmpManager);

  std::string Name() const override { return "Google_CMP"; }
  foundation::ILogger& Logger() const override { return logger_; }
  bool ShouldIncrementAppStartCount(std::int32_t appStartCount) override;
  // May be true only if the integration is valid, the general rules allow it and consent is
  // required, asked in this order.
  bool ShouldShow(const ui::TriggerCondition& condition) override;
  base::Task<> Show(std::string source) override;

 private:
  void Log(const std::string& message) const;

  analytics::IAnalytics& analytics_;
  foundation::IDataRegulationsInfoProvider& dataRegulations_;
  GoogleCmpManager& googleCmpManager_;
  foundation::ILogger& logger_;
};

}  // namespace ads
