#pragma once
#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "analytics/analytics_tracker.h"
#include "base/event.h"
#include "foundation/http/address.h"

namespace device {

// Which links open the app: for the platform, when the app is built.
struct DeeplinksConfig {
  std::vector<std::string> webLinks;
  std::vector<std::string> deepLinks;  // schemes of our own
};
BOOST_DESCRIBE_STRUCT(DeeplinksConfig, (), (webLinks, deepLinks))

// The links that open the app, made whole and taken apart. Subscribers get what stands behind the question mark.
class Deeplinks {
 public:
  using Query = foundation::Address::Pairs;

  explicit Deeplinks(analytics::IAnalytics& analytics);

  // Links that come while the app runs.
  base::Event<const Query&>& WarmDeepLinkActivated() { return warmDeepLinkActivated_; }
  // These and the one that started the app, which the first subscriber gets.
  base::Event<const Query&>& DeepLinkActivated() { return deepLinkActivated_; }

  void ProcessDeeplink(const std::string& url);
  void ResolveDeeplink(const std::string& url);

 private:
  void ProcessColdStart();

  analytics::AnalyticsTracker tracker_;
  bool isColdStartProcessed_ = false;
  base::Event<const Query&> warmDeepLinkActivated_;
  base::Event<const Query&> deepLinkActivated_{[this](const auto&) { ProcessColdStart(); }};
  base::Subscription opened_;
};

}  // namespace device
