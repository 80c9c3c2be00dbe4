/*
 * Shifts the opponents' error chances according to recent results. RecordGameResults() stores a
 * game's score margin and works out the gds from the last games; AdjustDifficulty() later uses
 * that gds once, moves the chances, starts a cooldown and writes the chances into the table for
 * the players. Normal and hard mode have separate stored chances, and the current pair is a copy
 * of those of the selected mode. Init() has to run before the configuration counts, and updates of
 * the chance tables rebuild the stored data.
 */
#include "bots/game/dynamic_difficulty_adjustment_manager.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "base/number_format.h"
#include "game/deal/round_seed_provider.h"
#include "game/kernel/players.h"

namespace bots {
namespace {

using game::DdaAdjustment;
using game::HintConfig;
using game::HintConfigUtils;

// The opponents' error chances where the settings name none; in normal mode the partner gets the
// same.
constexpr std::int32_t usualNormalChance = 30;
constexpr std::int32_t usualHardChance = 10;

void FillAbsent(game::IBotHintConfig& table, std::int32_t partnersChance, std::int32_t opponentsChance) {
  const auto fill = [](std::optional<HintConfig>& entry, std::int32_t chance) {
    // An entry that is present stays, even if its chances are zero.
    if (!entry) entry = HintConfigUtils::WithErrorChance(chance);
  };
  fill(table.player, 0);
  fill(table.partner, partnersChance);
  fill(table.leftHandOpponent, opponentsChance);
  fill(table.rightHandOpponent, opponentsChance);
}

game::BotHintConfig Complete(game::BotHintConfig table) {
  FillAbsent(table, usualNormalChance, usualNormalChance);
  return table;
}

// In hard mode a partner without settings gets an error chance of 0, unlike in normal mode.
game::BotHardHintConfig Complete(game::BotHardHintConfig table) {
  FillAbsent(table, 0, usualHardChance);
  return table;
}

// Chance by chance; the flags are off.
template <class Choose>
HintConfig Combine(const HintConfig& left, const HintConfig& right, Choose choose) {
  HintConfig combined;
  // Goes through the members by pointer, so a chance added to that list is covered here too.
  for (const auto chance : HintConfigUtils::Chances) combined.*chance = choose(left.*chance, right.*chance);
  return combined;
}

HintConfig Adjusted(HintConfig entry, std::int32_t change, const HintConfig& highest) {
  const HintConfig lowest;
  HintConfigUtils::Add(entry, HintConfigUtils::WithErrorChance(change));
  // Settings from afar may hold anything; a new game must come about all the same.
  const auto notNegative = Combine(highest, lowest, [](int chance, int none) { return std::max(chance, none); });
  // Raising the upper bound to at least `lowest` keeps the bounds from crossing. With a bound of
  // 30, a chance of 28 raised by 5 ends at 30.
  HintConfigUtils::Clamp(entry, lowest, notNegative);
  return entry;
}

std::string Join(const std::vector<std::int32_t>& margins) {
  std::string text;
  // An empty text marks the first margin, so 120 and -40 give "120,-40".
  for (const std::int32_t margin : margins) text += (text.empty() ? "" : ",") + std::to_string(margin);
  return text;
}

}  // namespace

// The manager passes tables that Complete() has filled, so the empty fallback entries don't come
// into play there.
DifficultyAdjustmentPersistedData::DifficultyAdjustmentPersistedData(game::ISave& save,
                                                                     const game::BotHintConfig& normal,
                                                                     const game::BotHardHintConfig& hard)
    : scoreMargins(save, "score_margins", {}),
      gds(save, "gds", -1),
      lohDdaNormal(save, "dda_loh_normal", normal.leftHandOpponent.value_or(HintConfig{})),
      rohDdaNormal(save, "dda_roh_normal", normal.rightHandOpponent.value_or(HintConfig{})),
      lohDdaHard(save, "dda_loh_hard", hard.leftHandOpponent.value_or(HintConfig{})),
      rohDdaHard(save, "dda_roh_hard", hard.rightHandOpponent.value_or(HintConfig{})),
      cooldown(save, "dda_cooldown", 0) {}

DifficultyAdjustmentCachedData DifficultyAdjustmentPersistedData::Copy() const {
  return {*scoreMargins, *gds, *lohDdaNormal, *rohDdaNormal, *lohDdaHard, *rohDdaHard, *cooldown};
}

void DifficultyAdjustmentPersistedData::Restore(const DifficultyAdjustmentCachedData& data) {
  scoreMargins = data.scoreMargins;
  gds = data.gds;
  lohDdaNormal = data.lohDdaNormal;
  rohDdaNormal = data.rohDdaNormal;
  lohDdaHard = data.lohDdaHard;
  rohDdaHard = data.rohDdaHard;
  cooldown = data.cooldown;
}

// The stored data is built from both tables, so the class must declare those before it: members
// are initialized in order of declaration.
DynamicDifficultyAdjustmentManager::DynamicDifficultyAdjustmentManager(
    ConfigSource& managerConfigSource, NormalSource& botHintConfigSource, HardSource& hardBotConfigSource,
    game::ISave& save, const game::ISettings& settings, foundation::ILogger* ddaLogger)
    : managerConfigSource_(managerConfigSource),
      botHintConfigSource_(botHintConfigSource),
      hardBotConfigSource_(hardBotConfigSource),
      save_(save),
      settings_(settings),
      ddaLogger_(ddaLogger),
      normal_(Complete(game::BotHintConfig{})),
      hard_(Complete(game::BotHardHintConfig{})),
      persistedData_(save, normal_, hard_) {
  // Needs no rebuild, since thresholds and weights are read from config_ at each use.
  configUpdated_ = managerConfigSource_.Updated().Subscribe([this](auto& config) { config_ = config; });
  normalUpdated_ = botHintConfigSource_.Updated().Subscribe([this](auto& config) {
    // Must be completed before it is stored, as other methods dereference the opponents' entries
    // without asking.
    normal_ = Complete(config);
    Rebuild();
  });
  hardUpdated_ = hardBotConfigSource_.Updated().Subscribe([this](auto& config) {
    hard_ = Complete(config);
    Rebuild();
  });
}

// Loads both tables before the one rebuild, which needs them together.
void DynamicDifficultyAdjustmentManager::Init() {
  config_ = managerConfigSource_.Load().result;
  normal_ = Complete(botHintConfigSource_.Load().result);
  hard_ = Complete(hardBotConfigSource_.Load().result);
  Rebuild();
}

void DynamicDifficultyAdjustmentManager::Rebuild() {
  // The stored entries take their defaults from the tables, so new tables call for new fields on
  // the same save.
  persistedData_ = DifficultyAdjustmentPersistedData(save_, normal_, hard_);
  SelectCurrent(settings_.HardModeEnabled());
}

// Copies the mode's stored chances; after those change, the current pair is stale until this runs
// again.
void DynamicDifficultyAdjustmentManager::SelectCurrent(bool hardMode) {
  isHardMode_ = hardMode;
  currentLohDda_ = hardMode ? *persistedData_.lohDdaHard : *persistedData_.lohDdaNormal;
  currentRohDda_ = hardMode ? *persistedData_.rohDdaHard : *persistedData_.rohDdaNormal;
}

bool DynamicDifficultyAdjustmentManager::IsOn() const {
  return config_.enabled && !game::IsOnboardingRoundsEnabled(save_);
}

DdaAdjustment DynamicDifficultyAdjustmentManager::AdjustDifficulty(game::IBotHintConfig& playersHintConfig) {
  // The mode may have changed in a game that told nobody.
  if (isHardMode_ != settings_.HardModeEnabled()) SelectCurrent(!isHardMode_);

  DdaAdjustment adjustment = DdaAdjustment::Unchanged;
  // A negative gds means that there is no new result to act on. During a cooldown the gds is kept,
  // and can still count once that is over.
  if (*persistedData_.gds >= 0 && !IsCooldownEnabled()) {
    adjustment = NextAdjustment();
    if (adjustment != DdaAdjustment::Unchanged) {
      Log(adjustment == DdaAdjustment::Increase ? "Increase difficulty" : "Decrease difficulty");
      persistedData_.cooldown = config_.cooldown;
    }
    // Harder means fewer errors, hence the minus. Even a change of 0 goes through Change(), which
    // brings the chances within the present limits and stores them.
    Change(adjustment == DdaAdjustment::Increase   ? -ErrorChanceChangeValue
           : adjustment == DdaAdjustment::Decrease ? ErrorChanceChangeValue
                                                   : 0);
    // Marks the score as used, so one result can't move the difficulty twice.
    persistedData_.gds = -1;
  }

  const auto override = [](std::optional<HintConfig>& entry, const HintConfig& chances) {
    // From here on it makes no difference whether anything was adjusted: the table gets the
    // current chances either way.
    if (!entry) entry.emplace();
    HintConfigUtils::OverrideErrorChances(*entry, chances);
  };
  override(playersHintConfig.leftHandOpponent, currentLohDda_);
  override(playersHintConfig.rightHandOpponent, currentRohDda_);
  return adjustment;
}

// Both comparisons are strict, so a gds equal to a threshold changes nothing.
DdaAdjustment DynamicDifficultyAdjustmentManager::NextAdjustment() const {
  if (*persistedData_.gds > config_.gdsUpperThreshold) return DdaAdjustment::Increase;
  if (*persistedData_.gds < config_.gdsLowerThreshold) return DdaAdjustment::Decrease;
  return DdaAdjustment::Unchanged;
}

// In normal mode a fixed maximum limits the chances; in hard mode the hard table does, so
// adjusting can't make hard opponents weaker than their settings.
void DynamicDifficultyAdjustmentManager::Change(std::int32_t chance) {
  const auto usual = HintConfigUtils::WithErrorChance(NormalBotMaxErrorChance);
  currentLohDda_ = Adjusted(currentLohDda_, chance, isHardMode_ ? *hard_.leftHandOpponent : usual);
  currentRohDda_ = Adjusted(currentRohDda_, chance, isHardMode_ ? *hard_.rightHandOpponent : usual);
  (isHardMode_ ? persistedData_.lohDdaHard : persistedData_.lohDdaNormal) = currentLohDda_;
  (isHardMode_ ? persistedData_.rohDdaHard : persistedData_.rohDdaNormal) = currentRohDda_;
}

void DynamicDifficultyAdjustmentManager::RecordGameResults(const game::GameResult& result) {
  // Taken before anything changes, so a replayed round can undo this game. There is one copy, that
  // of the latest game.
  cachedData_ = persistedData_.Copy();
  const auto scoreOf = [&](std::int32_t team) {
    const auto* total = result.GetTeamScore(team);
    // A team without a total counts as 0 points.
    return total ? total->score : 0;
  };
  const std::int32_t margin = scoreOf(game::Players::ThisTeam) - scoreOf(game::Players::OpponentTeam);
  auto margins = *persistedData_.scoreMargins;
  margins.push_back(margin);
  persistedData_.scoreMargins = std::move(margins);
  Log(base::FormatText("Score Margin: {0}. Saved margins: [{1}]", {margin, Join(*persistedData_.scoreMargins)}));

  UpdateScore();
  // Comes down by one with each recorded game; the score above is updated during a cooldown too.
  if (IsCooldownEnabled()) persistedData_.cooldown = *persistedData_.cooldown - 1;
}

void DynamicDifficultyAdjustmentManager::UpdateScore() {
  const auto& margins = *persistedData_.scoreMargins;
  const auto games = static_cast<std::int32_t>(margins.size());
  const std::int32_t counted = config_.avgGamesNumber;
  // Also guards the lines below: 0 would divide by zero, and more games than are stored would
  // reach before the start of the list.
  if (games < config_.minGamesPlayed || counted < 1 || counted > games) return;

  const auto last = std::span(margins).last(static_cast<std::size_t>(counted));
  const float average = std::accumulate(last.begin(), last.end(), 0.0F) / static_cast<float>(counted);
  const auto won = std::ranges::count_if(last, [](std::int32_t margin) { return margin > 0; });
  const float winRate = static_cast<float>(won) / static_cast<float>(counted);

  // Margins grow with the target, so a threshold of 50 counts as 100 in a game to 500.
  const int scale = settings_.ScoreTarget() == game::ScoreTarget::Target500 ? 2 : 1;
  const auto lower = static_cast<float>(config_.avgScoreMarginLowerThreshold * scale);
  const auto upper = static_cast<float>(config_.avgScoreMarginUpperThreshold * scale);
  // An average on the lower threshold still counts 0, one on the upper already 1.
  const float marginPart = average <= lower ? 0 : average < upper ? 0.5F : 1;
  // A weighted mean of both parts: three wins in four games with a weight of 0.6 and a middling
  // margin give 0.75 * 0.6 + 0.5 * 0.4 = 0.65.
  persistedData_.gds = winRate * config_.winRateWeight + marginPart * (1 - config_.winRateWeight);
  Log(base::FormatText("GDS: {0}", {*persistedData_.gds}));
}

void DynamicDifficultyAdjustmentManager::RestoreCachedPersistedData() {
  if (!cachedData_) return Log("Nothing to restore.");
  persistedData_.Restore(*cachedData_);
  // The copy serves once; a second replay without a new result finds nothing.
  cachedData_.reset();
  Log("Cached data restored.");
}

// Forgets the margins, so the minimum number of games has to be reached again before a new score.
void DynamicDifficultyAdjustmentManager::Reset() {
  persistedData_.scoreMargins = {};
  persistedData_.cooldown = 0;
}

void DynamicDifficultyAdjustmentManager::OnHardModeEnabledChanged(bool hardModeEnabled) {
  Reset();
  if (hardModeEnabled) {
    // Hard mode should start below the current chance. With a step of 5, hard 10 against current
    // 20 gives 10, but against current 8 it gives 3, and never less than 0 from the step.
    const auto harder = [](int hard, int current) {
      return hard < current ? hard : std::max(current - ErrorChanceChangeValue, 0);
    };
    persistedData_.lohDdaHard = Combine(*hard_.leftHandOpponent, currentLohDda_, harder);
    persistedData_.rohDdaHard = Combine(*hard_.rightHandOpponent, currentRohDda_, harder);
  } else {
    // Going back, a stored chance returns only if it is above the current one: stored 25 against
    // current 10 gives 25, while stored 10 against current 10 gives the table's usual chance.
    const auto easier = [](const HintConfig& stored, const HintConfig& current, const HintConfig& usual) {
      HintConfig entry;
      for (const auto chance : HintConfigUtils::Chances)
        entry.*chance = current.*chance < stored.*chance ? stored.*chance : usual.*chance;
      return entry;
    };
    persistedData_.lohDdaNormal = easier(*persistedData_.lohDdaNormal, currentLohDda_, *normal_.leftHandOpponent);
    persistedData_.rohDdaNormal = easier(*persistedData_.rohDdaNormal, currentRohDda_, *normal_.rightHandOpponent);
  }
  // Comes last, because both branches compare with the chances in use until now.
  SelectCurrent(hardModeEnabled);
}

void DynamicDifficultyAdjustmentManager::Log(const std::string& text) const {
  // Without a logger, or with its verbose channel off, the text is dropped.
  auto* verbose = ddaLogger_ ? ddaLogger_->Verbose() : nullptr;
  if (verbose) verbose->Log(text);
}

}  // namespace bots
