/*
 * Turns the metric names of the remote settings into Metric values by way of one fixed table.
 * Names that aren't in it are left out and lead to a single warning for the whole list.
 */
#include "analytics/telemetry/metric.h"

#include <map>

namespace analytics {

std::optional<Metric> MetricAliases::TryGetMetric(std::string_view name) {
  // The spelling must match exactly, and some aliases differ from their metric, such as "Battery"
  // for BatteryConsumption. The keys are views of literals, which live as long as the program.
  static const std::map<std::string_view, Metric> aliases{
      {"FirstLoadTime", Metric::FirstLoadTime},   {"SubsequentLoadTime", Metric::SubsequentLoadTime},
      {"FrameStability", Metric::FrameStability}, {"FrameStabilityAverage", Metric::FrameAverage},
      {"RuntimeMemory", Metric::RuntimeMemory},   {"ThermalState", Metric::ThermalState},
      {"Battery", Metric::BatteryConsumption},    {"ResumeTime", Metric::ResumeTime},
      {"AppInstallSize", Metric::AppInstallSize}, {"DataDownloadVolume", Metric::DataDownloadVolume},
  };
  const auto found = aliases.find(name);
  return found == aliases.end() ? std::nullopt : std::optional(found->second);
}

std::vector<Metric> MetricAliases::ParseToMetrics(const std::vector<std::string>& names, foundation::ILogger& logger) {
  std::vector<Metric> metrics;
  for (const auto& name : names)
    if (const auto metric = TryGetMetric(name)) metrics.push_back(*metric);
  // Each known name adds one metric, repeated ones too, so a shorter result means unknown names:
  // three names with one unknown give 2 against 3.
  if (auto* log = logger.Warning(); log && metrics.size() != names.size())
    log->Log(
        "Mismatch detected: Some of the parameters do not match the metric configured names. Check that the names of "
        "the metrics provided are present in PredefinedMetricsConfig.");
  return metrics;
}

}  // namespace analytics
