#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Small values by key that survive a restart. A change is there at once for every reader; the disk gets whole
// snapshots, between frames and on pause and quit. A key of another kind reads as missing.
class IPreferences {
 public:
  virtual ~IPreferences() = default;

  virtual bool HasKey(std::string_view key) const = 0;
  virtual std::string GetString(std::string_view key, std::string_view otherwise = {}) const = 0;
  virtual std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0) const = 0;
  virtual float GetFloat(std::string_view key, float otherwise = 0) const = 0;

  virtual void SetString(std::string_view key, std::string_view value) = 0;
  virtual void SetInt(std::string_view key, std::int32_t value) = 0;
  virtual void SetFloat(std::string_view key, float value) = 0;

  virtual void DeleteKey(std::string_view key) = 0;
  virtual void DeleteAll() = 0;
  // Waits until the disk has everything, for what must not be lost with the running frame.
  virtual void Save() = 0;
};

}  // namespace engine
