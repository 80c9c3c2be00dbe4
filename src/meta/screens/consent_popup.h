#pragma once
#include <functional>
#include <string>

#include "engine/ui/pointer.h"
#include "foundation/i_app_info_provider.h"
#include "ui/popups/popup.h"
#include "ui/screens/ui_screen.h"

namespace analytics {
class IAnalytics;
}
namespace engine {
class IPreferences;
}
namespace ui {
class INavigation;
}

namespace meta {

struct VelmorGdprPopupIntent {
  foundation::IDataRegulationsInfoProvider& dataRegulation;
  std::string source;  // what opened the popup
  analytics::IAnalytics& analytics;
};

// Says what becomes of the player's data. Going on means consenting. The id of a link in its texts is a web address, or
// the term of one.
class VelmorGdprPopup : public ui::UIScreen<VelmorGdprPopupIntent>, public engine::IClickHandler {
 public:
  // One of them is shown, by the kind of phone.
  engine::Ref<engine::SceneObject> iOSPopup;
  engine::Ref<engine::SceneObject> androidPopup;

  void OnScreenLoaded() override;
  void OnContinue();
  void PointerClicked(const engine::PointerEvent& event) override;
};
BOOST_DESCRIBE_STRUCT(VelmorGdprPopup, (ui::UIScreen<VelmorGdprPopupIntent>), (iOSPopup, androidPopup))

// Offers it where the law asks for it, until the player has accepted.
class VelmorNativeGdprPopup : public ui::Popup {
 public:
  // 1: the law applies to this player.
  static constexpr auto AppliesKey = "QLX_PopupManager_AppliesForGDPR";

  VelmorNativeGdprPopup(ConfigSource* popupConfigDataSource, foundation::IDataRegulationsInfoProvider& dataRegulation,
                        ui::INavigation& navigation, analytics::IAnalytics& analytics,
                        foundation::ILoggerFactory& loggerFactory);

  // Until somebody knows better, it applies to everybody: asking once too often does no harm.
  static void AssumeItApplies(engine::IPreferences& preferences);

  std::string Name() const override { return "GDPR"; }
  foundation::ILogger& Logger() const override { return logger_; }
  bool ShouldShow(const ui::TriggerCondition& condition) override;
  base::Task<> Show(std::string source) override;

 private:
  foundation::IDataRegulationsInfoProvider& dataRegulation_;
  ui::INavigation& navigation_;
  analytics::IAnalytics& analytics_;
  foundation::ILogger& logger_;
};

}  // namespace meta
