/*
 * Passes events on to one AnalyticsSinkCore that all sinks of a context share. The first sink
 * makes it with its own logger and proxy; later ones find it through a weak pointer in the
 * context.
 */
#include "analytics/upload/halvester_analytics_sink.h"

#include <stdexcept>
#include <typeinfo>
#include <utility>

#include "analytics/analytics_logger.h"
#include "analytics/upload/analytics_sink_core.h"
#include "base/context.h"
#include "foundation/logger_factory.h"

namespace analytics {
namespace {

// Its life ends with the last sink, its memory with the last of its flows.
std::shared_ptr<AnalyticsSinkCore> MakeCore(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy) {
  const auto core = std::make_shared<AnalyticsSinkCore>(logger, std::move(proxy));
  // The deleter frees nothing itself: it ends the core with Destroy, while the captured pointer
  // holds the memory.
  return {core.get(), [core](AnalyticsSinkCore*) { core->Destroy(); }};
}

}  // namespace

HalvesterAnalyticsSink::HalvesterAnalyticsSink(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy) {
  // Weak, so that the context doesn't keep the core alive: once the last sink is gone, lock gives
  // null and the next sink makes a new core.
  auto& shared = base::Context::Current().Get<std::weak_ptr<AnalyticsSinkCore>>();
  core_ = shared.lock();
  if (!core_) {
    shared = core_ = MakeCore(logger, std::move(proxy));
  } else if (const auto& first = core_->Proxy(), &second = *proxy; typeid(first) != typeid(second)) {
    throw std::logic_error("Cannot mix different types of proxy with default initialization.");
  }
}

HalvesterAnalyticsSink::HalvesterAnalyticsSink(std::shared_ptr<IAnalyticsProxy> proxy)
    : HalvesterAnalyticsSink(GetAnalyticsLogger<HalvesterAnalyticsSink>(foundation::LoggerFactory::Default()),
                             std::move(proxy)) {}

void HalvesterAnalyticsSink::Initialize() { core_->Initialize(); }
void HalvesterAnalyticsSink::SendEvent(const AnalyticsEvent& event) { core_->SendEvent(event); }

}  // namespace analytics
