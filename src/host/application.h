#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "debug/entry.h"
#include "device/sound/sound_manager.h"
#include "engine/scene/component.h"
#include "game/app/controller.h"
#include "host/host.h"
#include "meta/power_ups/rewarded_ad_item_provider.h"
#include "table/screen/game_screen_factory.h"

namespace host {

// The entry component: it composes the app, and from then on there is one game, its own. It decides which one is next.
class Application : public engine::Component {
 public:
  using Source = game::GameFactory::Source;  // why a game is started

  // Wired by the first scene.
  engine::Ref<ui::ResourcesNavigationScreen> navigation;
  engine::Ref<ui::ScreenManager> screenManager;
  engine::Ref<device::SoundManager> soundManager;
  engine::Ref<ads::AdBlocker> adBlocker;
  std::string screenTemplateNames;  // the file in assets/settings
  debug::Debug debug;

  host::Host& Host() const { return *host_; }
  // Of the game that was started last; without a game before the first one.
  const game::Controller& Controller() const { return controller_; }
  // The first game can be played.
  bool IsPlayable() const { return isPlayable_; }

  // Another game, because the player or the table wants it. While one is on its way, further requests are for the same.
  base::Task<> OnNewGame(std::string source);
  base::Task<> ShowFinishedCompetitions();
  void Leave();
  // Deletes all preferences, for whoever wants to begin anew.
  static void ClearPrefs();

 protected:
  void Start() override;
  void Destroyed() override;

 private:
  // ---- From the start of the app to its first game
  base::Task<> Run();
  ui::ScreenTemplateNamesContainer ReadScreenNames() const;
  void PrepareScreens() const;
  void SetUpHost();
  base::Task<> TellWhoPlays();
  void SetUpGameScreen();
  template <class TManager>
  meta::IRewardedAdItemProvider& RewardWith(std::string_view itemType, TManager& manager);
  base::Task<> PrepareFirstGame();
  base::Task<> WaitForSettings();
  void SendAppStart();

  // ---- For testers
  base::Task<> ShowDebugPanel();
  debug::DebugPanelContext DebugContext();
  base::Task<> StartPreparedGame(std::shared_ptr<game::Game> game);

  // ---- Which game is next
  base::Task<bool> ResumeGame();
  std::shared_ptr<game::Game> LoadGame() const;
  static bool FinaliseIfGameIsFinished(const game::Game& game);
  base::Task<> NewGame(Source source);
  base::Task<> StartGame(std::shared_ptr<game::Game> game);
  base::Task<> ShowPopups(std::string source);
  base::Task<> ShowOverSplash(std::string what, std::function<base::Task<>()> show);

  std::string LastSeed() const;

  void OnSessionResumed();
  void OnSessionEnded();

  std::shared_ptr<host::Host> host_;
  std::vector<std::unique_ptr<meta::IRewardedAdItemProvider>> rewards_;
  std::optional<table::GameScreenFactory> gameScreenFactory_;
  engine::Ref<table::GameScreen> gameScreen_;
  std::optional<base::Task<>> initCall_;
  game::Controller controller_;
  bool isStartingGame_ = false;
  bool isPlayable_ = false;
  std::vector<base::Subscription> subscriptions_;
};
BOOST_DESCRIBE_STRUCT(Application, (engine::Component),
                      (navigation, screenManager, soundManager, adBlocker, screenTemplateNames, debug))

}  // namespace host
