/*
 * Keeps typed values in a map. The getters share Find, and whatever really alters the map ends in
 * Changed, called when the new state is already in place.
 */
#include "engine/storage/memory_preferences.h"

#include <utility>

namespace engine {

template <class T>
const T* MemoryPreferences::Find(std::string_view key) const {
  const auto found = values_.find(key);
  // A value of another type counts as missing: after SetInt, GetFloat with the same key gives its
  // default, as nothing is converted.
  return found == values_.end() ? nullptr : std::get_if<T>(&found->second);
}

std::string MemoryPreferences::GetString(std::string_view key, std::string_view otherwise) const {
  const auto* value = Find<std::string>(key);
  return value ? *value : std::string(otherwise);
}

std::int32_t MemoryPreferences::GetInt(std::string_view key, std::int32_t otherwise) const {
  const auto* value = Find<std::int32_t>(key);
  return value ? *value : otherwise;
}

float MemoryPreferences::GetFloat(std::string_view key, float otherwise) const {
  const auto* value = Find<float>(key);
  return value ? *value : otherwise;
}

void MemoryPreferences::Set(std::string_view key, Value value) {
  const auto found = values_.find(key);
  if (found == values_.end()) {
    values_.emplace(key, std::move(value));
  } else {
    // Variants are equal only if the type is too, so the number 1 as a float replaces the integer
    // 1 and counts as a change.
    if (found->second == value) return;
    found->second = std::move(value);
  }
  Changed();
}

void MemoryPreferences::DeleteKey(std::string_view key) {
  const auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  Changed();
}

void MemoryPreferences::DeleteAll() {
  if (values_.empty()) return;
  values_.clear();
  Changed();
}

}  // namespace engine
