#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <typeindex>

#include "foundation/data/file_data_source.h"
#include "liveops/external_config_loader.h"
#include "liveops/remote_config_processor.h"

namespace liveops {

// Keeps one document at a time: the built-in one until a fetched one was applied, which also outlasts the program.
class RemoteConfigProvider : public IRemoteConfigProvider {
 public:
  using Text = std::optional<std::string>;
  struct Sources {
    std::unique_ptr<foundation::IDataSource<Text>> builtIn;
    std::shared_ptr<foundation::TextFile> cached;
    std::unique_ptr<IExternalConfigLoaderFactory> loaders;
  };

  // The one that the app uses.
  static std::unique_ptr<RemoteConfigProvider> Create(foundation::ILoggerFactory& loggerFactory,
                                                      const RemoteConfigRegistry& registry,
                                                      IFileDownloader& fileDownloader);
  static Sources AppSources(foundation::ILoggerFactory& loggerFactory, IFileDownloader& fileDownloader);
  RemoteConfigProvider(foundation::ILoggerFactory& loggerFactory, const RemoteConfigRegistry& registry,
                       Sources sources);

  base::Task<> FetchedConfigAppliedTask() const override { return applyCompletion_.Get(); }
  bool IsInitialized() const { return isInitialized_; }
  void Initialize() override;
  using IRemoteConfigProvider::Get;
  using IRemoteConfigProvider::Load;

  void HandleFetchedConfig(Text text) override;
  base::Event<>& ConfigFetched() override { return configFetched_; }
  base::Event<>& ConfigUpdated() override { return configUpdated_; }
  void ApplyFetchedConfig() override;
  base::Event<std::type_index>& ConfigUpdatedForType() override { return configUpdatedForType_; }
  void RegisterAnalyticsEventListener(IRemoteConfigAnalyticsEventListener* listener) override;

  // 64 hexadecimal digits.
  static std::string GetConfigHash(const std::string& text);

 protected:
  Config<void> Get(std::type_index type) override;
  base::Task<Config<void>> Load(std::type_index type) override;

  // A last change to every document before it is read.
  virtual std::string ProcessJson(const std::string& text) { return text; }
  void LoadConfigsFromStorage();
  void OnConfigUpdated();
  const Text& FetchedJson() const { return fetchedJson_; }

 private:
  struct ExternalConfig {
    std::unique_ptr<IExternalConfigLoader> loader;
    base::Subscription updated;
  };

  std::optional<ProcessedConfigs> LoadCached();
  std::optional<ProcessedConfigs> LoadBuiltIn();
  base::Task<> Save(base::Task<> before, std::string text);
  void TellUpdated(std::type_index type);
  void UpdateLoaders(const ProcessedConfigs::ConfigInfos& configInfos);
  // What the present document itself has for this type; nothing if it says nothing, not even that there is none.
  std::optional<Config<void>> Find(std::type_index type) const;
  // A section whose file hasn't come yet, or can't be read, is as it came with the app.
  Config<void> OrBuiltIn(Config<void> file, std::type_index type);
  void TellMissingDefinition(std::type_index type) const;
  void LogError(const std::string& message) const;

  foundation::ILogger& logger_;
  const RemoteConfigRegistry& registry_;
  Sources sources_;
  std::map<std::type_index, ExternalConfig> configLoaders_;
  bool wasFetched_ = false;
  base::Completion<> applyCompletion_;
  base::Task<> saved_ = base::Task<>::FromResult();  // the last document
  Text fetchedJson_;                                 // accepted, and not yet applied
  ProcessedConfigs fetched_;
  ProcessedConfigs::Configs configs_;
  bool isInitialized_ = false;
  IRemoteConfigAnalyticsEventListener* listener_ = nullptr;
  base::Event<> configFetched_{[this](const std::function<void()>& late) {
    if (wasFetched_) late();
  }};
  base::Event<> configUpdated_;
  base::Event<std::type_index> configUpdatedForType_;
};

// Lets a developer replace whole top-level members of every document.
class OverridableRemoteConfigProvider final : public RemoteConfigProvider {
 public:
  OverridableRemoteConfigProvider(foundation::ILoggerFactory& loggerFactory, const RemoteConfigRegistry& registry,
                                  Sources sources);

  void OverrideConfig(Text overridesJson);

 protected:
  std::string ProcessJson(const std::string& text) override;

 private:
  foundation::ILogger& logger_;
  Text overridesJson_;
};

}  // namespace liveops
