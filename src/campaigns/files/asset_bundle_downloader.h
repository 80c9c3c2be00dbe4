#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/ordered_map.h"
#include "base/record.h"
#include "campaigns/client_part.h"
#include "campaigns/data_cache.h"
#include "campaigns/files/live_ops_file.h"
#include "campaigns/requests/request_token.h"

namespace campaigns {

// What a manifest says of its bundle. It holds for ever: a new bundle has a new address.
struct ManifestCache {
  std::string assetBundleName;
  std::string assetBundleHash;
};
BOOST_DESCRIBE_STRUCT(ManifestCache, (), (assetBundleName, assetBundleHash))

struct CachedManifests {
  base::OrderedMap<std::string, ManifestCache> cachedManifests;  // by address
};
BOOST_DESCRIBE_STRUCT(CachedManifests, (), (cachedManifests))

// Fetches bundles one after the other. Each manifest is asked once, each bundle stays on the device under its hash, and
// in memory there is one file of it for all who use it.
class AssetBundleDownloader final : public ILiveOpsFileDownloader, public ClientPart {
 public:
  static constexpr std::int64_t LargestBundle = 1 << 20;

  AssetBundleDownloader(const base::Kept& client, ILiveOpsLogger& logger);

  // Asks as long as there is no answer or a refusal, and comes back without a file only if an answer is no use.
  base::Task<std::shared_ptr<ILiveOpsFile>> DownloadFileAsync(DownloadFileModel model) override;

 private:
  // With all who ask for the address, until nobody uses it any more.
  std::shared_ptr<ILiveOpsFile> Share(const std::string& url, std::unique_ptr<ILiveOpsFile> file);
  base::Task<std::optional<std::string>> DownloadAssetBundle(DownloadAssetBundleModel model);
  base::Task<std::optional<ManifestCache>> LoadAssetBundleInformation(std::string manifestUrl);
  // Empty if the answer was too long.
  base::Task<std::string> Fetch(std::string url);
  void Remember(const std::string& manifestUrl, const ManifestCache& manifest);
  void Forget(const std::string& manifestUrl);

  ILiveOpsLogger& logger_;
  RequestToken downloads_;
  std::map<std::string, std::weak_ptr<ILiveOpsFile>> files_;  // by address
  FileDataCache<CachedManifests> dataCache_;
  CachedManifests manifests_;
};

}  // namespace campaigns
