/*
 * Adds to the popup table the pieces that show experience, a race and the opening of a game, and
 * wires them to each other. The constructor relies on the table that PopupScene has set up before
 * it: it finds the seats and scores there and instantiates the rest under the same area. The
 * experience view and the opening share the scene's sounds, haptics and avatars. Won and Climbed
 * make sample results to feed them.
 */
#pragma once
#include "device/register_components.h"
#include "table/animations/avatar_change_onboarding_animation.h"
#include "table/animations/game_start_game_screen_animation.h"
#include "table/experience/experience_view.h"
#include "table/testing/popup_scene.h"

namespace table::testing {

// The same table with all that celebrates: the opening of a game, and what follows one.
class CelebrationScene : public PopupScene {
 public:
  explicit CelebrationScene(engine::Engine& engine) : PopupScene(engine) {
    // The base registers other modules' types but not these, and they have to be there before the
    // first Instantiate below.
    device::RegisterComponents(engine.Types());
    auto& table = *hud->FindChild("Area");
    xpButton = Instantiate("XpButton", table).Get<meta::XpButtonController>();
    xpButton->Object().SetRectInParent({{1, 1}, {1, 1}, {0.5f, 0.5f}, {-224, -72}, {120, 120}});
    darkener = Instantiate("TableDarkener", table).Get<ui::DarkenerController>();
    collection = Instantiate("XpCollection", table).Get<meta::XpCollectionAnimationController>();
    // The collection works on the darkener and on parts of the button, so both are made before it.
    collection->darkener = darkener;
    collection->attractorTarget = xpButton->Object();
    collection->xpIconCanvas = xpButton->Object().Get<engine::Canvas>();
    collection->xpIconRaycaster = xpButton->Object().Get<engine::InputReceiver>();
    collection->xpIconHalo = xpButton->Object().FindChild("Halo")->Get<engine::CanvasGroup>();
    race = Instantiate("LeaderboardWidget", table).Get<leaderboards::ProgressLeaderboardAnimationController>();
    race->Object().SetActive(false);
    experience = std::make_shared<ExperienceView>(
        ExperienceElements{xpButton->Object(), xpButton, collection, race},
        ExperienceServices{*navigation, sounds, haptics, analytics, leaderboards, avatars});

    opening = Instantiate("GameOpening", table).Get<GameStartGameScreenAnimation>();
    PlayersIconsEmojiAnimator::Faces faces;
    for (const auto seat : game::Players::Seats) {
      auto& icon = hud->FindChild(seatPaths.at(std::size_t(seat)))->Get<PlayerIconElement>();
      icon.Init(animations, haptics, {}, 1, true);
      faces.at(std::size_t(seat)) = icon.EmojiAnimator();
      // Both lists grow in the same pass, so an index means the same seat in each.
      opening->icons.push_back(icon);
      opening->gameIconsContainers.push_back(GiveAPlace(icon.Object()));
    }
    // Hangs in the place of the first seat, not in the icon itself, so the loop above must have
    // filled the list.
    avatarHint =
        Instantiate("AvatarHint", *opening->gameIconsContainers.front()).Get<AvatarChangeOnboardingAnimation>();
    opening->usScoreElement = hud->FindChild("Area/OurScore")->Get<ScoreElementAnimationController>();
    opening->themScoreElement = hud->FindChild("Area/TheirScore")->Get<ScoreElementAnimationController>();
    // Comes last, when icons, places and scores have been handed over. The seed is fixed, so the
    // random choices are the same in each run.
    opening->Init({sounds, haptics,
                   std::make_shared<PlayersIconsEmojiAnimator>(faces, EmojiAnimationsConfig(),
                                                               std::make_shared<base::SeededRandom>(1)),
                   &avatars, [] {}});
  }

  // Only the levels vary. The points fit a rise by one level: of the 25 earned, 20 lie in the new
  // level, so 5 went into finishing the old one.
  static game::XpChange Won(std::int64_t previousLevel, std::int64_t level) {
    return {.previousLevel = previousLevel,
            .level = level,
            .currentLevelXp = 20,
            .totalXpToNextLevel = 100,
            .earnedXp = 25,
            .totalXp = 720};
  }

  // The player has won a game in a competition of fifty.
  static leaderboards::LeaderboardScoreReceivedCommand Climbed(std::int32_t oldRank, std::int32_t newRank) {
    // Read by the same index, so a name keeps its face.
    static constexpr std::array names{"Nadia", "Otto", "June", "Milo", "Greta", "Sam", "Luna", "Theo", "Biscuit"};
    static constexpr std::array faces{"dahlia", "basil", "poppy", "reed", "hazel", "ash", "luna", "rowan", "biscuit"};
    constexpr std::int32_t count = 50;
    // Builds the whole list with the player at the given rank and rivals at the others. A rank
    // outside 1 to 50 would leave the player out.
    const auto ranking = [](std::int32_t playersRank) {
      leaderboards::Ranking all;
      std::int32_t rival = 0;
      for (std::int32_t rank = 1; rank <= count; ++rank) {
        // Falls by 4 a rank, from 196 at the top to 0 at rank 50. The player's 2 extra points
        // still fit between the neighbours: at rank 10 they have 162, between 164 and 156.
        const std::int32_t score = 4 * (count - rank);
        if (rank == playersRank) {
          all[rank] = {"You", "default", rank, score + 2};
        } else {
          // Counts rivals, not ranks, so the nth rival looks the same in the old and the new
          // ranking wherever the player stands. The nine looks repeat after the ninth rival.
          const auto look = std::size_t(rival++) % names.size();
          all[rank] = {names.at(look), faces.at(look), rank, score};
        }
      }
      return all;
    };
    return {{oldRank, ranking(oldRank), newRank, ranking(newRank)}};
  }

  engine::Ref<meta::XpButtonController> xpButton;
  engine::Ref<ui::DarkenerController> darkener;
  engine::Ref<meta::XpCollectionAnimationController> collection;
  engine::Ref<leaderboards::ProgressLeaderboardAnimationController> race;
  engine::Ref<GameStartGameScreenAnimation> opening;
  engine::Ref<AvatarChangeOnboardingAnimation> avatarHint;
  leaderboards::NoLeaderboards leaderboards;
  // Declared after the leaderboards it is given, so the scene lets go of it first.
  std::shared_ptr<ExperienceView> experience;

 private:
  // Indexed by seat number, and looked up from the hud.
  static constexpr std::array seatPaths{"Area/South", "Area/Band/Seats/West", "Area/Band/Seats/North",
                                        "Area/Band/Seats/East"};

  // Puts a new parent around the icon, at the same spot and in the same order among its siblings.
  // The icon must have a parent already, and its index and rectangle are read before it moves,
  // while they still refer to that parent.
  static engine::SceneObject& GiveAPlace(engine::SceneObject& icon) {
    auto& place = icon.Parent()->AddChild("Place");
    place.SetSiblingIndex(icon.SiblingIndex());
    place.SetRectInParent(icon.RectInParent());
    icon.SetParent(place);
    // Its old offset now belongs to the place, so only the size is kept.
    icon.SetRectInParent({.size = icon.Size()});
    return place;
  }
};

}  // namespace table::testing
