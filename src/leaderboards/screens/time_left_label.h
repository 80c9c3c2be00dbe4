#pragma once
#include <string>

#include "base/time_span.h"
#include "engine/scene/component.h"

namespace leaderboards {

class ILeaderboards;

namespace TimeUtility {
// The two largest parts of it: "02d 05h", "05h 12m", "12m 40s", in digits that keep their places.
std::string ToTimeString(base::TimeSpan timeLeft);
std::string CreateTimePart(int value, char suffix);
}  // namespace TimeUtility

// Makes the text on the same object count down to the end of the active competition.
class TimeLeftLabel : public engine::Component {
 public:
  std::string finishedTerm;  // what it says from then on

  void Init(ILeaderboards& leaderboards);
  void UpdateTimer(base::TimeSpan timeLeft);

 protected:
  void Enabled() override;
  void Focused(bool hasFocus) override;

 private:
  base::Routine CountDown();

  ILeaderboards* leaderboards_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(TimeLeftLabel, (engine::Component), (finishedTerm))

}  // namespace leaderboards
