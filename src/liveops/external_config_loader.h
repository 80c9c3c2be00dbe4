#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/cancellation.h"
#include "foundation/data/file_data_source.h"
#include "foundation/i_logger.h"
#include "liveops/i_file_downloader.h"
#include "liveops/remote_config_processor.h"

namespace liveops {

// The record of one type whose section is a file of its own.
class IExternalConfigLoader {
 public:
  using Config = IRemoteConfigProvider::Config<void>;

  virtual ~IExternalConfigLoader() = default;
  // What was last accepted, or came with the app.
  virtual Config Get() = 0;
  // Waits for a download under way.
  virtual base::Task<Config> Load() = 0;
  // Ends when the file is there, however long that takes, or when another one is wanted.
  virtual base::Task<> Download(ConfigInfo configInfo) = 0;
  virtual base::Event<>& Updated() = 0;
};

class IExternalConfigLoaderFactory {
 public:
  virtual ~IExternalConfigLoaderFactory() = default;
  virtual std::unique_ptr<IExternalConfigLoader> Create(const RemoteConfigDefinition& definition) = 0;
  // For loaders made afterwards.
  virtual void RegisterAnalyticsEventListener(IRemoteConfigAnalyticsEventListener* listener) = 0;
};

// A bad file never replaces a good one, and isn't kept.
class ExternalConfigLoader final : public IExternalConfigLoader {
 public:
  using InfoSource = foundation::IMutableDataSource<ConfigInfo>;

  ExternalConfigLoader(foundation::ILoggerFactory& loggerFactory, IFileDownloader& fileDownloader,
                       const RemoteConfigDefinition& definition, std::unique_ptr<InfoSource> configInfoSource,
                       IRemoteConfigAnalyticsEventListener* listener);

  Config Get() override;
  base::Task<Config> Load() override;
  base::Task<> Download(ConfigInfo configInfo) override;
  base::Event<>& Updated() override { return updated_; }

 private:
  struct Downloading {
    std::string url;
    base::CancellationSource cancellation;
    base::Completion<bool> completion;
  };

  base::Task<bool> Process(ConfigInfo configInfo, base::CancellationToken token);
  base::Task<std::optional<std::string>> DownloadFile(std::string url, base::CancellationToken token);
  Config Deserialize(std::string_view configType, const std::string& path, const std::string& url) const;
  bool IsValid(const Config& config, const std::string& url) const;
  void TellInvalid(std::string_view configType, const std::string& message, const std::string& url) const;
  void LogInfo(const std::string& message) const;

  IFileDownloader& fileDownloader_;
  RemoteConfigDefinition definition_;
  IRemoteConfigAnalyticsEventListener* listener_;
  std::unique_ptr<InfoSource> configInfoSource_;  // what was accepted last
  foundation::ILogger& logger_;
  Config config_;
  std::shared_ptr<const Downloading> downloading_;
  base::Event<> updated_;
};

class ExternalConfigLoaderFactory final : public IExternalConfigLoaderFactory {
 public:
  ExternalConfigLoaderFactory(IFileDownloader& downloader, foundation::ILoggerFactory& loggerFactory)
      : downloader_(downloader), loggerFactory_(loggerFactory) {}

  std::unique_ptr<IExternalConfigLoader> Create(const RemoteConfigDefinition& definition) override;
  void RegisterAnalyticsEventListener(IRemoteConfigAnalyticsEventListener* listener) override { listener_ = listener; }

 private:
  IFileDownloader& downloader_;
  foundation::ILoggerFactory& loggerFactory_;
  IRemoteConfigAnalyticsEventListener* listener_ = nullptr;
};

}  // namespace liveops
