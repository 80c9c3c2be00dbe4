/*
 * Keeps a copy in memory of which record types load from elsewhere. Lookups read the copy; adding
 * and removing change it first and then hand the whole of it to the source through Save().
 */
#include "foundation/data/data_source_overrides.h"

#include <algorithm>
#include <filesystem>

#include "base/context.h"

namespace foundation {

// "Data/Init.json" becomes "Init": the folders and the last extension go.
std::string Override::ResourcesAssetPath() const { return std::filesystem::path(assetPath).stem().string(); }

DataSourceOverridesRepository::DataSourceOverridesRepository()
    : DataSourceOverridesRepository(std::make_shared<ResourcesDataSource<Overrides>>("DataSourceOverrides")) {}

// The copy is loaded through overridesDataSource_, since source has been moved from, so that
// member must be declared first. A null source is not allowed.
DataSourceOverridesRepository::DataSourceOverridesRepository(std::shared_ptr<IDataSource<Overrides>> source)
    : overridesDataSource_(std::move(source)), dataSourceOverrides_(overridesDataSource_->Load().result) {}

DataSourceOverridesRepository& DataSourceOverridesRepository::Instance() {
  return base::Context::Current().Get<DataSourceOverridesRepository>();
}

bool DataSourceOverridesRepository::IsAnyOverrideEnabled() const {
  return std::ranges::any_of(dataSourceOverrides_, [](const auto& entry) { return entry.second.isEnabled; });
}

// Returns disabled overrides too; HasOverride() is what looks at isEnabled. The pointer doesn't
// survive the entry's removal.
const Override* DataSourceOverridesRepository::GetOverride(const std::string& type) const {
  const auto found = dataSourceOverrides_.find(type);
  return found == dataSourceOverrides_.end() ? nullptr : &found->second;
}

void DataSourceOverridesRepository::AddOverride(const std::string& type, Override override) {
  dataSourceOverrides_.Set(type, std::move(override));
  Save();
}

void DataSourceOverridesRepository::RemoveOverride(const std::string& type) {
  dataSourceOverrides_.erase(type);
  Save();
}

void DataSourceOverridesRepository::Save() {
  auto* source = dynamic_cast<IMutableDataSource<Overrides>*>(overridesDataSource_.get());
  // A source that can't be written ends it here; the copy has changed all the same.
  if (!source) return;
  source->Save(dataSourceOverrides_);
  changed_();
}

void TellMissing(const Override& override, const std::string& type) {
  base::Context::Current().Log().Error("The override of " + type +
                                       " is missing among the resources: " + override.ResourcesAssetPath());
}

}  // namespace foundation
