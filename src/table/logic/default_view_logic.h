#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/flow/view_commands.h"
#include "meta/avatars/avatar_selection_popup.h"
#include "meta/i_power_ups.h"
#include "table/logic/round_result_intents.h"
#include "table/logic/screen_layers.h"
#include "table/logic/table_tooltips.h"
#include "table/logic/view_logic.h"
#include "table/popups/bidding_intents.h"
#include "table/scheduler.h"
#include "ui/screens/navigation.h"

namespace table {

// Hears commands of all these types.
template <class... TCommand>
class ICommandsHandler : public game::ICommandHandler<TCommand>... {};

// Shows a normal game. The game never waits for it: each command is answered at once and shown when its turn comes, so
// that the table may be many steps behind. What a step shows is therefore read from its command, not from the game.
//
// The files beside this one hold what belongs to one part of a game: its start, the auction, the tricks, the end.
class DefaultViewLogic
    : public base::Kept,
      public IViewLogic,
      public ICommandsHandler<
          game::StartGameCommand, game::ResumeGameCommand, game::StartRoundCommand, game::ReplayRoundCommand,
          game::AuctionStartCommand, game::BidStartCommand, game::BidCommand, game::AuctionFinishCommand,
          game::TrickStartCommand, game::PlayStartCommand, game::PlayCommand, game::TrickFinishCommand,
          game::TrickHintCommand, game::TramCommand, game::PlayedCardsCommand, game::ChangeHandCommand,
          game::RoundFinishedCommand, game::GameFinishedCommand, game::XpReceivedCommand, game::GameLeaveCommand>,
      public game::IActionHandler<game::ConfigChangeActionResult>,
      public game::IActionHandler<game::CardSortingChangeResult> {
 public:
  DefaultViewLogic(std::shared_ptr<AnimationManager> animationManager, const DefaultGameScreenElements& elements,
                   ui::INavigation& navigation, std::shared_ptr<CardInputHandler> cardInputHandler,
                   std::shared_ptr<GameScreenIntent> intent);

  // ---- For the screen
  // Once a frame.
  void Update();
  // The screen goes: nothing more is shown.
  void End();
  void OnCardPressed();
  void OnClick();
  void OnDismiss() { tooltips_->HideManualTooltips(); }
  void OnSuspend();
  void OnResume();
  // While it is open.
  meta::AvatarSelectionPopup* AvatarSelectionPopup() const { return avatarSelectionPopup_.Get(); }

  // ---- Buttons
  base::Task<> ShowAvatarSelectionPopup();
  base::Task<bool> ShowAreYouSureGame();
  base::Task<> TryStartNewGame(base::Task<bool> result);
  base::Task<> ShowSettingsPopup();
  // Each is first earned by an advertisement if the player has none left.
  base::Task<> TryUseTrickHint(base::CancellationToken token);
  base::Task<> TryUseChangeHandPowerUp(base::CancellationToken token);
  base::Task<> TryUsePlayedCardsPowerUp(base::CancellationToken token);
  void ActivateAutocomplete();

  // ---- The game tells
  bool IsAlive() const override { return bool(gameView_); }
  void Release() override { LeaveGame(); }
  void OnCommand(const game::StartGameCommand& command) override { Schedule(command); }
  void OnCommand(const game::ResumeGameCommand& command) override { Schedule(command); }
  void OnCommand(const game::StartRoundCommand& command) override { Schedule(command); }
  void OnCommand(const game::ReplayRoundCommand& command) override { Schedule(command); }
  void OnCommand(const game::AuctionStartCommand& command) override { Schedule(command); }
  void OnCommand(const game::BidStartCommand& command) override { Schedule(command); }
  void OnCommand(const game::BidCommand& command) override;
  void OnCommand(const game::AuctionFinishCommand& command) override { Schedule(command); }
  void OnCommand(const game::TrickStartCommand& command) override { Schedule(command); }
  void OnCommand(const game::PlayStartCommand& command) override { Schedule(command); }
  void OnCommand(const game::PlayCommand& command) override { Schedule(command); }
  void OnCommand(const game::TrickFinishCommand& command) override { Schedule(command); }
  void OnCommand(const game::TrickHintCommand& command) override { Schedule(command); }
  void OnCommand(const game::TramCommand& command) override { Schedule(command); }
  void OnCommand(const game::PlayedCardsCommand& command) override { Schedule(command); }
  void OnCommand(const game::ChangeHandCommand& command) override;
  void OnCommand(const game::RoundFinishedCommand& command) override { Schedule(command); }
  void OnCommand(const game::GameFinishedCommand& command) override { Schedule(command); }
  void OnCommand(const game::XpReceivedCommand& command) override { afterGameQueue_.AddExperience(command); }
  void OnCommand(const game::GameLeaveCommand& command) override;
  void Handle(const game::ConfigChangeActionResult& result) override { config_ = game::GameConfig(result.config); }
  void Handle(const game::CardSortingChangeResult& result) override;

  // ---- For who shows other games on the same table
  table::Dispatcher& Dispatcher() { return dispatcher_; }
  // The one that gets the commands at present.
  table::Scheduler& Scheduler() const { return *scheduler_; }
  table::GameView* GameView() const { return gameView_.Get(); }
  table::Seats& Seats() { return seats_; }
  TableTooltips& Tooltips() const { return *tooltips_; }
  void SetPlayerController(std::shared_ptr<game::PlayerController> controller);

 private:
  friend class OnboardingViewLogic;  // shows the tutorial with many of these steps
  using Token = base::CancellationToken;

  template <class TCommand>
  void Schedule(const TCommand& command) {
    scheduler_->Schedule(command);
  }
  template <class TCommand>
  void Show(base::Task<> (DefaultViewLogic::*handler)(TCommand, Token), table::Dispatcher& dispatcher);
  template <class TCommand>
  void Show(base::Task<> (DefaultViewLogic::*handler)(TCommand, Token)) {
    Show(handler, dispatcher_);
  }

  // ---- Leaving
  void LeaveGame();
  void EndShow();
  void DestroyGameView();
  void ForgetTaps();

  // ---- A game, a round
  base::Task<> Start(game::StartGameCommand command, Token token);
  base::Task<> Resume(game::ResumeGameCommand command, Token token);
  base::Task<> StartRound(game::StartRoundCommand command, Token token);
  base::Task<> ReplayRound(game::ReplayRoundCommand command, Token token);
  void SetupState();
  base::Task<> PlayStartGameAnimation();
  void ShowPlayers();
  void SetUpRound();
  base::Task<> DealCards(game::HandsBySeat hands, std::int32_t dealer, bool offersBlindNil, Token token);
  base::Task<> ShowPlayersCards();
  base::Task<> ResumeTrick(const game::BySeat<game::Card>& table, const std::optional<game::Play>& takingPlay,
                           bool playerLeads);
  base::Task<> ResumeAuction(game::BySeat<game::Bid> auction, bool isFinished, Token token);
  void SetupButtons();
  void DisableButtons();

  // ---- The auction
  base::Task<> StartAuction(game::AuctionStartCommand command, Token token);
  base::Task<> StartBid(game::BidStartCommand command, Token token);
  base::Task<> Bid(game::BidCommand command, Token token);
  base::Task<> AuctionFinished(game::AuctionFinishCommand command, Token token);
  base::Task<bool> OfferBlindNil();
  base::Task<> StartThisPlayerBidFlow(game::BidStartCommand command, bool hasAnotherHand, Token token);
  BiddingPopupIntent MakeBiddingIntent(const game::BidStartCommand& command) const;
  base::Task<> EndGameScreenBidFlow(Token token);
  base::Task<> ExplainScoring(game::Auction auction, Token token);
  // Once it is tapped.
  void LetNilBidExplainItself(std::int32_t seat, game::Bid bid);

  // ---- Tricks
  base::Task<> TrickStart(game::TrickStartCommand command, Token token);
  base::Task<> PlayStart(game::PlayStartCommand command, Token token);
  base::Task<> PlayCard(game::PlayCommand command, Token token);
  base::Task<> TrickFinished(game::TrickFinishCommand command, Token token);
  base::Task<> LetTrickBeSeen();
  base::Task<> UnlockPlayerCardMove(std::vector<game::Card> availableCards);
  base::Task<> ShowSpadesBrokenAnimation();
  base::Task<> ShowPenaltiesInfo(game::TrickScoreResult scoreResult, Token token, bool lastTrickOfTurn);
  void UpdateTeamBidMet(const std::vector<game::CompletedContractInfo>& completedContracts, bool lastTrickOfTurn);
  void UpdateRoundPenaltiesInfo(const game::RoundScoreResult& scoreResult);

  // ---- Aids
  void SetAidsInteractive(bool isInteractive);
  void SetUpTrickHintButton();
  void RefreshTrickHintButton();
  base::Task<> Hint(game::TrickHintCommand command, Token token);
  void SetUpPlayedCardsButton();
  void RefreshPlayedCardsButton();
  base::Task<> ExplainPlayedCards();
  void HidePlayedCardsFtueTooltip();
  base::Task<> ShowPlayedCards(game::PlayedCardsCommand command, Token token);
  void SetUpChangeHandButton(bool isActive);
  bool CanHaveAnotherHand() const;
  static base::Routine EnableOnceAvailable(engine::Ref<ui::AdButton> button,
                                           std::shared_ptr<meta::IChangeHand> changeHand);
  base::Task<> ChangeHandStart(game::ChangeHandCommand command, Token token);
  base::Task<> ChangeHandBidStart(game::BidStartCommand command, Token token);
  base::Task<> TramUsed(game::TramCommand command, Token token);
  void OfferAutocomplete();
  void SetAutoCompleteButtonEnabled(bool isEnabled, bool ftue);

  // ---- The end
  base::Task<> RoundFinished(game::RoundFinishedCommand command, Token token);
  base::Task<> LastRoundFinished(game::GameResult gameResult, Token token);
  base::Task<> GameFinished(game::GameFinishedCommand command, Token token);
  base::Task<> ProcessWinFlow();
  base::Task<> ShowInterstitial(std::string placement);
  RoundResultPopupIntent CreateRoundResultIntent(const game::GameResult& gameResult, const game::RoundResult& round,
                                                 const game::RoundScoreResult& scores, bool gameEnded,
                                                 base::CancellationSource tokenSource) const;

  // Until the popup is closed, with its answer.
  base::Task<bool> CoverTable(base::Task<bool> popup);

  // ---- The player's face
  base::Task<> ShowAvatarsFtueFlow();
  void TryEnableAvatarsInput();
  void TryDisableAvatarsInput() { avatarTap_ = {}; }

  // One of the game's add-ons, which keeps the game; null if it has none.
  template <class TAddOn>
  std::shared_ptr<TAddOn> AddOn() const {
    return {rules_, rules_->GetAddOn<TAddOn>()};
  }
  const game::HandSortingAddOn& HandSorting() const { return *rules_->GetAddOn<game::HandSortingAddOn>(); }
  // Null if there is none.
  template <class TPopup>
  TPopup* FindOpen() const;

  // ---- The screen
  DefaultGameScreenElements elements_;
  std::shared_ptr<AnimationManager> animationManager_;
  ui::INavigation& navigation_;
  std::shared_ptr<CardInputHandler> cardInputHandler_;
  std::shared_ptr<GameScreenIntent> intent_;
  table::Seats seats_{elements_};
  ScreenLayers layers_{elements_};
  std::shared_ptr<TableTooltips> tooltips_;
  std::shared_ptr<ExperienceView> experience_;

  // ---- The steps to show
  table::Dispatcher dispatcher_;
  table::Dispatcher changeHandDispatcher_;
  table::Scheduler mainScheduler_{dispatcher_};
  table::Scheduler changeHandScheduler_{changeHandDispatcher_};
  table::Scheduler afterGameScheduler_{dispatcher_};
  table::Scheduler* scheduler_ = &mainScheduler_;
  AfterGameQueue afterGameQueue_;

  // ---- The game
  game::GameConfig config_{std::make_shared<game::Config>()};
  std::shared_ptr<const game::Rules> rules_;
  std::shared_ptr<game::ViewRegistry> viewRegistry_;
  std::shared_ptr<game::PlayerController> playerController_;

  // ---- The table
  engine::Ref<table::GameView> gameView_;  // of the present round
  std::shared_ptr<PlayersIconsEmojiAnimator> playersEmojiAnimator_;
  std::array<base::Subscription, 4> nilTaps_;
  base::Subscription avatarTap_;
  engine::Ref<meta::AvatarSelectionPopup> avatarSelectionPopup_;
  bool isFirstPlay_ = false;  // the next card leads its trick
  bool areCardsShown_ = false;
  bool isRoundFinished_ = false;
  bool shouldShowBidTutorial_ = false;
};

template <class TPopup>
TPopup* DefaultViewLogic::FindOpen() const {
  for (const auto& screen : navigation_.Stack())
    if (auto* popup = dynamic_cast<TPopup*>(screen.Get())) return popup;
  return nullptr;
}

}  // namespace table
