#pragma once
#include "analytics/i_analytics.h"
#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "game/app/game_config.h"
#include "leaderboards/i_leaderboards.h"
#include "leaderboards/ranking/progress_leaderboard_animation_controller.h"
#include "meta/experience/xp_button_controller.h"
#include "meta/experience/xp_collection_animation_controller.h"
#include "meta/i_experience.h"
#include "table/experience/after_game_queue.h"
#include "ui/screens/navigation.h"

namespace table {

// Its parts of a game screen's template.
struct ExperienceElements {
  engine::Ref<engine::SceneObject> topBarXpContainer;
  engine::Ref<meta::XpButtonController> xpButtonController;
  engine::Ref<meta::XpCollectionAnimationController> xpCollectionAnimator;
  engine::Ref<leaderboards::ProgressLeaderboardAnimationController> leaderboardWidget;
};
BOOST_DESCRIBE_STRUCT(ExperienceElements, (),
                      (topBarXpContainer, xpButtonController, xpCollectionAnimator, leaderboardWidget))

struct ExperienceServices {
  ui::INavigation& navigation;
  device::ISoundManager& soundManager;
  device::IHapticFeedbackManager& hapticManager;
  analytics::IAnalytics& analytics;
  leaderboards::ILeaderboards& leaderboards;
  meta::IAvatars& avatars;
};

// The player's experience: a level in the top bar during the game, and what the game was worth after it. A game without
// experience shows neither.
class ExperienceView : public base::Kept {
 public:
  ExperienceView(const ExperienceElements& elements, const ExperienceServices& services)
      : elements_(elements), services_(services) {}

  // ---- At the start of a game. `experience` may be null where it is off.
  void Setup(const game::GameConfig& config, const meta::IGameExperience* experience);

  // For the running competition: a round is over, or the game was left.
  void SendProgress(const game::GameConfig& config, std::string screenName, std::int32_t round);

  // ---- After it
  // Points for the running competition; what there is to show goes into the queue.
  void ProcessLeaderboardsOnGameFinish(const game::GameConfig& config, const game::GameResult& result,
                                       AfterGameQueue& queue);
  // They end when they have been shown or skipped.
  base::Task<> XpReceived(game::XpReceivedCommand command, base::CancellationToken token);
  base::Task<> LeaderboardScoreReceived(leaderboards::LeaderboardScoreReceivedCommand command,
                                        base::CancellationToken token);
  base::Task<> XpLevelUp(game::XpLevelUpCommand command, base::CancellationToken token);

 private:
  ExperienceElements elements_;
  ExperienceServices services_;
};

}  // namespace table
