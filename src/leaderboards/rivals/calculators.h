#pragma once
#include <cstdint>
#include <optional>

#include "base/date_time.h"
#include "foundation/i_logger.h"
#include "liveops/i_event_model.h"

// How rivals play: some minutes a day, from which their points follow. Nobody needs to have the app open for it. All
// dates are UTC; an event without an end has no play.
namespace leaderboards {

// What the server's numbers make together may be more than points can be.
std::int32_t ToPoints(std::int64_t value);

class PlaytimeCalculator {
 public:
  using BotConfig = liveops::events::BotConfig;

  explicit PlaytimeCalculator(foundation::ILogger& logger) : logger_(logger) {}

  // The minutes since the rival's last step, or since the player joined. There is one step a day at most, and always
  // the same one for the same day.
  std::int32_t CalculatePlaytime(base::DateTime joinedAt, std::optional<base::DateTime> end, base::DateTime now,
                                 const BotConfig& config, std::optional<base::DateTime> lastStep) const;

 private:
  foundation::ILogger& logger_;
};

class ScoreCalculator {
 public:
  using BotConfig = liveops::events::BotConfig;

  explicit ScoreCalculator(foundation::ILogger& logger) : logger_(logger) {}

  // For all minutes together.
  std::int32_t CalculateScore(std::int32_t playtime, const BotConfig& config, base::DateTime joinedAt,
                              std::optional<base::DateTime> end) const;

 private:
  foundation::ILogger& logger_;
};

}  // namespace leaderboards
