#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// All objects there are, and the part of a frame that is theirs.
class Scene {
 public:
  Scene();
  ~Scene();
  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  // What is below it goes with a change of scene.
  SceneObject& Root() { return *root_; }
  // What is below it stays until the end.
  SceneObject& Lasting() { return *lasting_; }
  void DestroyScene() { root_->DestroyChildren(); }

  // An object without a parent: it does nothing until somebody gives it one.
  std::shared_ptr<SceneObject> MakeDetached(std::string name);

  // Wherever in the scene, in the order of the tree; objects that last come first.
  template <class T>
  std::vector<T*> FindAll(Search search = Search::ActiveOnly) const;
  template <class T>
  T* Find(Search search = Search::ActiveOnly) const;
  // The first active one of this name.
  SceneObject* FindObject(std::string_view name) const;

  // All running components of a class or interface, in the order in which they were switched on. The list stays up to
  // date by itself, so that asking every frame costs nothing. Copy it when a loop may switch objects on or off.
  template <class T>
  const std::vector<T*>& Running();

  // Another one whenever something was switched on or off or has moved in the tree.
  std::uint64_t Edition() const { return edition_; }

  // ---- The stages of a frame
  void RunStarts();
  void RunUpdates(float seconds);
  void RunRoutines();
  void RunLateUpdates();
  void ReportSizes();
  void RunDestructions();

  void TellPaused(bool isPaused);
  void TellFocused(bool hasFocus);
  // Everybody hears of the end, then everything is destroyed.
  void Quit();

 private:
  friend class SceneObject;
  friend class Component;
  using Objects = std::vector<std::shared_ptr<SceneObject>>;

  struct RunningListBase {
    virtual ~RunningListBase() = default;
    virtual void Add(Component& component) = 0;
    virtual void Remove(Component& component) = 0;
  };
  template <class T>
  struct RunningList;

  // Components that are called every frame; a gap is left where one went during the calls.
  struct Calls {
    std::vector<Component*> components;
    bool hasGaps = false;
    void Remove(Component& component);
    void Tidy();
  };

  // Every way to be switched on or off ends here.
  void Refresh(SceneObject& top);
  void Refresh(Component& component);
  void SetActive(SceneObject& top, bool isActive);
  static void ListChanged(SceneObject& object, bool isActive, Objects& changed);
  void Create(Component& component);
  void SwitchOn(Component& component);
  void SwitchOff(Component& component);
  void Listen(Component& component);
  void End(const std::shared_ptr<SceneObject>& object);
  void End(Component& component);
  void TellDestroyed(Component& component);
  template <class Callback>
  void Run(Calls& calls, bool Component::* wants, const char* name, Callback callback);
  template <class Callback>
  void Call(Component& component, const char* name, Callback callback);
  template <class Callback>
  void Tell(const char* name, Callback callback);

  std::uint64_t starts_ = 0;  // how often they ran
  std::shared_ptr<SceneObject> lasting_;
  std::shared_ptr<SceneObject> root_;
  std::vector<Ref<Component>> toStart_;
  Calls updates_;
  Calls lateUpdates_;
  std::vector<Ref<Component>> withRoutines_;
  Objects resized_;
  // With the parent, which stays readable until the end.
  std::vector<std::pair<std::shared_ptr<SceneObject>, std::shared_ptr<SceneObject>>> ending_;
  std::vector<Ref<Component>> endingComponents_;
  std::unordered_map<std::type_index, std::unique_ptr<RunningListBase>> running_;
  std::uint64_t edition_ = 1;
  bool isOver_ = false;
};

template <class T>
struct Scene::RunningList : RunningListBase {
  std::vector<T*> all;
  void Add(Component& component) override {
    if (auto* found = dynamic_cast<T*>(&component)) all.push_back(found);
  }
  void Remove(Component& component) override {
    if (auto* found = dynamic_cast<T*>(&component)) std::erase(all, found);
  }
};

template <class T>
const std::vector<T*>& Scene::Running() {
  auto& list = running_[typeid(T)];
  if (!list) {
    list = std::make_unique<RunningList<T>>();
    auto all = FindAll<Component>();
    std::erase_if(all, [](const auto* component) { return !component->isRunning_; });
    std::ranges::sort(all, {}, [](const auto* component) { return component->runningSince_; });
    for (auto* component : all) list->Add(*component);
  }
  return static_cast<RunningList<T>&>(*list).all;
}

template <class T>
std::vector<T*> Scene::FindAll(Search search) const {
  auto all = lasting_->FindAllBelow<T>(search);
  const auto more = root_->FindAllBelow<T>(search);
  all.insert(all.end(), more.begin(), more.end());
  return all;
}

template <class T>
T* Scene::Find(Search search) const {
  T* found = lasting_->FindBelow<T>(search);
  return found ? found : root_->FindBelow<T>(search);
}

}  // namespace engine
