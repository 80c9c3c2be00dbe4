#pragma once

#include <string>

#include "analytics/i_analytics.h"

namespace analytics {

// Reports the links that open the app.
class AnalyticsTracker {
 public:
  static constexpr const char* ScreenName = "deeplink";

  explicit AnalyticsTracker(IAnalytics& analytics) : analytics_(analytics) {}
  void Track(const std::string& url) { analytics_.SendDeepLinkOpenedEvent(url, ScreenName); }

 private:
  IAnalytics& analytics_;
};

}  // namespace analytics
