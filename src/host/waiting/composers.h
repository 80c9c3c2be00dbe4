// What the app will have and can do without until then. Each stands where its module belongs and starts nothing; those
// that others ask give the answer of an app without that service.
#pragma once
#include "ads/no_ads.h"
#include "analytics/i_analytics.h"
#include "host/composers/composer.h"
#include "ui/popups/i_popup_manager.h"

namespace host::waiting {

struct AdvertisingIdComposer : Composer {
  static std::string AdvertisingId() { return "00000000-0000-0000-0000-000000000000"; }  // nobody may follow the player
};
struct GoogleCmpComposer : Composer {};
struct CrashlyticsComposer : Composer {};
struct OrdellComposer : Composer {};
struct PushNotificationsComposer : Composer {};
struct VelmorZendeskComposer : Composer {};
struct EventSchedulerComposer : Composer {};
struct AttributionComposer : Composer {};
struct LeaderboardsComposer : Composer {};
struct TelemetryComposer : Composer {};
struct VelmorLiveOpsComposer : Composer {};
struct VelmorPopupManagerComposer : Composer {};
struct AppsflyerComposer : Composer {};
struct RateUsComposer : Composer {};
struct VelmorAnalyticsComposer : Composer {};
struct HapticFeedbackComposer : Composer {};
struct InventoryComposer : Composer {};
struct BaseInventoryCheckerComposer : Composer {};
struct AchievementComposer : Composer {};
struct StatisticsComposer : Composer {};
struct TramComposer : Composer {};
struct AvatarsCustomisationManagerComposer : Composer {};
struct XpComposer : Composer {};
struct HapticComposer : Composer {};
struct ChangeHandComposer : Composer {};
struct PlayedCardsComposer : Composer {};
struct ReplayRoundPowerupComposer : Composer {};
struct HintComposer : Composer {};

struct VelmorAdsComposer : Composer {
  ads::NoAds adManager;
};

// No popup is ever shown.
class PopupManager : public ui::IPopupManager {
 public:
  void RegisterPopup(std::shared_ptr<ui::IPopup>) override {}
  void IncrementAppStartCount() override {}
  void IncrementGameStartCount() override {}
  base::Task<> ShowPopups(std::string) override { return base::Task<>::FromResult(); }
};
struct PopupsComposer : Composer {
  std::unique_ptr<ui::IPopupManager> popupManager = std::make_unique<PopupManager>();
};

// There is no server: the connection has ended as soon as it begins, and nobody fetches new settings.
struct GameServerComposer : Composer {
  static constexpr bool fetchesSettings = false;
  static base::Task<> Connect() { return base::Task<>::FromResult(); }
};

}  // namespace host::waiting
