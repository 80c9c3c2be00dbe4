#pragma once
#include "table/logic/auction.h"
#include "table/logic/round_end.h"
#include "table/logic/tricks.h"
#include "table/logic/view_logic.h"

namespace table {

// Shows a normal game. The game never waits for it: each command is answered at once and shown when its turn comes, so
// that the table may be many steps behind. What a step shows is therefore read from its command, not from the game.
//
// It leads those who show the parts of a game, and sees to what is common to them: its start and each round's, a game
// that goes on, and the way out.
class DefaultViewLogic
    : public GamePart,
      public IViewLogic,
      public TakesCommands<DefaultViewLogic, game::StartGameCommand, game::ResumeGameCommand, game::StartRoundCommand,
                           game::ReplayRoundCommand, game::AuctionStartCommand, game::BidStartCommand, game::BidCommand,
                           game::AuctionFinishCommand, game::TrickStartCommand, game::PlayStartCommand,
                           game::PlayCommand, game::TrickFinishCommand, game::TrickHintCommand, game::TramCommand,
                           game::PlayedCardsCommand, game::ChangeHandCommand, game::RoundFinishedCommand,
                           game::GameFinishedCommand, game::XpReceivedCommand, game::GameLeaveCommand>,
      public game::IActionHandler<game::ConfigChangeActionResult>,
      public game::IActionHandler<game::CardSortingChangeResult> {
 public:
  using GamePart::Token;

  DefaultViewLogic(std::shared_ptr<AnimationManager> animationManager, const DefaultGameScreenElements& elements,
                   ui::INavigation& navigation, std::shared_ptr<CardInputHandler> cardInputHandler,
                   std::shared_ptr<GameScreenIntent> intent);

  // ---- For the screen
  // Once a frame.
  void Update();
  void OnCardPressed();
  void OnClick();
  void OnDismiss() { game_->tooltips->HideManualTooltips(); }
  void OnSuspend();
  void OnResume();
  // The screen goes: nothing more is shown.
  void End();

  // ---- Buttons
  base::Task<> ShowSettingsPopup();
  base::Task<bool> ShowAreYouSureGame();
  base::Task<> TryStartNewGame(base::Task<bool> result);

  // ---- The game tells
  bool IsAlive() const override { return bool(game_->gameView); }
  void Release() override { LeaveGame(); }
  template <class TCommand>
  void Take(const TCommand& command) {
    Scheduler().Schedule(command);
  }
  void Take(const game::StartGameCommand& command);
  void Take(const game::BidCommand& command);
  void Take(const game::ChangeHandCommand& command);
  void Take(const game::XpReceivedCommand& command) { schedulers_->Earned().AddExperience(command); }
  void Take(const game::GameLeaveCommand& command);
  void Handle(const game::ConfigChangeActionResult& result) override;
  void Handle(const game::CardSortingChangeResult& result) override;

  // ---- What it is made of, also for who shows other games on the same table
  const std::shared_ptr<RunningGame>& Game() const { return game_; }
  table::Aids& Aids() const { return *aids_; }
  table::PlayersFace& PlayersFace() const { return *face_; }
  table::Tricks& Tricks() const { return *tricks_; }
  table::Dispatcher& Dispatcher() { return dispatcher_; }
  // The one that gets the commands at present.
  table::Scheduler& Scheduler() const { return schedulers_->Current(); }

  // ---- Steps
  // As each game begins.
  void EmptyTable();
  // Everybody takes their seat.
  base::Task<> PlayStartGameAnimation();
  base::Task<> Resume(game::ResumeGameCommand command, Token token);
  // Without what was bid.
  base::Task<> ResumeTable(game::ResumeGameCommand command, Token token);
  base::Task<> StartRound(game::StartRoundCommand command, Token token);

 private:
  base::Task<> Start(game::StartGameCommand command, Token token);
  base::Task<> ReplayRound(game::ReplayRoundCommand command, Token token);
  base::Task<> RoundFinished(game::RoundFinishedCommand command, Token token);
  base::Task<> GameFinished(game::GameFinishedCommand command, Token token);

  void SetupState(const auto& command);  // either that begins a game on this screen
  void ShowPlayers();
  void SetUpRound();
  base::Task<> DealCards(game::HandsBySeat hands, std::int32_t dealer, bool offersBlindNil, Token token);
  void LeaveGame();
  void EndShow();
  void ForgetTaps();

  table::Dispatcher dispatcher_, changeHandDispatcher_;
  std::shared_ptr<Schedulers> schedulers_ = std::make_shared<Schedulers>(dispatcher_, changeHandDispatcher_);
  std::shared_ptr<ExperienceView> experience_ = std::make_shared<ExperienceView>(
      elements_.experience,
      ExperienceServices{game_->navigation, services_.soundManager, services_.hapticManager, services_.analytics,
                         services_.leaderboards, services_.avatarsCustomisationManager});
  std::shared_ptr<LeaderboardView> leaderboard_ = std::make_shared<LeaderboardView>(game_, schedulers_);
  std::shared_ptr<table::Aids> aids_ = std::make_shared<table::Aids>(game_);
  std::shared_ptr<table::PlayersFace> face_ = std::make_shared<table::PlayersFace>(game_);
  std::shared_ptr<Auction> auction_ = std::make_shared<Auction>(game_, schedulers_, aids_, leaderboard_);
  std::shared_ptr<table::Tricks> tricks_ = std::make_shared<table::Tricks>(game_, aids_, face_);
  std::shared_ptr<RoundEnd> roundEnd_ = std::make_shared<RoundEnd>(game_, schedulers_, experience_);
  bool isRoundFinished_ = false;
};

}  // namespace table
