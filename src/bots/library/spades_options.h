/*
 * Holds the rule settings of a Spades game, with defaults for a partnership game to 500. The
 * overrides answer questions about deck, rank and suit from the current variation and players, so
 * changing either field changes their answers at once.
 */
#pragma once

#include <map>

#include "bots/library/game_options.h"

namespace bots {

enum class LeadSpadesWhen { OnceBroken, AfterFirstTrick, Anytime };
enum class FailedNilBags { TakesBags, HelpsTeamBid, NoBagsNoHelp };
enum class SpadesNilBids { Anytime, LosingBy50, LosingBy100 };
enum class SpadesBlindBids { Off, Anytime, LosingBy100, LosingBy200, LosingBy250 };
enum class SpadesFailBidScoring { ScoreZero, SetByBid, SetByTricksShort };
enum class SpadesMercyRule { None, Minus200, MinusGameScore, DeltaGameScore };
enum class SpadesNilOrZero { Nil, Zero };
enum class SpadesRenege { Off, Set, BidPlus3 };
enum class SpadesVariation { None, JokerJokerAce, JokerJokerDeuceAce, JokerJokerDeuceDeuce, Suicide, Mirror, Whiz };

struct SpadesOptions : GameOptions {
  static const std::map<SpadesVariation, int> variationSort;  // the order in which the variations are shown

  SpadesOptions();

  bots::DeckType DeckType() const override;
  int RankSort(const Card& card, Suit trumpSuit) const override;
  Suit EffectiveSuit(const Card& card, Suit trumpSuit) const override;

  void SetNilBags(bool takesBags);

  bool bidsCantTotalTricks = false;
  SpadesBlindBids blindBids = SpadesBlindBids::Off;
  SpadesBlindBids blindNonNilBids = SpadesBlindBids::Off;
  int blindNilPass = 0;
  SpadesFailBidScoring failBidScoring = SpadesFailBidScoring::ScoreZero;
  bool highBidLeads = false;
  LeadSpadesWhen leadSpades = LeadSpadesWhen::OnceBroken;
  bool lowClubFirstTrick = false;
  SpadesMercyRule mercyRule = SpadesMercyRule::None;
  int minBid = 0;
  int minBlindBid = 6;
  // With HelpsTeamBid, tricks taken by a failed nil bidder count towards the partner's bid when
  // the bot weighs a set.
  FailedNilBags failedNilBags = FailedNilBags::TakesBags;
  SpadesNilOrZero nilOrZero = SpadesNilOrZero::Nil;
  // Cards a nil bidder may pass. The bot also uses it as the budget for risky cards in TryNilBid
  // and as half a trick each when it supports a partner.
  int nilPass = 0;
  int nilPoints = 100;
  SpadesNilBids canBidNil = SpadesNilBids::Anytime;
  bool noSpadeFirstTrick = false;
  SpadesRenege renege = SpadesRenege::Off;
  // Makes the bot refuse to chase a set that would cost too many overtricks.
  bool tenBagsPenalty = true;
  // Caps the bot's bid, together with its partner's, at 10 even when more tricks are available.
  bool tenForTwoHundred = false;
  // Also steers bidding: Whiz skips the estimate once nil is ruled out, and Suicide raises low
  // estimates in partnership games.
  SpadesVariation variation = SpadesVariation::None;
};

}  // namespace bots
