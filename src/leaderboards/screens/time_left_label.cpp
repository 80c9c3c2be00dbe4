/*
 * Formats a remaining time as two parts and keeps a label showing it. Init stores the source of
 * the time, and a routine then asks it once a second, while regained focus refreshes the text at
 * once.
 */
#include "leaderboards/screens/time_left_label.h"

#include <cstdio>

#include "engine/ui/text.h"
#include "leaderboards/i_leaderboards.h"
#include "ui/localization_utils.h"

namespace leaderboards {

std::string TimeUtility::CreateTimePart(int value, char suffix) {
  // The longest result takes 14 + 11 + 9 + 1 characters and the final zero, 36 in all.
  char part[48];
  std::snprintf(part, sizeof part, "<mspace=0.6em>%02d</mspace>%c", value, suffix);
  return part;
}

std::string TimeUtility::ToTimeString(base::TimeSpan timeLeft) {
  const auto both = [](int larger, char itsSuffix, int smaller, char suffix) {
    return CreateTimePart(larger, itsSuffix) + " " + CreateTimePart(smaller, suffix);
  };
  // Smaller parts are cut off, not rounded: 53 hours and 59 minutes give "02d 05h".
  if (timeLeft.Days() > 0) return both(timeLeft.Days(), 'd', timeLeft.Hours(), 'h');
  if (timeLeft.Hours() > 0) return both(timeLeft.Hours(), 'h', timeLeft.Minutes(), 'm');
  return both(timeLeft.Minutes(), 'm', timeLeft.Seconds(), 's');
}

void TimeLeftLabel::Init(ILeaderboards& leaderboards) {
  leaderboards_ = &leaderboards;
  // A component that runs already had its Enabled call without a source, which started no routine.
  if (IsRunning()) Enabled();
}

void TimeLeftLabel::Enabled() {
  // Keeps a second Init or Enabled from leaving two countdowns running.
  StopRoutines();
  if (leaderboards_) StartRoutine(CountDown());
}

void TimeLeftLabel::Focused(bool hasFocus) {
  if (hasFocus && leaderboards_) UpdateTimer(leaderboards_->TimeLeft());
}

// It is below zero from the end until somebody has noticed that.
base::Routine TimeLeftLabel::CountDown() {
  for (;;) {
    const auto timeLeft = leaderboards_->TimeLeft();
    UpdateTimer(timeLeft);
    // Below zero the label already shows the finished term, but the loop goes on asking until it
    // gets exactly zero.
    if (timeLeft == base::TimeSpan()) co_return;
    co_await base::Routine::Seconds(1);
  }
}

void TimeLeftLabel::UpdateTimer(base::TimeSpan timeLeft) {
  const bool isOver = timeLeft <= base::TimeSpan();
  Object().Get<engine::Text>().SetText(isOver ? ui::LocalizationUtils::GetLocalizedText(finishedTerm, "")
                                              : TimeUtility::ToTimeString(timeLeft));
}

}  // namespace leaderboards
