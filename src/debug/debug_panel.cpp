/*
 * Runs the testers' panel: Init takes the context and has to come first, since the tabs and
 * commands read it. The rows are made by the functions in tabs/ and handed to the menu, which
 * shows them. They are made ahead of being opened, so Info is made again on Maximize and ShowTabs,
 * and all of them on Refresh.
 */
#include "debug/debug_panel.h"

#include <algorithm>
#include <ranges>

#include "base/context.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "engine/device/device.h"
#include "foundation/i_app_info_provider.h"

namespace debug {
namespace {

constexpr int shownLogLines = 50;

}  // namespace

void DebugPanel::Init(DebugPanelContext context) {
  context_.emplace(std::move(context));
  Minimize();
  CreateTabs();
  menu.ShowTabs();
  version->SetText("Version: " + context_->appInfo.AppVersion().ToString() + " (" + context_->appInfo.BuildNumber() +
                   ")");
  bannerPadding->Init(context_->adManager, context_->screenManager);
  // A game that began before the panel existed is caught up with here.
  if (const auto game = context_->currentGame()) OnGameStarted(game);
}

void DebugPanel::OnGameStarted(const std::shared_ptr<game::Game>& game) const {
  if (!context_->save.Get<bool>(ShowBotCardsKey)) return;
  gamePanel->Object().SetActive(true);
  gamePanel->OnGameStarted(game);
}

// The choice is saved, so OnGameStarted follows it for later games, while the present one is
// handed over at once.
void DebugPanel::ShowBotCards(bool areShown) const {
  context_->save.Set(ShowBotCardsKey, areShown);
  gamePanel->Object().SetActive(areShown);
  if (const auto game = context_->currentGame(); areShown && game) gamePanel->OnGameStarted(game);
}

void DebugPanel::Maximize() {
  RefreshInfo();
  Show(true);
}

void DebugPanel::ShowTabs() {
  // With the rows hidden first, SetRows only stores the new Info and doesn't draw it just before
  // it goes.
  menu.ShowTabs();
  RefreshInfo();
}

// The game that is played has other seeds by now. What was chosen on other tabs stays.
void DebugPanel::RefreshInfo() { menu.SetRows("Info", InfoTab(*context_)); }

void DebugPanel::Show(bool isMaximized) {
  minimized->SetActive(!isMaximized);
  maximized->SetActive(isMaximized);
}

void DebugPanel::Refresh() {
  menu.Clear();
  CreateTabs();
  CreateButtons();
  // Clear has destroyed the rows but not the name of the open tab, which is enough to show it
  // again.
  if (!menu.CurrentTab().empty()) menu.ChangeTab(menu.CurrentTab());
}

void DebugPanel::CreateTabs() {
  // The names are keys as well as labels: RefreshInfo finds its tab by "Info".
  menu.BindModelsToTab({{"Info", InfoTab(*context_)},
                        {"Other", OtherTab(*this)},
                        {"Game", GameTab(*this)},
                        {"Resume Game", resumeGame_.Rows(*this)},
                        {"Profile", ProfileTab(*context_)},
                        {"Leaderboard", LeaderboardTab(*context_)},
                        {"Haptic", HapticTab(*context_)},
                        {"Screens", ScreenTab(*this)},
                        {"Player Icons Animations", PlayerIconsAnimations(*context_)},
                        {"Achievements", achievements_.Rows(*this)}});
}

void DebugPanel::CreateButtons() const {
  menu.BindButtonModelsToTab(
      {std::make_shared<ui::elements::Button>("Show Ads debug screen", context_->showAdsDebugScreen)});
}

// The newest line first; copied as a whole they are in their order.
void DebugPanel::ShowLog() {
  const auto& lines = base::Context::Current().Log().Lines();
  std::string all;
  for (const auto& line : lines) all += line.text + "\n";
  // The button keeps its own copy of the text, so it gives the whole log as it was when the rows
  // were made, not just the lines shown.
  Elements rows{Button("Copy all", [all] { base::Context::Current().Get<engine::Device>().SetClipboard(all); })};
  // Of 120 lines this shows the 120th down to the 71st.
  for (const auto& line : lines | std::views::reverse | std::views::take(shownLogLines))
    rows.push_back(Copyable("{0}", line.text));
  menu.ShowRows("Log", std::move(rows));
}

}  // namespace debug
