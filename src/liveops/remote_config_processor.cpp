/*
 * Turns the text of a settings document into records by walking the registry, not the document, so
 * sections that nobody registered are passed over. A registered type ends as a record, a null, a
 * reference to a file of its own, or an error. Errors are gathered to the end, and a single one
 * makes the result an error without records.
 */
#include "liveops/remote_config_processor.h"

#include <boost/algorithm/string/join.hpp>

#include "base/json.h"
#include "foundation/data/json_serializer.h"

namespace liveops {

namespace {

// {"url": "a"} is a reference, and still is with "manifest_url" beside it. With another second
// entry it is an ordinary record that happens to have a url.
bool IsReference(const base::Json& section) {
  return section.is_object() && section.contains("url") &&
         (section.size() == 1 || (section.size() == 2 && section.contains("manifest_url")));
}

}  // namespace

RemoteConfigResult<ProcessedConfigs> RemoteConfigProcessor::ProcessConfigs(std::string_view text,
                                                                           const RemoteConfigRegistry& registry,
                                                                           bool validate) {
  using Result = RemoteConfigResult<ProcessedConfigs>;
  const auto document = base::ParseJson(text);
  if (!document)
    return Result::Error("The document is no JSON: " + foundation::JsonSerializer::Describe(document.problems));

  ProcessedConfigs processed;
  std::vector<std::string> errors;
  for (const auto& definition : registry.ConfigDefinitions()) {
    const auto* section = base::FindPart(document.value, definition.key);
    if (!section || section->is_null()) {
      const auto name = definition.ShortName();
      if (definition.isRequired) {
        errors.push_back(name + " validation failed: " + name + " is null (must be not null).");
      } else {
        // The null entry tells a known type without settings from one that isn't in the map, which
        // the provider looks for in its loaders.
        processed.configs.Set(definition.configType, nullptr);
      }
      continue;
    }
    std::string error;
    // A type derived from ConfigInfo wants the reference itself, so it is read as a record below.
    if (!definition.isConfigInfo && IsReference(*section)) {
      const auto info = base::FromJson<ConfigInfo>(*section);
      error = base::TextOf(info.problems);
      processed.configInfos.Set(definition.configType, info.value);
    } else if (const auto config = Read(definition, *section, error)) {
      // Skipped for stored documents, but missing required sections and unreadable ones are errors
      // there, too.
      if (validate) error = Validate(definition, config.get());
      processed.configs.Set(definition.configType, config);
    }
    if (!error.empty()) errors.push_back(std::move(error));
  }
  return errors.empty() ? Result::Success(std::move(processed)) : Result::Error(boost::join(errors, "\n"));
}

IRemoteConfigProvider::Config<void> RemoteConfigProcessor::Read(const RemoteConfigDefinition& definition,
                                                                const base::Json& section, std::string& error) {
  base::Problems problems;
  auto config = definition.read(section, problems);
  if (problems.empty()) return config;
  error = definition.typeName + " deserialization failed: " + foundation::JsonSerializer::Describe(problems);
  return nullptr;
}

std::string RemoteConfigProcessor::Validate(const RemoteConfigDefinition& definition, const void* config) {
  foundation::ValidationResult result;
  definition.validate(config, result);
  if (!result.IsError()) return {};
  return definition.ShortName() + " validation failed:\n  " + boost::join(result.Errors(), "\n  ");
}

}  // namespace liveops
