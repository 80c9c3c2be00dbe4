#pragma once
#include <memory>
#include <typeindex>
#include <unordered_map>

namespace engine {

// Native services by their interface. Each always answers: until somebody sets another one, it is the simulation that
// the interface itself offers.
//
//   class IMemoryPlugin {
//    public:
//     virtual ~IMemoryPlugin() = default;
//     virtual MemoryInfo GetMemoryInfo() = 0;
//     static std::shared_ptr<IMemoryPlugin> Simulated();
//   };
class Plugins {
 public:
  template <class Interface>
  Interface& Get() {
    auto& plugin = plugins_[typeid(Interface)];
    if (!plugin) plugin = Interface::Simulated();
    return *static_cast<Interface*>(plugin.get());
  }

  template <class Interface>
  void Set(std::shared_ptr<Interface> plugin) {
    plugins_[typeid(Interface)] = std::move(plugin);
  }

 private:
  std::unordered_map<std::type_index, std::shared_ptr<void>> plugins_;
};

}  // namespace engine
