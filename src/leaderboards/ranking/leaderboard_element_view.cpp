/*
 * Fills the labels of a ranking row and picks the sequences that show its medal, its place and
 * what became of its rank. Settle puts a row at rest at once, while StepAside sets a starting look
 * and then plays the way back from it.
 */
#include "leaderboards/ranking/leaderboard_element_view.h"

#include <array>

#include "base/number_format.h"

namespace leaderboards {

// 99999 is still written out; 100000 becomes "99999+".
std::string LeaderboardElementView::ScoreText(std::int32_t score) {
  return score > MaxVisibleScore ? std::to_string(MaxVisibleScore) + "+" : base::FormatNumber(score, "000");
}

void LeaderboardElementView::SetUserNameAndScore(std::string userName, std::int32_t score) {
  nameLabel->SetText(std::move(userName));
  scoreLabel->SetText("<mspace=0.6em>" + ScoreText(score) + "</mspace>");
}

void LeaderboardElementView::SetRank(std::int32_t rank) {
  const std::array places{&firstPlace, &secondPlace, &thirdPlace};
  // Rank 0 shows "1" with firstPlace; rank 3 shows "4" with noPlace and no prizes.
  const bool hasMedal = rank >= 0 && rank < std::int32_t(places.size());
  rankLabel->SetText(std::to_string(rank + 1));
  medalLabel->SetText(rankLabel->text);
  prizes->SetActive(hasMedal);
  Play(hasMedal ? *places.at(std::size_t(rank)) : noPlace, true);
}

void LeaderboardElementView::Settle(std::int32_t rankChange) {
  Play(atPlace, true);
  Play(RankChange(rankChange), true);
}

// With -1 the row starts in the higher look, moves to its own place and ends as demoted.
void LeaderboardElementView::StepAside(std::int32_t from) {
  Play(from < 0 ? higher : lower, true);
  Play(atPlace, false, false);
  Play(rankKept, true);
  Play(RankChange(from), false, false);
}

}  // namespace leaderboards
