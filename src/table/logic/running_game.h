#pragma once
#include <memory>

#include "game/app/game_config.h"
#include "game/kernel/game.h"
#include "game/rules/hand_sorting_add_on.h"
#include "table/logic/screen_layers.h"
#include "table/logic/table_tooltips.h"
#include "table/screen/game_screen_intent.h"
#include "ui/screens/navigation.h"

namespace table {

// A game on its screen: what all know who show a part of it.
struct RunningGame : base::Kept {
  RunningGame(std::shared_ptr<AnimationManager> itsAnimations, const DefaultGameScreenElements& itsElements,
              ui::INavigation& itsNavigation, std::shared_ptr<CardInputHandler> itsCardInput,
              std::shared_ptr<GameScreenIntent> itsServices);

  // ---- The screen
  const DefaultGameScreenElements elements;
  ui::INavigation& navigation;
  const std::shared_ptr<GameScreenIntent> services;
  const std::shared_ptr<AnimationManager> animationManager;
  const std::shared_ptr<CardInputHandler> cardInputHandler;
  Seats seats{elements};
  ScreenLayers layers{elements, gameView};
  const std::shared_ptr<TableTooltips> tooltips;

  // ---- The game, from its start on
  game::GameConfig config{std::make_shared<game::Config>()};
  std::shared_ptr<const game::Rules> rules;
  std::shared_ptr<game::ViewRegistry> viewRegistry;
  std::shared_ptr<game::PlayerController> playerController;
  std::shared_ptr<PlayersIconsEmojiAnimator> playersEmojiAnimator;

  // ---- The table of the present round
  engine::Ref<GameView> gameView;
  bool areCardsShown = false;  // the player's

  // Once in each round.
  base::Task<> ShowPlayersCards();
  void DestroyGameView();

  // ---- What the game has
  // Null if it has none. It keeps the game.
  template <class TAddOn>
  std::shared_ptr<TAddOn> AddOn() const {
    return {rules, rules->GetAddOn<TAddOn>()};
  }
  const game::HandSortingAddOn& HandSorting() const { return *rules->GetAddOn<game::HandSortingAddOn>(); }
  // Null if none is open.
  template <class TPopup>
  TPopup* FindOpen() const {
    for (const auto& screen : navigation.Stack())
      if (auto* popup = dynamic_cast<TPopup*>(screen.Get())) return popup;
    return nullptr;
  }

 private:
  void PutBehind(const ui::UIScreenWithoutIntent& top);
  void CloseTopBarTooltips() const;

  base::Subscription screenPushed_, screenResumed_;
};

// Whoever shows a part of a running game. Its flows may outlive the screen, and end then.
class GamePart : public base::Kept {
 public:
  using Token = base::CancellationToken;

  explicit GamePart(std::shared_ptr<RunningGame> game) : game_(std::move(game)) {}

 protected:
  const std::shared_ptr<RunningGame> game_;
  // Of the game.
  const DefaultGameScreenElements& elements_ = game_->elements;
  GameScreenIntent& services_ = *game_->services;
  Seats& seats_ = game_->seats;
};

}  // namespace table
