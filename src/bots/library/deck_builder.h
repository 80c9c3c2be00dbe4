#pragma once

#include "bots/library/card.h"

namespace bots {

enum class DeckType {
  Std52Card,
  Std53Card,
  Std54Card,
  SpadesWithJokers,
  FiveHundred43Card,
  FiveHundred45Card,
  FiveHundred46Card,
  TwoAndNineToAce,
  TwoAndNineToAceAndJoker,
  FiveToAce,
  FiveToAceAndJoker,
  SevenToAce,
  SevenToAceAndJoker,
  EightToAce,
  EightToAceAndJoker,
  NineToAce,
  NineToAceAndJoker,
  No2C_51Card,
  No2D_51Card,
  Pinochle48,
  No4s_50Card,
  FiveHundred63Card,
  FiveHundred65Card,
  FiveHundred66Card,
  Pinochle80,
  No2C2D_50Card,
  No2C2D2S3C_48Card,
  FiveHundred33Card,
  TenToAce,
  TenToAceAndJoker
};

// A full deck, suit after suit. Each is built once and shared by all threads.
const Cards& BuildDeck(DeckType deckType);
int DeckSize(DeckType deckType);

// `count` times: every suit from `start` to `stop` without the excluded cards, then the included ranks (a joker once,
// any other rank in each suit).
Cards BuildDeck(Rank start, Rank stop, std::span<const Rank> include, CardView exclude, int count);

}  // namespace bots
