#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "analytics/i_analytics_components.h"
#include "analytics/i_analytics_proxy.h"
#include "base/event.h"
#include "foundation/i_logger.h"

namespace analytics {

// Sends events to Firebase. Whatever comes before it is available is lost.
class FirebaseAnalyticsSink : public IAnalyticsSink {
 public:
  static constexpr std::size_t EventNameMaxLength = 40;

  FirebaseAnalyticsSink(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy);
  explicit FirebaseAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy);

  void Initialize() override;
  void SendEvent(const AnalyticsEvent& event) override;

  // ---- For whoever has a word for Firebase alone

  // What one advertisement has earned, in dollars.
  struct AdRevenue {
    std::string adProviderName;
    std::string networkName;
    std::string adUnit;
    std::string adFormat;
    double revenue = 0;
  };

  static bool IsFirebaseAvailable();
  static void SetUserProperty(const std::string& key, const std::string& value);
  static void SendAdRevenue(const AdRevenue& ad);
  static void SendCcrtCumulativeEvent(const AdRevenue& ad, double threshold);
  static void SendCctrEvent(const AdRevenue& ad, double cumulativeRevenue);

 private:
  void OnIdfaUpdated() const;

  foundation::ILogger& logger_;
  std::shared_ptr<IAnalyticsProxy> proxy_;
  base::Subscription idfaUpdated_;
};

}  // namespace analytics
