#pragma once
#include "device/sound/sound_effect_player.h"
#include "engine/movement/timeline.h"
#include "leaderboards/i_leaderboards.h"
#include "leaderboards/ranking/leaderboard_element_view.h"
#include "leaderboards/ranking/virtual_scroll_rect.h"
#include "meta/i_avatars.h"

namespace leaderboards {

// The ranking after a won game. The player's row hangs over the list: it rises past the rivals, who make room one after
// the other, while the list keeps it in sight. Afterwards it stays at the edge of the window that its place is beyond.
class LeaderboardWidget : public engine::Component {
 public:
  engine::Ref<VirtualScrollRect> list;
  engine::Ref<LeaderboardElementView> playerElement;
  engine::Ref<engine::SceneObject> freePlace;  // in the list, below the player's row
  engine::Ref<device::SoundEffectPlayer> placeChangeSound;
  // ---- How it moves, in seconds
  float liftDuration = 0.2f;
  float minimumScrollDuration = 1;
  float maximumScrollDuration = 3;
  float scrollDurationPerElement = 0.5f;
  engine::Easing climbEase = engine::Ease::InOutCubic;

  // As it was before the game. The avatars must outlive the widget.
  void Init(const Ranking& leaderboard, const meta::IAvatars& avatars, std::int32_t playerRank);
  // To be played or appended. Then the player may look through the list. Nothing before there is a ranking.
  engine::TimelinePtr AnimatePlayerChange(std::int32_t newRank, std::int32_t newScore);
  // At once, whoever still makes room.
  void SettleRivals();

 protected:
  void Created() override;

 private:
  // The place of the player's row, counted from 0; between two rows while it moves.
  float Place() const { return place_; }
  void MoveTo(float place);
  void PassNext(int direction);
  void Lift(std::int32_t newScore, int places);
  void Land();

  void ShowRow(engine::SceneObject& item, int index);
  void ShowPlayer();
  void PlacePlayerElement();
  void ShowEntry(LeaderboardElementView& row, int index) const;

  std::vector<LeaderboardEntry> entries_;  // by rank; the player's moves among them
  int playerIndex_ = -1;
  int startIndex_ = -1;  // who stands between this and the player has been passed
  float place_ = 0;
  const meta::IAvatars* avatars_ = nullptr;
  base::Subscription itemChanged_, scrolled_;
};
BOOST_DESCRIBE_STRUCT(LeaderboardWidget, (engine::Component),
                      (list, playerElement, freePlace, placeChangeSound, liftDuration, minimumScrollDuration,
                       maximumScrollDuration, scrollDurationPerElement, climbEase))

}  // namespace leaderboards
