#pragma once

#include <optional>

#include "bots/library/players_collection_base.h"

namespace bots {

// What a seat has before it when it must play a card. It refers to the question, which outlives it.
struct Turn {
  const PlayerBase& player;
  const PlayersCollectionBase& players;
  CardView trick;  // in play order, empty when the seat leads
  CardView legalCards;
  CardView cardsPlayed;                                // what the seat may treat as seen
  std::optional<Card> cardTakingTrick = std::nullopt;  // none when the seat leads, like its player
  const PlayerBase* trickTaker = nullptr;
  bool isPartnerTakingTrick = false;
  bool recallingForPartnerNil = false;  // the seat decides as if it had no partner

  bool IsLastToPlay() const { return trick.size() + 1 == players.size(); }
  Turn With(CardView cards) const;  // the same turn with fewer cards to choose from
};

inline Turn Turn::With(CardView cards) const {
  Turn turn = *this;
  turn.legalCards = cards;
  return turn;
}

}  // namespace bots
