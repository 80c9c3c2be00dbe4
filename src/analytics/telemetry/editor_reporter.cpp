/*
 * Checks the calls that would go to a trace service and logs what is wrong with them. Each call is
 * dropped while the reporter is off; otherwise its names are checked first and then compared with
 * the set of running traces. Bad names are logged as errors, calls out of order as warnings.
 * Nothing is thrown or returned, so the log is the only place where a caller's mistake shows.
 */
#include "analytics/telemetry/editor_reporter.h"

#include <algorithm>
#include <cctype>

#include "base/number_format.h"

namespace analytics {

EditorReporter::EditorReporter(foundation::ILogger& logger) : logger_(logger) {
  if (auto* log = logger_.Info()) log->Log("Editor Reporter initialized");
}

void EditorReporter::SetEnabled(bool enable) {
  if (auto* log = logger_.Info()) log->Log("Editor Reporter SetEnabled(" + base::BoolText(enable) + ")");
  enabled_ = enable;
}

void EditorReporter::StartTrace(const std::string& traceName) {
  if (!enabled_) return;
  if (!IsName(traceName)) {
    // IsName has already logged the broken rule; this second error adds the name that broke it.
    Refuse("Invalid trace name: " + traceName);
  } else if (!activeTraces_.insert(traceName).second) {
    Warn("Trace with name '" + traceName + "' is already active.");
  }
}

void EditorReporter::StopTrace(const std::string& traceName) {
  // erase returns how many names it removed, so 0 means that the trace was never started or has
  // already been stopped.
  if (enabled_ && !activeTraces_.erase(traceName)) Warn("No active trace with name '" + traceName + "' to stop.");
}

void EditorReporter::SetAttribute(const std::string& traceName, const std::string& attributeName,
                                  const std::string& attributeValue) {
  if (!enabled_) return;
  if (!IsAttributeName(attributeName)) {
    Refuse("Invalid attribute name '" + attributeName + "'.");
  } else if (!IsName(attributeValue)) {
    // Values follow the same rules as trace names, at most 100 characters. An empty value passes.
    Refuse("Invalid attribute value '" + attributeValue + "'.");
  } else if (!activeTraces_.contains(traceName)) {
    Warn("Cannot set attribute. No active trace with name '" + traceName + "'.");
  }
}

void EditorReporter::SetMetric(const std::string& traceName, const std::string& metricName, std::int64_t) {
  if (!enabled_) return;
  if (!IsName(metricName)) {
    Refuse("Invalid metric name '" + metricName + "'.");
  } else if (!activeTraces_.contains(traceName)) {
    Warn("Cannot set metric. No active trace with name '" + traceName + "'.");
  }
}

bool EditorReporter::IsAttributeName(const std::string& text) const {
  // The parameter is unsigned because isalnum is undefined for negative values, which a plain char
  // may have outside ASCII.
  const auto isAllowed = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
  if (!IsShortName(text, 32)) return false;
  // The check for emptiness is needed, for all_of is true of an empty text and IsShortName lets it
  // through.
  return (!text.empty() && std::ranges::all_of(text, isAllowed)) ||
         Refuse("Name Must be alphanumeric or contain only '_'");
}

bool EditorReporter::IsShortName(const std::string& text, std::size_t mostLetters) const {
  if (text.starts_with(' ') || text.ends_with(' ')) return Refuse("Name cannot start or end with spaces");
  if (text.starts_with('_')) return Refuse("Name cannot start with underscore");
  // The length is counted in bytes, so a letter outside ASCII takes more than one of them in
  // UTF-8.
  return text.size() <= mostLetters ||
         Refuse("Name length cannot exceed " + std::to_string(mostLetters) + " characters");
}

bool EditorReporter::Refuse(const std::string& why) const {
  if (auto* log = logger_.Error()) log->Log(why);
  return false;
}

void EditorReporter::Warn(const std::string& what) const {
  if (auto* log = logger_.Warning()) log->Log(what);
}

}  // namespace analytics
