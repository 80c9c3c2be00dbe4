#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "analytics/i_analytics_proxy.h"

namespace analytics {

// An event that is sent once more, under a name of its own, when it has happened so many times.
struct Milestone {
  std::vector<int32_t> counts;
  std::string format;
  // The plain event is counted, but not sent.
  bool milestonesOnly = false;
};

const std::map<std::string, Milestone>& BuiltInMilestones();

class MilestoneHelper {
 public:
  explicit MilestoneHelper(std::shared_ptr<IAnalyticsProxy> proxy) : proxy_(std::move(proxy)) {}

  static bool IsSentPlain(const std::string& eventName);
  // The name under which the event goes out again, now that it has this count.
  std::optional<std::string> MilestoneName(const std::string& eventName, int count);

 private:
  const std::vector<int32_t>* CountsOf(const std::string& eventName);

  std::shared_ptr<IAnalyticsProxy> proxy_;
  // The first ones that come hold until the end of the run.
  std::optional<std::map<std::string, std::vector<int32_t>>> remote_;
};

}  // namespace analytics
