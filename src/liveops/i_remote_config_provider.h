#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>

#include "base/event.h"
#include "base/task.h"

namespace liveops {

// Where a document comes from, as analytics names it.
namespace ConfigType {
inline constexpr std::string_view Default = "default";
inline constexpr std::string_view Cached = "cached";
inline constexpr std::string_view Remote = "remote";
}  // namespace ConfigType

// Hears how the settings fare on their way.
class IRemoteConfigAnalyticsEventListener {
 public:
  using Text = const std::string&;
  using Url = const std::optional<std::string>&;

  virtual ~IRemoteConfigAnalyticsEventListener() = default;
  virtual void OnConfigSaved(Text hash) = 0;
  virtual void OnConfigSaveFailed(Text errorMessage) = 0;
  virtual void OnConfigLoadFailed(std::string_view configType, Text errorMessage, Url url) = 0;
  virtual void OnConfigValidationFailed(std::string_view configType, Text errorMessage, Url url) = 0;
};

// The settings that can be changed from afar, as one record for each feature. Features read theirs through a
// RemoteConfigDataSource.
class IRemoteConfigProvider {
 public:
  template <class T>
  using Config = std::shared_ptr<const T>;  // null: there are no such settings

  virtual ~IRemoteConfigProvider() = default;

  // Ends when a fetched document counts. One that comes later has a task of its own.
  virtual base::Task<> FetchedConfigAppliedTask() const = 0;
  // Begins with the last document that counted, or with the one that came with the app.
  virtual void Initialize() = 0;

  // Throws before Initialize.
  template <class T>
  Config<T> Get() {
    return std::static_pointer_cast<const T>(Get(typeid(T)));
  }
  // Waits until a fetched document counts.
  template <class T>
  base::Task<Config<T>> Load() {
    return As<T>(Load(typeid(T)));
  }

  // Takes a document if all of it is in order; it counts from ApplyFetchedConfig on.
  virtual void HandleFetchedConfig(std::optional<std::string> text) = 0;
  // Whoever comes after a document was taken is called at once.
  virtual base::Event<>& ConfigFetched() = 0;
  virtual base::Event<>& ConfigUpdated() = 0;
  virtual void ApplyFetchedConfig() = 0;
  // For every type whose record may be another one now.
  virtual base::Event<std::type_index>& ConfigUpdatedForType() = 0;
  virtual void RegisterAnalyticsEventListener(IRemoteConfigAnalyticsEventListener* listener) = 0;

 protected:
  virtual Config<void> Get(std::type_index type) = 0;
  virtual base::Task<Config<void>> Load(std::type_index type) = 0;

 private:
  template <class T>
  static base::Task<Config<T>> As(base::Task<Config<void>> config) {
    co_return std::static_pointer_cast<const T>(co_await config);
  }
};

}  // namespace liveops
