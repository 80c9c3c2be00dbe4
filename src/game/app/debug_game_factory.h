#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "game/app/game_factory.h"
#include "game/kernel/card.h"
#include "game/kernel/save.h"

namespace game {

// Games in rare and interesting positions, for developers and for tests: each ready to start, or to go on from its
// saved position. They are put together on paper, so neither the player's save nor any feature hears of them before.
class DebugGameFactory {
 public:
  using GamePtr = std::shared_ptr<Game>;

  explicit DebugGameFactory(const GameFactory& factory) : factory_(factory) {}

  // ---- New games
  GamePtr FromSeed(std::int32_t seed) const;
  GamePtr FromDealer(std::int32_t dealer) const;
  GamePtr FromTutorial() const;
  GamePtr FromBiddingTutorial() const;

  // A round in which the seats still hold these cards. Throws when they can't have come to that.
  GamePtr FromResumeState(const std::vector<Hand>& hands) const;

  // ---- Scores, in whole tens
  GamePtr FromScore(std::int32_t score) const;
  GamePtr FromBothTeamScore240() const;
  GamePtr FromBothTeamScore250() const;
  GamePtr FromBothTeamScore490() const;
  GamePtr FromBothTeamScore500() const;
  GamePtr From250GameOneCardWinAway() const;
  GamePtr From500GameOneCardWinAway() const;
  GamePtr FromMercyRuleLose() const;  // one card away, too

  // ---- Contracts and bags
  GamePtr FromMadeContract(std::int32_t count) const;
  GamePtr FromPreciseBidComplete(std::int32_t bid) const;
  GamePtr FromBrokenContract() const;
  GamePtr FromSandBagCount(std::int32_t count) const;
  GamePtr FromSandBagPenalty() const;
  GamePtr FromOpponentSandBagPenalty() const;

  // ---- Nils
  GamePtr FromTwoNils(std::int32_t seed) const;
  GamePtr FromTwoNilsWin() const;
  GamePtr FromTwoBustedNils() const;
  GamePtr FromOpponentBustedNil() const;
  GamePtr FromBlindNilWin() const;
  GamePtr FromNilWinAfter100Diff() const;
  GamePtr FromDrawRoundNil() const;
  GamePtr FromDrawRoundNilPlusSandbag() const;

  // ---- Spades
  GamePtr FromBrokenSpades() const;
  GamePtr FromPartnerBidAndPlayerSpadesHand(std::int32_t bid) const;
  GamePtr FromTRAM() const;

  GamePtr FromSave(const ISave& save) const { return factory_.ResumeNormal(save); }
  static DictionarySave AsSave(const Game& game);

 private:
  class Draft;
  Draft NewDraft(std::initializer_list<KeyContainer::Entry> changes = {}) const;
  GamePtr FromBothTeamScore(std::int32_t score, ScoreTarget target) const;
  GamePtr FromOneCardWinAway(std::int32_t score, ScoreTarget target) const;
  GamePtr FromState(const Draft& draft) const;

  const GameFactory& factory_;
};

}  // namespace game
