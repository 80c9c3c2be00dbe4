#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/i_preferences.h"
#include "game/i_save.h"

namespace game {

// The app's one store, over the stored preferences. Keys are used as they come.
class PrefsSave : public ISave {
 public:
  explicit PrefsSave(engine::IPreferences& preferences) : preferences_(preferences) {}

  bool ContainsKey(std::string_view key) const override { return preferences_.HasKey(key); }
  bool Remove(std::string_view key) override;

 protected:
  std::string GetText(std::string_view key) const override { return preferences_.GetString(key); }
  void SetText(std::string_view key, std::string text) override { preferences_.SetString(key, text); }

 private:
  engine::IPreferences& preferences_;
};

// A store in memory: a snapshot of a game, which another store over the same data can replay.
class DictionarySave : public ISave {
 public:
  using Texts = std::map<std::string, std::string, std::less<>>;

  explicit DictionarySave(std::shared_ptr<Texts> data = std::make_shared<Texts>()) : data_(std::move(data)) {}

  const std::shared_ptr<Texts>& Data() const { return data_; }

  // Whether there was none yet and it is stored now.
  template <class T>
  bool TryAdd(std::string_view key, const T& value) {
    if (ContainsKey(key)) return false;
    Set(key, value);
    return true;
  }
  bool ContainsKey(std::string_view key) const override { return data_->contains(key); }
  bool Remove(std::string_view key) override;

 protected:
  std::string GetText(std::string_view key) const override;
  void SetText(std::string_view key, std::string text) override;

 private:
  std::shared_ptr<Texts> data_;
};

}  // namespace game
