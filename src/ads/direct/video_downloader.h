#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "ads/known/ads_config.h"
#include "ads/known/i_proxy.h"
#include "base/kept.h"

namespace ads {

// Fetches films before they are needed, and deletes those that nobody names any more.
class VideoDownloader final : public base::Kept {
 public:
  explicit VideoDownloader(IProxy& proxy) : proxy_(proxy) {}

  // These are wanted now, and no others. What is there already costs nothing.
  void StartPreDownloadingVideos(const std::vector<HalvesterCreative>& creatives);
  // Nothing until the film of this address is there.
  std::optional<std::string> DownloadedFilePath(const std::string& url) const;
  // Deletes it. If it is still wanted, the next settings or the next start bring it again.
  void Forget(const std::string& url);

 private:
  base::Task<> Download(std::string url);
  void CleanupUnusedVideoFiles(const std::vector<HalvesterCreative>& creatives);

  IProxy& proxy_;
  std::map<std::string, std::string> downloadedFilePaths_;  // by address, since the start
};

}  // namespace ads
