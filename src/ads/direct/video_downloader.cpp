/*
 * Downloads the videos of the configured creatives ahead of time and remembers where each file
 * lies, by its address. A new list starts the downloads without waiting for them, then forgets the
 * files whose address is no longer in it. An address enters the map only after a successful
 * download, so DownloadedFilePath also answers whether a film is ready to play.
 */
#include "ads/direct/video_downloader.h"

#include <algorithm>

#include "ads/known/log.h"
#include "base/attempt.h"

namespace ads {

void VideoDownloader::StartPreDownloadingVideos(const std::vector<HalvesterCreative>& creatives) {
  LogInfo("[Halvester] Starting video predownload");
  if (creatives.empty()) LogWarning("[Halvester] No creatives found in configuration, videos won't be downloaded");
  for (const auto& creative : creatives) {
    if (creative.videoUrl.empty()) {
      LogWarning("[Halvester] Creative with ID {0} has empty video URL", {creative.id});
      continue;
    }
    // Runs on its own. Download catches its exceptions and logs them, so one bad address doesn't
    // hold up the others.
    Detach(Download(creative.videoUrl));
    LogInfo("[Halvester] Started downloading video, URL: {0}", {creative.videoUrl});
  }
  CleanupUnusedVideoFiles(creatives);
}

std::optional<std::string> VideoDownloader::DownloadedFilePath(const std::string& url) const {
  const auto found = downloadedFilePaths_.find(url);
  return found == downloadedFilePaths_.end() ? std::nullopt : std::optional(found->second);
}

// Takes the address by value, because the coroutine goes on after the caller's list may have
// changed or gone.
base::Task<> VideoDownloader::Download(std::string url) {
  try {
    const auto path = co_await proxy_.DownloadFile(url);
    if (!path || path->empty()) {
      LogError("[Halvester] Failed to download video: {0}", {url});
      co_return;
    }
    downloadedFilePaths_[url] = *path;
    LogInfo("[Halvester] Successfully downloaded video: {0}", {url});
  } catch (const std::exception& error) {
    LogError("[Halvester] Exception when downloading video: {0}, Error: {1}", {url, error.what()});
  }
}

void VideoDownloader::CleanupUnusedVideoFiles(const std::vector<HalvesterCreative>& creatives) {
  // Collected first, since Forget erases from the map and would break the loop that walks through
  // it.
  std::vector<std::string> unused;
  for (const auto& [url, path] : downloadedFilePaths_)
    if (std::ranges::find(creatives, url, &HalvesterCreative::videoUrl) == creatives.end()) unused.push_back(url);
  for (const auto& url : unused) Forget(url);
}

// What can't be deleted is tried again the next time.
void VideoDownloader::Forget(const std::string& url) {
  // The entry goes after the file: if the deletion throws, the address stays in the map for the
  // next cleanup.
  base::Attempt("deleting a film", [&] {
    proxy_.DeleteDownloadedFile(url);
    downloadedFilePaths_.erase(url);
    LogInfo("[Halvester] Removed URL from cache: {0}", {url});
  });
}

}  // namespace ads
