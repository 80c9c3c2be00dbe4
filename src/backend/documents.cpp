/*
 * Reads a JSON file for the other services and reports trouble on the console instead of throwing,
 * so callers must check what they get.
 */
#include "backend/documents.h"

#include <iostream>

#include "engine/storage/files.h"

namespace backend {

base::Json ReadDocument(const std::filesystem::path& path) {
  const auto text = engine::ReadFile(path);
  auto document = base::ParseJson(text.value_or(""));
  if (!document) std::cerr << path.string() << ": " << (text ? TextOf(document.problems) : "can't be read") << '\n';
  return std::move(document.value);
}

}  // namespace backend
