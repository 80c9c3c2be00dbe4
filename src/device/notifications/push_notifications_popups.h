#pragma once
#include <boost/describe/class.hpp>

#include "device/notifications/i_push_notifications.h"
#include "ui/native_popup.h"
#include "ui/popups/localization_helper.h"
#include "ui/popups/popup.h"

namespace device {

struct PushNotificationsPopupConfig {
  bool shouldShowPushPreemptivePopup = false;  // a question of our own comes before the phone's
};
BOOST_DESCRIBE_STRUCT(PushNotificationsPopupConfig, (), (shouldShowPushPreemptivePopup))

// Asks who hasn't decided yet.
class PushNotificationsPopup : public ui::Popup {
 public:
  using Config = foundation::IDataSource<PushNotificationsPopupConfig>;

  PushNotificationsPopup(ConfigSource* popupConfigDataSource, Config& config, foundation::ILoggerFactory& loggerFactory,
                         IPushNotifications& pushNotifications);

  std::string Name() const override { return "Allow_Notifications"; }
  foundation::ILogger& Logger() const override { return logger_; }
  bool ShouldShow(const ui::TriggerCondition& condition) override;
  base::Task<> Show(std::string source) override;

 protected:
  // Whether the phone shall ask after this. There is nothing to explain yet.
  virtual base::Task<bool> ShowExplainerPopup() { return base::Task<bool>::FromResult(true); }

 private:
  Config& config_;
  IPushNotifications& pushNotifications_;
  foundation::ILogger& logger_;
};

// Leads who said no to the phone's settings, the only place where that can be changed.
class PushNotificationsRetryPopup : public ui::Popup {
 public:
  PushNotificationsRetryPopup(ConfigSource* popupConfigDataSource, foundation::ILoggerFactory& loggerFactory,
                              IPushNotifications& pushNotifications, const ui::ILocalizationHelper& texts,
                              ui::INativePopup& nativePopup);

  std::string Name() const override { return "PushNotifications_Retry_OptIn"; }
  foundation::ILogger& Logger() const override { return logger_; }
  bool ShouldShow(const ui::TriggerCondition& condition) override;
  base::Task<> Show(std::string source) override;

 private:
  std::string Text(const std::string& part, const std::string& otherwise) const;

  IPushNotifications& pushNotifications_;
  const ui::ILocalizationHelper& texts_;
  ui::INativePopup& nativePopup_;
  foundation::ILogger& logger_;
};

}  // namespace device
