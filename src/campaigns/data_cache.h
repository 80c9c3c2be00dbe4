#pragma once
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "base/attempt.h"
#include "base/record_json.h"
#include "base/type_name.h"
#include "campaigns/logger.h"
#include "campaigns/records/wire.h"
#include "engine/storage/files.h"

namespace campaigns {

// The client's records as texts and files, in the words in which they travel.
struct JSON {
  // Throws if anything in the text doesn't fit.
  template <class T>
  static T Deserialize(std::string_view json) {
    auto reading = base::ReadText<T>(json, Wire);
    if (!reading) throw std::runtime_error(base::TextOf(reading.problems));
    return std::move(reading.value);
  }

  // The default for a file that can't be read; nothing for one that holds nothing.
  template <class T>
  static std::optional<T> DeserializeFromFile(const std::filesystem::path& path, std::optional<T> defaultValue = {}) {
    const auto text = engine::ReadFile(path);
    if (!text) return defaultValue;
    if (text->empty()) return std::nullopt;
    auto reading = base::ReadText<std::optional<T>>(*text, Wire);
    return reading ? std::move(reading.value) : std::move(defaultValue);
  }

  // Whenever the program is killed, the old file is there or the new one. A failure is told in the log.
  template <class T>
  static void SerializeToFile(const std::filesystem::path& path, const T& value, ILiveOpsLogger& logger) {
    const bool isWritten =
        base::Attempt(path.native(), [&] { engine::WriteFileAtomically(path, base::WriteText(value, Wire)); });
    if (!isWritten) logger.Log("[QLXLiveOps] Exception during serialization to file.");
  }
};

// One record that outlasts the program.
template <class T>
class IDataCache {
 public:
  virtual ~IDataCache() = default;
  virtual std::optional<T> LoadData() = 0;
  virtual void CacheData(const std::optional<T>& data) = 0;
};

// Nothing is kept in memory: each call reads or writes the file.
template <class T>
class FileDataCache final : public IDataCache<T> {
 public:
  FileDataCache(ILiveOpsLogger& logger, std::filesystem::path path) : logger_(logger), path_(std::move(path)) {}

  std::optional<T> LoadData() override {
    auto data = JSON::DeserializeFromFile<T>(path_);
    Log("Load data from cache ", data.has_value());
    return data;
  }
  void CacheData(const std::optional<T>& data) override {
    Log("Cache data ", data.has_value());
    JSON::SerializeToFile(path_, data, logger_);
  }

 private:
  void Log(const char* action, bool hasData) const {
    if (!logger_.Enabled()) return;
    const auto name = hasData ? base::ShortNameOf(typeid(T)) : "";
    logger_.Log("[QLXLiveOps][Files] " + (action + name) + " to " + path_.native() + ".");
  }

  ILiveOpsLogger& logger_;
  std::filesystem::path path_;
};

}  // namespace campaigns
