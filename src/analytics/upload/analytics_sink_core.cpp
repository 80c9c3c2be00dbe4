#include "analytics/upload/analytics_sink_core.h"

#include <algorithm>
#include <utility>

#include "analytics/upload/stat.h"
#include "base/busy.h"
#include "base/context.h"
#include "base/number_format.h"
#include "base/record_json.h"
#include "base/waits.h"
#include "engine/device/device.h"
#include "engine/storage/folders.h"

namespace analytics {
namespace {

constexpr std::size_t batchSize = 50;
constexpr double secondsUntilRetry = 30;
constexpr const char* adImpressionBannerName = "Ad_Impression_Banner";
constexpr const char* analyticsBinaryQueuePath = "new_qlx_analytics_binary_queue";

engine::Reachability Network() { return base::Context::Current().Get<engine::Device>().Facts().reachability; }

double Now() { return base::Context::Current().Frames().realTime; }

}  // namespace

AnalyticsSinkCore::AnalyticsSinkCore(foundation::ILogger& logger, std::shared_ptr<IAnalyticsProxy> proxy)
    : logger_(logger),
      proxy_(std::move(proxy)),
      eventIdProvider_(*proxy_),
      queue_(base::Context::Current().Get<engine::Folders>().persistent / analyticsBinaryQueuePath, logger, *proxy_) {}

void AnalyticsSinkCore::Initialize() {
  if (std::exchange(isInitialized_, true)) return;
  // A process that was killed may have left its counter behind its last records.
  eventIdProvider_.GoOnAfter(queue_.Open());
  if (queue_.Count() > 0) Detach(Upload(true));
}

void AnalyticsSinkCore::SendEvent(const AnalyticsEvent& event) {
  Log(event);
  queue_.Add(Stat::Of(event, eventIdProvider_.GetEventId(), proxy_->GetDateTimeNowUtc()).ToJson());
  // A banner comes every few seconds: it travels with whatever comes next.
  if (event.name != adImpressionBannerName && !sendLoopIsActive_) Detach(Upload(false));
}

void AnalyticsSinkCore::Log(const AnalyticsEvent& event) const {
  auto* log = logger_.Info();
  if (!log) return;
  log->Log(base::FormatText("Event \"{0}\" offline: {1}", {event.name, Network() == engine::Reachability::None}));
  log->Log("Data: " + base::WriteText(event.data));
  log->Log("Payload: " + base::WriteText(event.payload));
}

// ---- One upload after the other, until the queue is empty

base::Task<> AnalyticsSinkCore::Upload(bool atOnce) {
  const base::Busy busy(sendLoopIsActive_);
  co_await (atOnce ? queue_.Check() : WaitForMore());
  while (IsAlive() && queue_.Count() > 0)
    if (!co_await SendBatch()) co_await base::DelayRealtime(secondsUntilRetry);
}

// Until there is a token, and so long that events which follow each other closely travel together.
base::Task<> AnalyticsSinkCore::WaitForMore() const {
  const double start = Now();
  co_await proxy_->InitCallTask();
  if (!IsAlive()) co_return;
  const auto settings = proxy_->GetConfigData();
  const bool isStarting = Now() * 1000 < settings.analyticsBatchingStartupDuration;
  const double delay = isStarting ? settings.analyticsBatchingDelayStartup : settings.analyticsBatchingDelay;
  co_await base::DelayRealtime(std::max(0.0, start + delay / 1000 - Now()));
}

// False if the collector didn't take it.
base::Task<bool> AnalyticsSinkCore::SendBatch() {
  const auto batch = queue_.First(batchSize);
  if (auto* log = logger_.Verbose()) log->Log(base::FormatText("Sending {0} events to server", {batch.size()}));
  try {
    const auto records = Join(batch);
    if (!records.empty()) co_await proxy_->SendAnalyticsEventsAsync(RequestBody(records));
  } catch (const std::exception&) {
    co_return false;
  }
  if (IsAlive()) queue_.Remove(batch.size());
  co_return true;
}

// What was damaged in the file goes with its batch, but not to the collector, who would refuse all.
std::string AnalyticsSinkCore::Join(const std::vector<std::string>& records) const {
  std::string whole;
  for (const auto& record : records) {
    if (Stat::IdIn(record)) {
      whole.append(whole.empty() ? "" : ", ").append(record);
    } else if (auto* log = logger_.Error()) {
      log->Log("Left out a damaged event: " + record);
    }
  }
  return whole;
}

std::string AnalyticsSinkCore::RequestBody(const std::string& records) const {
  const char* wifi = Network() == engine::Reachability::CarrierNetwork ? "false" : "true";
  return std::string("{ \"wifi\" : ") + wifi + ", \"token\" : " + base::WriteText(proxy_->Token().value_or("")) +
         ", \"events\" : [" + records + "] }";
}

}  // namespace analytics
