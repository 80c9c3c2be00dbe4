#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>

#include "base/record.h"
#include "game/kernel/value.h"

namespace game {

// How often, in percent, one seat errs at each of its main decisions.
struct HintConfig {
  std::int32_t estimatedTrickErrorChance = 0;
  std::int32_t tryDumpErrorChance = 0;
  std::int32_t restartFlowErrorChance = 0;
  std::int32_t tryProtectNilErrorChance = 0;
  std::int32_t tryBustNilErrorChance = 0;
  std::int32_t tryTakeEmErrorChance = 0;
  bool lowerSuggestedBidByOne = false;
  bool changedHand = false;

  bool operator==(const HintConfig&) const = default;

  static constexpr base::Named names[] = {{"estimatedTrickErrorChance", "estimated_tricks_error"},
                                          {"tryDumpErrorChance", "core_try_dump_em_error"},
                                          {"restartFlowErrorChance", "core_restart_flow_error"},
                                          {"tryProtectNilErrorChance", "core_try_protect_nil_error"},
                                          {"tryBustNilErrorChance", "core_try_bust_nil_error"},
                                          {"tryTakeEmErrorChance", "core_try_take_em_error"},
                                          {"lowerSuggestedBidByOne", "lower_suggested_bid_by_one"},
                                          {"changedHand", "changed_hand"}};
};
BOOST_DESCRIBE_STRUCT(HintConfig, (),
                      (estimatedTrickErrorChance, tryDumpErrorChance, restartFlowErrorChance, tryProtectNilErrorChance,
                       tryBustNilErrorChance, tryTakeEmErrorChance, lowerSuggestedBidByOne, changedHand))

// The error settings of all seats. Each game has its own table.
struct IBotHintConfig : Object {
  std::optional<HintConfig> partner;
  std::optional<HintConfig> leftHandOpponent;
  std::optional<HintConfig> rightHandOpponent;
  std::optional<HintConfig> player;

  static constexpr base::Named names[] = {{"leftHandOpponent", "loh_opponent"}, {"rightHandOpponent", "roh_opponent"}};
};
BOOST_DESCRIBE_STRUCT(IBotHintConfig, (), (partner, leftHandOpponent, rightHandOpponent, player))

struct HintConfigUtils {
  static constexpr HintConfig AlwaysOptimal() { return {}; }
  // A seat without an entry, or without a table, makes no mistakes.
  static HintConfig GetHintConfig(const IBotHintConfig* table, std::int32_t seat) {
    if (!table) return AlwaysOptimal();
    const std::optional<HintConfig>* entries[] = {&table->player, &table->leftHandOpponent, &table->partner,
                                                  &table->rightHandOpponent};
    return seat >= 0 && seat < 4 ? entries[seat]->value_or(AlwaysOptimal()) : AlwaysOptimal();
  }
};

struct BotHintConfig : IBotHintConfig {};
BOOST_DESCRIBE_STRUCT(BotHintConfig, (IBotHintConfig), ())

struct BotHardHintConfig : IBotHintConfig {};
BOOST_DESCRIBE_STRUCT(BotHardHintConfig, (IBotHintConfig), ())

}  // namespace game
