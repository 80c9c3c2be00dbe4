/*
 * Fills a virtual list with the ranking and scrolls it to the player. Init stores what the rows
 * need and populates the list, which then asks for a row through ShowRow whenever one gets another
 * index.
 */
#include "leaderboards/screens/leaderboard_component.h"

#include "engine/engine.h"
#include "leaderboards/ranking/leaderboard_element_view.h"
#include "meta/i_avatars.h"

namespace leaderboards {

void LeaderboardComponent::Init(const Ranking& leaderboard, const meta::IAvatars& avatars, std::int32_t playerRank) {
  ranking_ = leaderboard;
  avatars_ = &avatars;
  playerRank_ = playerRank;
  // Must come before Populate, which already announces the first rows; they would stay unfilled
  // otherwise.
  rowChanged_ = list->ItemIndexChanged.Subscribe([this](engine::SceneObject& row, int index) { ShowRow(row, index); });
  list->Populate(int(ranking_.size()));
}

void LeaderboardComponent::ShowRow(engine::SceneObject& row, int index) const {
  // The list counts from 0, the ranking from 1, so each place up to its size must exist.
  const auto& entry = ranking_.at(index + 1);
  auto& view = row.Get<LeaderboardElementView>();
  view.SetRank(index);
  view.SetUserNameAndScore(entry.name, entry.score);
  view.SetAvatar(engine::Engine::Current().Graphics().Art().Get(avatars_->GetAvatarIcon(entry.avatarId)));
  view.SetIsPlayer(index + 1 == playerRank_);
  view.Tick(0);  // a list that is thrown shows its rows after this frame's ticks
}

engine::TimelinePtr LeaderboardComponent::ScrollToPlayer() {
  auto scrolling = engine::MakeSequence();
  // Without the player the sequence stays empty but is still returned, so callers can wait for it
  // unchecked.
  if (ranking_.contains(playerRank_))
    scrolling->Append(TweenTo(*list, &VirtualScrollRect::Scroll, &VirtualScrollRect::SetScroll,
                              list->GetTargetScrollFromIndex(float(playerRank_ - 1)), scrollDuration)
                          .With(scrollEase));
  return scrolling;
}

}  // namespace leaderboards
