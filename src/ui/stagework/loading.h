#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/scene/templates.h"
#include "ui/stagework/container.h"

namespace ui::stagework {

// Makes components of this library from templates; the new one goes to `onLoaded` before Load returns.
class ILoader {
 public:
  using Found = std::function<void(VisualComponent&)>;
  // Takes the component that is wanted from the new object; throws if there is none.
  using Pick = VisualComponent& (*)(const engine::SceneObject& object);

  virtual ~ILoader() = default;
  virtual void Load(const engine::Template& original, engine::SceneObject& container, Pick pick, const Found& onLoaded,
                    bool initialize) = 0;
};

class DefaultLoader final : public ILoader {
 public:
  void Load(const engine::Template& original, engine::SceneObject& container, Pick pick, const Found& onLoaded,
            bool initialize) override;
};

// Reserved for templates that have an address instead of a name.
class AssetAddressLoader final : public ILoader {
 public:
  void Load(const engine::Template&, engine::SceneObject&, Pick, const Found&, bool) override {
    throw std::logic_error("loading by address is not implemented");
  }
};

// The program's loader, which can be replaced.
class Loader {
 public:
  static void SetLoader(std::shared_ptr<ILoader> loader);

  template <class T>
  static void Load(const engine::Template& original, engine::SceneObject& container,
                   const std::function<void(T&)>& onLoaded, bool initialize = true) {
    Current().Load(
        original, container, [](const engine::SceneObject& object) -> VisualComponent& { return object.Get<T>(); },
        [&](VisualComponent& loaded) { onLoaded(dynamic_cast<T&>(loaded)); }, initialize);
  }

 private:
  static ILoader& Current();
};

// Finds what belongs to a container, so that it needn't search when it runs. A container within it is found too, and
// done first, but what lies below that belongs to that one alone. `onPrecached` hears of each whose lists have changed.
void Precache(Container& container, const std::function<void(Container&)>& onPrecached = {});

// Below each root, the uppermost components of a kind: what lies below one isn't searched.
template <class T>
void AddTopmostComponents(engine::SceneObject& object, engine::Search search, std::vector<T*>& results) {
  if (search == engine::Search::ActiveOnly && !object.IsActive()) return;
  T* found = object.Find<T>();
  if (found && std::find(results.begin(), results.end(), found) == results.end()) {
    results.push_back(found);
    return;
  }
  for (const auto& child : object.Children()) AddTopmostComponents(*child, search, results);
}

template <class T>
std::vector<T*> GetTopmostComponents(engine::Search search, const std::vector<engine::SceneObject*>& roots) {
  std::vector<T*> results;
  for (auto* root : roots) AddTopmostComponents(*root, search, results);
  return results;
}

template <class T>
std::vector<T*> GetTopmostComponentsInScene(engine::Scene& scene, engine::Search search) {
  return GetTopmostComponents<T>(search, {&scene.Root()});
}

}  // namespace ui::stagework
