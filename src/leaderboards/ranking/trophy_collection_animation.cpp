/*
 * Builds the timeline that celebrates won trophies. Created keeps the resting places of container
 * and trophy, ResetElements brings everything back to the hidden start, and AwardTrophies strings
 * the steps together, with Flight nested as the part that carries the trophy to its target.
 * Callbacks run while the timeline plays, long after it was built, so those that touch the
 * component are wrapped in ui::IfAlive.
 */
#include "leaderboards/ranking/trophy_collection_animation.h"

#include "ui/widgets/if_alive.h"

namespace leaderboards {

using engine::FadeTo;

void TrophyCollectionAnimation::Created() {
  // Both places must be read before ResetElements, which moves the container to containerStartY;
  // afterwards the start would be taken for the goal.
  containerPosition_ = container->AnchoredPosition();
  trophyPosition_ = trophy->Object().Position();
  ResetElements();
}

void TrophyCollectionAnimation::ResetElements() {
  container->SetAnchoredPosition({containerPosition_.x, containerStartY});
  container->SetScale(containerStartScale);
  trophy->Object().SetPosition(trophyPosition_);
  trophy->Object().SetScale(1);
  particles->SetActive(false);
  glow->alpha = trophy->alpha = counterText->color.a = 0;
}

engine::TimelinePtr TrophyCollectionAnimation::AwardTrophies(std::int32_t trophyCount,
                                                             device::IHapticFeedbackManager& haptics) {
  auto award = engine::MakeTimeline();
  award->Append(ui::IfAlive(*this, [this, trophyCount] {
    ResetElements();
    counterText->SetText("+ " + std::to_string(trophyCount));
  }));
  award->Append(MoveAnchoredTo(*container, containerPosition_, fadeInDuration).With(containerEase));
  award->Join(ScaleTo(*container, 1, fadeInDuration).With(containerEase));
  award->Insert(fadeInDuration * 0.9, ui::IfAlive(*this, [this, &haptics] {
                  Feel(haptics);
                  trophyAppearSound->Play();
                }));
  // With a fade of 0.3 s, these begin at 0.27 s together with the sound, while the container is
  // still settling.
  award->Insert(fadeInDuration * 0.9, FadeTo(*trophy, 1, fadeInDuration));
  award->Join(FadeTo(*glow, 1, fadeInDuration));
  award->Join(FadeTo(*counterText, 1, fadeInDuration));
  award->Insert(fadeInDuration * particlesAppearAt, ui::IfAlive(*this, [this] { particles->SetActive(true); }));
  award->Append(FadeTo(*glow, 0, fadeOutDuration));
  award->Append(Flight());
  award->Append(ui::IfAlive(*this, [this, &haptics] {
    Feel(haptics);
    scoreChangeSound->Play();
  }));
  award->Append(PunchScale(*trophyTarget, {targetPunch, targetPunch, 0}, targetPunchDuration));
  award->Append(ui::IfAlive(*this, [this] {
    ResetElements();
    trophyTarget->SetScale(1);
    for (const auto& sound : {trophyAppearSound, scoreChangeSound}) sound->Stop();  // who skips it hears no more of it
  }));
  return award;
}

engine::TimelinePtr TrophyCollectionAnimation::Flight() {
  auto flight = engine::MakeTimeline();
  // Asks for the target's place at each call instead of once, so the trophy still arrives if the
  // target moves meanwhile.
  const auto way = [target = trophyTarget](const engine::Vector3& from, float t) {
    return Lerp(from, target->WorldPosition(), t);
  };
  auto& flying = trophy->Object();
  flight->Append(FadeTo(*counterText, 0, fadeOutDuration));
  flight->Insert(0, TweenAlong(flying, &engine::SceneObject::WorldPosition, &engine::SceneObject::SetWorldPosition, way,
                               trophyFlyDuration)
                        .With(engine::Ease::OutCubic));
  flight->Insert(0, ScaleTo(flying, trophyFlyScale, trophyFlyDuration));
  flight->Insert(0, FadeTo(*trophy, 0, trophyFlyDuration).With(engine::Ease::InCubic));
  // The empty callback only stretches the timeline: an interval of 0.3 changes nothing beside a
  // flight of 0.4 s, while 0.6 would hold back the score sound until then.
  flight->Insert(interval, [] {});  // it takes no less
  return flight;
}

}  // namespace leaderboards
