/*
 * Settles the conditions that depend on past games or on the clock. Each OnGameFinish judges the
 * finished game, by the player's local time where days or hours matter, and then updates the saved
 * history or the streak. Games without a winner change nothing.
 */
#include "meta/achievements/achievement_kinds.h"

#include "base/context.h"

namespace meta {
namespace {

constexpr auto oneDay = base::TimeSpan(base::TimeSpan::TicksPerDay);

base::DateTime LocalNow() { return base::Context::Current().Clock().LocalNow(); }

base::DateTime LocalDay(const foundation::IDateTimeProvider& dates) {
  return base::Context::Current().Clock().Zone().ToLocal(dates.UtcNow()).Date();
}

}  // namespace

void WinRateOverRoundsAchievement::OnGameFinish(const GameRecord& game) {
  if (!game.hasWinner) return;
  completeRounds.push_back(game.isWon);
  while (completeRounds.size() > rounds) completeRounds.pop_front();
  services_.save.Set(Id(), completeRounds);
  auto won = static_cast<std::size_t>(std::ranges::count(completeRounds, true));
  // The window must be full, and the rate must be passed, not just met: for 65 of 100, 65 wins
  // give 6500, which is not more than 6500, so it takes 66.
  CompleteIf(completeRounds.size() == rounds && 100 * won > targetWinRate * rounds);
}

// Yesterday as the default lets the very first game count as day one, with no reset.
PlayForNDaysStreakAchievement::PlayForNDaysStreakAchievement(const AchievementServices& services, std::string_view id,
                                                             std::int32_t target)
    : StreakAchievement(services, id, target),
      lastPlayedDay(services.save, Id() + "_date", LocalDay(services.dates) - oneDay) {}

void PlayForNDaysStreakAchievement::OnGameFinish(const GameRecord& game) {
  auto today = LocalDay(services_.dates);
  base::DateTime last = lastPlayedDay;
  // Who flies west may live through the day before once more.
  if (!game.hasWinner || today == last || today == last - oneDay) return;
  lastPlayedDay = today;
  // Last played on the 10th: a game on the 11th adds a day, one on the 12th resets and then adds
  // one.
  if (last != today - oneDay) ResetStreak();
  IncrementStreak(1);
}

void PlayGameInDayOfWeekAchievement::OnGameFinish(const GameRecord& game) {
  if (game.hasWinner) Continue(std::ranges::count(daysOfWeek, LocalNow().DayOfWeek()) > 0);
}

TimePeriod PlayGameTimePeriodHelper::GetNightTime(base::DateTime now) {
  // At 01:30 on the 5th the night began on the 4th, so it runs from 23:00 on the 4th to 02:00 on
  // the 5th.
  auto evening = now.Hour() < 3 ? now.Date() - oneDay : now.Date();
  return {evening.AddHours(23), evening.AddHours(26)};
}

TimePeriod PlayGameTimePeriodHelper::GetMorningTime(base::DateTime now) {
  return {now.Date().AddHours(2), now.Date().AddHours(7)};
}

PlayGameInTimePeriodAchievement::PlayGameInTimePeriodAchievement(const AchievementServices& services,
                                                                 std::string_view id, std::int32_t target,
                                                                 TimePeriod (*periodAt)(base::DateTime now))
    : StreakAchievement(services, id, target), period(periodAt(LocalNow())) {}

void PlayGameInTimePeriodAchievement::OnGameFinish(const GameRecord& game) {
  auto now = LocalNow();
  if (game.hasWinner) Continue(period.from <= now && now <= period.to);
}

}  // namespace meta
