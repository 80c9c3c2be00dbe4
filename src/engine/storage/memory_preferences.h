/*
 * Implements the preferences on a map in memory. A subclass that keeps them elsewhere fills
 * values_ itself and overrides Changed and Save.
 */
#pragma once
#include <map>
#include <string>
#include <variant>

#include "engine/i_preferences.h"

namespace engine {

// Preferences that end with the program: for tests, and the part of the others that is not about files.
class MemoryPreferences : public IPreferences {
 public:
  using Value = std::variant<std::int32_t, float, std::string>;
  using Values = std::map<std::string, Value, std::less<>>;

  // Asks for the key alone, whatever type its value has.
  bool HasKey(std::string_view key) const override { return values_.contains(key); }
  std::string GetString(std::string_view key, std::string_view otherwise = {}) const override;
  std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0) const override;
  float GetFloat(std::string_view key, float otherwise = 0) const override;

  // Makes a string of its own, so the caller's text need not outlive the call.
  void SetString(std::string_view key, std::string_view value) override { Set(key, std::string(value)); }
  void SetInt(std::string_view key, std::int32_t value) override { Set(key, value); }
  void SetFloat(std::string_view key, float value) override { Set(key, value); }

  void DeleteKey(std::string_view key) override;
  void DeleteAll() override;
  void Save() override {}

 protected:
  // Not called when the same value is set again or a missing key is deleted, nor when a subclass
  // touches values_ directly.
  virtual void Changed() {}

  Values values_;

 private:
  void Set(std::string_view key, Value value);
  template <class T>
  const T* Find(std::string_view key) const;
};

}  // namespace engine
