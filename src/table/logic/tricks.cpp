/*
 * Shows the play of a round trick by trick. TrickStart() opens a trick, PlayStart() lets the
 * player choose a card, PlayCard() moves a card to the table, and TrickFinished() takes the trick
 * away and updates the counts. isFirstPlay_ links these steps: it is set when a trick opens and
 * cleared by its first card. The longer steps look at their token after waiting and go no further
 * once it is cancelled. Resume() and UpdateRoundPenaltiesInfo() restore a round that is already in
 * progress.
 */
#include "table/logic/tricks.h"

#include "base/waits.h"

namespace table {

using game::Players;

namespace {

// One length for two things: how long the cards stay, and how long their highlight takes to go.
constexpr double seeTheTrick = 0.5;  // seconds before it is taken

}  // namespace

base::Task<> Tricks::Resume(const game::ResumeGameCommand& command) {
  // With cards on the table the trick has begun, so the next card must not count as its first.
  isFirstPlay_ = command.table.empty();
  for (const auto& [seat, card] : command.table) game_->gameView->PlaceCardToTable(seat, card);
  // Returns from here when a card is taking the trick, so the hint for playing first isn't given
  // in the middle of a trick.
  if (!command.table.empty() && command.takingPlay)
    return game_->gameView->EnablePlayingCardHighlight(command.takingPlay->card);
  // The auction is over when it has an entry for every player; with 3 of 4 the turn is still one
  // for bidding, and nothing is shown for it here.
  const bool isAuctionFinished = command.auction.size() == Players::PlayerCount;
  if (isAuctionFinished && command.turn == Players::SouthSeat) game_->gameView->PlayerPlaysFirst();
  return base::Task<>::FromResult();
}

base::Task<> Tricks::TrickStart(game::TrickStartCommand command, Token) {
  isFirstPlay_ = true;
  if (command.seat == Players::SouthSeat) game_->gameView->PlayerPlaysFirst();
  return base::Task<>::FromResult();
}

// Ends while the hand still spreads, so that the card of a quick player flies at once.
base::Task<> Tricks::PlayStart(game::PlayStartCommand command, Token) {
  // Everything below is for the player's own turn; for another seat the step is over at once.
  if (command.controller->Seat() != Players::SouthSeat) return base::Task<>::FromResult();
  seats_.ShowPlayersTurn(true);
  if (command.autoCompleteAvailable) aids_->OfferAutocomplete();
  Detach(aids_->ExplainPlayedCards());
  Detach(UnlockPlayerCardMove(command.availableCards));
  return base::Task<>::FromResult();
}

// Aids and cards become usable together. PlayCard() turns the aids off again as soon as any card
// is played.
base::Task<> Tricks::UnlockPlayerCardMove(std::vector<game::Card> availableCards) {
  aids_->SetInteractive(true);
  return game_->gameView->UnlockPlayerCardMove(availableCards);
}

// ---- A card

base::Task<> Tricks::PlayCard(game::PlayCommand command, Token token) {
  // Bound to the coroutine's own copy of the command, and therefore usable after each wait.
  const auto& [seat, card] = command.actionResult.play;
  aids_->SetInteractive(false);
  aids_->WithdrawAutocomplete();
  // Held until the banner is over, when TryEnableAvatarsInput() is called at the end.
  if (command.spadesBroken) face_->TryDisableAvatarsInput();

  if (seat == Players::SouthSeat) seats_.ShowPlayersTurn(false);
  // Starts the card's movement and goes straight on, so that the highlight is updated while the
  // card is under way. std::exchange passes the flag on and clears it for the rest of the trick.
  const auto played = game_->gameView->PlayCard(seat, card, std::exchange(isFirstPlay_, false), command.spadesBroken);
  co_await game_->gameView->EnablePlayingCardHighlight(command.takingPlay.card);
  if (token.IsCancelled()) co_return;
  co_await played;
  if (token.IsCancelled()) co_return;

  auto glittered = base::Task<>::FromResult();
  // Compares the card with the one that takes the trick after this play, so a spade under a higher
  // spade stays plain.
  if (card.suit == game::Suit::Spades && card == command.takingPlay.card)
    glittered = game_->gameView->PlaySpadeAnimation(card);
  // The task for the glitter is dropped here unless spades were just broken. Then the emoji starts
  // first, and the banner waits until the glitter is over.
  if (!command.spadesBroken) co_return;
  game_->playersEmojiAnimator->PlaySpadesBrokenEmoji(command.trickStarterSeat, command.takingPlay.seat);
  co_await glittered;
  if (token.IsCancelled()) co_return;
  co_await ShowSpadesBrokenAnimation();
  if (!token.IsCancelled()) face_->TryEnableAvatarsInput();
}

base::Task<> Tricks::ShowSpadesBrokenAnimation() {
  auto& banner = *elements_.spadesBrokenAnimation;
  // Returns a finished task while the banner still plays, so there is no second event and no
  // second vibration.
  if (banner.IsPlaying()) return base::Task<>::FromResult();
  services_.analytics.SendVelmorScreenShownEvent(Screens::SpadesBroken);
  const auto animation = std::make_shared<EngineAnimation>(banner);
  animation->onStart.SubscribeForever([haptics = &services_.hapticManager] { haptics->Trigger("spades_broken"); });
  game_->animationManager->PlayAnimation(animation);
  return animation->WaitForCompletion();
}

// ---- A trick

base::Task<> Tricks::LetTrickBeSeen() {
  const auto wait = std::make_shared<ui::DelayAnimation>(seeTheTrick);
  game_->animationManager->PlayAnimation(wait);
  // Ends when both the pause and the change of the highlight are done.
  return base::WhenAll(wait->WaitForCompletion(), game_->gameView->DisablePlayingCardsHighlight(seeTheTrick));
}

base::Task<> Tricks::TrickFinished(game::TrickFinishCommand command, Token token) {
  co_await LetTrickBeSeen();
  if (token.IsCancelled()) co_return;
  // PlayCard() may have left glitter running; it is stopped before the cards are moved away.
  game_->animationManager->KillAnimations<SpadesParticleAnimation>(false);

  const auto winner = command.winnerPlay.seat;
  const bool nilBusted = !command.scoreResult.playerBustedNils.empty();
  co_await game_->gameView->TakeWonCards(command.winnerPlay, nilBusted);
  // The winner is glad also when the game is being left, for as long as the face can be seen.
  if (!command.lastTrickOfTurn && IsAlive()) game_->playersEmojiAnimator->PlayTakeWonCardsEmoji(winner, nilBusted);
  if (token.IsCancelled()) co_return;
  // The count of tricks goes up before UpdateTeamBidMet() sets the score of a contract that this
  // trick completed.
  seats_.IncrementPlayerCurrentBid(winner);
  UpdateTeamBidMet(command.scoreResult.teamCompletedContracts, command.lastTrickOfTurn);
  co_await ShowPenaltiesInfo(command.scoreResult, token, command.lastTrickOfTurn);
}

void Tricks::UpdateTeamBidMet(const std::vector<game::CompletedContractInfo>& completedContracts,
                              bool lastTrickOfTurn) {
  for (const auto& contract : completedContracts) {
    // Only the emoji depends on the last trick; the score of the bid is set in either case.
    if (!lastTrickOfTurn) game_->playersEmojiAnimator->PlayContractCompleteEmoji(contract.team, contract.overtake);
    seats_.TeamBid(contract.team).SetBidScore(contract.bidScore);
  }
}

base::Task<> Tricks::ShowPenaltiesInfo(game::TrickScoreResult scoreResult, Token token, bool lastTrickOfTurn) {
  // Leaves at once if nothing was lost, so that open tooltips aren't hidden without need.
  if (scoreResult.playerBustedNils.empty() && scoreResult.teamSandBagPenalties.empty()) co_return;
  game_->tooltips->HideManualTooltips();
  game_->tooltips->HideAutoTooltips();
  for (const auto& [seat, penalty] : scoreResult.playerBustedNils) {
    if (!lastTrickOfTurn) game_->playersEmojiAnimator->PlayBustedNilEmoji(seat);
    // Detached, so that several broken nils and their numbers appear without waiting for each
    // other; the bag penalties below are shown one by one.
    Detach(game_->tooltips->ShowBustedNilTooltip(seat, std::abs(penalty)));
    seats_.PlayerTeamBid(seat).AddPenalty(std::abs(penalty));
    seats_.PlayerIcon(seat).BreakNil();
  }
  for (const auto& [team, penalty] : scoreResult.teamSandBagPenalties) {
    game_->playersEmojiAnimator->PlaySandbagPenaltyEmoji(team);
    co_await game_->tooltips->ShowSandbagPenaltyTooltip(team, std::abs(penalty));
    // A cancelled token leaves this penalty and those after it out of the counters.
    if (token.IsCancelled()) co_return;
    seats_.TeamBid(team).AddPenalty(std::abs(penalty));
  }
}

// The same as numbers only, for a round in progress.
void Tricks::UpdateRoundPenaltiesInfo(const game::RoundScoreResult& scoreResult) {
  for (const auto& team : scoreResult.teamScoreResults) {
    auto& bid = seats_.TeamBid(team.Team());
    bid.AddPenalty(std::abs(team.BagPenalty()));
    // A team that has bid nothing has nothing to meet: what it has are bags.
    if (bid.TargetBid() > 0 && team.BidScore() > 0) bid.SetBidScore(team.BidScore());
    for (const auto& [seat, points] : team.NilBreakDown()) {
      // Values of 0 or more are passed over. A broken nil of -100 goes to the team as a penalty of
      // 100 and marks the player's icon.
      if (points >= 0) continue;
      bid.AddPenalty(-points);
      seats_.PlayerIcon(seat).BreakNil();
    }
  }
}

}  // namespace table
