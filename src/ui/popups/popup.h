#pragma once
#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"
#include "ui/popups/i_popup_manager.h"
#include "ui/popups/popup_trigger_config.h"

namespace ui {

template <class T>
foundation::ILogger& GetPopupsLogger(foundation::ILoggerFactory& factory) {
  return factory.GetLogger<T>({foundation::LoggingConstants::SdkTag, "Popups"});
}

// The base of all popups: due when the remote settings say so. Those with conditions of their own add them to these.
class Popup : public IPopup {
 public:
  using ConfigSource = foundation::IDataSource<PopupTriggerConfig>;

  // Without a source it is never due, and can only be shown.
  explicit Popup(ConfigSource* popupConfigDataSource) : popupConfigDataSource_(popupConfigDataSource) {}

  virtual foundation::ILogger& Logger() const = 0;
  bool ShouldIncrementAppStartCount(std::int32_t appStartCount) override;
  bool ShouldShow(const TriggerCondition& condition) override;

 private:
  PopupTriggerConfig Config() const;

  ConfigSource* popupConfigDataSource_;
};

}  // namespace ui
