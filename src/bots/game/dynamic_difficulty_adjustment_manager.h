#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"
#include "game/app/settings.h"
#include "game/hint_config.h"
#include "game/i_save.h"
#include "game/model/results.h"
#include "game/vocabulary.h"

namespace bots {

// How the strength of the opponents follows the player's results.
struct DynamicDifficultyConfig {
  bool enabled = false;
  std::int32_t avgGamesNumber = 0;  // the latest games that count
  std::int32_t minGamesPlayed = 0;
  float gdsLowerThreshold = 0;  // the opponents get weaker below it
  float gdsUpperThreshold = 0;  // and stronger above it
  std::int32_t avgScoreMarginLowerThreshold = 0;
  std::int32_t avgScoreMarginUpperThreshold = 0;
  float winRateWeight = 0;
  std::int32_t cooldown = 0;  // games
};
BOOST_DESCRIBE_STRUCT(DynamicDifficultyConfig, (),
                      (enabled, avgGamesNumber, minGamesPlayed, gdsLowerThreshold, gdsUpperThreshold,
                       avgScoreMarginLowerThreshold, avgScoreMarginUpperThreshold, winRateWeight, cooldown))

// What there is to know about the player's latest results, and how strong the opponents are because of them.
struct DifficultyAdjustmentCachedData {
  std::vector<std::int32_t> scoreMargins;  // oldest first
  float gds = -1;                          // the score of these games, until a new game has made use of it
  game::HintConfig lohDdaNormal;
  game::HintConfig rohDdaNormal;
  game::HintConfig lohDdaHard;
  game::HintConfig rohDdaHard;
  std::int32_t cooldown = 0;  // games left without an adjustment
};

// The same, as it survives a restart. What was never stored follows the settings.
class DifficultyAdjustmentPersistedData {
 public:
  // Each assignment is stored at once.
  template <class T>
  class Entry {
   public:
    Entry(game::ISave& save, const char* key, T otherwise)
        : save_(&save), key_(key), value_(save.Get<T>(key, std::move(otherwise))) {}
    Entry& operator=(T value) {
      save_->Set(key_, value_ = std::move(value));
      return *this;
    }
    const T& operator*() const { return value_; }

   private:
    game::ISave* save_;
    const char* key_;
    T value_;
  };

  DifficultyAdjustmentPersistedData(game::ISave& save, const game::BotHintConfig& normal,
                                    const game::BotHardHintConfig& hard);

  DifficultyAdjustmentCachedData Copy() const;
  void Restore(const DifficultyAdjustmentCachedData& data);

  Entry<std::vector<std::int32_t>> scoreMargins;
  Entry<float> gds;
  Entry<game::HintConfig> lohDdaNormal;
  Entry<game::HintConfig> rohDdaNormal;
  Entry<game::HintConfig> lohDdaHard;
  Entry<game::HintConfig> rohDdaHard;
  Entry<std::int32_t> cooldown;
};

// Makes both opponents a little weaker after bad results of the player, and a little stronger after good ones. Normal
// and hard games are adjusted apart.
class DynamicDifficultyAdjustmentManager {
 public:
  using ConfigSource = foundation::IDataSource<DynamicDifficultyConfig>;
  using NormalSource = foundation::IDataSource<game::BotHintConfig>;
  using HardSource = foundation::IDataSource<game::BotHardHintConfig>;

  static constexpr std::int32_t ErrorChanceChangeValue = 5;
  static constexpr std::int32_t NormalBotMaxErrorChance = 50;

  DynamicDifficultyAdjustmentManager(ConfigSource& managerConfigSource, NormalSource& botHintConfigSource,
                                     HardSource& hardBotConfigSource, game::ISave& save,
                                     const game::ISettings& settings, foundation::ILogger* ddaLogger = nullptr);

  void Init();

  bool IsOn() const;
  bool IsCooldownEnabled() const { return *persistedData_.cooldown > 0; }
  const game::BotHintConfig& NormalPlayersGsConfig() const { return normal_; }
  const game::BotHardHintConfig& HardPlayersGsConfig() const { return hard_; }

  // For a new game, in its own table.
  game::DdaAdjustment AdjustDifficulty(game::IBotHintConfig& playersHintConfig);

  void RecordGameResults(const game::GameResult& result);
  // Takes back the latest recorded game.
  void RestoreCachedPersistedData();
  void ForgetCachedPersistedData() { cachedData_.reset(); }
  void OnHardModeEnabledChanged(bool hardModeEnabled);
  void OnScoreTargetChanged() { Reset(); }

 private:
  void Rebuild();
  void SelectCurrent(bool hardMode);
  void Reset();
  void UpdateScore();
  game::DdaAdjustment NextAdjustment() const;
  void Change(std::int32_t chance);
  void Log(const std::string& text) const;

  ConfigSource& managerConfigSource_;
  NormalSource& botHintConfigSource_;
  HardSource& hardBotConfigSource_;
  game::ISave& save_;
  const game::ISettings& settings_;
  foundation::ILogger* ddaLogger_;

  DynamicDifficultyConfig config_;
  game::BotHintConfig normal_;
  game::BotHardHintConfig hard_;
  DifficultyAdjustmentPersistedData persistedData_;
  std::optional<DifficultyAdjustmentCachedData> cachedData_;

  // The opponents in the mode that was last played
  bool isHardMode_ = false;
  game::HintConfig currentLohDda_;
  game::HintConfig currentRohDda_;

  base::Subscription configUpdated_;
  base::Subscription normalUpdated_;
  base::Subscription hardUpdated_;
};

}  // namespace bots
