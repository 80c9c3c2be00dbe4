#pragma once
#include <memory>

#include "table/logic/onboarding_view_logic.h"

namespace table {

// The table as the template of both game screens has it.
class GameTable : public engine::Component {
 public:
  DefaultGameScreenElements elements;
};
BOOST_DESCRIBE_STRUCT(GameTable, (engine::Component), (elements))

// The screen on which one game is played, from its first card to the next game. It passes on what the player does and
// what becomes of the screen; the logic does the rest.
class GameScreen : public ui::UIScreen<std::shared_ptr<GameScreenIntent>> {
 public:
  // Who shows the game: there as soon as the screen has been pushed.
  virtual IViewLogic& Logic() const = 0;
  const DefaultGameScreenElements& Elements() const { return Object().Get<GameTable>().elements; }

  void OnSettingsButtonPressed();
  void OnNewGamePressed();

  void OnScreenLoading() override;
  void OnSuspend() override;
  void OnResume() override;

 protected:
  void Update(float seconds) override;
  void Destroyed() override;

  // Who knows the table, which may be the same. Null before the screen is loaded.
  const std::shared_ptr<DefaultViewLogic>& DefaultLogic() const { return defaultLogic_; }
  const std::shared_ptr<table::AnimationManager>& AnimationManager() const { return animationManager_; }
  const std::shared_ptr<table::CardInputHandler>& CardInputHandler() const { return cardInputHandler_; }

 private:
  std::shared_ptr<table::AnimationManager> animationManager_ = std::make_shared<table::AnimationManager>();
  std::shared_ptr<table::CardInputHandler> cardInputHandler_;
  std::shared_ptr<DefaultViewLogic> defaultLogic_;
  BOOST_DESCRIBE_CLASS(GameScreen, (ui::UIScreen<std::shared_ptr<GameScreenIntent>>), (), (), ())
};

// For every game but the tutorial.
class DefaultGameScreen : public GameScreen {
 public:
  DefaultViewLogic& Logic() const override { return *DefaultLogic(); }

  void OnSettingsButtonPressed();
  void OnTrickHintPressed() { Detach(Logic().Aids().TryUseTrickHint(Token())); }
  void OnChangeHandPressed() { Detach(Logic().Aids().TryUseChangeHandPowerUp(Token())); }
  void OnPlayedCardsPressed() { Detach(Logic().Aids().TryUsePlayedCardsPowerUp(Token())); }
  void OnAutocompletePressed() { Logic().Aids().ActivateAutocomplete(); }

  void OnScreenLoading() override;
  void OnSuspend() override;
  void OnResume() override;
  void OnClose() override;

 private:
  // What a button starts ends when the logic stops showing the present step.
  base::CancellationToken Token() const { return Logic().Scheduler().CancellationToken(); }
};
BOOST_DESCRIBE_STRUCT(DefaultGameScreen, (GameScreen), ())

// For the tutorial.
class OnboardingGameScreen : public GameScreen {
 public:
  OnboardingGameScreenElements elements;

  OnboardingViewLogic& Logic() const override { return *logic_; }

  void OnSkipPressed();

  void OnScreenLoading() override;
  void OnSuspend() override;

 private:
  std::shared_ptr<OnboardingViewLogic> logic_;
};
BOOST_DESCRIBE_STRUCT(OnboardingGameScreen, (GameScreen), (elements))

}  // namespace table
