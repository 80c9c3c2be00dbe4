#pragma once
#include "table/logic/default_view_logic.h"

namespace table {

// What only the tutorial's screen has.
struct OnboardingGameScreenElements {
  std::vector<engine::Ref<engine::SceneObject>> scoreElements;  // nobody scores here
  engine::Ref<ui::stagework::Button> skip;
  engine::Ref<engine::Text> lesson;  // what the trick is about
  engine::Ref<ui::Tooltip> followSuit, spades;
};
BOOST_DESCRIBE_STRUCT(OnboardingGameScreenElements, (), (scoreElements, skip, lesson, followSuit, spades))

// Shows the tutorial: two tricks without bids and scores, on the same table as every game. Most steps are those of the
// normal logic inside it; here stands what is told, and what is left out.
class OnboardingViewLogic
    : public GamePart,
      public IViewLogic,
      public TakesCommands<OnboardingViewLogic, game::StartOnboardingCommand, game::StartGameCommand,
                           game::ResumeGameCommand, game::StartRoundCommand, game::TrickStartCommand,
                           game::PlayStartCommand, game::PlayCommand, game::TrickFinishCommand, game::GameLeaveCommand,
                           game::GameFinishedCommand>,
      public game::IActionHandler<game::CardSortingChangeResult> {
 public:
  OnboardingViewLogic(const OnboardingGameScreenElements& elements, std::shared_ptr<DefaultViewLogic> defaultLogic);

  DefaultViewLogic& DefaultLogic() const { return *default_; }

  bool IsAlive() const override { return default_->IsAlive(); }
  void Release() override { default_->Release(); }
  void Take(const auto& command) { default_->Take(command); }
  void Handle(const game::CardSortingChangeResult& result) override { default_->Handle(result); }

 private:
  // ---- The steps that differ
  base::Task<> StartOnboarding(game::StartOnboardingCommand command, Token token);
  base::Task<> Start(game::StartGameCommand command, Token token);
  base::Task<> Resume(game::ResumeGameCommand command, Token token);
  base::Task<> StartRound(game::StartRoundCommand command, Token token);
  base::Task<> StartPlay(game::PlayStartCommand command, Token token);
  base::Task<> PlayCard(game::PlayCommand command, Token token);
  base::Task<> TrickFinished(game::TrickFinishCommand command, Token token);
  base::Task<> GameFinished(game::GameFinishedCommand command, Token token);

  void SetupButtons();
  void DisableBidAndScoreElements();
  void BeginLesson();

  // ---- What is told
  void SetLesson(const std::string& term);
  // A light on a card for who doesn't know what to do.
  base::Task<> HelpToChoose(game::Card card, double patience);
  void ShowTooltip(engine::Ref<ui::Tooltip> tooltip);
  void HideOpenedTooltip();

  OnboardingGameScreenElements tutorial_;
  std::shared_ptr<DefaultViewLogic> default_;
  engine::Ref<ui::Tooltip> currentOpenedTooltip_;
  base::Subscription refusal_;
  base::CancellationSource thinking_;  // the player chooses a card
};

}  // namespace table
