#include "leaderboards/rivals/calculators.h"

#include <algorithm>
#include <cmath>

#include "base/number_format.h"
#include "base/seeded_random.h"
#include "engine/movement/ease.h"

namespace leaderboards {
namespace {

using base::DateTime;
using base::TimeSpan;
using engine::Ease;
using liveops::events::BlendedProgressCurve;

void TellMissingEnd(foundation::ILogger& logger) {
  if (auto* log = logger.Warning()) log->Log("End date is null, returning 0.");
}

Ease SlowAtFirst(BlendedProgressCurve curve) {
  switch (curve) {
    case BlendedProgressCurve::Quad:
      return Ease::InQuad;
    case BlendedProgressCurve::Cubic:
      return Ease::InCubic;
    case BlendedProgressCurve::Quint:
      return Ease::InQuint;
    case BlendedProgressCurve::Sine:
      return Ease::InSine;
    case BlendedProgressCurve::Circ:
      return Ease::InCirc;
    case BlendedProgressCurve::Expo:
      return Ease::InExpo;
    case BlendedProgressCurve::Back:
      return Ease::InBack;
    case BlendedProgressCurve::Elastic:
      return Ease::InElastic;
    case BlendedProgressCurve::Bounce:
      return Ease::InBounce;
    default:
      return Ease::InQuart;
  }
}

}  // namespace

std::function<float(float)> BlendedCurve(BlendedProgressCurve curve, float blend) {
  const Ease in = SlowAtFirst(curve), out = Ease(int(in) + 1);
  const float steadiness = 1 - std::fabs(2 * std::clamp(blend, 0.f, 1.f) - 1);
  const engine::Easing bent = blend <= 0.5f ? in : out;
  return [steadiness, bent](float share) {
    share = std::clamp(share, 0.f, 1.f);
    return (1 - steadiness) * bent(share) + steadiness * share;
  };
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

  // The server's numbers may stand in the wrong order.
  const auto [least, most] = std::minmax(config.activityDurationInMinutesMin, config.activityDurationInMinutesMax);
  base::SeededRandom random((today - joinedAt.Date()).Days() + config.seed);
  const auto lastDay = std::min(now, *end).Date();
  std::int32_t minutes = 0;
  for (auto next = lastStep.value_or(joinedAt.Date()); next <= lastDay; next += TimeSpan::FromDays(1)) {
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
  const double days = joinedAt.Date() == end->Date() ? 1 : (*end - joinedAt).TotalDays() + 1;
  const auto all = float(days * config.activityDurationInMinutesMax);
  const float progress = all > 0 ? std::clamp(float(playtime) / all, 0.f, 1.f) : 0;
  const float score = BlendedCurve(config.progressCurve, config.progressCurveBlend)(progress) * float(config.maxScore);
  return std::int32_t(base::RoundHalfToEven(score));
}

}  // namespace leaderboards
