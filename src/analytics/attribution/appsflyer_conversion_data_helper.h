#pragma once
#include <optional>
#include <string>

#include "analytics/i_analytics_components.h"
#include "base/event.h"
#include "engine/scene/component.h"

namespace analytics {

// Hears AppsFlyer's answers: it sends them to the scene object of this name. What is no JSON object has no values.
class AppsFlyerConversionDataHelper : public engine::Component {
 public:
  using Values = std::optional<EventValues>;

  base::Event<const Values&> conversionDataSuccess;
  base::Event<const Values&> appOpenAttribution;
  base::Event<const Values&> deepLinking;

  void OnConversionDataSuccess(std::string conversionData);
  void OnConversionDataFail(std::string) {}
  void OnAppOpenAttribution(std::string attributionData);
  void OnAppOpenAttributionFailure(std::string) {}
  void OnDeepLinking(std::string result);
};
BOOST_DESCRIBE_STRUCT(AppsFlyerConversionDataHelper, (engine::Component), ())

}  // namespace analytics
