/*
 * Builds the timeline that opens a game: the player icons slide in with the team texts, may spin
 * through avatars, and then fly team by team to their containers on the table while the scores
 * appear. Init has to come first, since building and playing both reach into the services it
 * stores. CreateAnimation nests smaller timelines, and most changes to the scene wait in callbacks
 * until their moment is played. SpinAvatars is different, as it hands the icons their pictures
 * while the timeline is being built. During play the icons change parents twice: HideAll moves
 * them into the animation containers, and Arrive gives them back to the game containers.
 */
#include "table/animations/game_start_game_screen_animation.h"

#include "base/context.h"
#include "ui/widgets/if_alive.h"

namespace table {

using engine::Ease;
using engine::FadeTo;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using game::Players;
using ui::IfAlive;

namespace {

// To wherever the place is by then: the table may still find its size.
engine::Tween FlyTo(SceneObject& object, const engine::Ref<SceneObject>& place, float seconds) {
  const auto path = [place](Vector3 from, float progress) { return Lerp(from, place->WorldPosition(), progress); };
  return TweenAlong(object, &SceneObject::WorldPosition, &SceneObject::SetWorldPosition, path, seconds);
}

// To so many times the size that things have at the place.
engine::Tween ScaleAsAt(SceneObject& object, const engine::Ref<SceneObject>& place, Vector3 factor, float seconds) {
  // A scale is relative to the parent, so the world scale at the place is divided by the parent's.
  // A place at 0.5 under a parent at 2 turns a factor of 1 into 0.25. Only x is read, which takes
  // the scales to be uniform.
  const auto path = [place, factor, parent = engine::Ref<SceneObject>(*object.Parent())](Vector3 from, float progress) {
    return Lerp(from, factor * (place->WorldScale().x / parent->WorldScale().x), progress);
  };
  const auto setScale = [](SceneObject& scaled, Vector3 scale) { scaled.SetScale(scale); };
  return TweenAlong(object, &SceneObject::Scale, setScale, path, seconds);
}

}  // namespace

void GameStartGameScreenAnimation::Init(GameStartServices services) {
  services_ = std::make_shared<const GameStartServices>(std::move(services));
  // HideAll switches the object on when the opening is played, and the last step of
  // CreateAnimation switches it off again.
  Object().SetActive(false);
}

std::shared_ptr<ui::TweenAnimation> GameStartGameScreenAnimation::CreateAnimation(bool avatarsEnabled) {
  auto animation = std::make_shared<ui::TweenAnimation>();
  auto& opening = animation->Sequence();
  opening.Append(IfAlive(*this, [this] { PlaySound(gameStartSound); }));
  opening.Append(Appear());
  // Without avatars SpinAvatars is not even built, so the avatars pointer in the services may stay
  // null.
  if (avatarsEnabled) opening.Append(SpinAvatars());
  opening.AppendInterval(chargeStartInterval);
  opening.Append(SeatTeams());
  opening.Append(IfAlive(*this, [this] { Object().SetActive(false); }));
  return animation;
}

void GameStartGameScreenAnimation::HideScores() {
  usScoreElement->SetHiddenState();
  themScoreElement->SetHiddenState();
}

// ---- The players meet

engine::TimelinePtr GameStartGameScreenAnimation::Appear() {
  // An icon needs masterAppearDuration to come in and half of that to swing back. With the
  // defaults that is 0.6 + 0.3, and the "us" text, fading for 0.8 from 0.1, is complete at 0.9,
  // just when an icon that started at 0 comes to rest.
  const float backshoot = masterAppearDuration / 2;
  const float textsFade = masterAppearDuration + backshoot - usTextAppearAt;
  auto appear = engine::MakeTimeline();
  // The steps below count on this one: they shift and fade icons that must already hang in the
  // animation containers, unseen.
  appear->Insert(0, IfAlive(*this, [this] { HideAll(); }));
  appear->Insert(bottomSeatAppear, AppearOf(BottomSeat));
  appear->Insert(leftSeatAppear, AppearOf(LeftSeat));
  appear->Insert(topSeatAppear, AppearOf(TopSeat));
  appear->Insert(rightSeatAppear, AppearOf(RightSeat));
  appear->Insert(usTextAppearAt, FadeTo(*usText, 1, textsFade));
  appear->Insert(themTextAppearAt, FadeTo(*themText, 1, textsFade));
  appear->Insert(vsTextAppearAt, AppearOfVersus());
  return appear;
}

void GameStartGameScreenAnimation::HideAll() {
  Object().SetActive(true);
  services_->showPlayerIcons();
  for (const auto seat : Players::Seats) {
    auto& icon = icons.at(std::size_t(seat))->Object();
    auto& container = *animationIconsContainers.at(std::size_t(seat));
    // Keeping the local placement makes the icon jump to its new container instead of staying
    // where it was seen.
    icon.SetParent(container.Object(), engine::Keep::LocalPlacement);
    icon.SetScale(iconStartSize);
    container.alpha = 0;
  }
  usText->color.a = themText->color.a = vsText->color.a = 0;
  HideScores();
}

// The icon starts one startShift short of its place, passes it and swings back to zero. From rest
// at (0, 0) with a shift of (100, 40) it goes from (-100, -40) to (100, 20) and then home. The
// fade and the emoji start together with the first move.
engine::TimelinePtr GameStartGameScreenAnimation::AppearOf(std::int32_t seat) {
  auto& icon = icons.at(std::size_t(seat))->Object();
  auto& container = *animationIconsContainers.at(std::size_t(seat));
  const Vector2 beyond{startShift.x, startShift.y / 2};
  auto appear = engine::MakeTimeline();
  appear->Append(IfAlive(icon, [this, &icon] { icon.SetAnchoredPosition(icon.AnchoredPosition() - startShift); }));
  appear->Append(MoveAnchoredTo(icon, beyond, masterAppearDuration).With(Ease::InOutSine));
  appear->Join(FadeTo(container, 1, masterAppearDuration).With(Ease::InSine));
  appear->Join(IfAlive(*this, [this, seat] { services_->playersIconsEmojiAnimator->PlayGameStartEmoji(seat); }));
  appear->Append(MoveAnchoredTo(icon, {}, masterAppearDuration / 2).With(Ease::OutSine));
  return appear;
}

engine::TimelinePtr GameStartGameScreenAnimation::AppearOfVersus() {
  // The growth ends at masterAppearDuration on the clock of Appear: with the defaults it runs from
  // 0.3 to 0.6 and then settles until 0.9. So vsTextAppearAt has to stay below
  // masterAppearDuration.
  const float growing = masterAppearDuration - vsTextAppearAt;
  auto appear = engine::MakeTimeline();
  appear->Append(IfAlive(*this, [this] { vsText->Object().SetScale(vsStartScaleFactor); }));
  appear->Append(ScaleTo(vsText->Object(), vsScaleFactorOvershoot, growing).With(Ease::InQuad));
  appear->Join(FadeTo(*vsText, 1, growing).With(Ease::InQuad));
  appear->Append(ScaleTo(vsText->Object(), 1, masterAppearDuration / 2));
  return appear;
}

// ---- Who they are

engine::TimelinePtr GameStartGameScreenAnimation::SpinAvatars() {
  auto& random = base::Context::Current().Randomness();
  auto spin = engine::MakeTimeline();
  spin->Insert(0, IfAlive(*this, [this] {
                 PlaySound(avatarScrollSound);
                 services_->hapticFeedbackManager.Trigger("game_start_avatars_rolling");
               }));
  for (const auto seat : Players::Seats) {
    const auto picture = services_->avatars->GetAvatarIcon(seat);
    auto& icon = *icons.at(std::size_t(seat));
    if (seat == BottomSeat) {
      icon.SetStaticAvatar(picture);
      continue;
    }
    // Each of the other seats draws its own length, so the carousels usually stop one after
    // another: with limits of 1 and 2, a draw of 0.25 asks for 1.25 seconds.
    const auto [shortest, longest] = carouselAnimationsMinMaxDuration;
    const auto carousel = icon.SetCarouselAvatar(picture, engine::Lerp(shortest, longest, random.NextFloat()));
    spin->Insert(0, carousel);
    // It has landed; what follows is only a bounce.
    spin->Insert(carousel->Length() - icon.avatarCarousel->punchScaleDuration, IfAlive(*this, [this] {
                   PlaySound(avatarScrollStopSound);
                   services_->hapticFeedbackManager.TriggerImpact(device::HapticImpactType::Success);
                 }));
  }
  return spin;
}

// ---- To their seats

engine::TimelinePtr GameStartGameScreenAnimation::SeatTeams() {
  auto teams = engine::MakeTimeline();
  const auto startTeam = [&](double start, std::int32_t first, int direction) {
    // Partners sit two seats apart, so 0 goes with 2 and 1 with 3.
    for (const auto seat : {first, first + 2}) teams->Insert(start, ChargeAndFly(seat, direction));
  };
  startTeam(0, BottomSeat, OurDirection);
  for (const auto& text : {vsText, usText}) teams->Insert(teamsChargeInterval / 2, FadeTo(*text, 0, flyChargeDuration));
  // The score starts to appear when its team has charged and takes off. With the defaults that is
  // 0.2 for "us" and 0.4 for "them".
  teams->Insert(flyChargeDuration, usScoreElement->AnimateAppearance());
  teams->Insert(teamsChargeInterval, FadeTo(*themText, 0, flyChargeDuration));
  startTeam(teamsChargeInterval, LeftSeat, TheirDirection);
  teams->Insert(flyChargeDuration + teamsChargeInterval, themScoreElement->AnimateAppearance());
  return teams;
}

engine::TimelinePtr GameStartGameScreenAnimation::ChargeAndFly(std::int32_t seat, int direction) {
  auto& icon = icons.at(std::size_t(seat))->Object();
  const auto& place = gameIconsContainers.at(std::size_t(seat));
  auto flight = engine::MakeTimeline();
  // The teams draw back in opposite directions: by default ours goes to x = -40 and theirs to x =
  // 40.
  flight->Append(MoveAnchoredTo(icon, {flyChargeMoveAmount * float(direction), 0}, flyChargeDuration));
  flight->Append(IfAlive(*this, [this] { PlaySound(iconsFlySound); }));
  flight->Append(FlyTo(icon, place, iconFlyDuration).With(Ease::OutSine));
  flight->Join(ScaleAsAt(icon, place, flyEndSize, iconFlyDuration));
  // The flight ends at flyEndSize times the size at the seat, and this step brings it to exactly
  // that size. An end size of 1.3 therefore shrinks back to 1.
  flight->Append(ScaleAsAt(icon, place, {1, 1, 1}, iconSizeBounceDuration));
  flight->Append(IfAlive(*this, [this, seat] { Arrive(seat); }));
  return flight;
}

// From here on the icon moves and scales with its seat. Position and scale are set outright, so
// nothing the flight left over remains in the new parent.
void GameStartGameScreenAnimation::Arrive(std::int32_t seat) {
  auto& icon = icons.at(std::size_t(seat))->Object();
  icon.SetParent(*gameIconsContainers.at(std::size_t(seat)), engine::Keep::LocalPlacement);
  icon.SetAnchoredPosition({});
  icon.SetScale(1);
}

}  // namespace table
