#pragma once
#include "analytics/i_analytics.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "leaderboards/screens/leaderboard_component.h"
#include "leaderboards/screens/time_left_label.h"
#include "ui/screens/ui_screen.h"

namespace leaderboards {

struct LeaderboardInfoPopupIntent {
  ILeaderboards& leaderboards;
  analytics::IAnalytics& analytics;
  const meta::IAvatars& avatarsCustomisationManager;
  bool isInGame = false;
  bool isWinFlow = false;  // over a table that is dark already
  std::string source;
};

// The word for a place in the player's language: "first", "21st".
std::string PlaceWord(std::int32_t place);

// The ranking, and between games how a competition has ended for the player.
class LeaderboardInfoPopup : public ui::UIScreen<LeaderboardInfoPopupIntent> {
 public:
  engine::Ref<engine::SceneObject> darkenedBackground;
  engine::Ref<LeaderboardComponent> leaderboardComponent;
  engine::Ref<TimeLeftLabel> timerText;

  // ---- Which of them are shown depends on the competition
  engine::Ref<engine::SceneObject> activeState;
  engine::Ref<engine::SceneObject> finishedInGameState;
  engine::Ref<engine::SceneObject> finishedWithPrizeState;
  engine::Ref<engine::SceneObject> finishedAtLowPlaceState;
  engine::Ref<engine::SceneObject> winFlowContent;

  // ---- The end, with {[PLACE]} in the labels
  engine::Ref<engine::Text> prizePlaceLabel;
  engine::Ref<engine::Text> prizeRewardLabel;
  engine::Ref<engine::Picture> prizeImage;
  std::vector<engine::SpritePtr> placeImages;  // from the first place on
  engine::Ref<engine::Text> lowPlaceLabel;

  void OnInfoClicked();
  void OnContinueClicked() { CloseAs("continue"); }
  void OnCloseClicked() { CloseAs("close"); }
  void OnBackgroundCloseClicked() { CloseAs("background_close"); }

  void OnScreenLoading() override;
  void OnClose() override;
  base::Task<> StartOpenAnimation() override;

 private:
  bool IsFinished() const { return Intent().leaderboards.State() == ILeaderboards::State::Finished; }
  // For the analytics.
  std::string StateWord() const;
  void ShowRanking();
  void ShowEnd();
  void CloseAs(const char* interaction);
};
BOOST_DESCRIBE_STRUCT(LeaderboardInfoPopup, (ui::UIScreen<LeaderboardInfoPopupIntent>),
                      (darkenedBackground, leaderboardComponent, timerText, activeState, finishedInGameState,
                       finishedWithPrizeState, finishedAtLowPlaceState, winFlowContent, prizePlaceLabel,
                       prizeRewardLabel, prizeImage, placeImages, lowPlaceLabel))

}  // namespace leaderboards
