#pragma once
#include <array>
#include <functional>
#include <unordered_map>

#include "device/i_haptics.h"
#include "game/flow/view_commands.h"
#include "game/kernel/input.h"
#include "game/rules/hand_sorting_add_on.h"
#include "table/animations/object_animation.h"
#include "table/card_input_handler.h"
#include "table/hand_view.h"
#include "table/tooltip_controller.h"
#include "table/ui_game_elements_positions.h"

namespace table {

// The cards of one round: four hands, the trick between them, and the piles of those who win. It is told what happens
// and shows it; it reports only the card that the player chooses. Seats count from the player's to the left.
//
// A task ends when what it shows has ended. The table takes only the cards of its own round.
class GameView : public engine::Component {
 public:
  // What it needs of its screen. All but the tooltips must be there.
  struct Surroundings {
    engine::Ref<UIGameElementsPositions> positions;
    std::shared_ptr<AnimationManager> animationManager;
    std::shared_ptr<CardInputHandler> cardInputHandler;
    ITooltipController* tooltipController = nullptr;
    device::ISoundManager* soundManager = nullptr;
    device::IHapticFeedbackManager* hapticManager = nullptr;
    TheRestAreMine gameScreenElements{};
  };

  // Of the template, by seat.
  std::vector<engine::Ref<GameSceneSpacer>> playingAreas;
  std::vector<engine::Ref<GameSceneSpacer>> dealAreas;
  std::vector<engine::Ref<HandView>> autocompleteAreas;
  std::vector<engine::Ref<HandView>> hands;
  engine::Ref<HandView> playerReferenceHand;  // always full, so that the player's cards keep their size
  engine::Ref<GameSceneSpacer> tramOutAnchor;
  engine::Template cardTemplate;
  std::string animationsConfigs;  // the file in assets/settings
  float dragMagnetRadius = 0;     // how near its place a card must be dropped
  engine::Ref<engine::SpriteRenderer> dragGlow;
  std::string cardsHighlightingSoundEffect;
  float glowTimerCooldown = 10;  // seconds until the table shows where to put a card

  void Init(Surroundings surroundings);
  // Whose choices the player's cards are.
  void SetPlayerController(std::shared_ptr<game::PlayerController> controller) { controller_ = std::move(controller); }
  void SetDefaultTooltipsEnabled(bool isEnabled) { defaultTooltipsEnabled_ = isEnabled; }

  // ---- The hands
  base::Task<> Deal(game::HandsBySeat handModels, const game::HandSortingAddOn& sorting, int dealer,
                    base::CancellationToken token);
  // Hands that are in order.
  base::Task<> Deal(game::HandsBySeat handModels, int dealer, base::CancellationToken token);
  base::Task<> FlipThisPlayerCards();
  base::Task<> TurnFaceDownThisPlayerCards();
  // New cards for everybody, face down.
  void ChangeHands(const game::HandsBySeat& handModels);
  void RefreshHandSorting(const game::HandSortingAddOn& sorting, bool isAnimated);
  int PlayerCardsRemain() const { return int(hands[0]->Cards().size()); }

  // ---- The trick
  // At once, for a game that goes on in the middle of a trick.
  void PlaceCardToTable(int seat, game::Card card);
  base::Task<> PlayCard(int seat, game::Card card, bool isFirstPlay, bool spadesBroken);
  // Shades all cards of the trick but this one.
  base::Task<> EnablePlayingCardHighlight(game::Card card);
  // Within so many seconds, at their very end: until then one sees who takes the trick.
  base::Task<> DisablePlayingCardsHighlight(double seconds);
  base::Task<> PlaySpadeAnimation(game::Card card);
  base::Task<> TakeWonCards(game::Play winningPlay, bool nilBusted);

  // ---- The player's turn
  // The player leads the trick.
  void PlayerPlaysFirst() { firstTrickMove_ = true; }
  base::Task<> UnlockPlayerCardMove(const std::vector<game::Card>& legalCards);
  void LockPlayerCardMove();
  base::Task<> ShowThisPlayerHint(game::Card card);

  // ---- The rest
  void MoveHandCardsToLayer(int seat, engine::SortingLayer layer);
  // One player takes all that is left.
  base::Task<> TramUsed(base::CancellationToken token);
  // If there is one and it plays.
  static void KillAnimation(const std::shared_ptr<ui::TweenAnimation>& animation, bool complete);

 protected:
  void Update(float seconds) override;
  void Destroyed() override;

 private:
  CardView& ViewOf(game::Card card) const { return *cards_.at(card); }
  CardList ViewsOf(const std::vector<game::Card>& cards) const;
  CardView& MakeCard(game::Card card, bool isFaceUp);
  void FillReferenceHand();

  // ---- Layout
  void SetupAreasBoundsForOneCard();
  void SetupAreasBoundsForHands();
  void RecalculateSpacers();
  bool IsLayoutDirty() const;

  // ---- Cards
  void CreateHands(const game::HandsBySeat& handModels);
  CardList InDealOrder(int dealer) const;
  base::Task<> Play(const AnimationPtr& animation);
  base::Task<> PlayOnCard(CardView& card, const AnimationPtr& animation);
  base::Task<> PlayWithPulses(const std::shared_ptr<ui::TweenAnimation>& animation, std::string placement);
  void TriggerOnStart(ui::TweenAnimation& animation, std::string_view placement);
  base::Task<> ReturnTableCardsToHands();
  void MoveHandsToAutocompleteAreas();

  // ---- The player's fingers
  void EndTurn();
  void CardPressed(CardView& card);
  void CardDropped(CardView& card);
  void PutBack(CardView& card);
  void CardClicked(CardView& card);
  void SendPlayedCard(CardView& card);
  void RefuseCard(CardView& card);
  void ShowCardBlockTooltip(const CardView& card);

  // ---- The light over the place for the player's card
  void UpdateGlow(float seconds);
  void SetGlowTimer(bool isRunning) { glowActivationTimerSuspended_ = !isRunning; }
  std::shared_ptr<ui::TweenAnimation> FadeGlow(float alpha);
  void HideGlow();
  void KillGlowAnimations();

  Surroundings around_;
  AnimationsConfigs configs_;
  SortingPtr sorting_ = std::make_shared<Sorting>();
  std::unordered_map<game::Card, CardRef> cards_;
  std::unordered_map<const CardView*, game::Card> models_;
  std::vector<engine::Ref<GameSceneSpacer>> spacers_;
  CardList playingNowCards_;
  std::shared_ptr<game::PlayerController> controller_;
  std::array<base::Subscription, 4> input_;
  std::vector<std::weak_ptr<ui::IAnimation>> started_;

  CardList allowedCards_;
  bool firstTrickMove_ = false;
  bool cardWasPlayed_ = false;
  bool defaultTooltipsEnabled_ = true;
  std::shared_ptr<CardHintAnimation> hintAnimation_;
  std::shared_ptr<ui::TweenAnimation> dragGlowAnimation_, dragGlowShowAnimation_, dragGlowHideAnimation_;
  float glowActivationTimer_ = 0;
  bool glowActivationTimerSuspended_ = true;
};
BOOST_DESCRIBE_STRUCT(GameView, (engine::Component),
                      (playingAreas, dealAreas, autocompleteAreas, hands, playerReferenceHand, tramOutAnchor,
                       cardTemplate, animationsConfigs, dragMagnetRadius, dragGlow, cardsHighlightingSoundEffect,
                       glowTimerCooldown))

}  // namespace table
