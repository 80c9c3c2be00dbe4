#pragma once
#include <boost/describe.hpp>
#include <boost/type_index.hpp>
#include <memory>
#include <string>
#include <utility>

#include "base/ordered_map.h"
#include "base/record.h"
#include "foundation/data/resource_data_sources.h"

namespace foundation {

enum class OverrideType { DataAsset, JsonFile };
BOOST_DESCRIBE_ENUM(OverrideType, DataAsset, JsonFile)
inline base::EnumTexts TextsOf(OverrideType) { return {{{"DataAsset", "data_asset"}, {"JsonFile", "json_file"}}}; }

// What a developer wants to be loaded in place of a record's real source.
struct Override {
  bool isEnabled = false;
  std::string assetPath;  // as the developer sees it, with folders and extension
  std::string guid;
  OverrideType overrideType = OverrideType::DataAsset;

  // The name of the asset among the resources.
  std::string ResourcesAssetPath() const;
  // Null if there is no such asset.
  template <class T>
  std::shared_ptr<IDataSource<T>> Create() const;
};
BOOST_DESCRIBE_STRUCT(Override, (), (isEnabled, assetPath, guid, overrideType))

// The overrides of all record types, by the types' full names: the resource "DataSourceOverrides", read once.
class DataSourceOverridesRepository {
 public:
  using Overrides = base::OrderedMap<std::string, Override>;

  DataSourceOverridesRepository();
  explicit DataSourceOverridesRepository(std::shared_ptr<IDataSource<Overrides>> source);

  // Made at the first call, which belongs to the start of the program.
  static DataSourceOverridesRepository& Instance();

  // "liveops::InitResponse"
  template <class T>
  static std::string NameOf() {
    return boost::typeindex::type_id<T>().pretty_name();
  }

  bool IsAnyOverrideEnabled() const;
  const Override* GetOverride(const std::string& type) const;
  // Changes are kept, and told, only if the source can be written.
  void AddOverride(const std::string& type, Override override);
  void RemoveOverride(const std::string& type);
  base::Event<>& Changed() { return changed_; }

  template <class T>
  bool HasOverride() const {
    const auto* found = GetOverride(NameOf<T>());
    return found && found->isEnabled;
  }
  template <class T>
  std::shared_ptr<IDataSource<T>> FromOverride() const {
    const auto* found = GetOverride(NameOf<T>());
    return found ? found->template Create<T>() : nullptr;
  }

 private:
  void Save();

  std::shared_ptr<IDataSource<Overrides>> overridesDataSource_;
  Overrides dataSourceOverrides_;
  base::Event<> changed_;
};

// Loads the override of its record as long as there is one, and the wrapped source's record otherwise.
template <class T>
class OverridableDataSourceDecorator final : public UnchangingDataSource<T, IAsyncDataSource<T>> {
 public:
  explicit OverridableDataSourceDecorator(std::shared_ptr<IAsyncDataSource<T>> dataSource)
      : dataSource_(std::move(dataSource)) {}

  ActionResult<T> Load() override {
    const auto replacement = Replacement();
    return replacement ? replacement->Load() : dataSource_->Load();
  }

  base::Task<ActionResult<T>> LoadAsync() override {
    const auto replacement = Replacement();
    if (!replacement) return dataSource_->LoadAsync();
    if (auto* async = dynamic_cast<IAsyncDataSource<T>*>(replacement.get())) return async->LoadAsync();
    return base::Task<ActionResult<T>>::FromResult(replacement->Load());
  }

 private:
  static std::shared_ptr<IDataSource<T>> Replacement() {
    const auto& overrides = DataSourceOverridesRepository::Instance();
    if (!overrides.HasOverride<T>()) return nullptr;
    auto replacement = overrides.FromOverride<T>();
    if (!replacement) TellMissing(*overrides.GetOverride(overrides.NameOf<T>()), overrides.NameOf<T>());
    return replacement;
  }

  std::shared_ptr<IAsyncDataSource<T>> dataSource_;
};

void TellMissing(const Override& override, const std::string& type);

template <class T>
std::shared_ptr<IDataSource<T>> Override::Create() const {
  const auto path = ResourcesAssetPath();
  if (!LoadResource(path)) return nullptr;
  auto file = std::make_shared<ResourcesDataSource<T>>(path);
  if (overrideType == OverrideType::JsonFile) return file;
  return std::make_shared<DataAssetDataSource<T>>(file->Load().result);
}

}  // namespace foundation
