/*
 * Maps a C++ type to its layout template through a list read from the resources. The list is
 * loaded once, in the constructor, so resources set afterwards don't change it.
 */
#include "debug/tools/ui_layout_asset_loader.h"

#include <algorithm>

#include "base/context.h"
#include "foundation/data/resource_data_sources.h"
#include "foundation/logger_factory.h"

namespace debug {

UiLayoutAssetLoader::UiLayoutAssetLoader()
    : repository_(foundation::ResourcesDataSource<UiLayoutAssetModelsRepository>("UiLayoutAssetModelsRepository")
                      .Load()
                      .result) {}

UiLayoutAssetLoader& UiLayoutAssetLoader::Instance() { return base::Context::Current().Get<UiLayoutAssetLoader>(); }

engine::Template UiLayoutAssetLoader::LoadAsset(const std::type_info& type) const {
  const auto id = engine::TypeName(type);
  // The first entry with this id wins, and the name must match in full, namespace included.
  const auto found = std::ranges::find(repository_.models, id, &UiLayoutAssetModel::id);
  if (found != repository_.models.end()) return found->layoutAsset;
  foundation::Log::Warning("No layout asset was found for the type " + id);
  return {};
}

}  // namespace debug
