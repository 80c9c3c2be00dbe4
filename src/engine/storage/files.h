#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/record_json.h"

namespace engine {

void TellProblem(const std::filesystem::path& path, std::string_view problem);

// Certainly: a file that can't be reached may well be there.
bool IsMissing(const std::filesystem::path& path);
// Nothing if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// What is made can be read by its owner only, files as well.
void MakeFolder(const std::filesystem::path& folder);
// Makes the folders that are missing. Throws std::filesystem::filesystem_error if it can't be written.
void WriteFile(const std::filesystem::path& path, std::string_view content);

// What can come at any moment without harm. To be safe from a power failure takes the disk longer than a frame, and is
// for workers.
enum class SafeFrom { Kill, PowerFailure };
// Whoever reads the file finds the old content or the new one, never a part.
void WriteFileAtomically(const std::filesystem::path& path, std::string_view content, SafeFrom danger = SafeFrom::Kill);

// A record, list or map from its file. What is missing or wrong keeps its default and is told in the log.
template <class T>
T ReadJson(const std::filesystem::path& path, const base::Dialect& dialect = {}) {
  const auto text = ReadFile(path);
  if (!text) {
    TellProblem(path, "it is missing");
    return {};
  }
  auto [value, problems] = base::ReadText<T>(*text, dialect);
  if (!problems.empty()) TellProblem(path, base::TextOf(problems));
  return std::move(value);
}

}  // namespace engine
