#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Nothing if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Whoever reads the file, even after a crash, finds the old content or the new one, never a part. Makes the folders
// that are missing; throws std::filesystem::filesystem_error if it can't be written.
void WriteFileAtomically(const std::filesystem::path& path, std::string_view content);

}  // namespace engine
