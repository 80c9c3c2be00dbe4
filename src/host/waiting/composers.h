// What the app will have and can do without until then. Each stands where its module belongs and starts nothing; those
// that others ask give the answer of an app without that service.
#pragma once
#include "analytics/attribution/no_op_attribution_manager.h"
#include "analytics/i_analytics.h"
#include "analytics/i_crashlytics.h"
#include "host/composers/composer.h"
#include "meta/i_user_attributes.h"

namespace host::waiting {

struct GoogleCmpComposer : Composer {};
struct CrashlyticsComposer : Composer {
  analytics::NoCrashlytics crashlytics;
};
struct PushNotificationsComposer : Composer {};
struct VelmorZendeskComposer : Composer {};
struct AttributionComposer : Composer {
  analytics::NoOpAttributionManager attributionManager;
};
struct TelemetryComposer : Composer {};
struct VelmorLiveOpsComposer : Composer {
  meta::NoUserAttributes userAttributes;
};
struct AppsflyerComposer : Composer {};

}  // namespace host::waiting
