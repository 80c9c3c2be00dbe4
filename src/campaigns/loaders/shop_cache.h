/*
 * Keeps one shop as JSON in a file under the persistent path and logs its id at each load and
 * store. Nothing is held in memory, so each load reads the file again.
 */
#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "campaigns/data_cache.h"
#include "campaigns/records/shop.h"
#include "foundation/data/file_data_source.h"

namespace campaigns {

// The last catalogue, for as long as the service hasn't answered yet.
class ShopCache {
 public:
  explicit ShopCache(ILiveOpsLogger& logger) : logger_(logger) {}

  std::optional<Shop> LoadShop() const {
    auto shop = JSON::DeserializeFromFile<Shop>(path_);
    logger_.Log("[QLXLiveOps][Files] Load shop from cache " + TextOf(shop) + ".");
    return shop;
  }
  void CacheShop(const std::optional<Shop>& shop) const {
    logger_.Log("[QLXLiveOps][Files] Cache shop " + TextOf(shop) + ".");
    // An empty shop is passed on too, not skipped.
    JSON::SerializeToFile(path_, shop, logger_);
  }

 private:
  // Without a shop the text is empty, so the log shows no id.
  static std::string TextOf(const std::optional<Shop>& shop) { return shop ? std::to_string(shop->id) : ""; }

  ILiveOpsLogger& logger_;
  std::filesystem::path path_ = foundation::PersistentPath("LiveOps/shop.json");
};

}  // namespace campaigns
