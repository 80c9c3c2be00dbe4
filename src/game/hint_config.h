/*
 * Keeps the error chances of the seats and the arithmetic on them. HintConfig holds one seat's
 * values, and IBotHintConfig holds an optional one for each of four seats. HintConfigUtils changes
 * the chances through one list of member pointers, and looks up a seat's values with a faultless
 * default. The describe lists and name tables make the fields known to code that works on them by
 * name.
 */
#pragma once
#include <algorithm>
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <stdexcept>

#include "base/record.h"
#include "foundation/i_validatable.h"
#include "game/kernel/value.h"

namespace game {

// How often, in percent, one seat errs at each of its main decisions.
struct HintConfig {
  // The six chances must stay first and together, because WithErrorChance fills them by position.
  // Their zeros are what makes AlwaysOptimal faultless.
  std::int32_t estimatedTrickErrorChance = 0;
  std::int32_t tryDumpErrorChance = 0;
  std::int32_t restartFlowErrorChance = 0;
  std::int32_t tryProtectNilErrorChance = 0;
  std::int32_t tryBustNilErrorChance = 0;
  std::int32_t tryTakeEmErrorChance = 0;
  bool lowerSuggestedBidByOne = false;
  bool changedHand = false;

  bool operator==(const HintConfig&) const = default;

  // Pairs a field with its outside name: tryDumpErrorChance goes by core_try_dump_em_error.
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
  // May be missing: Validate doesn't ask for it, and GetHintConfig then falls back to no errors.
  std::optional<HintConfig> player;

  // Collects an error for each missing entry instead of stopping at the first.
  void Validate(foundation::ValidationResult& result) const {
    if (!partner) result.AddError("Partner is null");
    if (!leftHandOpponent) result.AddError("LeftHandOpponent is null");
    if (!rightHandOpponent) result.AddError("RightHandOpponent is null");
  }

  static constexpr base::Named names[] = {{"leftHandOpponent", "loh_opponent"}, {"rightHandOpponent", "roh_opponent"}};
};
BOOST_DESCRIBE_STRUCT(IBotHintConfig, (), (partner, leftHandOpponent, rightHandOpponent, player))

struct HintConfigUtils {
  static constexpr HintConfig AlwaysOptimal() { return {}; }
  static constexpr HintConfig WithErrorChance(std::int32_t chance) {
    // With 25 all six chances become 25, and both flags keep their default of false.
    return {chance, chance, chance, chance, chance, chance};
  }

  // These change the chances only and leave the rest of `orig` as it is.
  static void Add(HintConfig& orig, const HintConfig& other) {
    // The sum has no upper limit: 60 and 50 give 110, which Clamp with a highest chance of 100
    // brings back to 100.
    for (auto chance : Chances) orig.*chance += other.*chance;
  }
  static void OverrideErrorChances(HintConfig& orig, const HintConfig& other) {
    for (auto chance : Chances) orig.*chance = other.*chance;
  }
  static void Clamp(HintConfig& orig, const HintConfig& min, const HintConfig& max) {
    for (auto chance : Chances) {
      // std::clamp is undefined when the limits are reversed, so this is checked first. Chances
      // earlier in the list have already been clamped when it throws.
      if (max.*chance < min.*chance) throw std::invalid_argument("The highest chance lies below the lowest");
      orig.*chance = std::clamp(orig.*chance, min.*chance, max.*chance);
    }
  }

  // A seat without an entry, or without a table, makes no mistakes.
  static HintConfig GetHintConfig(const IBotHintConfig* table, std::int32_t seat) {
    if (!table) return AlwaysOptimal();
    // The position is the seat number: 0 is the player, 1 the left opponent, 2 the partner and 3
    // the right opponent. Reordering would give seats each other's errors.
    const std::optional<HintConfig>* entries[] = {&table->player, &table->leftHandOpponent, &table->partner,
                                                  &table->rightHandOpponent};
    return seat >= 0 && seat < 4 ? entries[seat]->value_or(AlwaysOptimal()) : AlwaysOptimal();
  }

  // Add, OverrideErrorChances and Clamp reach only what is listed here, so a new chance needs an
  // entry.
  static constexpr std::int32_t HintConfig::* Chances[] = {
      &HintConfig::estimatedTrickErrorChance, &HintConfig::tryDumpErrorChance,    &HintConfig::restartFlowErrorChance,
      &HintConfig::tryProtectNilErrorChance,  &HintConfig::tryBustNilErrorChance, &HintConfig::tryTakeEmErrorChance};
};

struct BotHintConfig : IBotHintConfig {};
// Adds no fields of its own. Naming the base lets reflection find the inherited ones.
BOOST_DESCRIBE_STRUCT(BotHintConfig, (IBotHintConfig), ())

struct BotHardHintConfig : IBotHintConfig {};
BOOST_DESCRIBE_STRUCT(BotHardHintConfig, (IBotHintConfig), ())

}  // namespace game
