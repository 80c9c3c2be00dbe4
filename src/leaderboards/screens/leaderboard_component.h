#pragma once
#include "engine/movement/timeline.h"
#include "leaderboards/i_leaderboards.h"
#include "leaderboards/ranking/virtual_scroll_rect.h"

namespace meta {
class IAvatars;
}

namespace leaderboards {

// The whole ranking, to be scrolled.
class LeaderboardComponent : public engine::Component {
 public:
  engine::Ref<VirtualScrollRect> list;
  float scrollDuration = 0.25f;
  engine::Ease scrollEase = engine::Ease::InOutExpo;

  // The avatars must outlive it.
  void Init(const Ranking& leaderboard, const meta::IAvatars& avatars, std::int32_t playerRank);
  // Into the middle, as far as there are others around. Nothing without a player.
  engine::TimelinePtr ScrollToPlayer();

 private:
  void ShowRow(engine::SceneObject& row, int index) const;

  Ranking ranking_;
  const meta::IAvatars* avatars_ = nullptr;
  std::int32_t playerRank_ = 0;
  base::Subscription rowChanged_;
};
BOOST_DESCRIBE_STRUCT(LeaderboardComponent, (engine::Component), (list, scrollDuration, scrollEase))

}  // namespace leaderboards
