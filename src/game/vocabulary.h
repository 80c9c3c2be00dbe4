#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>
#include <string_view>

#include "game/kernel/card.h"
#include "game/kernel/players.h"

namespace game {

// The points that win a game.
enum class ScoreTarget : std::int32_t { Target250 = 250, Target500 = 500 };
BOOST_DESCRIBE_ENUM(ScoreTarget, Target250, Target500)

// The points that grow with the target, and how many bags cost some.
struct ScoreDefaults {
  static constexpr int BagsToPenalty = 6;
  static constexpr int NilBonus(ScoreTarget target) { return ByTarget(target, 50); }
  static constexpr int NilPenalty(ScoreTarget target) { return ByTarget(target, -50); }
  static constexpr int BlindNilBonus(ScoreTarget target) { return ByTarget(target, 100); }
  static constexpr int BlindNilPenalty(ScoreTarget target) { return ByTarget(target, -100); }
  static constexpr int SandBagPenalty(ScoreTarget target) { return ByTarget(target, -50); }

 private:
  static constexpr int ByTarget(ScoreTarget target, int points) {
    return target == ScoreTarget::Target250 ? points : 2 * points;
  }
};

// How the player's hand lies on the table, within each suit.
enum class CardSortingRule : std::int32_t { LowFirst, HighFirst };
BOOST_DESCRIBE_ENUM(CardSortingRule, LowFirst, HighFirst)

// What a new game did to the strength of the opponents.
enum class DdaAdjustment : std::int32_t { Increase, Decrease, Unchanged };
BOOST_DESCRIBE_ENUM(DdaAdjustment, Increase, Decrease, Unchanged)

struct SaveKeys {
  static std::string SettingKey(std::string_view name) { return "setting_" + std::string(name); }
  static std::string ItemQuantityKey(std::string_view itemType) {
    return "inventory_" + std::string(itemType) + "_quantity";
  }
};

}  // namespace game
