#pragma once
#include "base/task.h"
#include "leaderboards/ranking/leaderboard_widget.h"
#include "leaderboards/ranking/trophy_collection_animation.h"
#include "leaderboards/screens/time_left_label.h"

namespace leaderboards {

// Leads what a won game changes in the ranking: the panel comes, the trophies fly into it, the player's row climbs, and
// the player goes on when they have seen enough. A tap anywhere jumps to that moment.
class ProgressLeaderboardAnimationController : public engine::Component {
 public:
  engine::Ref<LeaderboardWidget> widget;
  engine::Ref<TrophyCollectionAnimation> trophyAnimation;
  engine::Ref<engine::CanvasGroup> content;
  engine::Ref<engine::CanvasGroup> continueButton;
  engine::Ref<engine::Text> skipText;
  engine::Ref<TimeLeftLabel> timeLeft;
  engine::Ref<engine::SceneObject> skipTouch;  // covers everything while there is something to skip
  float contentStartY = -120;
  float fadeInDuration = 0.3f;
  float buttonFadeDuration = 0.3f;

  base::Event<> Skipped;

  void HideImmediate();
  void ShowAnim(std::int32_t scoreToAdd, std::int32_t newRank, std::int32_t newScore,
                device::IHapticFeedbackManager& haptics);
  void Skip();
  void OnContinueClicked();
  // Ends when the player has gone on and the panel has faded, with false if they skipped what there was to see.
  base::Task<bool> CloseTask() const { return closed_.Get(); }

 protected:
  void Created() override;

 private:
  void ShowContinueButton();

  engine::Vector2 contentPosition_;
  engine::TimelinePtr sequence_;
  bool wasSkipped_ = false;
  base::Completion<bool> closed_{*this};
};
BOOST_DESCRIBE_STRUCT(ProgressLeaderboardAnimationController, (engine::Component),
                      (widget, trophyAnimation, content, continueButton, skipText, timeLeft, skipTouch, contentStartY,
                       fadeInDuration, buttonFadeDuration))

}  // namespace leaderboards
