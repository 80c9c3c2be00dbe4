#pragma once
#include <filesystem>
#include <vector>

#include "analytics/telemetry/collectors/metric_collector.h"

namespace analytics {

// What the app takes of the device's storage, in kibibytes. Once after the install, and never on the main thread.
class FolderSizeCollector : public MetricCollector {
 protected:
  FolderSizeCollector(const Surroundings& app, bool isFirstTime, Metric metric, float delayInSeconds)
      : MetricCollector(app, {metric}), metric_(metric), isDue_(isFirstTime), delay_(delayInSeconds) {}

  using Paths = std::vector<std::filesystem::path>;
  virtual Paths Places() const = 0;
  virtual std::string Name() const = 0;

 private:
  void SetEnabled(bool enable) final;
  void OnFrame(float seconds) final;
  base::Task<> Report();

  const Metric metric_;
  bool isDue_;
  Interval delay_;
};

class AppInstallSizeCollector final : public FolderSizeCollector {
 public:
  AppInstallSizeCollector(const Surroundings& app, bool isFirstTime)
      : FolderSizeCollector(app, isFirstTime, Metric::AppInstallSize, 0) {}

 private:
  Paths Places() const override;
  std::string Name() const override { return "app install size"; }
};

// After a minute, when what the first start downloads is there.
class DataDownloadVolumeCollector final : public FolderSizeCollector {
 public:
  DataDownloadVolumeCollector(const Surroundings& app, bool isFirstTime)
      : FolderSizeCollector(app, isFirstTime, Metric::DataDownloadVolume, 60) {}

 private:
  Paths Places() const override;
  std::string Name() const override { return "downloaded data size"; }
};

}  // namespace analytics
