/*
 * Keeps the settings that count now and replaces them in two steps. At the start they come from
 * the cached document, or from the built-in one if the cache yields none. HandleFetchedConfig
 * checks a fetched document and puts it aside; ApplyFetchedConfig swaps it in, queues its save and
 * tells the subscribers. Sections that are mere references go to loaders, kept by type, which Get
 * and Load ask when configs_ has no entry. The overridable provider changes a document's text in
 * ProcessJson before it is processed.
 */
#include "liveops/remote_config_provider.h"

#include <stdexcept>
#include <utility>

#include "base/attempt.h"
#include "base/json.h"
#include "base/sha256.h"
#include "base/type_name.h"
#include "base/waits.h"
#include "foundation/data/resource_data_sources.h"
#include "foundation/http/without_tokens.h"
#include "liveops/remote_config_logger.h"

namespace liveops {

std::unique_ptr<RemoteConfigProvider> RemoteConfigProvider::Create(foundation::ILoggerFactory& loggerFactory,
                                                                   const RemoteConfigRegistry& registry,
                                                                   IFileDownloader& fileDownloader) {
  return std::make_unique<RemoteConfigProvider>(loggerFactory, registry, AppSources(loggerFactory, fileDownloader));
}

RemoteConfigProvider::Sources RemoteConfigProvider::AppSources(foundation::ILoggerFactory& loggerFactory,
                                                               IFileDownloader& fileDownloader) {
  const std::string name = RemoteConfigConstants::FileName;
  // The cache is RemoteConfig/RemoteConfig.json under the persistent path. It is shared because a
  // save on a worker holds on to it.
  return {std::make_unique<foundation::ResourcesRawDataSource>(name),
          std::make_shared<foundation::TextFile>(foundation::PersistentPath(name + "/" + name + ".json")),
          std::make_unique<ExternalConfigLoaderFactory>(fileDownloader, loggerFactory)};
}

RemoteConfigProvider::RemoteConfigProvider(foundation::ILoggerFactory& loggerFactory,
                                           const RemoteConfigRegistry& registry, Sources sources)
    : logger_(GetRemoteConfigLogger<RemoteConfigProvider>(loggerFactory)),
      registry_(registry),
      sources_(std::move(sources)) {}

void RemoteConfigProvider::Initialize() {
  // The flag is set before loading, and a second call does nothing.
  if (!std::exchange(isInitialized_, true)) LoadConfigsFromStorage();
}

void RemoteConfigProvider::LoadConfigsFromStorage() {
  auto loaded = LoadCached();
  if (!loaded) loaded = LoadBuiltIn();
  // Only configs is moved out, so configInfos is still whole for the next line. Without a usable
  // document the map is empty.
  configs_ = loaded ? std::move(loaded->configs) : ProcessedConfigs::Configs{};
  if (loaded) UpdateLoaders(loaded->configInfos);
}

std::optional<ProcessedConfigs> RemoteConfigProvider::LoadCached() {
  const auto [text, errorCode] = sources_.cached->Read();
  if (errorCode) LogError("Load failed with the error code: " + std::to_string(errorCode));
  if (errorCode || !text || text->empty()) return std::nullopt;
  auto result = RemoteConfigProcessor::ProcessConfigs(ProcessJson(*text), registry_, false);
  if (!result.IsError()) return std::move(result.value);
  LogError("Cached config is invalid or corrupted. Deleting it.");
  // Otherwise the next start would read the same text and fail again.
  sources_.cached->Delete();
  LogError(*result.errorMessage);
  return std::nullopt;
}

std::optional<ProcessedConfigs> RemoteConfigProvider::LoadBuiltIn() {
  const auto text = sources_.builtIn->Load().result;
  if (!text || text->empty()) return std::nullopt;
  auto result = RemoteConfigProcessor::ProcessConfigs(ProcessJson(*text), registry_, false);
  if (!result.IsError()) return std::move(result.value);
  LogError(*result.errorMessage);
  return std::nullopt;
}

void RemoteConfigProvider::HandleFetchedConfig(Text text) {
  // Leaves fetched_ and fetchedJson_ alone, so an earlier document that waits to be applied still
  // can be.
  const auto refuse = [this](const std::string& reason, const std::string& logged) {
    if (listener_) listener_->OnConfigValidationFailed(ConfigType::Remote, reason, std::nullopt);
    LogError(logged);
  };
  if (!text) return refuse("Fetched config is null", "Fetched config is null");
  if (auto* log = logger_.Info()) log->Log("Fetched config: " + foundation::WithoutTokens(*text));

  // What ProcessJson returns is both checked here and saved later, not the text as it came.
  auto processedText = ProcessJson(*text);
  auto result = RemoteConfigProcessor::ProcessConfigs(processedText, registry_, true);
  if (result.IsError())
    return refuse(*result.errorMessage, "Fetched config validation failed: " + *result.errorMessage);
  // Takes the place of an earlier document that was never applied.
  fetchedJson_ = std::move(processedText);
  fetched_ = std::move(result.value);
  wasFetched_ = true;
  // A completed task would let Load through with the old settings. One that is still open stays,
  // because callers may already wait for it.
  if (applyCompletion_.IsCompleted()) applyCompletion_ = {};
  configFetched_();
}

void RemoteConfigProvider::ApplyFetchedConfig() {
  if (!fetchedJson_) return;
  // Each save waits for the one before it, so the file ends up with the document that was applied
  // last.
  saved_ = Save(saved_, *fetchedJson_);
  // Both members are emptied before anyone is told. A subscriber can then hand in the next
  // document without having it wiped here.
  auto fetched = std::exchange(fetched_, {});
  fetchedJson_.reset();
  const auto before = std::exchange(configs_, std::move(fetched.configs));
  UpdateLoaders(fetched.configInfos);
  // Comes after configs_ and the loaders are in place, since a Load that wakes up looks in both.
  applyCompletion_.Set();
  // What is a file of its own now may be the one that its loader has had all along. As long as there is none, whoever
  // has settings keeps them.
  for (const auto& [type, configInfo] : fetched.configInfos)
    if (before.contains(type) && configLoaders_.at(type).loader->Get()) TellUpdated(type);
  OnConfigUpdated();
}

// No frame waits for the disk.
base::Task<> RemoteConfigProvider::Save(base::Task<> before, std::string text) {
  // The text is a copy, as the caller resets fetchedJson_ while this may still be waiting.
  co_await before;
  // The lambda owns what it needs on the worker. A failed write comes back as false, not as an
  // exception, so the next save in the chain still runs.
  const bool isSaved = co_await base::RunOnWorker([file = sources_.cached, text] {
    try {
      file->Replace(text);
      return true;
    } catch (const std::exception&) {
      return false;
    }
  });
  if (!isSaved) {
    const auto message = "Save failed with the error code: " + std::to_string(foundation::ErrorCode::FileSystemError);
    if (listener_) listener_->OnConfigSaveFailed(message);
    LogError(message);
  } else if (listener_) {
    listener_->OnConfigSaved(GetConfigHash(text));
  }
}

std::string RemoteConfigProvider::GetConfigHash(const std::string& text) { return base::Sha256Text(text); }

// Over a copy: a subscriber may bring on the next document.
void RemoteConfigProvider::OnConfigUpdated() {
  const auto configs = configs_;
  // Types without a section are told, too, since their null is an entry. Referenced types have
  // none and are told through their loaders or by ApplyFetchedConfig.
  for (const auto& [type, config] : configs) TellUpdated(type);
  configUpdated_();
}

// Who can't live with its new settings costs nobody else theirs.
void RemoteConfigProvider::TellUpdated(std::type_index type) {
  base::Attempt([type] { return "new settings: " + base::ShortNameOf(type); }, [&] { configUpdatedForType_(type); });
}

void RemoteConfigProvider::UpdateLoaders(const ProcessedConfigs::ConfigInfos& configInfos) {
  for (const auto& [type, configInfo] : configInfos) {
    auto& [loader, updated] = configLoaders_[type];
    if (!loader) {
      // Find has a result here: the types come from the registry, which replaces definitions but
      // never drops one. The loader is kept for later documents.
      loader = sources_.loaders->Create(*registry_.Find(type));
      // Subscribed before the download begins, so that its end can't be missed.
      updated = loader->Updated().Subscribe([this, type = type] { TellUpdated(type); });
    }
    base::Detach(loader->Download(configInfo));
  }
}

// Nothing means that there is no entry. An optional that holds null is an answer: the type is
// known and has no settings.
std::optional<IRemoteConfigProvider::Config<void>> RemoteConfigProvider::Find(std::type_index type) const {
  const auto found = configs_.find(type);
  return found == configs_.end() ? std::nullopt : std::optional(found->second);
}

IRemoteConfigProvider::Config<void> RemoteConfigProvider::Get(std::type_index type) {
  if (!isInitialized_)
    throw std::logic_error("The Host instance must be initialized before use. Call host.Initialize() first.");
  if (const auto config = Find(type)) return *config;
  // Asked only after configs_, so a record in the document wins over a loader that is left from an
  // earlier one.
  if (const auto external = configLoaders_.find(type); external != configLoaders_.end())
    return OrBuiltIn(external->second.loader->Get(), type);
  TellMissingDefinition(type);
  return nullptr;
}

// While there is no file, each call processes the whole built-in document again. The result is
// null if that one has no record for the type either, or just a reference.
IRemoteConfigProvider::Config<void> RemoteConfigProvider::OrBuiltIn(Config<void> file, std::type_index type) {
  if (file) return file;
  const auto builtIn = LoadBuiltIn();
  return builtIn && builtIn->configs.contains(type) ? builtIn->configs.at(type) : nullptr;
}

// Get answers with what is there; this waits, first until a fetched document is applied, then for
// the loader if the section is a reference.
base::Task<IRemoteConfigProvider::Config<void>> RemoteConfigProvider::Load(std::type_index type) {
  co_await FetchedConfigAppliedTask();
  if (const auto config = Find(type)) co_return *config;
  if (const auto external = configLoaders_.find(type); external != configLoaders_.end())
    co_return OrBuiltIn(co_await external->second.loader->Load(), type);
  TellMissingDefinition(type);
  co_return nullptr;
}

void RemoteConfigProvider::TellMissingDefinition(std::type_index type) const {
  // A registered type gets here if no document could be loaded, and then the null comes without
  // this message.
  if (registry_.Find(type)) return;
  LogError("Config of type " + base::ShortNameOf(type) +
           " was requested, but no config definition was registered for it. To retrieve the config, mark it with the "
           "`[RemoteConfig(Key = \"config_key\")]` attribute so the corresponding config definition will be registered "
           "automatically.");
}

void RemoteConfigProvider::RegisterAnalyticsEventListener(IRemoteConfigAnalyticsEventListener* listener) {
  // There is one listener at a time, not owned, so it must outlive its registration.
  listener_ = listener;
  sources_.loaders->RegisterAnalyticsEventListener(listener);
}

void RemoteConfigProvider::LogError(const std::string& message) const {
  if (auto* log = logger_.Error()) log->Log(message);
}

// The base class has a logger of its own, so messages from here are told apart by type.
OverridableRemoteConfigProvider::OverridableRemoteConfigProvider(foundation::ILoggerFactory& loggerFactory,
                                                                 const RemoteConfigRegistry& registry, Sources sources)
    : RemoteConfigProvider(loggerFactory, registry, std::move(sources)),
      logger_(GetRemoteConfigLogger<OverridableRemoteConfigProvider>(loggerFactory)) {}

void OverridableRemoteConfigProvider::OverrideConfig(Text overridesJson) {
  overridesJson_ = std::move(overridesJson);
  // Before Initialize it is enough to keep the overrides, because loading applies them.
  if (!IsInitialized()) return;
  LoadConfigsFromStorage();
  OnConfigUpdated();
  // A document that still waits to be applied goes through the checks again, now with these
  // overrides.
  if (FetchedJson()) HandleFetchedConfig(FetchedJson());
}

std::string OverridableRemoteConfigProvider::ProcessJson(const std::string& text) {
  if (!overridesJson_) return text;
  if (auto* log = logger_.Info())
    log->Log("Overrides detected:\n" + foundation::WithoutTokens(*overridesJson_) + "\nApplying them to the config.");
  const auto overrides = base::ParseJson(*overridesJson_).value;
  auto document = base::ParseJson(text).value;
  if (!overrides.is_object() || !document.is_object()) return text;
  // Replaces whole top-level entries and merges nothing below: {"a": {"x": 1, "y": 2}} with the
  // override {"a": {"x": 5}} becomes {"a": {"x": 5}}, without y. A dotted name is taken literally,
  // not as a path.
  for (const auto& [name, value] : overrides.items()) document[name] = value;
  return base::WriteJson(document);
}

}  // namespace liveops
