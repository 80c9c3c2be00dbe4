/*
 * Reads, writes and removes saved texts by key, in the preferences or in a shared map, and logs
 * what can't be read.
 */
#include "game/kernel/save.h"

#include "base/context.h"

namespace game {

void ISave::Report(std::string_view key, const base::Problems& problems) {
  base::Context::Current().Log().Error("Can't read '" + std::string(key) +
                                       "' from the save: " + base::TextOf(problems));
}

bool PrefsSave::Remove(std::string_view key) {
  // Asked first, because the result tells whether there was anything to delete.
  if (!preferences_.HasKey(key)) return false;
  preferences_.DeleteKey(key);
  return true;
}

bool DictionarySave::Remove(std::string_view key) {
  auto found = data_->find(key);
  if (found == data_->end()) return false;
  data_->erase(found);
  return true;
}

std::string DictionarySave::GetText(std::string_view key) const {
  auto found = data_->find(key);
  // A missing key reads like a stored empty text; ContainsKey tells them apart.
  return found == data_->end() ? std::string() : found->second;
}

void DictionarySave::SetText(std::string_view key, std::string text) {
  // The map compares string views directly, so a key string is built only for a new entry.
  if (auto found = data_->find(key); found != data_->end())
    found->second = std::move(text);
  else
    data_->emplace(key, std::move(text));
}

}  // namespace game
