/*
 * Sends batches of events to the server, and keeps the analytics data both in memory and in a
 * store that writes in the background. The constructor fills the copy in memory from the store,
 * and SetAnalyticsData replaces both. SendAnalyticsEventsAsync waits for the store before it
 * posts, so new data has to be set before the batch that depends on it is sent.
 */
#include "analytics/host_analytics_proxy.h"

#include <stdexcept>

#include "analytics/analytics_logger.h"
#include "base/number_format.h"
#include "base/waits.h"

namespace analytics {
namespace {

// Some networks answer for every server with a page of their own, and say that all is well.
bool IsWebPage(const std::string& content) {
  // Blanks in front are skipped: in "\n <html>" the first character that counts is at index 2. An
  // empty or blank answer has none, and is no page.
  const auto start = content.find_first_not_of(" \t\r\n");
  return start != content.npos && content[start] == '<';
}

}  // namespace

HostAnalyticsProxy::HostAnalyticsProxy(const foundation::IAppInfoProvider& appInfoProvider,
                                       const foundation::IDeviceInfoProvider& deviceInfoProvider,
                                       const foundation::IDateTimeProvider& dateTimeProvider,
                                       foundation::IDataSource<AnalyticsRemoteConfig>& analyticsConfigDataSource,
                                       foundation::IDataSource<HostFirebaseConfig>& firebaseConfigDataSource,
                                       foundation::BackgroundDataSource<HostAnalyticsData>& analyticsDataSource,
                                       foundation::IHttpConnection& connection,
                                       foundation::ILoggerFactory& loggerFactory)
    : appInfoProvider_(appInfoProvider),
      deviceInfoProvider_(deviceInfoProvider),
      dateTimeProvider_(dateTimeProvider),
      analyticsConfigDataSource_(analyticsConfigDataSource),
      firebaseConfigDataSource_(firebaseConfigDataSource),
      analyticsDataSource_(analyticsDataSource),
      connection_(connection) {
  // Loaded here, so data_ is filled before any method can run. After an error the proxy goes on
  // with the result that came with it.
  const auto stored = analyticsDataSource.Load();
  data_ = stored.result;
  auto* log = GetAnalyticsLogger<HostAnalyticsProxy>(loggerFactory).Error();
  if (stored.IsError() && log)
    log->Log(base::FormatText("Failed to load analytics data from storage. Error code: {0}", {stored.errorCode}));
}

base::Task<> HostAnalyticsProxy::InitCallTask() {
  // The condition uses this object, so the proxy must live until the wait is over.
  return base::WaitUntil([this] { return Token().has_value(); });
}

// The ids in a batch are in the counter's file before it goes: whenever the process ends, none of them is given again.
base::Task<> HostAnalyticsProxy::SendAnalyticsEventsAsync(std::string postContent) {
  co_await analyticsDataSource_.Written();
  const auto answer = co_await connection_.Send(AnalyticsUri, std::move(postContent), foundation::HttpMethod::Post);
  // A status of 200 isn't enough, as a network's own page may carry it too. The exception is how
  // the caller learns that the batch didn't arrive.
  if (answer.statusCode != 200 || IsWebPage(answer.content))
    throw std::runtime_error("Failed to send events to server");
}

void HostAnalyticsProxy::SetAnalyticsData(const HostAnalyticsData& data) {
  // The copy in memory is new at once, while the store may still be writing; Written is what tells
  // when that is done.
  data_ = data;
  analyticsDataSource_.Save(data);
}

}  // namespace analytics
