/*
 * Measures the device and the app's own files: their size on disk, whether the device counts as
 * low-end, and the frame rate that suits its display. GetDirectorySize needs the file system
 * alone. The other functions read the engine's Device, Folders or Engine, which must be in place
 * before they are called.
 */
#include "analytics/telemetry/device_helpers.h"

#include <algorithm>
#include <sstream>
#include <string>

#include "base/context.h"
#include "base/record_json.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/storage/folders.h"

namespace analytics {
namespace {

namespace fs = std::filesystem;

const engine::DeviceFacts& Facts() { return base::Context::Current().Get<engine::Device>().Facts(); }
const engine::Folders& Folders() { return base::Context::Current().Get<engine::Folders>(); }

// Adds up the files recursively. An entry that can't be read has its own error code and is
// skipped, while an error of the iterator itself ends the walk of this folder with the sum so far.
std::int64_t SizeOf(const fs::path& folder) {
  std::int64_t size = 0;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unreadable;
    if (entry->is_directory(unreadable)) {
      // is_directory follows links, so linked folders are left out here; a link to a parent would
      // otherwise lead the walk round in circles.
      if (!entry->is_symlink(unreadable)) size += SizeOf(entry->path());
    } else if (const auto length = entry->file_size(unreadable); !unreadable) {
      size += std::int64_t(length);
    }
  }
  return size;
}

// "Android OS 13": the third word is the version.
bool HasOldSystem(const std::string& operatingSystem) {
  constexpr float lastOldVersion = 12;
  std::istringstream words(operatingSystem);
  std::string version;
  words >> version >> version >> version;
  const auto number = base::ReadText<float>(words ? version : "");
  // "Android OS 12" is old and "Android OS 13" isn't. A text that yields no number doesn't count
  // as old.
  return number && number.value <= lastOldVersion;
}

// Two of the three weaknesses are needed: 1080 x 1920 pixels with 1024 MB and 2 processors give 0
// + 1 + 1 = 2, which is weak; with 8 processors the sum is 1, which isn't.
bool HasWeakHardware(const engine::DeviceFacts& facts) {
  constexpr int score = 2;
  const bool isScreenSmall = facts.pixelSize.x < 720 || facts.pixelSize.y < 1280;
  return isScreenSmall + (facts.memoryMegabytes < 2048) + (facts.processorCount < 4) >= score;
}

}  // namespace

std::optional<std::int64_t> GetDirectorySize(const fs::path& path) {
  std::error_code unreadable;
  if (fs::is_directory(path, unreadable)) return SizeOf(path);
  const auto size = fs::file_size(path, unreadable);
  return unreadable ? std::nullopt : std::optional(std::int64_t(size));
}

std::vector<fs::path> InstalledFiles() {
  std::vector<fs::path> all{"/proc/self/exe", Folders().assets};
  if (!Folders().sounds.empty()) all.push_back(Folders().sounds);
  return all;
}

fs::path DataFolder() {
  const auto& files = Folders().persistent;
  // Goes up from "files" to its parent, so that the folders beside it are part of the result too.
  return files.filename() == "files" ? files.parent_path() : files;
}

bool IsThisALowEndDevice(foundation::ILogger& logger) {
  const auto& facts = Facts();
  const bool isOld = HasOldSystem(facts.operatingSystem);
  if (!isOld && !HasWeakHardware(facts)) return false;
  if (auto* log = logger.Info())
    log->Log(isOld ? "Device detected as Low-End based on Operating System."
                   : "Device detected as Low-End based on hardware specs.");
  return true;
}

// Counts down from the target to the first rate that divides the refresh rate: 60 Hz and a target
// of 45 give 30, 90 Hz and a target of 60 give 45. A target of -1 starts at 30.
std::int32_t GetActualTargetFrameRate() {
  constexpr std::int32_t usual = 30;
  const auto& facts = Facts();
  const auto target = engine::Engine::Current().targetFrameRate;
  auto refreshRate = std::int32_t(facts.refreshRateNumerator / std::max(facts.refreshRateDenominator, 1u));
  // Zero is divisible by every rate, so without this line a display that reports nothing would let
  // any target pass.
  if (refreshRate < 1) refreshRate = usual;
  for (auto rate = target == -1 ? usual : target; rate >= 1; --rate)
    if (refreshRate % rate == 0) return rate;
  return usual;
}

}  // namespace analytics
