#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <memory>
#include <string>

#include "analytics/i_analytics.h"
#include "base/record.h"
#include "game/kernel/game.h"
#include "game/model/results.h"

// What the events of a game say about it. In their words a "game" is one round, and a "match" the whole game.
namespace analytics {

enum class GameEndReason : std::int32_t { Win, Lose, Abandon, Discontinue, Draw };
BOOST_DESCRIBE_ENUM(GameEndReason, Win, Lose, Abandon, Discontinue, Draw)

// A bid as it is stored and sent.
struct BidRecord {
  std::int32_t value = 1;
  bool isBlind = false;
  bool isNil = false;

  BidRecord() = default;
  explicit BidRecord(const game::Bid& bid) : value(bid.Value()), isBlind(bid.IsBlind()), isNil(bid.IsNil()) {}
  bool operator==(const BidRecord&) const = default;

  static constexpr base::Named names[] = {{"value", "Value"}, {"isBlind", "IsBlind"}, {"isNil", "IsNil"}};
};
BOOST_DESCRIBE_STRUCT(BidRecord, (), (value, isBlind, isNil))

// What only the tracker knows of a game.
struct DecoratorArgs {
  const game::GameResult* gameResult = nullptr;  // at its end, or a round's
  bool isFinished = false;
  bool leave = false;  // the player goes before the end
  float matchLength = 0;
  float roundTimer = 0;
  std::int32_t suggestedBidValue = 0;

  bool bidHintUsed = false;  // in the round; all others with "Round" too
  std::int32_t roundTrickHintUsedCount = 0;
  std::int32_t roundChangeHandUsedCount = 0;
  std::int32_t playedCardsUsedCount = 0;
  std::int32_t couldAutocompleteTimes = 0;
  std::int32_t autocompletedCardsCount = 0;

  std::int32_t bidHintUsedCount = 0;  // in the match
  std::int32_t matchTrickHintUsedCount = 0;
  std::int32_t matchChangeHandUsedCount = 0;
  std::int32_t replayUsedCount = 0;

  bool changeHandPowerUpEnabled = false;
  bool autocompleteEnabled = false;
  bool isReplay = false;
};

struct PayloadUtility {
  static EventValues GameStart(const game::Game& game, const DecoratorArgs& args);
  static EventValues MatchStart(const game::Game& game);
  // Both also say how it ended.
  static EventValues GameEnd(const game::Game& game, const DecoratorArgs& args, GameEndReason& reason);
  static EventValues MatchEnd(const game::Game& game, const DecoratorArgs& args, GameEndReason& reason);
};

// Adds what was prepared to the next event of its category, and to no other.
class GameEventDecorator final : public IAnalyticsDecorator {
 public:
  void UpdatePayloadValues(EventValues payload) { payload_ = std::move(payload); }
  void DecorateEvent(AnalyticsEvent& event) override;

 private:
  EventValues payload_;
};

// One for each event that tells of a game. The tracker prepares them, the way of the events runs them.
struct GameEventDecorators {
  void AddTo(IAnalytics& analytics) const;

  std::shared_ptr<GameEventDecorator> gameStart = std::make_shared<GameEventDecorator>();
  std::shared_ptr<GameEventDecorator> gameEnd = std::make_shared<GameEventDecorator>();
  std::shared_ptr<GameEventDecorator> matchStart = std::make_shared<GameEventDecorator>();
  std::shared_ptr<GameEventDecorator> matchEnd = std::make_shared<GameEventDecorator>();
};

}  // namespace analytics
