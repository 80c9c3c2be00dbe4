#pragma once
#include "analytics/tracking/game_payloads.h"
#include "game/persistence/saved.h"

namespace analytics {

// What the player has done in a match and in its present round. It goes on after a restart; only the aids used in the
// match are counted anew.
class MatchRecord {
 public:
  explicit MatchRecord(game::ISave& save) : save_(save) {}

 private:
  template <class T>
  using Saved = game::Saved<T>;
  game::ISave& save_;

 public:
  // ---- The match
  Saved<float> gameLength{save_, "GameLength", 0};  // seconds
  Saved<std::int32_t> bidHintUsedCount{save_, "BidHintUsedCount", 0};
  Saved<std::int32_t> replayUsed{save_, "ReplayUsed", 0};
  Saved<std::int32_t> matchChangeHandUsed{save_, "MatchChangeHandUsed", 0};
  Saved<std::int32_t> matchTrickHintUsed{save_, "MatchTrickHintUsed", 0};

  // ---- Its present round
  Saved<float> roundTimer{save_, "RoundTimer", 0};
  Saved<bool> bidHintUsed{save_, "BidHintUsed", false};
  Saved<std::int32_t> trickHintUsed{save_, "TrickHintUsed", 0};
  Saved<std::int32_t> changeHandUsed{save_, "ChangeHandUsed", 0};
  Saved<std::int32_t> playedCardsUsed{save_, "PlayedCardsUsed", 0};
  Saved<std::int32_t> couldAutocompleteTimes{save_, "CouldAutocompleteTimes", 0};
  Saved<std::int32_t> autocompleteCardsCount{save_, "AutocompleteCardsCount", 0};
  Saved<BidRecord> suggestedBid{save_, "SuggestedBid", {}};

  void StartMatch() {
    for (auto* count : {&bidHintUsedCount, &replayUsed, &matchChangeHandUsed, &matchTrickHintUsed}) *count = 0;
  }
  void StartRound() {
    roundTimer = 0;
    bidHintUsed = false;
    for (auto* count :
         {&trickHintUsed, &changeHandUsed, &playedCardsUsed, &couldAutocompleteTimes, &autocompleteCardsCount})
      *count = 0;
    suggestedBid = {};
  }
};

}  // namespace analytics
