/*
 * Works out how long a rival has played and what score this makes. CalculatePlaytime draws minutes
 * for the days since the last step, and CalculateScore turns the total into a share of the
 * greatest possible playtime and sends it through a blended curve. Neither keeps any state, so the
 * running total and the date of the last step are up to the caller.
 */
#include "leaderboards/rivals/calculators.h"

#include <algorithm>
#include <limits>

#include "base/number_format.h"
#include "base/seeded_random.h"
#include "leaderboards/rivals/progress_curves.h"

namespace leaderboards {
namespace {

using base::DateTime;
using base::TimeSpan;

void TellMissingEnd(foundation::ILogger& logger) {
  if (auto* log = logger.Warning()) log->Log("End date is null, returning 0.");
}

// Whatever the server says.
std::int32_t MinutesOfADay(std::int32_t minutes) { return std::clamp(minutes, 0, 24 * 60); }

}  // namespace

// Clamps instead of wrapping around: 3,000,000,000 becomes 2,147,483,647.
std::int32_t ToPoints(std::int64_t value) {
  using Points = std::numeric_limits<std::int32_t>;
  return std::int32_t(std::clamp<std::int64_t>(value, Points::min(), Points::max()));
}

std::int32_t PlaytimeCalculator::CalculatePlaytime(DateTime joinedAt, std::optional<DateTime> end, DateTime now,
                                                   const BotConfig& config, std::optional<DateTime> lastStep) const {
  if (!end) {
    TellMissingEnd(logger_);
    return 0;
  }
  const auto start = TimeSpan::FromMinutes(config.playStartTimeInMinutes);
  const auto today = now.Date();
  if (now < joinedAt) return 0;
  if (today == joinedAt.Date() && start < joinedAt.TimeOfDay()) return 0;  // had played when the player came
  if (lastStep && lastStep->Date() == today) return 0;

  // The server's numbers may also stand in the wrong order.
  const auto [least, most] = std::minmax(
      {MinutesOfADay(config.activityDurationInMinutesMin), MinutesOfADay(config.activityDurationInMinutesMax)});
  // The seed depends only on the config and the days since joining, so asking again on the same
  // day with the same last step gives the same minutes.
  base::SeededRandom random(std::int32_t((today - joinedAt.Date()).Days() + std::int64_t{config.seed}));
  const auto lastDay = std::min(now, *end).Date();
  std::int32_t minutes = 0;
  for (auto next = lastStep.value_or(joinedAt.Date()); next <= lastDay; next += TimeSpan::FromDays(1)) {
    // Today counts only once the rival's starting time has come; earlier days are kept.
    if (next == today && now.TimeOfDay() < start) break;
    minutes += random.Next(least, most + 1);
  }
  return minutes;
}

std::int32_t ScoreCalculator::CalculateScore(std::int32_t playtime, const BotConfig& config, DateTime joinedAt,
                                             std::optional<DateTime> end) const {
  if (!end) {
    TellMissingEnd(logger_);
    return 0;
  }
  // Joining at noon on the 1st with an end at noon on the 3rd makes 2 + 1 = 3 days. At 60 minutes
  // a day that is 180 in all, so 90 played are a progress of 0.5.
  const double days = joinedAt.Date() == end->Date() ? 1 : (*end - joinedAt).TotalDays() + 1;
  const auto all = float(days * MinutesOfADay(config.activityDurationInMinutesMax));
  // A daily maximum of 0 would otherwise mean a division by zero.
  const float progress = all > 0 ? std::clamp(float(playtime) / all, 0.f, 1.f) : 0;
  const auto curve = ProgressCurves::GetBlendedCurve(config.progressCurve, config.progressCurveBlend);
  const float score = curve(progress) * float(config.maxScore);
  return ToPoints(base::RoundHalfToEven(score));
}

}  // namespace leaderboards
