#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "base/random.h"
#include "bots/library/spades_bot.h"
#include "game/hint_config.h"

namespace bots {

// A Spades player who errs now and then: at each main decision it may bid a trick too many or play any legal card.
class SpadesBotWithErrorLogic : public SpadesBot {
 public:
  // The same luck gives the same mistakes.
  SpadesBotWithErrorLogic(std::int32_t seat, const game::HintConfig& config, const SpadesOptions& options,
                          Suit trumpSuit, std::uint32_t luck)
      : SpadesBot(options, trumpSuit), seat_(seat), config_(config), random_(luck) {}

  BidBase SuggestBid(const BidState& state) override;
  using SpadesBot::SuggestNextCard;
  std::optional<Card> SuggestNextCard(const CardState& state, bool recallingForPartnerNil) override;

  // What it has done wrong, for the log; empty when it has done its best.
  const std::string& Mistake() const { return mistake_; }

 protected:
  std::optional<Card> Pursue(const Plan& plan, const Turn& turn) override;
  bool ShouldOvertakePartner(const Turn& turn) const override;
  std::optional<Card> TakeFromOpponent(const Turn& turn) const override;

 private:
  bool ShouldMiss(std::int32_t chance, std::string_view message);
  Card RandomCard(CardView cards) { return cards[static_cast<std::size_t>(random_.Next(Size(cards)))]; }
  static std::int32_t Size(CardView cards) { return static_cast<std::int32_t>(cards.size()); }
  SpadesBid Misjudged(const SpadesBid& bid, const Hand& hand) const;

  std::int32_t seat_;
  game::HintConfig config_;
  base::RepeatableRandom random_;
  std::string mistake_;
};

}  // namespace bots
