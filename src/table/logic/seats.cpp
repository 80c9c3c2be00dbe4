/*
 * Passes what was bid, taken and scored on to the icons of the seats and the counters of the
 * teams. A player's bid or trick goes both to their icon and to the counter of their team, so a
 * change has to come through these methods for the two to agree. The icons also hold the count of
 * tricks, which is read back when all tricks are set at once.
 */
#include "table/logic/seats.h"

#include "base/waits.h"
#include "ui/animation.h"

namespace table {

using game::Players;

// The order matters, as seats and teams are used as indexes: seat 0 is at the bottom, then left,
// top and right; team 0 is on the left and team 1 on the right.
Seats::Seats(const DefaultGameScreenElements& elements)
    : playerIcons_{elements.bottomPlayerIcon, elements.leftPlayerIcon, elements.topPlayerIcon,
                   elements.rightPlayerIcon},
      teamBids_{elements.leftTeamBid, elements.rightTeamBid},
      teamScores_{elements.leftTeamScore, elements.rightTeamScore},
      playersTurn_(elements.thisPlayerHighlight) {}

PlayersIconsEmojiAnimator::Faces Seats::Faces() const {
  PlayersIconsEmojiAnimator::Faces faces;
  std::ranges::transform(playerIcons_, faces.begin(), [](const auto& icon) { return icon->EmojiAnimator(); });
  return faces;
}

void Seats::SetActivePlayerIcons(bool isActive) {
  for (const auto& icon : playerIcons_) icon->Object().SetActive(isActive);
}

void Seats::ShowAvatars(const meta::IAvatars& avatars) {
  PlayerIcon(Players::SouthSeat).SetStaticAvatar(avatars.GetAvatarIcon(Players::SouthSeat));
  // A face that a seat shows already is left alone, so that its carousel isn't set again by a
  // repeated call.
  for (const auto seat : {Players::WestSeat, Players::NorthSeat, Players::EastSeat})
    if (const auto icon = avatars.GetAvatarIcon(seat); !PlayerIcon(seat).HasAvatar(icon))
      PlayerIcon(seat).SetCarouselAvatar(icon, 0);
}

void Seats::ShowPlayersTurn(bool isTheirs) {
  if (!playersTurn_) return;
  if (isTheirs) playersTurn_->Disable();
  (isTheirs ? playersTurn_->Highlight() : playersTurn_->FadeOut())->Play();
}

void Seats::ResetElementsInfo() {
  ShowPlayersTurn(false);
  for (const auto& icon : playerIcons_) icon->Reset();
  for (const auto& bid : teamBids_) bid->Reset();
}

// ---- Numbers

void Seats::UpdatePlayerTargetBid(std::int32_t seat, std::int32_t bid) {
  PlayerIcon(seat).SetTargetBid(bid);
  PlayerTeamBid(seat).AddTargetBid(bid);
}

void Seats::SetPlayerCurrentBid(std::int32_t seat, std::int32_t value) {
  PlayerIcon(seat).AddCurrentBid(value);
  PlayerTeamBid(seat).AddCurrentBid(value);
}

void Seats::IncrementPlayerCurrentBid(std::int32_t seat) {
  SetPlayerCurrentBid(seat, 1);
  PlayerTeamBid(seat).Bounce();
}

void Seats::ShowTricks(const game::RoundResult& round) {
  for (const auto& team : round.teamResults)
    for (const auto& player : team.players)
      SetPlayerCurrentBid(player.seat, player.tricks - PlayerIcon(player.seat).CurrentBid());
}

void Seats::UpdateTeamsScore(const std::vector<game::TeamTotalResult>& totals) {
  // at() throws for a team other than 0 or 1.
  for (const auto& total : totals) teamScores_.at(std::size_t(total.team))->SetScore(total.score);
}

// ---- What is shown

void Seats::DisableBidElements() {
  for (const auto& bid : teamBids_) bid->Disable();
  DisablePlayersBidText();
}

void Seats::DisablePlayersBidText() {
  for (const auto& icon : playerIcons_) icon->DisableBidText();
}

void Seats::EnableOnlyTargetBids() {
  DisablePlayersBidText();
  for (const auto& bid : teamBids_) bid->EnableOnlyTargetBid();
}

base::Task<> Seats::ShowTeamBids() {
  // Both teams appear at the same time, and the task ends when the slower one is done.
  return base::WhenAll(TeamBid(Players::OpponentTeam).Show(), TeamBid(Players::ThisTeam).Show());
}

}  // namespace table
