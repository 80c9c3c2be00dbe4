/*
 * Turns each analytics event into JSON text, appends it with its name and local time to a list in
 * memory and then tells the listeners of sinkUpdated.
 */
#include "debug/analytics_debugger_sink.h"

#include "analytics/analytics_event_proxy.h"
#include "base/context.h"
#include "base/json.h"
#include "foundation/data/json_serializer.h"

namespace debug {

const std::shared_ptr<AnalyticsDebuggerSink>& AnalyticsDebuggerSink::Instance() {
  struct Shared {
    std::shared_ptr<AnalyticsDebuggerSink> sink = std::make_shared<AnalyticsDebuggerSink>();
  };
  return base::Context::Current().Get<Shared>().sink;
}

void AnalyticsDebuggerSink::SendEvent(const analytics::AnalyticsEvent& event) {
  auto json = base::ToJson(analytics::AnalyticsEventProxy(event), foundation::JsonSerializer::dialect);
  if (event.payload.empty()) json.erase("Payload");
  loggedEvents_.push_back({event.name, base::Context::Current().Clock().LocalNow(), json.dump(2)});
  // Comes after the push, so a listener finds the new event at the end.
  sinkUpdated();
}

}  // namespace debug
