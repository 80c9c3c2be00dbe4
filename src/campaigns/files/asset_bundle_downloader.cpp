/*
 * Gets popup bundles in two steps: a manifest gives a hash, and the hash decides whether the
 * bundle on the device will do or one must be fetched. DownloadFileAsync takes its turn in
 * downloads_, looks in files_ for a file still in use, and otherwise goes through
 * DownloadAssetBundle and LoadAssetBundleInformation, which turn to Fetch when the device has
 * nothing usable. Manifests live in manifests_ and are handed to dataCache_ after each change.
 * IsAlive is asked again after waits, because the client may end during them.
 */
#include "campaigns/files/asset_bundle_downloader.h"

#include <utility>
#include <vector>

#include "base/waits.h"
#include "campaigns/files/asset_bundle_file.h"
#include "engine/i_web.h"
#include "engine/scene/bundle.h"
#include "foundation/data/file_data_source.h"
#include "foundation/http/address.h"

namespace campaigns {

namespace {

constexpr double longestWait = 10, secondsUntilRetry = 0.5;

struct BundleManifest {
  struct Entry {
    std::string name;
    std::string hash;
  };
  std::vector<Entry> bundles;
};
BOOST_DESCRIBE_STRUCT(BundleManifest::Entry, (), (name, hash))
BOOST_DESCRIBE_STRUCT(BundleManifest, (), (bundles))

// It names a file.
bool IsHash(const std::string& text) {
  // The hash becomes a file name in StoredBundle, so just 32 lower-case hex digits pass: no slash,
  // no dot, and 32 capitals fail as well.
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::filesystem::path StoredBundle(const std::string& hash) {
  return foundation::PersistentPath("AssetBundles") / (hash + ".json");
}

// A disk that is full takes nothing from the player but time.
void Store(const std::string& hash, const std::string& bundle) {
  try {
    engine::WriteFileAtomically(StoredBundle(hash), bundle);
  } catch (const std::exception& error) {
    engine::TellProblem(StoredBundle(hash), error.what());
  }
}

}  // namespace

// dataCache_ is declared before manifests_ and so exists when the stored manifests are read
// through it. If it has none, the list starts empty.
AssetBundleDownloader::AssetBundleDownloader(const base::Kept& client, ILiveOpsLogger& logger)
    : ClientPart(client),
      logger_(logger),
      dataCache_(logger, foundation::PersistentPath("LiveOps/CachedAssetBundleManifests.json")),
      manifests_(dataCache_.LoadData().value_or(CachedManifests())) {}

base::Task<std::shared_ptr<ILiveOpsFile>> AssetBundleDownloader::DownloadFileAsync(DownloadFileModel model) {
  // The turn comes before the look into files_: of two who ask for one address at once, the second
  // waits until the first has shared its file, and then finds it.
  co_await downloads_.Turn();
  const RequestToken::Busy busy(downloads_);
  if (!IsAlive()) co_return nullptr;
  const auto& url = model.assetBundle.assetBundleUrl;
  // A new address gets an empty entry here, whose lock gives null just like that of a file nobody
  // holds any more.
  if (auto file = files_[url].lock()) {
    logger_.Log("[QLXLiveOps][Files] Load cache (" + url + ")");
    co_return file;
  }
  logger_.Log("[QLXLiveOps][Files] Not found cache (" + url + ")");
  auto bundle = co_await DownloadAssetBundle(model.assetBundle);
  if (!IsAlive()) co_return nullptr;
  if (!bundle) {
    logger_.LogError("[QLXLiveOps][DownloadFileModel] Failed to download DownloadFileModel " + url);
    co_return nullptr;
  }
  co_return Share(url, std::make_unique<AssetBundleFile>(std::move(*bundle)));
}

std::shared_ptr<ILiveOpsFile> AssetBundleDownloader::Share(const std::string& url, std::unique_ptr<ILiveOpsFile> file) {
  // A file may outlive the client. The deleter therefore holds the client weakly, and touches
  // files_ and the logger only while it is still there.
  const auto letGo = [this, url, client = std::weak_ptr(KeepAlive())](ILiveOpsFile* unused) {
    delete unused;
    if (client.expired()) return;
    files_.erase(url);
    logger_.Log("[QLXLiveOps][Files] Remove cache (" + url + ")");
  };
  logger_.Log("[QLXLiveOps][Files] Create cache (" + url + ")");
  const std::shared_ptr<ILiveOpsFile> shared(file.release(), letGo);
  files_[url] = shared;
  return shared;
}

base::Task<std::optional<std::string>> AssetBundleDownloader::DownloadAssetBundle(DownloadAssetBundleModel model) {
  const auto& [manifestUrl, url] = model;
  if (!foundation::IsWebAddress(manifestUrl) || !foundation::IsWebAddress(url)) co_return std::nullopt;
  const auto manifest = co_await LoadAssetBundleInformation(manifestUrl);
  if (!manifest) co_return std::nullopt;
  const auto& hash = manifest->assetBundleHash;
  auto bundle = engine::ReadFile(StoredBundle(hash));
  // What lies on the disk is hashed again, so a damaged bundle is fetched anew and written over.
  if (bundle && engine::HashOfBundle(*bundle) == hash) co_return bundle;

  bundle = co_await Fetch(url);
  if (!IsAlive()) co_return std::nullopt;
  if (engine::HashOfBundle(*bundle) == hash) {
    Store(hash, *bundle);
    co_return bundle;
  }
  // Bundle and manifest disagree. Were the manifest kept, later tries would compare with the same
  // hash again; without it, the next one asks for the manifest anew.
  Forget(manifestUrl);
  co_return std::nullopt;
}

base::Task<std::optional<ManifestCache>> AssetBundleDownloader::LoadAssetBundleInformation(std::string manifestUrl) {
  const auto& known = manifests_.cachedManifests;
  // Remembered manifests have their hash checked too, since it goes into a path just like a fresh
  // one.
  if (const auto found = known.find(manifestUrl); found != known.end() && IsHash(found->second.assetBundleHash)) {
    logger_.Log("[QLXLiveOps][AssetBundles] Manifest loaded from cache " + manifestUrl);
    co_return found->second;
  }
  // Only the first entry of a manifest counts; further ones are ignored.
  const auto answer = base::ReadText<BundleManifest>(co_await Fetch(manifestUrl), Wire).value;
  if (!IsAlive() || answer.bundles.empty() || !IsHash(answer.bundles[0].hash)) co_return std::nullopt;
  const ManifestCache manifest{answer.bundles[0].name, answer.bundles[0].hash};
  Remember(manifestUrl, manifest);
  co_return manifest;
}

base::Task<std::string> AssetBundleDownloader::Fetch(std::string url) {
  // Tries go on until one succeeds, an answer can't be processed or the client ends; the last two
  // give an empty string. With a pause of 0.5 seconds, a server that refuses at once is asked
  // about twice a second.
  while (IsAlive()) {
    const engine::WebRequest request{.url = url, .timeout = longestWait, .maxBytes = LargestBundle};
    auto answer = co_await base::Context::Current().Get<engine::IWeb>().Send(request).response;
    if (answer.result == engine::WebResult::Success) co_return std::move(answer.bytes);
    if (answer.result == engine::WebResult::DataProcessingError || !IsAlive()) break;
    logger_.Log("[QLXLiveOps][AssetBundles] WebRequest failed with error code: " + std::to_string(answer.code));
    co_await base::DelayRealtime(secondsUntilRetry);
  }
  co_return std::string();
}

void AssetBundleDownloader::Remember(const std::string& manifestUrl, const ManifestCache& manifest) {
  manifests_.cachedManifests.Set(manifestUrl, manifest);
  dataCache_.CacheData(manifests_);
  logger_.Log("[QLXLiveOps][AssetBundles] Manifest cached " + manifestUrl);
}

void AssetBundleDownloader::Forget(const std::string& manifestUrl) {
  manifests_.cachedManifests.erase(manifestUrl);
  dataCache_.CacheData(manifests_);
}

}  // namespace campaigns
