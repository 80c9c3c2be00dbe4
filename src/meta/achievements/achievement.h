#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/i_date_time_provider.h"
#include "foundation/i_logger.h"
#include "game/flow/view_commands.h"
#include "game/persistence/saved.h"
#include "meta/achievements/achievement_progress_reporter.h"
#include "meta/achievements/game_record.h"

namespace meta {

// What all achievements are made with.
struct AchievementServices {
  game::ISave& save;
  AchievementProgressReporter& reporter;
  foundation::ILogger& logger;
  const foundation::IDateTimeProvider& dates;
};

// Follows every game and knows when the player has earned something. It remembers no success: who earns it again
// unlocks it again.
class Achievement {
 public:
  // The id is the service's, and the key of whatever progress the achievement keeps.
  Achievement(const AchievementServices& services, std::string_view id) : services_(services), id_(id) {}
  Achievement(const Achievement&) = delete;
  virtual ~Achievement() = default;

  const std::string& Id() const { return id_; }
  const std::string& Name() const { return name_; }  // empty until the service has told it
  void SetName(std::string name) { name_ = std::move(name); }
  void CompleteAchievement();

  // What happens at the table. Each kind listens to what it needs.
  virtual void OnRoundStart() {}
  virtual void OnBid(const game::Contract&) {}
  virtual void OnTrickStart(std::int32_t /*leader*/) {}
  virtual void OnPlay(const game::PlayCommand&) {}
  virtual void OnTrickFinish(const game::TrickFinishCommand&) {}
  virtual void OnRoundFinish(const RoundRecord&, const GameRecord&) {}
  virtual void OnGameFinish(const GameRecord&) {}

 protected:
  void CompleteIf(bool isEarned) {
    if (isEarned) CompleteAchievement();
  }
  std::string KindName() const;
  void Log(std::string_view message) const;
  bool IsLogged() const { return services_.logger.Info(); }

  const AchievementServices services_;

 private:
  std::string id_;
  std::string name_;
};

// The service counts its steps, unless the first one is enough.
class IncrementalAchievement : public Achievement {
 public:
  IncrementalAchievement(const AchievementServices& services, std::string_view id, bool completeOnIncrement = false)
      : Achievement(services, id), completeOnIncrement_(completeOnIncrement) {}

  void IncrementAchievement(std::int32_t increment);

 protected:
  void IncrementIf(bool hasHappened) {
    if (hasHappened) IncrementAchievement(1);
  }

 private:
  bool completeOnIncrement_;
};

// Takes something to happen so many times in a row.
class StreakAchievement : public Achievement {
 public:
  StreakAchievement(const AchievementServices& services, std::string_view id, std::int32_t target)
      : Achievement(services, id), target_(target), value_(services.save, Id(), 0) {}

  std::int32_t Target() const { return target_; }
  std::int32_t Value() const { return value_; }
  void IncrementStreak(std::int32_t amount);
  void ResetStreak();

 protected:
  void Continue(bool goesOn) { goesOn ? IncrementStreak(1) : ResetStreak(); }

 private:
  std::int32_t target_;
  game::Saved<std::int32_t> value_;
};

}  // namespace meta
