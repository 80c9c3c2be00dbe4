/*
 * Looks keys up by walking a vector from the front, so a lookup takes linear time and insertion
 * order is kept.
 */
#include "game/kernel/containers.h"

namespace game {

const Value* KeyContainer::ValueOf(std::string_view key) const {
  for (auto& entry : entries_)
    if (entry.key == key) return &entry.value;
  return nullptr;
}

void KeyContainer::Set(std::string_view key, Value value) {
  // Overwriting in place keeps the key's position; a key removed and set again goes to the end.
  if (auto* held = const_cast<Value*>(ValueOf(key)))
    *held = std::move(value);
  else
    entries_.push_back({std::string(key), std::move(value)});
}

void KeyContainer::Add(std::string_view key, Value value) {
  if (ContainsKey(key)) throw std::invalid_argument("'" + std::string(key) + "' is there already");
  entries_.push_back({std::string(key), std::move(value)});
}

bool KeyContainer::Remove(std::string_view key) {
  // Later entries move down, so pointers got from ValueOf don't survive this.
  return std::erase_if(entries_, [&](auto& entry) { return entry.key == key; }) > 0;
}

std::vector<std::string> KeyContainer::Keys() const {
  std::vector<std::string> keys;
  keys.reserve(entries_.size());
  for (auto& entry : entries_) keys.push_back(entry.key);
  return keys;
}

}  // namespace game
