#include "campaigns/data_cache.h"

#include "base/context.h"

namespace campaigns {

void JSON::Write(const std::filesystem::path& path, std::string_view text, ILiveOpsLogger& logger) {
  try {
    engine::WriteFileAtomically(path, text);
  } catch (const std::exception&) {
    logger.Log("[QLXLiveOps] Exception during serialization to file.");
    base::Context::Current().Log().Exception(std::current_exception(), path.native());
  }
}

}  // namespace campaigns
