/*
 * Fetches texts from the app's resources, and logs records that can't be parsed.
 */
#include "foundation/data/resource_data_sources.h"

#include "base/context.h"
#include "engine/i_resources.h"

namespace foundation {

std::optional<std::string> LoadResource(std::string_view path) {
  const auto* resources = base::Context::Current().Find<engine::IResources>();
  // A context without IResources looks like an absent text: ResourcesDataSource then gives its
  // default without an error.
  return resources ? resources->LoadText(path) : std::nullopt;
}

std::int32_t TellUnreadable(std::string_view place, const std::exception& error) {
  base::Context::Current().Log().Exception(std::string(place) + ": " + error.what());
  return ErrorCode::JsonDeserializationError;
}

}  // namespace foundation
