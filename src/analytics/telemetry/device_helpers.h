#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <vector>

#include "foundation/i_logger.h"

// What has to be known of the device to measure on it.
namespace analytics {

// Of all files below, or of the only one, in bytes; what can't be read doesn't count. Nothing if there is no such path.
// For workers.
std::optional<std::int64_t> GetDirectorySize(const std::filesystem::path& path);
// What came with the app, and all that it keeps for itself.
std::vector<std::filesystem::path> InstalledFiles();
std::filesystem::path DataFolder();

bool IsThisALowEndDevice(foundation::ILogger& logger);

// What the display can show evenly of the frames that the app aims at.
std::int32_t GetActualTargetFrameRate();

}  // namespace analytics
