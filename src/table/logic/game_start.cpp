// The start of a game and of each round, and the return to a game that was left in the middle.
#include "engine/engine.h"
#include "game/rules/core_add_on.h"
#include "table/logic/default_view_logic.h"

namespace table {

using game::Players;

namespace {

// Starts from the defaults in EmojiAnimationsConfig and passes each one to Get as the fallback, so
// a key missing from the save leaves its default. Renaming a key would leave the stored value
// unread.
EmojiAnimationsConfig EmojisOf(const game::GameConfig& config, const game::ISave& save) {
  EmojiAnimationsConfig emojis;
  emojis.enabled = config.PlayerIconsAnimationsEnabled();
  emojis.blinkEmojiChance = save.Get("BlinkEmojiChance", emojis.blinkEmojiChance);
  emojis.blinkEmojiCooldown = save.Get("BlinkEmojiCooldown", emojis.blinkEmojiCooldown);
  emojis.blinkEmojiCheckTime = save.Get("BlinkEmojiEndCooldown", emojis.blinkEmojiCheckTime);
  emojis.blinkEmojiCheckTick = save.Get("BlinkEmojiCheckTickTime", emojis.blinkEmojiCheckTick);
  emojis.takeCardsEmojiChance = save.Get("TakeWinCardsEmojiChance", emojis.takeCardsEmojiChance);
  return emojis;
}

}  // namespace

// ---- The game

// At once: the first frame may come before the first step. The level and the trophy are there, as on the table before,
// and nothing that the opening has yet to bring.
void DefaultViewLogic::Take(const game::StartGameCommand& command) {
  // Has to come first, because SetUpLeaderboard reads the config stored here. The command is
  // scheduled last, when all that Start relies on is in place.
  SetupState(command);
  leaderboard_->SetUpLeaderboard(false);
  EmptyTable();
  Scheduler().Schedule(command);
}

// The command has no name here, since Take has already stored what it carries.
base::Task<> DefaultViewLogic::Start(game::StartGameCommand, Token token) {
  game_->tooltips->DisableTooltips();
  co_await PlayStartGameAnimation();
  if (token.IsCancelled() || !game_->config.AvatarsEnabled()) co_return;
  auto& avatars = services_.avatarsCustomisationManager;
  if (!avatars.ShouldShowFtueFlow()) co_return;
  // Marked before it is shown, so a player who leaves in the middle has still had it.
  avatars.MarkFtueFlowAsShown();
  co_await face_->ShowAvatarsFtueFlow();
}

// A template because of its auto parameter; it fits any command with a config, rules, a view
// registry and a player controller. Both callers, Take and ResumeTable, are in this file, so its
// body can be here and not in the header.
void DefaultViewLogic::SetupState(const auto& command) {
  game_->config = command.config;
  game_->rules = command.rules;
  game_->viewRegistry = command.viewRegistry;
  game_->playerController = command.playerController;
  const auto& config = game_->config;
  elements_.targetScore->SetScore(std::int32_t(config.ScoreTarget()));
  for (const auto& highlight : {elements_.topPlayerHighlight, elements_.teamBidHighlight})
    if (highlight) highlight->Init();

  const auto emojis = EmojisOf(config, services_.save);
  // Seeded from the config, so the same seed gives the same numbers. Each seat takes one in the
  // order of Players::Seats, then the animator goes on with the same generator; another draw in
  // between would change all that follow.
  const auto random = std::make_shared<base::SeededRandom>(config.Seed());
  for (const auto seat : Players::Seats)
    seats_.PlayerIcon(seat).Init(game_->animationManager, services_.hapticManager, emojis, random->Next(),
                                 config.AvatarsEnabled());
  for (const auto team : Players::TwoTeams) seats_.TeamBid(team).Init(game_->animationManager);
  // Comes after the icons' Init, as it works with their faces. From now on Update has something to
  // drive.
  game_->playersEmojiAnimator = std::make_shared<PlayersIconsEmojiAnimator>(seats_.Faces(), emojis, random);
  experience_->Setup(config, game_->AddOn<meta::IGameExperience>().get());
}

// Not a coroutine: the opening starts at the call itself, and the returned task only waits for its
// end.
base::Task<> DefaultViewLogic::PlayStartGameAnimation() {
  const bool hasAvatars = game_->config.AvatarsEnabled();
  // Drawn before the animation is made, so that the opening already has the new avatars.
  if (hasAvatars) services_.avatarsCustomisationManager.RandomizeOtherPlayersAvatars();
  // EmptyTable has hidden the icons; they return when the animator makes this call, not when the
  // opening starts.
  elements_.gameStartAnimator->Init({services_.soundManager, services_.hapticManager, game_->playersEmojiAnimator,
                                     &services_.avatarsCustomisationManager,
                                     [this] { seats_.SetActivePlayerIcons(true); }});
  const auto opening = elements_.gameStartAnimator->CreateAnimation(hasAvatars);
  game_->animationManager->PlayAnimation(opening);
  return opening->WaitForCompletion();
}

void DefaultViewLogic::EmptyTable() {
  seats_.DisableBidElements();
  aids_->DisableButtons();
  seats_.SetActivePlayerIcons(false);
  elements_.gameStartAnimator->HideScores();
}

// For a resumed game, which has no opening to bring the icons back.
void DefaultViewLogic::ShowPlayers() {
  seats_.SetActivePlayerIcons(true);
  if (game_->config.AvatarsEnabled()) seats_.ShowAvatars(services_.avatarsCustomisationManager);
}

// ---- A round

base::Task<> DefaultViewLogic::StartRound(game::StartRoundCommand command, Token token) {
  // The ad manager is told of the round before it is asked for an advertisement. The table is
  // built after that, and not at all if the game was left meanwhile.
  services_.adManager.OnRoundStart();
  co_await services_.adManager.ShowInterstitial("game_start").task;
  if (token.IsCancelled()) co_return;
  SetUpRound();
  co_await DealCards(command.hands, command.dealerSeat, game_->config.BlindNilEnabled(), token);
  // SetUpRound has closed the avatars to taps through ForgetTaps; they open once the cards are
  // dealt, but not after a cancel.
  if (!token.IsCancelled()) face_->TryEnableAvatarsInput();
}

base::Task<> DefaultViewLogic::ReplayRound(game::ReplayRoundCommand command, Token token) {
  // What the round earned the first time is dropped, or it would be shown together with what the
  // replay earns.
  schedulers_->Earned().Clear();
  services_.soundManager.PlaySoundEffect("power_up");
  elements_.darkenerController->HideDarkener();  // the game's result has left it
  SetUpRound();
  // The command's totals overwrite the scores left on the table by the round that is now played
  // again.
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);
  // No blind bid is offered, since the player has seen this hand before; the cards are therefore
  // shown at once.
  co_await DealCards(command.hands, command.dealerSeat, false, token);
  if (!token.IsCancelled()) face_->TryEnableAvatarsInput();
}

// Replaces the table with a new one and turns off what must not be there during a deal: tooltips,
// buttons, bids and taps. A resumed game comes through here too.
void DefaultViewLogic::SetUpRound() {
  isRoundFinished_ = false;
  game_->DestroyGameView();
  auto& table = Instantiate(elements_.gameViewTemplate, engine::Engine::Current().Scene().Root()).Get<GameView>();
  table.Init({elements_.background->gameElementsPositions, game_->animationManager, game_->cardInputHandler,
              game_->tooltips.get(), &services_.soundManager, &services_.hapticManager, elements_});
  table.SetPlayerController(game_->playerController);
  // Stored only after Init and SetPlayerController, because IsAlive() is true as soon as gameView
  // is set.
  game_->gameView = table;
  game_->tooltips->DisableTooltips();
  for (const auto& button : {elements_.newGameButton, elements_.settingsButton}) button->SetInteractive(false);
  seats_.ResetElementsInfo();
  seats_.DisableBidElements();  // nobody has bid yet
  ForgetTaps();
}

// The player sees them at once, unless there is a chance to bid blind.
base::Task<> DefaultViewLogic::DealCards(game::HandsBySeat hands, std::int32_t dealer, bool offersBlindNil,
                                         Token token) {
  game_->areCardsShown = false;
  co_await game_->gameView->Deal(std::move(hands), game_->HandSorting(), dealer, token);
  if (token.IsCancelled()) co_return;
  // With an offer and a person playing, the hand stays hidden here. Without an offer it is shown,
  // and also when a bot plays for the player, even if blind bids are offered.
  if (!offersBlindNil || game_->config.PlayerIsBot()) co_await game_->ShowPlayersCards();
}

// ---- Back in a game

base::Task<> DefaultViewLogic::ResumeTable(game::ResumeGameCommand command, Token token) {
  SetupState(command);
  // True marks the game as resumed, which keeps HighlightLeaderboardButton from playing the rays.
  leaderboard_->SetUpLeaderboard(true);
  SetUpRound();
  aids_->DisableButtons();
  ShowPlayers();
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);

  // The others may have bid meanwhile; what they did comes as commands of its own.
  const bool isReplay = game_->rules->GetAddOn<game::ISpadesCoreAddOn>()->GetCurrentRound()->IsReplay();
  // All three must hold: the game has blind bids, the round isn't a replay, and South, the player,
  // hasn't bid. If the auction already holds a bid of 4 for South, contains is true, nothing is
  // offered and DealCards shows the hand.
  const bool offersBlindNil =
      game_->config.BlindNilEnabled() && !isReplay && !command.auction.contains(Players::SouthSeat);
  co_await DealCards(command.hands, command.dealer, offersBlindNil, token);
  // The tricks are restored after the deal, when the hand is on the table.
  if (!token.IsCancelled()) co_await tricks_->Resume(command);
}

base::Task<> DefaultViewLogic::Resume(game::ResumeGameCommand command, Token token) {
  // Passed as a copy, because the command is read again below.
  co_await ResumeTable(command, token);
  if (token.IsCancelled()) co_return;
  // This result and the score result below may both be missing from the command; the table then
  // stays as it has been restored so far.
  if (command.roundResult) seats_.ShowTricks(*command.roundResult);
  co_await auction_->Resume(command.auction, token);
  if (token.IsCancelled()) co_return;
  if (command.roundScoreResult) tricks_->UpdateRoundPenaltiesInfo(*command.roundScoreResult);
  // Buttons and avatars come last, when the auction and the tricks are back; a cancel before this
  // leaves them off.
  aids_->SetupButtons();
  face_->TryEnableAvatarsInput();
}

}  // namespace table
