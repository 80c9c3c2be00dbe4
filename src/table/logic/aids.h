#pragma once
#include "game/flow/view_commands.h"
#include "meta/i_power_ups.h"
#include "table/logic/running_game.h"

namespace table {

// What helps the player: a hint, a look at the cards that are still out, another hand, and the end of a round that is
// won. Each has its button; with them come and go those for a new game and the settings.
class Aids : public GamePart {
 public:
  using GamePart::GamePart;

  // ---- Buttons
  void SetupButtons();
  // What can't be used yet stays hidden.
  void DisableButtons();
  // Only while the player may play a card.
  void SetInteractive(bool isInteractive);
  // Only while the player bids, in the place of the hint for cards.
  void SetUpChangeHandButton(bool isActive);
  // To take all tricks that are left at once.
  void OfferAutocomplete();
  void WithdrawAutocomplete() { SetAutoCompleteButtonEnabled(false, false); }
  // Once for each player.
  base::Task<> ExplainPlayedCards();
  void HidePlayedCardsFtueTooltip();

  // ---- Taps on them. Each use is first earned by an advertisement if the player has none left.
  base::Task<> TryUseTrickHint(Token token);
  base::Task<> TryUsePlayedCardsPowerUp(Token token);
  base::Task<> TryUseChangeHandPowerUp(Token token);
  void ActivateAutocomplete();

  // ---- What the game answers
  base::Task<> Hint(game::TrickHintCommand command, Token token);
  base::Task<> ShowPlayedCards(game::PlayedCardsCommand command, Token token);
  base::Task<> ChangeHandStart(game::ChangeHandCommand command, Token token);
  base::Task<> TramUsed(game::TramCommand command, Token token);

 private:
  void SetUpTrickHintButton();
  void RefreshTrickHintButton();
  void SetUpPlayedCardsButton();
  void RefreshPlayedCardsButton();
  bool CanHaveAnotherHand() const;
  static base::Routine EnableOnceAvailable(engine::Ref<ui::AdButton> button,
                                           std::shared_ptr<meta::IChangeHand> changeHand);
  void SetAutoCompleteButtonEnabled(bool isEnabled, bool ftue);
};

}  // namespace table
