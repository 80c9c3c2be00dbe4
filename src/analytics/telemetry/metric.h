#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/i_logger.h"

namespace analytics {

// What is measured of the app.
enum class Metric : std::int32_t {
  Undefined,
  FirstLoadTime,
  SubsequentLoadTime,
  FrameStability,
  FrameAverage,
  RuntimeMemory,
  ThermalState,
  BatteryConsumption,
  ResumeTime,
  DownloadFrequency,
  DataDownloadVolume,
  AppInstallSize,
  InstallDownloadSize
};
BOOST_DESCRIBE_ENUM(Metric, Undefined, FirstLoadTime, SubsequentLoadTime, FrameStability, FrameAverage, RuntimeMemory,
                    ThermalState, BatteryConsumption, ResumeTime, DownloadFrequency, DataDownloadVolume, AppInstallSize,
                    InstallDownloadSize)

// The names by which the remote settings choose metrics.
struct MetricAliases {
  static std::optional<Metric> TryGetMetric(std::string_view name);
  // In their order, without the names that nobody knows.
  static std::vector<Metric> ParseToMetrics(const std::vector<std::string>& names, foundation::ILogger& logger);
};

}  // namespace analytics
