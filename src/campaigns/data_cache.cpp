/*
 * Logs the exception being handled together with the file's path, so it belongs inside a catch
 * block.
 */
#include "campaigns/data_cache.h"

#include "base/context.h"

namespace campaigns {

void JSON::TellFailure(const std::filesystem::path& path, ILiveOpsLogger& logger) {
  logger.Log("[QLXLiveOps] Exception during serialization to file.");
  base::Context::Current().Log().Exception(std::current_exception(), path.native());
}

}  // namespace campaigns
