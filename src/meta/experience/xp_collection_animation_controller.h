#pragma once
#include <string>
#include <vector>

#include "device/sound/sound_effect_player.h"
#include "engine/movement/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "ui/widgets/darkener_controller.h"

namespace meta {

// The points of a won game: a large star shows them, falls apart and flies into the player's level.
class XpCollectionAnimationController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> screenContainer;
  engine::Ref<engine::SceneObject> medalContainer;
  engine::Ref<engine::CanvasGroup> medal;
  engine::Ref<engine::Text> xpText;
  engine::Ref<engine::Text> continueText;
  engine::Ref<device::SoundEffectPlayer> soundEffectPlayer;
  std::vector<std::string> arrivalSounds;  // of the first that arrive; some stay silent
  engine::Ref<ui::DarkenerController> darkener;
  // ---- The player's level, lifted over the dark ground meanwhile
  engine::Ref<engine::Canvas> xpIconCanvas;
  engine::Ref<engine::InputReceiver> xpIconRaycaster;
  engine::Ref<engine::CanvasGroup> xpIconHalo;
  // ---- What flies there
  engine::Ref<engine::ParticleEmitter> particles;
  engine::Ref<engine::SceneObject> particlesContainer;
  engine::Ref<engine::ParticleAttractor> attractor;
  engine::Ref<engine::SceneObject> attractorTarget;
  // ---- How it moves: seconds, canvas units, shares of the whole
  float backgroundFadeDuration = 0.2f;
  float elementsFadeInDuration = 0.3f;
  float medalFadeOutDuration = 0.3f;
  float delayToShowElements = 0;
  float delayToParticles = 1;
  float delayToFadeXp = 0;
  float delayToClose = 1;
  float medalContainerYOffset = 0;
  float continueTextYOffset = 0;
  float medalEndScale = 0;
  engine::Easing showEase = engine::Ease::OutQuad;
  float particleSoundPosition = 0.5f;
  float collectionSoundPosition = 0.8f;

  base::Event<> ParticlesReachedTarget;  // for each of them

  // Nothing while it plays already.
  base::Task<> PlayXpCollectAnimation(std::string collectedXpValue);
  // Fades everything out at once; SkipAnimationTask ends with that.
  void ForceEnd();
  base::Task<> SkipAnimationTask() const;
  void MakeXpIconOverlay(bool overlay);
  void SendParticlesReachTargetAction();

 protected:
  void Created() override;

 private:
  engine::CanvasGroup& XpIcon() const { return xpIconCanvas->Object().Get<engine::CanvasGroup>(); }
  bool IsPlaying() const { return collectionSequence_ && !collectionSequence_->IsKilled(); }
  void ResetElements();
  void ReleaseParticles();
  void AppendOpening(engine::Timeline& sequence);
  void AppendParticles(engine::Timeline& sequence);
  void AppendClosing(engine::Timeline& sequence);
  void InsertSounds(engine::Timeline& sequence);

  std::size_t arrivals_ = 0;
  engine::Vector2 medalContainerPosition_;
  engine::Vector2 continueTextPosition_;
  engine::TimelinePtr collectionSequence_;
  engine::TimelinePtr skipSequence_;
  base::Subscription darkenerTap_;
};
BOOST_DESCRIBE_STRUCT(XpCollectionAnimationController, (engine::Component),
                      (screenContainer, medalContainer, medal, xpText, continueText, soundEffectPlayer, arrivalSounds,
                       darkener, xpIconCanvas, xpIconRaycaster, xpIconHalo, particles, particlesContainer, attractor,
                       attractorTarget, backgroundFadeDuration, elementsFadeInDuration, medalFadeOutDuration,
                       delayToShowElements, delayToParticles, delayToFadeXp, delayToClose, medalContainerYOffset,
                       continueTextYOffset, medalEndScale, showEase, particleSoundPosition, collectionSoundPosition))

}  // namespace meta
