/*
 * Turns what achievements notice into calls to the reporter, which passes them on to the games
 * service, and writes a log line beside each.
 */
#include "meta/achievements/achievement.h"

#include "base/type_name.h"

namespace meta {

// The status is taken by value so that it lives in the coroutine while it waits. The reporter
// itself must outlive the wait; without a sign-in, descriptions_ stays unset.
base::Task<> AchievementProgressReporter::LoadAfter(base::Task<sdk::IGamesService::SignInStatus> signIn) {
  if (co_await signIn != sdk::IGamesService::SignInStatus::Success) co_return;
  descriptions_.Set(co_await service_.LoadAchievementDescriptions());
}

void Achievement::CompleteAchievement() {
  if (IsLogged()) Log(KindName() + " complete!");
  services_.reporter.UnlockAchievement(id_);
}

std::string Achievement::KindName() const { return base::ShortNameOf(typeid(*this)); }

void Achievement::Log(std::string_view message) const {
  if (auto* log = services_.logger.Info()) log->Log("(ID: " + id_ + ", Name: " + name_ + ") " + std::string(message));
}

void IncrementalAchievement::IncrementAchievement(std::int32_t increment) {
  // The size of the increment no longer matters here.
  if (completeOnIncrement_) return CompleteAchievement();
  if (IsLogged()) Log(KindName() + " incremented by " + std::to_string(increment));
  services_.reporter.IncrementAchievement(Id(), increment);
}

void StreakAchievement::IncrementStreak(std::int32_t amount) {
  value_ = value_ + amount;
  if (IsLogged()) Log(KindName() + " streak incremented by " + std::to_string(amount));
  // A streak may jump past its target, and each further step completes it again: with target 3,
  // both 3 and 4 do.
  CompleteIf(value_ >= target_);
}

void StreakAchievement::ResetStreak() {
  value_ = 0;
  if (IsLogged()) Log(KindName() + " streak reset");
}

}  // namespace meta
