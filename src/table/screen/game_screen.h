#pragma once
#include <memory>

#include "table/logic/default_view_logic.h"

namespace table {

// The screen on which one game is played, from its first card to the next game. It passes on what the player does and
// what becomes of the screen; the logic does the rest.
class GameScreen : public ui::UIScreen<std::shared_ptr<GameScreenIntent>> {
 public:
  // Who shows the game: there as soon as the screen has been pushed.
  virtual IViewLogic& Logic() const = 0;
  // Who knows the table, which may be the same; null until then.
  virtual DefaultViewLogic* DefaultLogic() const = 0;

  void OnNewGamePressed();

 protected:
  void Update(float seconds) override;
  void Destroyed() override;

  const std::shared_ptr<table::AnimationManager>& AnimationManager() const { return animationManager_; }
  const std::shared_ptr<table::CardInputHandler>& CardInputHandler() const { return cardInputHandler_; }
  // Cards are touched on these layers, and only where no interface is in front of them.
  void MakeCardInputHandler(unsigned mask);

 private:
  std::shared_ptr<table::AnimationManager> animationManager_ = std::make_shared<table::AnimationManager>();
  std::shared_ptr<table::CardInputHandler> cardInputHandler_;
  BOOST_DESCRIBE_CLASS(GameScreen, (ui::UIScreen<std::shared_ptr<GameScreenIntent>>), (), (), ())
};

// For every game but the tutorial.
class DefaultGameScreen : public GameScreen {
 public:
  DefaultGameScreenElements elements;

  DefaultViewLogic& Logic() const override { return *logic_; }
  DefaultViewLogic* DefaultLogic() const override { return logic_.get(); }

  void OnTrickHintPressed();
  void OnAutocompletePressed() { logic_->ActivateAutocomplete(); }

  void OnScreenLoading() override;
  void OnSuspend() override;
  void OnResume() override;
  void OnClose() override;

 private:
  std::shared_ptr<DefaultViewLogic> logic_;
};
BOOST_DESCRIBE_STRUCT(DefaultGameScreen, (GameScreen), (elements))

}  // namespace table
