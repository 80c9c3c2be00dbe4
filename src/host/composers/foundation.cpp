/*
 * Builds the session service and then adds two decorators to the Global category of analytics, one
 * of them made from that service, so the service has to exist before the constructor body runs.
 */
#include "host/composers/foundation.h"

#include "foundation/app/session_decorators.h"

namespace host {

SessionComposer::SessionComposer(foundation::ILifecycleEvents& lifecycleEvents, analytics::IAnalytics& analytics,
                                 const foundation::IDateTimeProvider& dateTimeProvider)
    : sessionService(data, dateTimeProvider, lifecycleEvents, analytics) {
  analytics.AddDecorators({std::make_shared<foundation::SessionNumberDecorator>(sessionService),
                           std::make_shared<foundation::LastShownScreenDecorator>()},
                          {analytics::EventCategories::Global});
}

}  // namespace host
