#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/record_json.h"

namespace game {

// Typed values by key that survive a restart: the running game, the settings, and the state of many modules. What can't
// be read as the type asked for is reported and counts as missing; its text stays.
class ISave {
 public:
  virtual ~ISave() = default;

  template <class T>
  void Set(std::string_view key, const T& value) {
    SetText(key, base::WriteText(value, TheDialect));
  }
  void Set(std::string_view key, const char* text) { Set(key, std::string(text)); }

  template <class T>
  std::optional<T> TryGet(std::string_view key) const {
    std::string text = GetText(key);
    if (text.empty()) return std::nullopt;
    auto reading = base::ReadText<T>(text, TheDialect);
    if (reading) return std::move(reading.value);
    Report(key, reading.problems);
    return std::nullopt;
  }
  template <class T>
  T Get(std::string_view key, T otherwise = {}) const {
    return TryGet<T>(key).value_or(std::move(otherwise));
  }

  virtual bool ContainsKey(std::string_view key) const = 0;
  virtual bool Remove(std::string_view key) = 0;  // whether it was there

 protected:
  // The value as compact JSON; empty when there is none.
  virtual std::string GetText(std::string_view key) const = 0;
  virtual void SetText(std::string_view key, std::string text) = 0;

 private:
  static constexpr base::Dialect TheDialect{
      .names = base::Dialect::Declared, .nulls = base::Dialect::Written, .enums = base::Dialect::Numbers};

  static void Report(std::string_view key, const base::Problems& problems);
};

}  // namespace game
