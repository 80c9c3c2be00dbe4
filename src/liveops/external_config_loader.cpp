/*
 * Keeps the settings of one type that live in a file of their own, and replaces them with
 * downloaded files. Download fetches a file, retrying until it arrives or another one is wanted,
 * then reads and checks it; only after that do config_ and the stored address change. Get reads
 * the file of the stored address when it is first needed. downloading_ holds the one download that
 * counts, and both Load and a second Download for the same address wait for its completion.
 */
#include "liveops/external_config_loader.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "base/json.h"
#include "base/waits.h"
#include "engine/storage/files.h"
#include "foundation/http/without_tokens.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_logger.h"

namespace liveops {

namespace {

// Caps the pause in DownloadFile, which grows by a second with each failed attempt.
constexpr double longestWait = 120;  // seconds between attempts

}  // namespace

ExternalConfigLoader::ExternalConfigLoader(foundation::ILoggerFactory& loggerFactory, IFileDownloader& fileDownloader,
                                           const RemoteConfigDefinition& definition,
                                           std::unique_ptr<InfoSource> configInfoSource,
                                           IRemoteConfigAnalyticsEventListener* listener)
    : fileDownloader_(fileDownloader),
      definition_(definition),
      listener_(listener),
      configInfoSource_(std::move(configInfoSource)),
      logger_(GetRemoteConfigLogger<ExternalConfigLoader>(loggerFactory)) {}

// A file that is missing or can't be read leaves config_ null, so the next call tries again. What
// is read here is only deserialized; IsValid runs in Process alone.
ExternalConfigLoader::Config ExternalConfigLoader::Get() {
  if (config_) return config_;
  const auto url = configInfoSource_->Load().result.url;
  const auto path = url.empty() ? std::nullopt : fileDownloader_.GetFilePath(url);
  if (path && std::filesystem::exists(*path)) config_ = Deserialize(ConfigType::Cached, *path, url);
  return config_;
}

// If the awaited download fails or is cancelled, this still gives what was accepted before it.
base::Task<ExternalConfigLoader::Config> ExternalConfigLoader::Load() {
  if (downloading_) {
    LogInfo("Waiting for " + definition_.ShortName() + " download to complete");
    co_await downloading_->completion.Get();
  }
  co_return Get();
}

base::Task<> ExternalConfigLoader::Download(ConfigInfo configInfo) {
  // Refers to the coroutine's own copy of configInfo, so it stays valid across the waits below.
  const auto& url = configInfo.url;
  // The same address isn't enough: if its file is gone or unreadable, Get gives null and the
  // download goes ahead.
  const bool isCurrent = url == configInfoSource_->Load().result.url && Get();
  // Another file that is on its way must not replace it.
  if (url.empty() || (isCurrent && !downloading_)) co_return;
  if (downloading_) {
    if (downloading_->url == url) {
      LogInfo("Already downloading " + definition_.typeName + " from " + url + ", waiting for completion");
      co_await downloading_->completion.Get();
      co_return;
    }
    LogInfo("Cancelling previous download of " + definition_.typeName + " from " + downloading_->url +
            ". Starting new one from " + url);
    // The older call isn't awaited: it sees its token later, ends with false and wakes its own
    // waiters. With A accepted and B on its way, a request for A cancels B and processes A again.
    downloading_->cancellation.Cancel();
  }
  const auto own = std::make_shared<const Downloading>(Downloading{url, {}, {}});
  downloading_ = own;
  bool isAccepted = false;
  try {
    isAccepted = co_await Process(configInfo, own->cancellation.Token());
  } catch (const std::exception& error) {  // others still wait for the end
    TellInvalid(ConfigType::Remote, error.what(), url);
  }
  // A newer call may have put its own download here meanwhile, and that one must stay. Clearing
  // comes before the completion, so whoever wakes finds no finished download to wait for.
  if (downloading_ == own) downloading_ = nullptr;
  own->completion.Set(isAccepted);
  if (isAccepted) updated_();
}

base::Task<bool> ExternalConfigLoader::Process(ConfigInfo configInfo, base::CancellationToken token) {
  const auto path = co_await DownloadFile(configInfo.url, token);
  // Nothing below suspends, so no other coroutine of this thread can cancel between this check and
  // the change of config_.
  if (!path || token.IsCancelled()) co_return false;
  const auto config = Deserialize(ConfigType::Remote, *path, configInfo.url);
  if (!config || !IsValid(config, configInfo.url)) {
    // Otherwise the downloader would find the file on disk and hand out the same bad content next
    // time.
    ForgetDownload(fileDownloader_, configInfo.url);
    co_return false;
  }
  config_ = config;
  configInfoSource_->Save(configInfo);
  co_return true;
}

base::Task<std::optional<std::string>> ExternalConfigLoader::DownloadFile(std::string url,
                                                                          base::CancellationToken token) {
  // The pause is 1 second after the first failure, 2 after the second, and 120 from the 120th on.
  for (int attempt = 1; !token.IsCancelled(); ++attempt) {
    LogInfo("Downloading " + definition_.typeName + " from " + url);
    const auto path = co_await fileDownloader_.Download(url);
    // A file that arrives after a cancellation is dropped, and a failure is then not reported.
    if (token.IsCancelled()) break;
    if (path) co_return path;
    const auto message = definition_.typeName + " downloading failed";
    if (listener_) listener_->OnConfigLoadFailed(ConfigType::Remote, message, url);
    LogInfo(message);
    co_await base::Delay(std::min(double(attempt), longestWait), token);
  }
  co_return std::nullopt;
}

ExternalConfigLoader::Config ExternalConfigLoader::Deserialize(std::string_view configType, const std::string& path,
                                                               const std::string& url) const {
  const auto document = base::ParseJson(engine::ReadFile(path).value_or(""));
  std::string error;
  Config config;
  if (document && !document.value.is_null()) {
    config = RemoteConfigProcessor::Read(definition_, document.value, error);
  } else {
    error =
        definition_.typeName + " deserialization failed: " + foundation::JsonSerializer::Describe(document.problems);
  }
  if (!config) TellInvalid(configType, error, url);
  return config;
}

bool ExternalConfigLoader::IsValid(const Config& config, const std::string& url) const {
  // An empty text means that nothing is wrong.
  const auto error = RemoteConfigProcessor::Validate(definition_, config.get());
  if (!error.empty()) TellInvalid(ConfigType::Remote, error, url);
  return error.empty();
}

void ExternalConfigLoader::TellInvalid(std::string_view configType, const std::string& message,
                                       const std::string& url) const {
  if (listener_) listener_->OnConfigValidationFailed(configType, message, url);
  if (auto* log = logger_.Error()) log->Log(message);
}

void ExternalConfigLoader::LogInfo(const std::string& message) const {
  // WithoutTokens is applied here, so callers may put whole addresses into their messages.
  if (auto* log = logger_.Info()) log->Log(foundation::WithoutTokens(message));
}

std::unique_ptr<IExternalConfigLoader> ExternalConfigLoaderFactory::Create(const RemoteConfigDefinition& definition) {
  // Takes what follows the last dot: settings.shop gives shop. Without a dot, npos plus 1 wraps to
  // 0 and the whole key is the name.
  const auto name = definition.key.substr(definition.key.rfind('.') + 1);
  const ConfigInfo builtIn{std::string(FileDownloader::ResourcesScheme) + "BuiltInConfigs/" + name};
  // Stored under the full key, so a.shop and b.shop share a built-in resource but keep separate
  // addresses.
  auto infoSource = std::make_unique<foundation::PersistentDataSource<ConfigInfo>>(
      std::filesystem::path("RemoteConfigInfo") / definition.key, builtIn);
  return std::make_unique<ExternalConfigLoader>(loggerFactory_, downloader_, definition, std::move(infoSource),
                                                listener_);
}

}  // namespace liveops
