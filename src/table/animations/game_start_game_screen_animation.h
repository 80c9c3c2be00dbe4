#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "engine/ui/text.h"
#include "meta/i_avatars.h"
#include "table/animations/score_element_animation_controller.h"
#include "table/panels/player_icon_element.h"
#include "table/panels/players_icons_emoji_animator.h"

namespace table {

// What the opening of a game needs of the table.
struct GameStartServices {
  device::ISoundManager& soundManager;
  device::IHapticFeedbackManager& hapticFeedbackManager;
  std::shared_ptr<PlayersIconsEmojiAnimator> playersIconsEmojiAnimator;
  const meta::IAvatars* avatars = nullptr;  // needed only for a game with them
  std::function<void()> showPlayerIcons;
};

// The opening of a game: the players meet in the middle of the table, their faces spin until it is clear who they are,
// and team by team they fly to their seats while the scores pop up. Its object is there only meanwhile.
class GameStartGameScreenAnimation : public engine::Component {
 public:
  static constexpr std::int32_t BottomSeat = 0, LeftSeat = 1, TopSeat = 2, RightSeat = 3;

  // ---- By seat
  std::vector<engine::Ref<engine::SceneObject>> gameIconsContainers;  // where the icons belong
  std::vector<engine::Ref<engine::CanvasGroup>> animationIconsContainers;
  std::vector<engine::Ref<PlayerIconElement>> icons;
  // ---- By team: the player's is "us"
  engine::Ref<engine::Text> usText, themText, vsText;
  engine::Ref<ScoreElementAnimationController> usScoreElement, themScoreElement;
  // ---- How the players appear
  float masterAppearDuration = 0.6f;
  float vsTextAppearAt = 0.3f;
  float usTextAppearAt = 0.1f;
  float themTextAppearAt = 0.3f;
  float vsStartScaleFactor = 0.4f;
  float vsScaleFactorOvershoot = 1.2f;
  engine::Vector3 iconStartSize{1, 1, 1};
  engine::Vector2 startShift;
  float bottomSeatAppear = 0;
  float leftSeatAppear = 0;
  float topSeatAppear = 0;
  float rightSeatAppear = 0;
  engine::Vector2 carouselAnimationsMinMaxDuration{1, 2};
  // ---- How they fly to their seats
  float chargeStartInterval = 0.2f;
  float flyChargeMoveAmount = 40;
  float flyChargeDuration = 0.2f;
  float teamsChargeInterval = 0.2f;
  float iconFlyDuration = 0.3f;
  float iconSizeBounceDuration = 0.15f;
  engine::Vector3 flyEndSize{1, 1, 1};  // beside the size at the seat
  // ---- Sounds
  std::string gameStartSound, iconsFlySound, avatarScrollSound, avatarScrollStopSound;

  void Init(GameStartServices services);
  // The whole of it, to be played once.
  std::shared_ptr<ui::TweenAnimation> CreateAnimation(bool avatarsEnabled);
  // Until the teams take their seats.
  void HideScores();

 private:
  static constexpr int OurDirection = -1, TheirDirection = 1;

  engine::TimelinePtr Appear();
  void HideAll();
  engine::TimelinePtr AppearOf(std::int32_t seat);
  engine::TimelinePtr AppearOfVersus();
  engine::TimelinePtr SpinAvatars();
  engine::TimelinePtr SeatTeams();
  engine::TimelinePtr ChargeAndFly(std::int32_t seat, int direction);
  void Arrive(std::int32_t seat);
  void PlaySound(const std::string& sound) const { services_->soundManager.PlaySoundEffect(sound); }

  std::shared_ptr<const GameStartServices> services_;
};
BOOST_DESCRIBE_STRUCT(GameStartGameScreenAnimation, (engine::Component),
                      (gameIconsContainers, animationIconsContainers, icons, usText, themText, vsText, usScoreElement,
                       themScoreElement, masterAppearDuration, vsTextAppearAt, usTextAppearAt, themTextAppearAt,
                       vsStartScaleFactor, vsScaleFactorOvershoot, iconStartSize, startShift, bottomSeatAppear,
                       leftSeatAppear, topSeatAppear, rightSeatAppear, carouselAnimationsMinMaxDuration,
                       chargeStartInterval, flyChargeMoveAmount, flyChargeDuration, teamsChargeInterval,
                       iconFlyDuration, iconSizeBounceDuration, flyEndSize, gameStartSound, iconsFlySound,
                       avatarScrollSound, avatarScrollStopSound))

}  // namespace table
