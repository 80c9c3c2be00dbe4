// The thirteen tricks of a round.
#include "base/waits.h"
#include "table/logic/default_view_logic.h"

namespace table {

using game::Players;

namespace {

// Used both for the wait and for taking the highlight off the cards, so that the two run side by
// side for the same time.
constexpr double seeTheTrick = 0.5;  // seconds before it is taken

}  // namespace

// Sets the flag that the next PlayCard() uses up, whoever plays that card.
base::Task<> DefaultViewLogic::TrickStart(game::TrickStartCommand command, Token) {
  isFirstPlay_ = true;
  if (command.seat == Players::SouthSeat) gameView_->PlayerPlaysFirst();
  return base::Task<>::FromResult();
}

// Ends while the hand still spreads, so that the card of a quick player flies at once.
base::Task<> DefaultViewLogic::PlayStart(game::PlayStartCommand command, Token) {
  // The other seats need no preparation: their cards simply arrive with PlayCard().
  if (command.controller->Seat() != Players::SouthSeat) return base::Task<>::FromResult();
  SetPlayerController(command.controller);
  seats_.ShowPlayersTurn(true);
  if (command.autoCompleteAvailable) OfferAutocomplete();
  Detach(ExplainPlayedCards());
  Detach(UnlockPlayerCardMove(command.availableCards));
  return base::Task<>::FromResult();
}

base::Task<> DefaultViewLogic::UnlockPlayerCardMove(std::vector<game::Card> availableCards) {
  SetAidsInteractive(true);
  return gameView_->UnlockPlayerCardMove(availableCards);
}

// ---- A card

base::Task<> DefaultViewLogic::PlayCard(game::PlayCommand command, Token token) {
  // These refer into `command`, which the coroutine holds by value, so they stay valid across the
  // waits below.
  const auto& [seat, card] = command.actionResult.play;
  // Done for the card of any seat. UnlockPlayerCardMove() turns the aids on again at the player's
  // next turn.
  SetAidsInteractive(false);
  SetAutoCompleteButtonEnabled(false, false);
  if (command.spadesBroken) TryDisableAvatarsInput();

  if (seat == Players::SouthSeat) seats_.ShowPlayersTurn(false);
  // Only the first card of a trick gets true, as the exchange clears the flag for those after it.
  // The movement is kept as a task and waited for further down, so that the highlight can change
  // meanwhile.
  const auto played = gameView_->PlayCard(seat, card, std::exchange(isFirstPlay_, false), command.spadesBroken);
  co_await gameView_->EnablePlayingCardHighlight(command.takingPlay.card);
  if (token.IsCancelled()) co_return;
  co_await played;
  if (token.IsCancelled()) co_return;

  auto glittered = base::Task<>::FromResult();
  // Only a spade that now takes the trick glitters; one that is lower than a spade on the table
  // doesn't.
  if (card.suit == game::Suit::Spades && card == command.takingPlay.card)
    glittered = gameView_->PlaySpadeAnimation(card);
  // An ordinary card ends here without waiting for the glitter, which goes on by itself and is
  // ended by TrickFinished() at the latest.
  if (!command.spadesBroken) co_return;
  playersEmojiAnimator_->PlaySpadesBrokenEmoji(command.trickStarterSeat, command.takingPlay.seat);
  co_await glittered;
  if (token.IsCancelled()) co_return;
  co_await ShowSpadesBrokenAnimation();
  if (!token.IsCancelled()) TryEnableAvatarsInput();
}

base::Task<> DefaultViewLogic::ShowSpadesBrokenAnimation() {
  auto& banner = *elements_.spadesBrokenAnimation;
  // A banner that is still playing is neither started nor reported a second time, and the caller
  // doesn't wait for it.
  if (banner.IsPlaying()) return base::Task<>::FromResult();
  intent_->analytics.SendVelmorScreenShownEvent("Spades_broken_popup");
  const auto animation = std::make_shared<EngineAnimation>(banner);
  // Subscribed before the animation is handed over, so that its start can't be missed.
  animation->onStart.SubscribeForever([haptics = &intent_->hapticManager] { haptics->Trigger("spades_broken"); });
  animationManager_->PlayAnimation(animation);
  return animation->WaitForCompletion();
}

// ---- A trick

base::Task<> DefaultViewLogic::LetTrickBeSeen() {
  const auto wait = std::make_shared<ui::DelayAnimation>(seeTheTrick);
  animationManager_->PlayAnimation(wait);
  return base::WhenAll(wait->WaitForCompletion(), gameView_->DisablePlayingCardsHighlight(seeTheTrick));
}

base::Task<> DefaultViewLogic::TrickFinished(game::TrickFinishCommand command, Token token) {
  co_await LetTrickBeSeen();
  if (token.IsCancelled()) co_return;
  // Glitter that PlayCard() didn't wait for must not outlast the trick whose cards are taken next.
  animationManager_->KillAnimations<SpadesParticleAnimation>(false);

  const auto winner = command.winnerPlay.seat;
  const bool nilBusted = !command.scoreResult.playerBustedNils.empty();
  co_await gameView_->TakeWonCards(command.winnerPlay, nilBusted);
  // The winner is glad also when the game is being left, for as long as the face can be seen.
  if (!command.lastTrickOfTurn && Kept::IsAlive()) playersEmojiAnimator_->PlayTakeWonCardsEmoji(winner, nilBusted);
  if (token.IsCancelled()) co_return;
  // Numbers change only after the cards have been taken, and not at all if the token was cancelled
  // by then. The trick is counted first, then contracts that it completed, then penalties.
  seats_.IncrementPlayerCurrentBid(winner);
  UpdateTeamBidMet(command.scoreResult.teamCompletedContracts, command.lastTrickOfTurn);
  co_await ShowPenaltiesInfo(command.scoreResult, token, command.lastTrickOfTurn);
}

void DefaultViewLogic::UpdateTeamBidMet(const std::vector<game::CompletedContractInfo>& completedContracts,
                                        bool lastTrickOfTurn) {
  for (const auto& contract : completedContracts) {
    // The last trick of a round gets no such emoji, but the score is set all the same.
    if (!lastTrickOfTurn) playersEmojiAnimator_->PlayContractCompleteEmoji(contract.team, contract.overtake);
    seats_.TeamBid(contract.team).SetBidScore(contract.bidScore);
  }
}

base::Task<> DefaultViewLogic::ShowPenaltiesInfo(game::TrickScoreResult scoreResult, Token token,
                                                 bool lastTrickOfTurn) {
  // Without a penalty this ends before the hiding below, so tooltips that are open stay open.
  if (scoreResult.playerBustedNils.empty() && scoreResult.teamSandBagPenalties.empty()) co_return;
  tooltips_->HideManualTooltips();
  tooltips_->HideAutoTooltips();
  for (const auto& [seat, penalty] : scoreResult.playerBustedNils) {
    if (!lastTrickOfTurn) playersEmojiAnimator_->PlayBustedNilEmoji(seat);
    // Not waited for, so the team's penalty and the broken nil show at once. Penalties are passed
    // on without their sign: -100 becomes 100.
    Detach(tooltips_->ShowBustedNilTooltip(seat, std::abs(penalty)));
    seats_.PlayerTeamBid(seat).AddPenalty(std::abs(penalty));
    seats_.PlayerIcon(seat).BreakNil();
  }
  for (const auto& [team, penalty] : scoreResult.teamSandBagPenalties) {
    playersEmojiAnimator_->PlaySandbagPenaltyEmoji(team);
    // Here the number follows the tooltip, and with several teams one comes after the other. If
    // the token is cancelled meanwhile, the rest isn't added.
    co_await tooltips_->ShowSandbagPenaltyTooltip(team, std::abs(penalty));
    if (token.IsCancelled()) co_return;
    seats_.TeamBid(team).AddPenalty(std::abs(penalty));
  }
}

// The same as numbers only, for a round in progress.
void DefaultViewLogic::UpdateRoundPenaltiesInfo(const game::RoundScoreResult& scoreResult) {
  for (const auto& team : scoreResult.teamScoreResults) {
    auto& bid = seats_.TeamBid(team.Team());
    bid.AddPenalty(std::abs(team.BagPenalty()));
    // A team that has bid nothing has nothing to meet: what it has are bags.
    if (bid.TargetBid() > 0 && team.BidScore() > 0) bid.SetBidScore(team.BidScore());
    for (const auto& [seat, points] : team.NilBreakDown()) {
      // Only a negative value is a broken nil: -100 adds a penalty of 100, while 0 or more changes
      // nothing.
      if (points >= 0) continue;
      bid.AddPenalty(-points);
      seats_.PlayerIcon(seat).BreakNil();
    }
  }
}

}  // namespace table
