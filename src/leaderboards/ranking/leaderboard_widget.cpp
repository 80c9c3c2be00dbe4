/*
 * Shows a ranking in a recycled list and moves the player's row through it. Init copies the
 * entries and places the player; AnimatePlayerChange builds a timeline that runs Lift, tweens
 * MoveTo and ends with Land. MoveTo turns the fractional place into single swaps by PassNext,
 * which keep entries_ and playerIndex_ in step. Rows that the list shows anew are drawn by ShowRow
 * from the same state, so they match those that were visible all along.
 */
#include "leaderboards/ranking/leaderboard_widget.h"

#include <algorithm>
#include <cmath>

#include "engine/engine.h"
#include "engine/ui/layout.h"
#include "ui/widgets/if_alive.h"

namespace leaderboards {

void LeaderboardWidget::Created() {
  itemChanged_ =
      list->ItemIndexChanged.Subscribe([this](engine::SceneObject& item, int index) { ShowRow(item, index); });
  scrolled_ = list->ScrollChanged.Subscribe([this] { PlacePlayerElement(); });
}

void LeaderboardWidget::Init(const Ranking& leaderboard, const meta::IAvatars& avatars, std::int32_t playerRank) {
  avatars_ = &avatars;
  entries_.clear();
  for (const auto& [rank, entry] : leaderboard) entries_.push_back(entry);
  // Ranks count from 1, indices from 0: rank 12 among 10 entries gives index 9. An empty ranking
  // or rank 0 gives -1, which makes AnimatePlayerChange return an empty timeline.
  startIndex_ = playerIndex_ = std::min(playerRank, std::int32_t(entries_.size())) - 1;
  if (playerIndex_ < 0) return;
  playerElement->SetIsPlayer(true);
  list->Populate(int(entries_.size()));
  RebuildLayout(Object());  // the player's place depends on how many rows there is room for
  // Locked until Land, so that the player's scrolling doesn't disturb the climb.
  list->SetInteractable(false);
  ShowPlayer();
  MoveTo(float(playerIndex_));
}

// ---- The climb

engine::TimelinePtr LeaderboardWidget::AnimatePlayerChange(std::int32_t newRank, std::int32_t newScore) {
  auto climb = engine::MakeTimeline();
  if (playerIndex_ < 0) return climb;
  // The early return above guarantees at least one entry, which clamp needs for its bounds. From
  // index 7, new rank 3 gives target 2 and places 5; a positive number is a climb.
  const int target = std::clamp(newRank, 1, std::int32_t(entries_.size())) - 1;
  const int places = playerIndex_ - target;
  climb->Append(ui::IfAlive(*this, [this, newScore, places] { Lift(newScore, places); }));
  climb->AppendInterval(liftDuration);
  if (places != 0) {
    // With the default values 1 place takes 1 second instead of 0.5, 5 places take 2.5, and 10
    // take 3 instead of 5.
    const float duration =
        std::clamp(scrollDurationPerElement * float(std::abs(places)), minimumScrollDuration, maximumScrollDuration);
    climb->Append(
        TweenTo(*this, &LeaderboardWidget::Place, &LeaderboardWidget::MoveTo, float(target), duration).With(climbEase));
  }
  climb->Append(ui::IfAlive(*this, [this] { Land(); }));
  climb->AppendInterval(liftDuration);
  return climb;
}

void LeaderboardWidget::Lift(std::int32_t newScore, int places) {
  entries_[std::size_t(playerIndex_)].score = newScore;
  ShowPlayer();
  playerElement->SetFloating(true);
  playerElement->SetRankChange(places);
  if (places != 0) placeChangeSound->Play();
}

void LeaderboardWidget::MoveTo(float place) {
  place_ = place;
  // A frame may cover several rows: from index 7 to place 4.3 the rivals at 6, 5 and 4 are passed
  // one by one, so none misses its swap.
  for (const int index = int(std::lround(place)); playerIndex_ != index;) PassNext(index < playerIndex_ ? -1 : 1);
  list->SetScroll(list->GetTargetScrollFromIndex(place));
}

void LeaderboardWidget::PassNext(int direction) {
  const int left = std::exchange(playerIndex_, playerIndex_ + direction);
  auto &player = entries_[std::size_t(left)], &rival = entries_[std::size_t(playerIndex_)];
  std::swap(player, rival);
  // Ranks belong to the slots, so they are swapped back. If ranks 7 and 8 trade places, the player
  // now carries 7 and the rival 8.
  std::swap(player.rank, rival.rank);
  ShowPlayer();
  if (auto* item = list->ItemAt(playerIndex_)) ShowRow(*item, playerIndex_);
  if (auto* item = list->ItemAt(left)) {
    ShowRow(*item, left);
    // Must follow ShowRow, which settles the row and would override the movement.
    item->Get<LeaderboardElementView>().StepAside(direction);
  }
}

void LeaderboardWidget::Land() {
  placeChangeSound->Stop();
  playerElement->SetFloating(false);
  playerElement->SetRankChange(0);
  // Runs before startIndex_ is moved, since the two indices still span the rows that were passed.
  for (int index = std::min(startIndex_, playerIndex_); index <= std::max(startIndex_, playerIndex_); ++index)
    if (auto* item = list->ItemAt(index)) item->Get<LeaderboardElementView>().SetRankChange(0);
  startIndex_ = playerIndex_;
  list->SetInteractable(true);
}

void LeaderboardWidget::SettleRivals() {
  // Goes through all entries, because after Land the indices no longer tell who was passed.
  for (int index = 0; index < int(entries_.size()); ++index)
    if (auto* item = list->ItemAt(index)) item->Get<LeaderboardElementView>().Settle();
}

// ---- What the rows show

void LeaderboardWidget::ShowRow(engine::SceneObject& item, int index) {
  auto& row = item.Get<LeaderboardElementView>();
  // Started at 7 and now at 4, the player has passed rows 5 to 7, which settle with -1. Started at
  // 2 and now at 5, rows 2 to 4 settle with 1.
  const bool wasPassedUpwards = playerIndex_ < index && index <= startIndex_;
  const bool wasPassedDownwards = startIndex_ <= index && index < playerIndex_;
  ShowEntry(row, index);
  row.SetVisible(index != playerIndex_);
  row.Settle(wasPassedDownwards - wasPassedUpwards);
  row.Tick(0);  // a list that is thrown shows its rows after this frame's ticks
}

void LeaderboardWidget::ShowPlayer() {
  ShowEntry(*playerElement, playerIndex_);
  freePlace->SetAnchoredPosition({0, list->GetItemPositionAtIndex(float(playerIndex_))});
}

void LeaderboardWidget::PlacePlayerElement() {
  const float half = list->ItemSize() / 2;
  // Positions fall downwards: with rows of 100 in a window of 600 the result stays between -550
  // and -50. The upper bound is applied last, so it wins if the window is lower than a row.
  const float place = std::max(list->GetItemViewportPosition(place_), half - list->ViewportSize());
  playerElement->Object().SetAnchoredPosition({0, std::min(place, -half)});
}

void LeaderboardWidget::ShowEntry(LeaderboardElementView& row, int index) const {
  const auto& entry = entries_[std::size_t(index)];
  const auto face = index == playerIndex_ ? avatars_->GetPlayerAvatarIcon() : avatars_->GetAvatarIcon(entry.avatarId);
  row.SetUserNameAndScore(entry.name, entry.score);
  row.SetAvatar(engine::Engine::Current().Graphics().Art().Get(face));
  row.SetRank(index);
}

}  // namespace leaderboards
