#pragma once
#include <memory>

#include "analytics/i_analytics.h"
#include "game/model/round.h"
#include "table/card_input_handler.h"
#include "table/logic/seats.h"
#include "table/tooltip_controller.h"

namespace table {

// The short sentences with which the table explains itself. A task ends with the movement that it starts.
class TableTooltips : public base::Kept, public ITooltipController {
 public:
  TableTooltips(const DefaultGameScreenElements& elements, Seats& seats,
                std::shared_ptr<AnimationManager> animationManager, std::shared_ptr<CardInputHandler> cardInputHandler,
                analytics::IAnalytics& analytics);

  void DisableTooltips();
  base::Task<> ShowTooltip(ui::Tooltip& tooltip) { return Play(tooltip.ShowTooltip()); }
  base::Task<> HideTooltip(ui::Tooltip& tooltip) { return Play(tooltip.HideTooltip()); }
  // For a while; a tap beside the interface ends it sooner. Nothing if it is there already.
  base::Task<> ShowSkippableTooltip(engine::Ref<ui::Tooltip> tooltip, base::CancellationToken token, float duration);
  // Until such a tap.
  base::Task<> ShowTooltipWithTapToClose(engine::Ref<ui::Tooltip> tooltip, base::CancellationToken token,
                                         float duration);

  // ---- Why a card can't be played
  void ShowWrongCardTooltip(game::Suit allowedSuit) override;
  void ShowSpadeCardTooltip() override;
  void HideWrongCardTooltip() { Hide(followSuit_); }
  void HideSpadeCardTooltip() { Hide(noSpadesBroken_); }

  // ---- What was lost
  base::Task<> ShowSandbagPenaltyTooltip(std::int32_t team, std::int32_t points);
  base::Task<> ShowBustedNilTooltip(std::int32_t seat, std::int32_t points);
  void HideSandbagPenaltyTooltip() { Hide(sandbagPenalty_); }
  void HideNilBrokenTooltip() { Hide(bustedNilPenalty_); }

  // ---- What bids are worth
  void ShowNilBidTooltip(std::int32_t seat, base::CancellationToken token);
  base::Task<> ShowScoringOnboardingTooltip(game::Auction auction, base::CancellationToken token);

  // Those that the player asked for, and those that came by themselves.
  void HideManualTooltips() override;
  void HideAutoTooltips();

  // The place of a suit's picture among those for texts.
  static int GetTextSuitSpriteIndex(game::Suit suit);

 private:
  base::Task<> Play(const std::shared_ptr<ui::TweenAnimation>& animation);
  void Hide(const engine::Ref<ui::Tooltip>& tooltip) { Detach(HideTooltip(*tooltip)); }
  base::Task<> TapOr(std::function<bool()> isOver) const;

  engine::Ref<ui::Tooltip> followSuit_, noSpadesBroken_, scoringOnboarding_;
  engine::Ref<ui::SandbagPenaltyTooltip> sandbagPenalty_;
  engine::Ref<ui::BustedNilTooltip> bustedNilPenalty_;
  Seats& seats_;
  std::shared_ptr<AnimationManager> animationManager_;
  std::shared_ptr<CardInputHandler> cardInputHandler_;
  analytics::IAnalytics& analytics_;
};

}  // namespace table
