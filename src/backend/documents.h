#pragma once
#include <filesystem>

#include "base/json.h"

namespace backend {

// A file that somebody may have changed by hand, read anew for each request. Null if it can't be read; the console says
// where the mistake is.
base::Json ReadDocument(const std::filesystem::path& path);

}  // namespace backend
