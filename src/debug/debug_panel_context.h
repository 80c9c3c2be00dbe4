#pragma once
#include <functional>
#include <memory>
#include <string>

namespace ads {
class AdManager;
class AdsPreferences;
class IAdManager;
class IAdvertisingIdManager;
}  // namespace ads
namespace analytics {
class IAnalytics;
}
namespace device {
class HapticFeedbackManager;
class IPushNotifications;
class ISoundManager;
}  // namespace device
namespace foundation {
class IAppInfoProvider;
class IDateTimeProvider;
class LoggerSettings;
}  // namespace foundation
namespace game {
class AppData;
class Game;
class GameFactory;
class ISave;
}  // namespace game
namespace leaderboards {
class Leaderboards;
}
namespace meta {
class AchievementManager;
class IAvatars;
class IInventory;
class PersistentStatistics;
class RateUsFlowController;
class XpConfigManager;
}  // namespace meta
namespace support {
class IVelmorZendeskManager;
}
namespace ui {
class IPopupManagerDebugger;
class ResourcesNavigationScreen;
class ScreenManager;
}  // namespace ui

namespace debug {

// All that the testers' tools reach.
struct DebugPanelContext {
  // ---- The game
  game::AppData& appData;
  const game::GameFactory& gameFactory;
  game::ISave& save;
  // In place of the present one, which is left and forgotten. Nothing while another is on its way.
  std::function<void(std::shared_ptr<game::Game>)> startGame;
  std::function<std::shared_ptr<game::Game>()> currentGame;  // none before the first

  // ---- The player
  meta::PersistentStatistics& statistics;
  meta::IInventory& inventory;
  const meta::XpConfigManager& xpConfigManager;
  meta::AchievementManager& achievementManager;
  const meta::IAvatars& avatarsManager;
  meta::RateUsFlowController& rateUsFlowController;
  leaderboards::Leaderboards& leaderboards;

  // ---- What the player sees, hears and feels
  ui::ResourcesNavigationScreen& navigation;
  ui::ScreenManager& screenManager;
  ui::IPopupManagerDebugger& popupManager;
  device::ISoundManager& soundManager;
  device::HapticFeedbackManager& hapticManager;
  device::IPushNotifications& notifications;
  support::IVelmorZendeskManager& zendeskManager;

  // ---- The app
  const foundation::IAppInfoProvider& appInfo;
  const foundation::IDateTimeProvider& dates;
  foundation::LoggerSettings& loggerSettings;
  analytics::IAnalytics& analytics;
  std::function<void(bool)> setAttributionLogs;

  // ---- Advertisements
  ads::IAdManager& adManager;
  ads::AdManager& adNetworks;
  ads::AdsPreferences& adsPreferences;
  const ads::IAdvertisingIdManager& advertisingIdManager;
  std::function<void()> showAdsDebugScreen;
};

}  // namespace debug
