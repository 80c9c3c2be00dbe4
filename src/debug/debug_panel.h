#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "debug/debug_menu.h"
#include "debug/debug_panel_context.h"
#include "debug/game_panel.h"
#include "debug/tabs/achievements.h"
#include "debug/tabs/resume_game_tab.h"
#include "game/app/debug_game_factory.h"
#include "ui/adaptation/padding.h"

namespace debug {

// Lies over the running game and has every state of it one click away. What its commands are stands in tabs/.
class DebugPanel : public engine::Component {
 public:
  static constexpr auto ShowBotCardsKey = "Debug_ShowBotCards";

  engine::Ref<debug::GamePanel> gamePanel;
  engine::Ref<engine::SceneObject> minimized;
  engine::Ref<engine::SceneObject> maximized;
  DebugMenu menu;
  engine::Ref<engine::Text> version;
  engine::Ref<ui::BannerUiPaddingInPixels> bannerPadding;

  void Init(DebugPanelContext context);
  void OnGameStarted(const std::shared_ptr<game::Game>& game) const;

  // ---- For its controls
  void Minimize() { Show(false); }
  void Maximize();
  void ShowTabs();

  // ---- For its commands
  const DebugPanelContext& Context() const { return *context_; }
  game::DebugGameFactory Factory() const { return game::DebugGameFactory(context_->gameFactory); }
  // A row that starts a game. `make` is a method of the factory, or a function of it.
  template <class Make>
  std::shared_ptr<ui::elements::Button> Starts(std::string label, Make make) const {
    return std::make_shared<ui::elements::Button>(std::move(label),
                                                  [this, make] { Context().startGame(std::invoke(make, Factory())); });
  }
  // All rows anew, as things are now. The open tab stays open.
  void Refresh();
  void ShowBotCards(bool areShown) const;
  void ShowLog();

 private:
  void RefreshInfo();
  void Show(bool isMaximized);
  void CreateTabs();
  void CreateButtons() const;

  std::optional<DebugPanelContext> context_;
  ResumeGameTab resumeGame_;
  Achievements achievements_;
};
BOOST_DESCRIBE_STRUCT(DebugPanel, (engine::Component), (gamePanel, minimized, maximized, menu, version, bannerPadding))

}  // namespace debug
