/*
 * Makes AppsFlyerConversionDataHelper known to the engine under a text name, together with its
 * callbacks.
 */
#include "analytics/register_components.h"

#include "analytics/attribution/appsflyer_conversion_data_helper.h"
#include "engine/scene/component_types.h"

namespace analytics {

void RegisterComponents(engine::ComponentTypes& types) {
  using Helper = AppsFlyerConversionDataHelper;
  // The compiler can't check these texts: whoever looks up the type or a callback by name needs
  // exactly this spelling.
  types.Add<Helper>("analytics.AppsFlyerConversionDataHelper",
                    {{"onConversionDataSuccess", &Helper::OnConversionDataSuccess},
                     {"onConversionDataFail", &Helper::OnConversionDataFail},
                     {"onAppOpenAttribution", &Helper::OnAppOpenAttribution},
                     {"onAppOpenAttributionFailure", &Helper::OnAppOpenAttributionFailure},
                     {"onDeepLinking", &Helper::OnDeepLinking}});
}

}  // namespace analytics
