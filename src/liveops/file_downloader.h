#pragma once
#include <filesystem>
#include <map>
#include <string_view>

#include "engine/graphics/sprite.h"
#include "foundation/i_logger.h"
#include "liveops/i_file_downloader.h"

namespace liveops {

struct FileDownloaderSettings {
  std::int32_t maxConcurrentDownloads = 3;
};

// Keeps every file that it ever downloaded, named after its address. A file is there whole or not at all.
class FileDownloader final : public IFileDownloader {
 public:
  // What follows is the path of a text among the app's resources.
  static constexpr std::string_view ResourcesScheme = "resources://";

  // Files go into "FileDownloader" in the program's own folder if no other is named.
  explicit FileDownloader(foundation::ILoggerFactory& loggerFactory, std::filesystem::path downloadPath = {});

  LocalPath GetFilePath(std::string url) override;
  // Local files are given out only from below the folders that belong to the program.
  base::Task<LocalPath> Download(std::string url, Progress progress = {}) override;
  bool IsDownloaded(const std::string& url);

 private:
  using FileDownloadTask = base::Completion<LocalPath>;

  std::filesystem::path PathFor(const std::string& url) const;
  void CopyResource(std::string_view name, const std::filesystem::path& path) const;
  LocalPath FindLocalFile(const std::string& url) const;
  base::Task<LocalPath> DownloadQueued(std::string url, Progress progress);
  base::Task<LocalPath> DownloadNow(std::string url, Progress progress);
  base::Task<std::optional<std::string>> DownloadBytes(std::string url, Progress progress);

  foundation::ILogger& logger_;
  std::filesystem::path downloadPath_;
  FileDownloaderSettings settings_;
  std::map<std::string, FileDownloadTask> queuedDownloads_;  // waiting ones included
  std::int32_t activeDownloads_ = 0;
  base::Completion<> downloadEnded_;  // the next one to end
};

// For a download that turned out to be of no use: the next one fetches it anew.
void ForgetDownload(IFileDownloader& fileDownloader, const std::string& url);

// Nothing if there is no such file.
base::Task<engine::SpritePtr> DownloadSprite(IFileDownloader& fileDownloader, std::string url,
                                             IFileDownloader::Progress progress = {});

}  // namespace liveops
