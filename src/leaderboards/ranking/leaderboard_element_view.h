#pragma once
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "ui/stagework/visual_component.h"

namespace leaderboards {

// A row of a ranking. How it looks and moves is in its template; each pair or group of sequences has looks of its own.
class LeaderboardElementView : public ui::stagework::VisualComponent {
 public:
  using Sequence = ui::stagework::Sequence;
  static constexpr std::int32_t MaxVisibleScore = 99999;

  engine::Ref<engine::Text> rankLabel;
  engine::Ref<engine::Text> medalLabel;  // the rank once more, on the medal of the first three
  engine::Ref<engine::Text> nameLabel;
  engine::Ref<engine::Text> scoreLabel;
  engine::Ref<engine::Picture> avatar;
  engine::Ref<engine::SceneObject> prizes;

  Sequence visible, hidden;
  Sequence isPlayer, isNotPlayer;
  Sequence floating, grounded;
  Sequence atPlace, higher, lower;       // where it stands: at its own place or at a neighbour's
  Sequence rankKept, promoted, demoted;  // what became of its rank
  Sequence firstPlace, secondPlace, thirdPlace, noPlace;

  // ---- At once: shown with the next tick
  // Counted from 0.
  void SetRank(std::int32_t rank);
  void SetUserNameAndScore(std::string userName, std::int32_t score);
  void SetAvatar(engine::SpritePtr sprite) { avatar->sprite = std::move(sprite); }
  void SetIsPlayer(bool value) { Play(value ? isPlayer : isNotPlayer, true); }
  void SetVisible(bool value) { Play(value ? visible : hidden, true); }
  // At its own place, with its rank kept (0), won (1) or lost (-1).
  void Settle(std::int32_t rankChange = 0);

  // ---- Played
  void SetFloating(bool value) { Play(value ? floating : grounded); }
  void SetRankChange(std::int32_t rankChange) { Play(RankChange(rankChange)); }
  // Somebody has passed: it comes here from the place above (-1) or below (1).
  void StepAside(std::int32_t from);

  static std::string ScoreText(std::int32_t score);

 private:
  Sequence& RankChange(std::int32_t rankChange) {
    return rankChange > 0 ? promoted : rankChange < 0 ? demoted : rankKept;
  }
};
BOOST_DESCRIBE_STRUCT(LeaderboardElementView, (ui::stagework::VisualComponent),
                      (rankLabel, medalLabel, nameLabel, scoreLabel, avatar, prizes, visible, hidden, isPlayer,
                       isNotPlayer, floating, grounded, atPlace, higher, lower, rankKept, promoted, demoted, firstPlace,
                       secondPlace, thirdPlace, noPlace))

}  // namespace leaderboards
