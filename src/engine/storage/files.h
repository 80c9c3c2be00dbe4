#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/record_json.h"

namespace engine {

void TellProblem(const std::filesystem::path& path, std::string_view problem);

// Nothing if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Makes the folders that are missing; what is made can be read by its owner only. Throws
// std::filesystem::filesystem_error if it can't be written.
void WriteFile(const std::filesystem::path& path, std::string_view content);
// Whoever reads the file, even after a crash, finds the old content or the new one, never a part.
void WriteFileAtomically(const std::filesystem::path& path, std::string_view content);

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
