// The start of a game and of each round, and the return to a game that was left in the middle.
#include "base/waits.h"
#include "engine/engine.h"
#include "game/rules/core_add_on.h"
#include "table/logic/default_view_logic.h"

namespace table {

using game::Players;

namespace {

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

base::Task<> DefaultViewLogic::Start(game::StartGameCommand command, Token token) {
  config_ = command.config;
  rules_ = command.rules;
  viewRegistry_ = command.viewRegistry;
  isFirstPlay_ = true;
  SetupState();
  tooltips_->DisableTooltips();
  co_await PlayStartGameAnimation();
  if (token.IsCancelled() || !config_.AvatarsEnabled()) co_return;
  auto& avatars = *intent_->avatarsCustomisationManager;
  if (!avatars.ShouldShowFtueFlow()) co_return;
  avatars.MarkFtueFlowAsShown();
  co_await ShowAvatarsFtueFlow();
}

void DefaultViewLogic::SetupState() {
  elements_.targetScore->SetScore(std::int32_t(config_.ScoreTarget()));
  for (const auto& highlight : {elements_.topPlayerHighlight, elements_.teamBidHighlight})
    if (highlight) highlight->Init();

  const auto emojis = EmojisOf(config_, intent_->save);
  const auto random = std::make_shared<base::SeededRandom>(config_.Seed());
  for (const auto seat : Players::Seats)
    seats_.PlayerIcon(seat).Init(animationManager_, intent_->hapticManager, emojis, random->Next(),
                                 config_.AvatarsEnabled());
  for (const auto team : Players::TwoTeams) seats_.TeamBid(team).Init(animationManager_);
  playersEmojiAnimator_ = std::make_shared<PlayersIconsEmojiAnimator>(seats_.Faces(), emojis, random);
  experience_->Setup(config_, AddOn<meta::IGameExperience>().get());
}

base::Task<> DefaultViewLogic::PlayStartGameAnimation() {
  seats_.DisableBidElements();
  DisableButtons();
  seats_.SetActivePlayerIcons(false);
  if (config_.AvatarsEnabled()) intent_->avatarsCustomisationManager->RandomizeOtherPlayersAvatars();
  elements_.gameStartAnimator->Init({intent_->soundManager, intent_->hapticManager, playersEmojiAnimator_,
                                     intent_->avatarsCustomisationManager,
                                     [this] { seats_.SetActivePlayerIcons(true); }});
  const auto opening = elements_.gameStartAnimator->CreateAnimation(config_.AvatarsEnabled());
  animationManager_->PlayAnimation(opening);
  return opening->WaitForCompletion();
}

void DefaultViewLogic::ShowPlayers() {
  seats_.SetActivePlayerIcons(true);
  if (config_.AvatarsEnabled()) seats_.ShowAvatars(*intent_->avatarsCustomisationManager);
}

// ---- A round

base::Task<> DefaultViewLogic::StartRound(game::StartRoundCommand command, Token token) {
  co_await ShowInterstitial("game_start");
  if (token.IsCancelled()) co_return;
  SetUpRound();
  co_await DealCards(command.hands, command.dealerSeat, config_.BlindNilEnabled(), token);
  if (!token.IsCancelled()) TryEnableAvatarsInput();
}

base::Task<> DefaultViewLogic::ReplayRound(game::ReplayRoundCommand command, Token token) {
  afterGameQueue_.Clear();
  intent_->soundManager.PlaySoundEffect("power_up");
  elements_.darkenerController->HideDarkener();  // the game's result has left it
  DestroyGameView();
  SetUpRound();
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);
  co_await DealCards(command.hands, command.dealerSeat, false, token);
  if (!token.IsCancelled()) TryEnableAvatarsInput();
}

void DefaultViewLogic::SetUpRound() {
  isRoundFinished_ = false;
  DestroyGameView();
  gameView_ = Instantiate(elements_.gameViewTemplate, engine::Engine::Current().Scene().Root()).Get<table::GameView>();
  gameView_->Init({elements_.background->gameElementsPositions, animationManager_, cardInputHandler_, tooltips_.get(),
                   &intent_->soundManager, &intent_->hapticManager, elements_});
  gameView_->SetPlayerController(playerController_);
  tooltips_->DisableTooltips();
  elements_.newGameButton->SetInteractive(false, true);
  elements_.settingsButton->SetInteractive(false, true);
  seats_.ResetElementsInfo();
  seats_.DisableBidElements();  // nobody has bid yet
  ForgetTaps();
}

// The player sees them at once, unless there is a chance to bid blind.
base::Task<> DefaultViewLogic::DealCards(game::HandsBySeat hands, std::int32_t dealer, bool offersBlindNil,
                                         Token token) {
  areCardsShown_ = false;
  co_await gameView_->Deal(std::move(hands), HandSorting(), dealer, token);
  if (token.IsCancelled()) co_return;
  if (!offersBlindNil || config_.PlayerIsBot()) co_await ShowPlayersCards();
}

base::Task<> DefaultViewLogic::ShowPlayersCards() {
  if (std::exchange(areCardsShown_, true)) return base::Task<>::FromResult();
  return gameView_->FlipThisPlayerCards();
}

// ---- Back in a game

base::Task<> DefaultViewLogic::Resume(game::ResumeGameCommand command, Token token) {
  config_ = command.config;
  rules_ = command.rules;
  viewRegistry_ = command.viewRegistry;
  SetupState();
  SetUpRound();
  DisableButtons();
  ShowPlayers();
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);

  // The others may have bid meanwhile; what they did comes as commands of its own.
  const bool isAuctionFinished = command.auction.size() == Players::PlayerCount;
  const bool isReplay = rules_->GetAddOn<game::ISpadesCoreAddOn>()->GetCurrentRound()->IsReplay();
  const bool offersBlindNil = config_.BlindNilEnabled() && !isReplay && !command.auction.contains(Players::SouthSeat);
  co_await DealCards(command.hands, command.dealer, offersBlindNil, token);
  if (token.IsCancelled()) co_return;
  co_await seats_.EnableBidElements(true);
  if (token.IsCancelled()) co_return;
  const bool playerLeads = isAuctionFinished && command.turn == Players::SouthSeat;
  co_await ResumeTrick(command.table, command.takingPlay, playerLeads);
  if (token.IsCancelled()) co_return;
  if (command.roundResult) seats_.ShowTricks(*command.roundResult);
  co_await ResumeAuction(command.auction, isAuctionFinished, token);
  if (token.IsCancelled()) co_return;
  if (command.roundScoreResult) UpdateRoundPenaltiesInfo(*command.roundScoreResult);
  SetupButtons();
  TryEnableAvatarsInput();
}

base::Task<> DefaultViewLogic::ResumeTrick(const game::BySeat<game::Card>& table,
                                           const std::optional<game::Play>& takingPlay, bool playerLeads) {
  for (const auto& [seat, card] : table) gameView_->PlaceCardToTable(seat, card);
  if (!table.empty() && takingPlay) return gameView_->EnablePlayingCardHighlight(takingPlay->card);
  isFirstPlay_ = true;
  if (playerLeads) gameView_->PlayerPlaysFirst();
  return base::Task<>::FromResult();
}

base::Task<> DefaultViewLogic::ResumeAuction(game::BySeat<game::Bid> auction, bool isFinished, Token token) {
  if (!isFinished) {
    layers_.EnableBiddingGameScreenState(GameView());
    seats_.EnableOnlyTargetBids();
  }
  for (const auto& [seat, bid] : auction) {
    seats_.UpdatePlayerTargetBid(seat, bid.Value());
    if (!isFinished) {
      co_await seats_.PlayerIcon(seat).ShowTargetBidTooltip();
      if (token.IsCancelled()) co_return;
    } else if (bid.IsNil()) {
      LetNilBidExplainItself(seat, bid);
    }
  }
}

// ---- Buttons

void DefaultViewLogic::SetupButtons() {
  elements_.newGameButton->Object().SetActive(true);
  elements_.newGameButton->SetInteractive(true, true);
  elements_.settingsButton->Object().SetActive(true);
  elements_.settingsButton->SetInteractive(true, true);
  SetUpTrickHintButton();
  SetUpPlayedCardsButton();
  SetAutoCompleteButtonEnabled(false, false);
}

// What can't be used yet stays hidden.
void DefaultViewLogic::DisableButtons() {
  const auto& all = elements_;
  for (const engine::Ref<ui::stagework::Button>& button :
       {all.newGameButton, all.settingsButton, engine::Ref<ui::stagework::Button>(all.trickHintButton),
        engine::Ref<ui::stagework::Button>(all.remainingCardsButton),
        engine::Ref<ui::stagework::Button>(all.changeHandButton)})
    button->Object().SetActive(false);
}

}  // namespace table
