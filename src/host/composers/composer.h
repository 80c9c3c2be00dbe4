#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/attempt.h"
#include "base/context.h"
#include "base/type_name.h"
#include "foundation/i_logger.h"
#include "liveops/remote_config_data_source.h"

namespace host {

// One module of the app. Its constructor builds the module's services from those of the modules before it; Initialize
// starts them.
template <class T>
concept HostComposer = requires(T& composer) { composer.Initialize(); };

// For those with nothing to start.
struct Composer {
  void Initialize() {}
};

// For an Initialize: what can't start costs itself, not the game.
template <class Service>
void Start(Service& service) {
  base::Attempt(base::ShortNameOf(typeid(Service)), [&] {
    if constexpr (requires { service.Init(); })
      service.Init();
    else
      service.Initialize();
  });
}

// One feature's record from the remote settings.
template <class T>
using ConfigSource = liveops::RemoteConfigDataSource<T>;

// A manager and its settings, which are TConfig's own defaults until there are others.
template <class TManager, class TConfig>
struct ConfiguredComposer {
  template <class... Services>
  explicit ConfiguredComposer(liveops::IRemoteConfigProvider& remoteConfig, Services&&... services)
      : config(remoteConfig, TConfig{}), manager(config, std::forward<Services>(services)...) {}
  void Initialize() { Start(manager); }

  ConfigSource<TConfig> config;
  TManager manager;
};

// Modules in the order in which they were made, which is the order in which they are started. They go the other way.
class Composition {
 public:
  Composition() = default;
  Composition(const Composition&) = delete;
  Composition& operator=(const Composition&) = delete;
  ~Composition();

  template <HostComposer T, class... Inputs>
  T& Make(Inputs&&... inputs) {
    auto composer = std::make_shared<T>(std::forward<Inputs>(inputs)...);
    Add(typeid(T), composer, [&composer = *composer] { composer.Initialize(); });
    return *composer;
  }

  // An error that a module lets out ends it: what comes later stays as it is. Says how long each took if the logger's
  // level wants to know.
  void Initialize(foundation::ILogger& logger) const;

 private:
  struct Module {
    std::string name;
    std::shared_ptr<void> composer;
    std::function<void()> initialize;
  };
  void Add(const std::type_info& type, std::shared_ptr<void> composer, std::function<void()> initialize);

  std::vector<Module> modules_;
};

}  // namespace host
