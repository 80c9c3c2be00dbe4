/*
 * Adds up the sizes of a collector's places on a worker and reports the sum, after a delay counted
 * in frames.
 */
#include "analytics/telemetry/collectors/folder_size_collectors.h"

#include "analytics/telemetry/device_helpers.h"
#include "base/waits.h"

namespace analytics {

void FolderSizeCollector::SetEnabled(bool enable) {
  LeaveFrames();
  if (enable && isDue_) FollowFrames();
}

void FolderSizeCollector::OnFrame(float seconds) {
  if (!delay_.IsOver(seconds)) return;
  // Cleared before the work begins, so a failed report isn't tried again by later settings.
  isDue_ = false;
  LeaveFrames();
  Detach(Report());
}

base::Task<> FolderSizeCollector::Report() {
  try {
    std::int64_t all = 0;
    for (const auto& place : Places()) {
      const auto bytes = co_await base::RunOnWorker([place] { return GetDirectorySize(place); });
      // The collector may have been destroyed during the wait, so this comes before its logger is
      // used.
      if (!IsAlive()) co_return;
      if (auto* log = app_.logger.Error(); log && !bytes)
        log->Log("GetDirectorySize: Path " + place.string() + " not found");
      // A place without a size counts as 0; the rest is still reported.
      all += bytes.value_or(0);
    }
    // 5,242,880 bytes become 5120.
    ReportEvent(metric_, float(all >> 10));
  } catch (const std::exception& error) {
    if (auto* log = app_.logger.Error()) log->Log("Failed to report " + Name() + ": " + error.what());
  }
}

FolderSizeCollector::Paths AppInstallSizeCollector::Places() const { return InstalledFiles(); }
FolderSizeCollector::Paths DataDownloadVolumeCollector::Places() const { return {DataFolder()}; }

}  // namespace analytics
