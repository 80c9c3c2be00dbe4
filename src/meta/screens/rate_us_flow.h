#pragma once
#include "meta/screens/rate_us_flow_controller.h"
#include "ui/popups/rate_us_popup.h"

namespace analytics {
class IAnalytics;
}
namespace support {
class IVelmorZendeskManager;
}
namespace ui {
class INavigation;
}

namespace meta {

// How a due ask reaches the player.
struct RateUsFlowExt {
  // After a won game. Ends when our own screen has closed; nobody waits for the store.
  static base::Task<bool> ShowPopupsFlow(RateUsFlowController& controller, ui::INavigation& navigation,
                                         support::IVelmorZendeskManager* zendeskManager,
                                         analytics::IAnalytics& analytics);
  static base::Task<bool> ShowCustomPopup(RateUsFlowController& controller, ui::INavigation& navigation,
                                          support::IVelmorZendeskManager* zendeskManager,
                                          analytics::IAnalytics& analytics);
  static base::Task<> ShowNativePopup(std::string source);
};

// The store's question as the remote settings place it: once, and only where the game doesn't ask by itself.
class VelmorRateUsPopup : public ui::RateUsPopup {
 public:
  static constexpr auto WasPopupShownKey = "popups.rate_us.was_shown";

  VelmorRateUsPopup(ConfigSource* popupConfigDataSource, foundation::ILoggerFactory& loggerFactory,
                    std::shared_ptr<ui::INativeReviewPlugin> nativeReviewPlugin, game::ISave& save,
                    const RateUsFlowController& rateUsFlowController)
      : RateUsPopup(popupConfigDataSource, loggerFactory, std::move(nativeReviewPlugin)),
        save_(save),
        rateUsFlowController_(rateUsFlowController) {}

  bool ShouldShow(const ui::TriggerCondition& condition) override;
  base::Task<> Show(std::string source) override;

 private:
  game::ISave& save_;
  const RateUsFlowController& rateUsFlowController_;
};

}  // namespace meta
