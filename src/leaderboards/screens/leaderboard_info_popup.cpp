/*
 * Drives the popup that tells how a competition stands. OnScreenLoading refreshes the
 * leaderboards, reports the visit and then shows either the ranking or the end with place and
 * reward. Once the popup has opened, the list scrolls to the player. StateWord gives the same
 * state to all analytics events, and PlaceWord puts the final place into words for the labels.
 */
#include "leaderboards/screens/leaderboard_info_popup.h"

#include "analytics/i_event_names.h"
#include "engine/texts/texts.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "ui/screens/navigation.h"
#include "ui/sounds.h"
#include "ui/widgets/labels.h"

namespace leaderboards {

namespace {

constexpr auto infoName = analytics::VelmorScreenNames::LeaderboardPopup;
constexpr auto rewardSound = "reward";

// The term of a place without a word of its own.
const char* OrdinalTerm(std::int32_t place) {
  // The tens digit decides first: 11 and 112 take "th", while 21 takes "st" and 102 "nd".
  const bool isTeen = place % 100 / 10 == 1;
  switch (isTeen ? 0 : place % 10) {
    case 1:
      return "leaderboard.place.st";
    case 2:
      return "leaderboard.place.nd";
    case 3:
      return "leaderboard.place.rd";
    default:
      return "leaderboard.place.th";
  }
}

}  // namespace

std::string PlaceWord(std::int32_t place) {
  const auto number = std::to_string(place);
  const auto& texts = base::Context::Current().Get<engine::Texts>();
  // A text for the exact place wins, then the number with its ordinal ending, and the bare digits
  // if neither is translated.
  if (auto word = texts.Translate("leaderboard.place." + number)) return *word;
  return texts.Translate(OrdinalTerm(place), {{"NUMBER", number}}).value_or(number);
}

void LeaderboardInfoPopup::OnScreenLoading() {
  auto& leaderboards = Intent().leaderboards;
  darkenedBackground->SetActive(!Intent().isWinFlow);
  // Comes before the first reading of id, rank and time, so that the event and the view below rest
  // on the refreshed state.
  leaderboards.Refresh();
  Intent().analytics.SendLeaderboardsInfoScreenShownEvent(
      Intent().source, infoName, "event_id", std::to_string(leaderboards.ActiveLeaderboardId()), leaderboards.Rank(),
      std::int32_t(leaderboards.TimeLeft().TotalMinutes()), StateWord());
  // Everything goes off first, as the two branches below only switch things on.
  for (const auto& state :
       {activeState, finishedInGameState, finishedWithPrizeState, finishedAtLowPlaceState, winFlowContent})
    state->SetActive(false);
  // During a game even a finished competition shows its ranking, with a state of its own.
  if (IsFinished() && !Intent().isInGame)
    ShowEnd();
  else
    ShowRanking();
}

void LeaderboardInfoPopup::ShowRanking() {
  const auto& leaderboards = Intent().leaderboards;
  (IsFinished() ? finishedInGameState : activeState)->SetActive(true);
  leaderboardComponent->Init(leaderboards.GetLeaderboard(), Intent().avatarsCustomisationManager, leaderboards.Rank());
  timerText->Init(Intent().leaderboards);
}

void LeaderboardInfoPopup::ShowEnd() {
  const auto place = Intent().leaderboards.Rank();
  const auto reward = Intent().leaderboards.Reward();
  leaderboardComponent->Object().SetActive(false);
  winFlowContent->SetActive(true);
  (reward.empty() ? finishedAtLowPlaceState : finishedWithPrizeState)->SetActive(true);
  ui::SetLabelParameter(reward.empty() ? *lowPlaceLabel : *prizePlaceLabel, "PLACE", PlaceWord(place));
  // Without a reward there is neither a sound nor a prize to fill in.
  if (reward.empty()) return;
  ui::PlaySound(rewardSound);
  prizeRewardLabel->SetText("+" + std::to_string(ExperienceIn(reward)));
  // Place 1 takes image 0. A place of 0 or one beyond the images leaves the sprite as it was.
  if (place > 0 && place <= std::int32_t(placeImages.size())) prizeImage->sprite = placeImages[std::size_t(place - 1)];
}

base::Task<> LeaderboardInfoPopup::StartOpenAnimation() {
  co_await UIScreen::StartOpenAnimation();
  // The popup may have gone or begun to close during the wait. After ShowEnd the list was never
  // given a ranking, so there is nothing to scroll.
  if (IsAlive() && !IsClosing()) co_await leaderboardComponent->ScrollToPlayer()->Ended();
}

std::string LeaderboardInfoPopup::StateWord() const {
  if (!IsFinished()) return "active";
  const bool isAfterMatch = Intent().isWinFlow || Intent().source == analytics::VelmorScreenNames::Confirmation;
  return isAfterMatch ? "finished_with_match" : "finished_no_match";
}

void LeaderboardInfoPopup::OnInfoClicked() {
  if (IsClosing()) return;
  auto& leaderboards = Intent().leaderboards;
  Intent().analytics.SendLeaderboardsInfoScreenInteractionEvent(infoName, "info", StateWord());
  Navigation().Push<LeaderboardFtueScreen>(
      {leaderboards.ActiveLeaderboardId(), infoName, Intent().analytics, leaderboards});
}

// The sound may outlast the popup, so closing cuts it off.
void LeaderboardInfoPopup::OnClose() { ui::StopSound(rewardSound); }

void LeaderboardInfoPopup::CloseAs(const char* interaction) {
  // A second tap while closing would otherwise send the event twice.
  if (IsClosing()) return;
  Intent().analytics.SendLeaderboardsInfoScreenInteractionEvent(infoName, interaction, StateWord());
  Close();
}

}  // namespace leaderboards
