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
  isDue_ = false;
  LeaveFrames();
  Detach(Report());
}

base::Task<> FolderSizeCollector::Report() {
  try {
    const auto folder = Folder();
    const auto bytes = co_await base::RunOnWorker([folder] { return GetDirectorySize(folder); });
    if (!IsAlive()) co_return;
    if (auto* log = app_.logger.Error(); log && !bytes)
      log->Log("GetDirectorySize: Path " + folder.string() + " not found");
    ReportEvent(metric_, float(bytes.value_or(0) >> 10));
  } catch (const std::exception& error) {
    if (auto* log = app_.logger.Error()) log->Log("Failed to report " + Name() + ": " + error.what());
  }
}

std::filesystem::path AppInstallSizeCollector::Folder() const { return InstallFolder(); }
std::filesystem::path DataDownloadVolumeCollector::Folder() const { return DataFolder(); }

}  // namespace analytics
