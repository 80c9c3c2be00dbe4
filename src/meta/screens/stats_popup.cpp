/*
 * Shows the player's figures for one target score and one difficulty, chosen by two tab switches.
 * Opening, changing a tab and resetting all end in ShowChosen, which reads both switches and fills
 * every figure anew, so the switches have to be set before it. Resetting asks first, then clears
 * the save and the statistics in memory.
 */
#include "meta/screens/stats_popup.h"

#include <cmath>

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "meta/i_statistics.h"
#include "ui/localization_utils.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/screens/navigation.h"

namespace meta {
namespace {

using game::ScoreTarget;

constexpr auto statisticsName = analytics::VelmorScreenNames::Statistics;
constexpr auto saveKey = "statistics";

// As many decimals as it takes, two at most.
std::string AverageText(double average) {
  // NaN, which a division of zero by zero gives, is shown as 0.
  if (std::isnan(average)) return "0";
  const auto isWhole = [](double value) { return value == std::trunc(value); };
  // 12 takes F0, 12.5 takes F1 because 125 is whole, and 12.25 takes F2.
  const auto* decimals = isWhole(average) ? "F0" : isWhole(average * 10) ? "F1" : "F2";
  return ui::LocalizationUtils::GetLocalizedNumber(average, decimals);
}

}  // namespace

void PercentRing::Show(int percent) {
  label->SetText(std::to_string(percent) + "%");
  ring->fillAmount = float(percent) / 100;
  // An empty or a full ring has no ends to show.
  const bool isOpen = percent > 0 && percent < 100;
  start->SetActive(isOpen);
  end->SetActive(isOpen);
  // 3.6 degrees for a percent: 25 fills a quarter and turns the end by -90.
  end->SetRotation({0, 0, -3.6f * float(percent)});
}

// ---- Figures

void StatsPopup::OnScreenLoading() {
  Intent().analytics.SendVelmorScreenShownEvent(statisticsName);
  ShowFirst();
}

void StatsPopup::ShowFirst() {
  // Both switches are set before ShowChosen reads them.
  scoreTabsToggle->Init(Intent().scoreTabToShow == ScoreTarget::Target500);
  modeTabsToggle->Init(Intent().hardModeEnabled);
  ShowChosen();
}

void StatsPopup::ShowChosen() {
  const auto& statistics = Intent().statistics;
  // The mode picks the table, the score tab the entry in it.
  const auto& all = modeTabsToggle->IsOn() ? statistics.TargetToStatsHard() : statistics.TargetToStatsMedium();
  Fill(all.at(scoreTabsToggle->IsOn() ? ScoreTarget::Target500 : ScoreTarget::Target250));
}

void StatsPopup::Fill(const TargetStatistics& figures) {
  const auto show = [](const Figure& text, int number) {
    text->SetText(ui::LocalizationUtils::GetLocalizedNumber(number));
  };
  gamesWon->SetText(std::to_string(figures.gamesWon) + " (" + std::to_string(figures.WinRate()) + "%)");
  show(gamesPlayed, figures.gamesPlayed);
  show(gamesComplete, figures.gamesFinished);
  // The default value means that there is no best score yet, and is shown as 0.
  show(bestScore, figures.bestRoundScore == TargetStatistics().bestRoundScore ? 0 : figures.bestRoundScore);
  show(roundsCompleted, figures.roundsCompleted);
  averageScore->SetText(AverageText(figures.AverageRoundScore()));
  show(currentWinStreak, figures.winStreak);
  show(bestWinStreak, figures.bestStreak);
  playersNilSuccess->Show(figures.PlayerNilSuccess());
  opponentsNilBusted->Show(figures.OpponentNilBusted());
  teamBidsMet->Show(figures.TeamBidMet());
}

void StatsPopup::ChangeScoreTab(bool rightActive) {
  // Moved first, or the figures of the tab just left would be shown again.
  scoreTabsToggle->ToggleTab(rightActive);
  ShowChosen();
}

void StatsPopup::ChangeModeTab(bool rightActive) {
  modeTabsToggle->ToggleTab(rightActive);
  ShowChosen();
}

// ---- Back to nothing

void StatsPopup::ResetStatistics() {
  // While the question is open it is on top, so a second press doesn't ask twice.
  if (Navigation().Top() == this) Detach(ResetIfWanted());
}

base::Task<> StatsPopup::ResetIfWanted() {
  Intent().analytics.SendVelmorScreenInteractionEvent("reset", statisticsName);
  const auto* source = modeTabsToggle->IsOn() ? "Staistics_Hard_Level" : "Statistics_Medium_Level";
  const auto popup = Navigation().Push<ui::AreYouSurePopupStatsPopup>({Intent().analytics, source});
  // The popup may be gone when the answer comes, so this is checked before the intent is used
  // again.
  if (!co_await popup->CloseTask() || !IsAlive()) co_return;
  Intent().save.Remove(saveKey);
  Intent().statistics.Reset();
  // Goes back to the tabs the popup opened with, not those chosen since.
  ShowFirst();
}

// ---- Closing

void StatsPopup::OnCloseClick() {
  // A second press during closing would send the event again.
  if (IsClosing()) return;
  Intent().analytics.SendVelmorScreenInteractionEvent("close", statisticsName);
  Close();
}

void StatsPopup::OnAndroidBackPressed() {
  // Takes the way of the close button, so it sends the same event.
  if (androidBackClosesScreen) OnCloseClick();
}

}  // namespace meta
