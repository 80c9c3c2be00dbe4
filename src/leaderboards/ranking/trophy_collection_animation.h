#pragma once
#include "device/i_haptics.h"
#include "device/sound/sound_effect_player.h"
#include "engine/movement/particles.h"
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace leaderboards {

// The points of a won game: a trophy rises with their number, and flies into that of the ranking.
class TrophyCollectionAnimation : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> container;
  engine::Ref<engine::CanvasGroup> trophy;
  engine::Ref<engine::CanvasGroup> glow;
  engine::Ref<engine::Text> counterText;
  engine::Ref<engine::SceneObject> particles;
  engine::Ref<engine::SceneObject> trophyTarget;
  // ---- How it moves: seconds, canvas units, shares of the whole
  float containerStartY = 0;
  float containerStartScale = 0.6f;
  engine::Easing containerEase = engine::Ease::OutBack;
  float fadeInDuration = 0.3f;
  float particlesAppearAt = 1;  // as a share of the fade
  float interval = 0.3f;        // the least time for the flight
  float fadeOutDuration = 0.2f;
  float trophyFlyDuration = 0.4f;
  float trophyFlyScale = 0.2f;
  float targetPunch = 0.3f;
  float targetPunchDuration = 0.4f;
  engine::Ref<device::SoundEffectPlayer> trophyAppearSound;
  engine::Ref<device::SoundEffectPlayer> scoreChangeSound;

  // To be played or appended.
  engine::TimelinePtr AwardTrophies(std::int32_t trophyCount, device::IHapticFeedbackManager& haptics);

 protected:
  void Created() override;

 private:
  void ResetElements();
  engine::TimelinePtr Flight();
  static void Feel(device::IHapticFeedbackManager& haptics) { haptics.Trigger("leaderboard_points_add_animation"); }

  engine::Vector2 containerPosition_;
  engine::Vector3 trophyPosition_;
};
BOOST_DESCRIBE_STRUCT(TrophyCollectionAnimation, (engine::Component),
                      (container, trophy, glow, counterText, particles, trophyTarget, containerStartY,
                       containerStartScale, containerEase, fadeInDuration, particlesAppearAt, interval, fadeOutDuration,
                       trophyFlyDuration, trophyFlyScale, targetPunch, targetPunchDuration, trophyAppearSound,
                       scoreChangeSound))

}  // namespace leaderboards
