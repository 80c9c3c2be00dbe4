/*
 * Follows a game through its events, action results and commands, and turns them into analytics
 * events. Two clocks run on the app's updates, and a saved record keeps their values beside the
 * aids used. When a round or match starts or ends, a payload is built from these and handed to its
 * decorator, and only then is the event sent, because the decorator adds the payload to the next
 * event. The end handlers therefore send first and clear the clocks after.
 */
#include "analytics/tracking/gameplay_tracking_feature.h"

#include <algorithm>

#include "analytics/i_event_names.h"
#include "bots/game/hint.h"
#include "game/rules/core_add_on.h"

namespace analytics {
namespace {

std::string Word(GameEndReason reason) {
  // The order must be that of GameEndReason, whose value is the index: Abandon is 2 and gives
  // "abandon". A reason added there without a word here makes at() throw.
  constexpr std::array words{"win", "lose", "abandon", "discontinue", "draw"};
  return words.at(std::size_t(reason));
}

}  // namespace

void PauseFeature::Register(const game::Config&, game::Game& game) {
  game.Register(std::make_shared<game::PauseGameAction>());
  game.Register(std::make_shared<game::UnpauseGameAction>());
  game.actions.RegisterHandler<game::PauseGameAction>(*this);
  game.actions.RegisterHandler<game::UnpauseGameAction>(*this);
}

GameplayTrackingFeature::GameplayTrackingFeature(const TrackingServices& services) : services_(services) {
  Seed("Match_win", services_.statistics.GetAllWonGamesCount());
  Seed("Card_Played", services_.save.Get<std::int32_t>("PlayedCards"));
  Seed("RoundComplete", services_.save.Get<std::int32_t>("round_complete_number"));
  Seed("Game_End", services_.save.Get<std::int32_t>("PlayedGames"));
}

// Sets a counter only if it has no count yet. With 12 cards in the save and no counter, it begins
// at 12; a counter that exists keeps its own number, so building the feature for another game
// changes nothing.
void GameplayTrackingFeature::Seed(const char* counter, std::int64_t count) {
  auto& counts = analytics_.EventCounter();
  if (!counts.TryGetEventCount(counter)) counts.SetEventCount(counter, int(count));
}

void GameplayTrackingFeature::Register(const game::Config&, game::Game& game) {
  // Set before anything is registered, since the handlers reach the game through this pointer. The
  // feature does not own the game.
  game_ = &game;
  game.Subscribe(*this);
  game.actions.RegisterHandler(*this);
  // The class handles several kinds of command, so the cast says which of its bases is meant.
  game.Register(static_cast<game::ICommandHandler<game::TramCommand>&>(*this));
}

// ---- The match

void GameplayTrackingFeature::OnEventHandler(const game::GameStartedEvent&) {
  // Without a source the match start is not sent, nor is the end in SendMatchEnd, but the clocks
  // run all the same.
  if (const auto source = Source(); !source.empty()) {
    services_.decorators.matchStart->UpdatePayloadValues(PayloadUtility::MatchStart(*game_));
    analytics_.SendVelmorMatchStartEvent(source);
  }
  StoreClocks();  // both at zero: a match whose save was lost has left its own
  StartClocks();
}

void GameplayTrackingFeature::OnEventHandler(const game::GameResumeStartEvent&) { StartClocks(); }

// Takes the clocks from the record, so a resumed match saved at 95 seconds goes on from 95. A new
// match must therefore store its zeros first. StartMatch clears the counts of the match but leaves
// the clocks and the counts of the round.
void GameplayTrackingFeature::StartClocks() {
  hasFocus_ = isRoundStarted_ = true;
  matchLength_ = record_.gameLength;
  roundTimer_ = record_.roundTimer;
  record_.StartMatch();
  updated_ = services_.lifecycle.UpdateEvent().Subscribe([this](float seconds) { PassTime(seconds); });
  focusChanged_ = services_.lifecycle.ApplicationFocusEvent().Subscribe([this](bool hasFocus) {
    hasFocus_ = hasFocus;
    // Runs when the focus is lost and when it comes back, so the save has the time up to the
    // moment the player went away.
    StoreClocks();
  });
}

// A pause halts the match, but not the round.
void GameplayTrackingFeature::PassTime(float seconds) {
  if (!isRoundStarted_ || !hasFocus_) return;
  roundTimer_ += seconds;
  // A game without the pause feature counts as never paused. In a round of 10 seconds with 4 of
  // them paused, the round timer gains 10 and the match length 6.
  const auto* pause = game_->features.Get<PauseFeature>();
  if (!pause || !pause->IsPaused()) matchLength_ += seconds;
}

void GameplayTrackingFeature::StoreClocks() {
  record_.roundTimer = roundTimer_;
  record_.gameLength = matchLength_;
}

// The player may have left.
void GameplayTrackingFeature::OnEventHandler(const game::GameFinishEvent& event) {
  const bool leave = !game_->rules.IsFinished();
  // Both ends go out before the reset below, because their payloads read the clocks and the
  // record.
  SendRoundEnd(event.gameResult, true, leave);
  SendMatchEnd(event.gameResult, leave);
  services_.attributes.SetAttribute("total_games_completed", services_.statistics.GetAllFinishedGamesCount());
  services_.attributes.SetAttribute("total_wins", services_.statistics.GetAllWonGamesCount());
  if (event.gameResult.HasWinner() && event.gameResult.Winner() == game::Players::ThisTeam)
    analytics_.SendMatchWinEvent("en");

  isRoundStarted_ = false;
  matchLength_ = roundTimer_ = 0;
  // Writes the zeros to the save as well, so that no time of this match is left for StartClocks to
  // read.
  StoreClocks();
  record_.StartMatch();
  updated_ = {};
  focusChanged_ = {};
}

void GameplayTrackingFeature::SendMatchEnd(const game::GameResult& result, bool leave) {
  if (Source().empty()) return;
  auto args = ArgsOfRound(result, true, leave);
  // ArgsOfRound leaves the match's bid hints and replays at zero, so they are filled in here.
  args.bidHintUsedCount = record_.bidHintUsedCount;
  args.replayUsedCount = record_.replayUsed;
  // Only a first value: MatchEnd takes the reason by reference, so the payload must be built
  // before the word is chosen.
  auto reason = GameEndReason::Discontinue;
  services_.decorators.matchEnd->UpdatePayloadValues(PayloadUtility::MatchEnd(*game_, args, reason));
  analytics_.SendVelmorMatchEndEvent(Word(reason));
}

// ---- Its rounds

void GameplayTrackingFeature::Handle(const game::StartRoundActionResult& result) {
  StartRound("new", result.round->IsReplay());
}

void GameplayTrackingFeature::Handle(const game::ReplayRoundActionResult&) {
  // This count belongs to the match, so the StartRound call that follows does not clear it.
  record_.replayUsed = record_.replayUsed + 1;
  StartRound("replay", true);
}

void GameplayTrackingFeature::StartRound(const char* how, bool isReplay) {
  DecoratorArgs args;
  args.changeHandPowerUpEnabled = services_.settings.ChangeHandPowerUpEnabled();
  args.autocompleteEnabled = services_.settings.TramEnabled();
  args.isReplay = isReplay;
  services_.decorators.gameStart->UpdatePayloadValues(PayloadUtility::GameStart(*game_, args));
  analytics_.SendVelmorGameStartEvent(how);
  roundTimer_ = 0;
  // Clears the saved timer, the aids of the round and the suggested bid. The counts of the match
  // stay.
  record_.StartRound();
  // Lets PassTime count again after the end of the last round had stopped it.
  isRoundStarted_ = true;
}

// The last round of a game is told with the game's end.
void GameplayTrackingFeature::OnEventHandler(const game::RoundFinishEvent& event) {
  // Stops both clocks, so the time between two rounds counts for neither.
  isRoundStarted_ = false;
  if (!game_->rules.IsFinished()) {
    SendRoundEnd(event.gameResult, false, false);
    record_.roundTimer = roundTimer_;
  }
  // Stands outside the condition above, so the last round is counted as complete too.
  if (game_->rules.GetAddOn<game::CoreAddOn>()) analytics_.SendRoundCompleteEvent();
}

void GameplayTrackingFeature::SendRoundEnd(const game::GameResult& result, bool isFinished, bool leave) {
  auto reason = GameEndReason::Discontinue;
  services_.decorators.gameEnd->UpdatePayloadValues(
      PayloadUtility::GameEnd(*game_, ArgsOfRound(result, isFinished, leave), reason));
  analytics_.SendVelmorGameEndEvent(Word(reason));
}

DecoratorArgs GameplayTrackingFeature::ArgsOfRound(const game::GameResult& result, bool isFinished, bool leave) const {
  // The arguments only point to the result, so they must not be kept longer than the caller's
  // result lives. The fields must be named in the order in which DecoratorArgs declares them. With
  // no bid stored, the suggested value is 1, the default of a BidRecord.
  return {.gameResult = &result,
          .isFinished = isFinished,
          .leave = leave,
          .matchLength = matchLength_,
          .roundTimer = roundTimer_,
          .suggestedBidValue = BidRecord(record_.suggestedBid).value,
          .bidHintUsed = record_.bidHintUsed,
          .roundTrickHintUsedCount = record_.trickHintUsed,
          .roundChangeHandUsedCount = record_.changeHandUsed,
          .playedCardsUsedCount = record_.playedCardsUsed,
          .couldAutocompleteTimes = record_.couldAutocompleteTimes,
          .autocompletedCardsCount = record_.autocompleteCardsCount,
          .matchTrickHintUsedCount = record_.matchTrickHintUsed,
          .matchChangeHandUsedCount = record_.matchChangeHandUsed,
          .changeHandPowerUpEnabled = services_.settings.ChangeHandPowerUpEnabled(),
          .autocompleteEnabled = services_.settings.TramEnabled(),
          .isReplay = CoreOf(*game_).GetCurrentRound()->IsReplay()};
}

// ---- The bid that the player could have made

void GameplayTrackingFeature::Handle(const game::StartAuctionActionResult&) {
  AskForBid(CoreOf(*game_).GetCurrentRound()->Turn());
}

// The game is saved here, too: a program that is killed, or its window closed, never loses the focus.
void GameplayTrackingFeature::Handle(const game::SetTurnActionResult& result) {
  StoreClocks();
  AskForBid(result.seat);
}

// With luck of its own: whoever is watched gets the same cards and opponents as everybody else.
void GameplayTrackingFeature::AskForBid(std::int32_t seat) {
  const auto& core = CoreOf(*game_);
  // Goes on only for the south seat and while the auction runs. SetTurn also comes through here,
  // and a later turn must not replace the suggestion.
  if (seat != game::Players::SouthSeat || !core.IsAuctionStarted() || core.IsAuctionFinished()) return;
  // The seed is that of the round, so asking again in the same round starts from the same luck.
  base::RepeatableRandom luck(std::uint32_t(core.GetCurrentRound()->Seed()));
  record_.suggestedBid = BidRecord(bots::Hint::At(seat, *game_).WithLuck(luck).SuggestBid(seat));
}

// ---- What the player does

bool GameplayTrackingFeature::IsFirstUse(const char* key) {
  if (services_.save.Get<bool>(key)) return false;
  services_.save.Set(key, true);
  return true;
}

void GameplayTrackingFeature::Handle(const game::PlayActionResult& result) {
  if (result.play.seat == game::Players::SouthSeat) analytics_.SendCardPlayedEvent();
}

void GameplayTrackingFeature::Handle(const game::BidHintResult&) {
  record_.bidHintUsed = true;
  record_.bidHintUsedCount = record_.bidHintUsedCount + 1;
  if (IsFirstUse("bid_hint_used_once")) analytics_.SendFirstBidHintUse();
}

void GameplayTrackingFeature::Handle(const game::TrickHintResult&) {
  // Counted twice, because StartRound clears the first count and StartMatch the second.
  record_.trickHintUsed = record_.trickHintUsed + 1;
  record_.matchTrickHintUsed = record_.matchTrickHintUsed + 1;
  analytics_.SendHintClickEvent("hint_trick");
  if (IsFirstUse("trick_hint_used_once")) analytics_.SendFirstTrickHintUseEvent();
  analytics_.SendHintAnimationTriggeredEvent();
}

void GameplayTrackingFeature::Handle(const game::ChangeHandResult&) {
  record_.changeHandUsed = record_.changeHandUsed + 1;
  record_.matchChangeHandUsed = record_.matchChangeHandUsed + 1;
  analytics_.SendChangeHandClickEvent("change_hand");
  if (IsFirstUse("change_hand_used_once")) analytics_.SendFirstChangeHandUse();
}

void GameplayTrackingFeature::Handle(const game::PlayedCardsActionResult&) {
  record_.playedCardsUsed = record_.playedCardsUsed + 1;
  if (IsFirstUse("played_cards_used_once")) analytics_.SendPlayedCardsUsedFirstTime();
}

void GameplayTrackingFeature::Handle(const game::TramActionResult& result) {
  // Replaces the number instead of adding to it: a hand of 5 cards gives 5, whatever stood there
  // before.
  record_.autocompleteCardsCount = result.handSize;
}

void GameplayTrackingFeature::OnCommand(const game::TramCommand&) {
  analytics_.SendVelmorScreenInteractionEvent("autocomplete", VelmorScreenNames::Game);
}

void GameplayTrackingFeature::OnCommand(const game::PlayStartCommand& command) {
  // The controller is looked at only when autocompletion is available. Three such turns of the
  // south seat in a round make the count 3, whether or not the player accepts.
  if (!command.autoCompleteAvailable || command.controller->Seat() != game::Players::SouthSeat) return;
  record_.couldAutocompleteTimes = record_.couldAutocompleteTimes + 1;
  analytics_.SendScreenShownAutocomplete(std::int32_t(command.availableCards.size()));
}

void GameplayTrackingFeature::OnCommand(const game::XpReceivedCommand& command) {
  const auto& change = command.change;
  analytics_.SendXpEarnedEvent(change.earnedXp, std::nullopt, change.currentLevelXp);
  if (!change.IsLevelUp()) return;
  // Without a counter, the levels up to the previous one count as told already.
  Seed("xp_level", change.previousLevel);
  // Each once, also one that came between two games, with the prize of a race.
  const auto told = analytics_.EventCounter().TryGetEventCount("xp_level").value_or(int(change.previousLevel));
  // Starts at the counter, not at the previous level, to catch up on levels gained elsewhere. With
  // the counter at 3 and a rise from 4 to 6, it runs for 3, 4 and 5 and sends three events. A
  // counter at 0 starts from 1.
  for (auto level = std::max(told, 1); level < change.level; ++level) analytics_.SendXpLevelXEvent();
  analytics_.SendLevelUpEvent(change.level, std::nullopt, change.totalXp);
}

}  // namespace analytics
