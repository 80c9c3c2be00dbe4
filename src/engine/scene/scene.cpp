/*
 * Switches components on and off, calls them in the stages of a frame and ends them. Changes to
 * the tree come in through Refresh, which compares what an object or component should be with what
 * it is and acts on the difference; SwitchOn and SwitchOff then keep the running lists and the
 * call lists in step. Callbacks may change the tree and these lists under way, so loops go by
 * index or over copies and hold memory through KeepAlive. Destroyed objects wait in a queue for
 * RunDestructions, unless DestroyNow takes them out earlier.
 */
#include "engine/scene/scene.h"

#include <algorithm>
#include <utility>

#include "base/attempt.h"

namespace engine {

namespace {

void ListTree(const std::shared_ptr<SceneObject>& object, std::vector<std::shared_ptr<SceneObject>>& list) {
  list.push_back(object);
  for (const auto& child : object->Children()) ListTree(child, list);
}

// Depth first, and an inactive child hides its whole branch. The object that the search begins at
// is not compared itself.
SceneObject* FindNamed(const SceneObject& object, std::string_view name) {
  for (const auto& child : object.Children()) {
    if (!child->IsActive()) continue;
    if (child->Name() == name) return child.get();
    if (auto* found = FindNamed(*child, name)) return found;
  }
  return nullptr;
}

}  // namespace

// The constructor of an object reads starts_, which is therefore declared before these two
// members.
Scene::Scene() : lasting_(MakeDetached("Lasting")), root_(MakeDetached("Scene")) {
  lasting_->isActive_ = root_->isActive_ = true;
}

Scene::~Scene() { Quit(); }

std::shared_ptr<SceneObject> Scene::MakeDetached(std::string name) {
  return std::shared_ptr<SceneObject>(new SceneObject(*this, std::move(name)));
}

SceneObject* Scene::FindObject(std::string_view name) const {
  auto* found = FindNamed(*lasting_, name);
  return found ? found : FindNamed(*root_, name);
}

template <class Callback>
void Scene::Call(Component& component, const char* name, Callback callback) {
  base::Attempt([&] { return component.Object().Path() + ": " + name; }, [&] { callback(component); });
}

// ---- Switching on and off

void Scene::Refresh(SceneObject& top) {
  const bool isTop = &top == root_.get() || &top == lasting_.get();
  // A detached object has no parent and is no top, so it counts as inactive whatever its own
  // switch says.
  const bool isActive = top.isActiveSelf_ && (isTop || (top.parent_ && top.parent_->isActive_));
  if (isActive != top.isActive_) SetActive(top, isActive);
}

// Two passes over the changed objects: the first creates their components, the second switches
// them on or off. So a component can rely on its neighbours in a new tree having had Created when
// its Enabled comes.
void Scene::SetActive(SceneObject& top, bool isActive) {
  Objects changed;
  ListChanged(top, isActive, changed);
  // Callbacks may change the tree: what they have already switched is skipped, and lists may grow under way.
  for (const auto& object : changed) {
    if (isActive) object->MarkResized();
    for (std::size_t i = 0; isActive && object->isActive_ && i < object->components_.size(); ++i)
      Create(*object->components_[i]);
  }
  for (const auto& object : changed)
    for (std::size_t i = 0; i < object->components_.size(); ++i) Refresh(*object->components_[i]);
}

void Scene::ListChanged(SceneObject& object, bool isActive, Objects& changed) {
  object.isActive_ = isActive;
  changed.push_back(std::static_pointer_cast<SceneObject>(object.shared_from_this()));
  // A child that is switched off itself was inactive before and remains so, with everything below
  // it.
  for (const auto& child : object.children_)
    if (child->isActiveSelf_) ListChanged(*child, isActive, changed);
}

void Scene::Create(Component& component) {
  if (component.isEnding_ || std::exchange(component.wasCreated_, true)) return;
  Call(component, "Created", [](auto& each) { each.Created(); });
}

void Scene::Refresh(Component& component) {
  const bool isRunning =
      component.isEnabled_ && component.wasCreated_ && component.object_->isActive_ && !component.isEnding_;
  if (isRunning != component.isRunning_) isRunning ? SwitchOn(component) : SwitchOff(component);
}

void Scene::SwitchOn(Component& component) {
  component.isRunning_ = true;
  // Running() sorts by this number when it builds a list late, which gives the same order as if
  // the list had existed from the start.
  component.runningSince_ = ++edition_;
  for (auto& [type, list] : running_) list->Add(component);
  if (component.hasStarted_)
    Listen(component);
  else
    toStart_.emplace_back(component);
  // Last, when the lists are complete: the callback may switch the component off again, and
  // SwitchOff must find it there.
  Call(component, "Enabled", [](auto& each) { each.Enabled(); });
}

// An entry in toStart_ is left alone here. RunStarts skips it while the component is off, and if
// the component was switched on twice, hasStarted_ stops the second entry.
void Scene::SwitchOff(Component& component) {
  component.isRunning_ = false;
  ++edition_;
  for (auto& [type, list] : running_) list->Remove(component);
  updates_.Remove(component);
  lateUpdates_.Remove(component);
  component.StopRoutines();
  Call(component, "Disabled", [](auto& each) { each.Disabled(); });
}

void Scene::Listen(Component& component) {
  if (component.updates_) updates_.components.push_back(&component);
  if (component.updatesLate_) lateUpdates_.components.push_back(&component);
}

void Scene::Calls::Remove(Component& component) {
  const auto found = std::find(components.begin(), components.end(), &component);
  if (found == components.end()) return;
  *found = nullptr;
  hasGaps = true;
}

void Scene::Calls::Tidy() {
  if (std::exchange(hasGaps, false)) std::erase(components, nullptr);
}

// ---- The stages of a frame

void Scene::RunStarts() {
  // Whoever is created by a Start gets its own in the same frame.
  for (std::size_t i = 0; i < toStart_.size(); ++i) {
    // A copy, because Start may append to toStart_ and move its elements.
    const auto component = toStart_[i];
    if (!component || !component->isRunning_ || std::exchange(component->hasStarted_, true)) continue;
    const auto memory = component->KeepAlive();
    // Before Start, so that a component which switches itself off in Start is taken out of the
    // call lists again.
    Listen(*component);
    Call(*component, "Start", [](auto& each) { each.Start(); });
  }
  toStart_.clear();
  // From now on IsNew is false for the objects made up to here.
  ++starts_;
}

template <class Callback>
void Scene::Run(Calls& calls, bool Component::* wants, const char* name, Callback callback) {
  // Components added during the calls wait for the next frame. With 3 listed, one that is switched
  // off and on again by its neighbour leaves a gap and comes back as the fourth, beyond the count.
  const auto count = calls.components.size();
  for (std::size_t i = 0; i < count; ++i) {
    auto* component = calls.components[i];
    if (!component) continue;
    const auto memory = component->KeepAlive();
    // The base versions of Update and LateUpdate set this mark. If it is set after the call, the
    // callback is not overridden, and Listen will not list the component for it again.
    component->isIdle_ = false;
    Call(*component, name, callback);
    if (!component->isIdle_) continue;
    component->*wants = false;
    calls.Remove(*component);
  }
  calls.Tidy();
}

void Scene::RunUpdates(float seconds) {
  Run(updates_, &Component::updates_, "Update", [seconds](auto& each) { each.Update(seconds); });
}

void Scene::RunLateUpdates() {
  Run(lateUpdates_, &Component::updatesLate_, "LateUpdate", [](auto& each) { each.LateUpdate(); });
}

void Scene::RunRoutines() {
  const auto count = withRoutines_.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto component = withRoutines_[i];
    if (!component || !component->isRunning_) continue;
    const auto memory = component->KeepAlive();
    component->routines_->Step();
  }
  // Components that are merely switched off keep their place; those that were destroyed go.
  std::erase_if(withRoutines_, [](const auto& component) { return !component; });
}

void Scene::ReportSizes() {
  // A callback may resize others; who never settles is heard again in the next frame.
  for (int round = 0; round < 8 && !resized_.empty(); ++round)
    for (const auto& object : std::exchange(resized_, {})) {
      auto& rect = *object->rect_;
      // Cleared before the callbacks, so that a resize made by one of them can list the object
      // again for the next round.
      rect.isListed = false;
      // An inactive object is dropped here; SetActive marks it again when it is switched on.
      if (!object->isActive_ || object->Size() == rect.reportedSize) continue;
      rect.reportedSize = object->Size();
      for (std::size_t i = 0; i < object->components_.size(); ++i)
        if (object->components_[i]->isRunning_)
          Call(*object->components_[i], "Resized", [](auto& each) { each.Resized(); });
    }
}

void Scene::RunDestructions() {
  // Destroyed callbacks may destroy more, so this repeats until both queues stay empty.
  while (!ending_.empty() || !endingComponents_.empty()) {
    for (const auto& component : std::exchange(endingComponents_, {}))
      if (component) End(*component);
    for (const auto& [object, parent] : std::exchange(ending_, {})) End(object);
  }
}

void Scene::End(Component& component) {
  const auto memory = component.KeepAlive();
  TellDestroyed(component);
  component.Kept::Destroy();
  auto& object = *component.object_;
  // Looked up after the callbacks, which may have changed the list. The component then moves to
  // removed_, so its memory stays with the object.
  const auto place = std::find_if(object.components_.begin(), object.components_.end(),
                                  [&](const auto& each) { return each.get() == &component; });
  object.removed_.push_back(std::move(*place));
  object.components_.erase(place);
}

void Scene::End(const std::shared_ptr<SceneObject>& top) {
  Objects all;
  ListTree(top, all);
  // From here on nobody can take a part of the tree elsewhere.
  for (const auto& object : all) object->isEnding_ = true;
  for (const auto& object : all)
    for (std::size_t i = 0; i < object->components_.size(); ++i) TellDestroyed(*object->components_[i]);
  // References are still good during the callbacks; now they all read as empty.
  all.clear();
  ListTree(top, all);
  for (const auto& object : all) {
    // Somebody may still hold the object when its parent's memory is gone.
    object->parent_ = nullptr;
    object->isEnding_ = true;
    object->Kept::Destroy();
    for (const auto& component : object->components_) component->Kept::Destroy();
  }
}

void Scene::TellDestroyed(Component& component) {
  // Destroyed by the callback of another one, while the whole tree is being switched off.
  if (component.isRunning_) SwitchOff(component);
  // Clearing the mark makes a second call harmless, and a component that never had Created doesn't
  // hear Destroyed either.
  if (std::exchange(component.wasCreated_, false)) Call(component, "Destroyed", [](auto& each) { each.Destroyed(); });
}

// ---- What everybody hears

template <class Callback>
void Scene::Tell(const char* name, Callback callback) {
  // Gathered beforehand as references, so that one callback may destroy or switch off a component
  // whose turn is still to come.
  std::vector<Ref<Component>> all;
  for (auto* component : FindAll<Component>())
    if (component->isRunning_) all.emplace_back(component);
  for (const auto& component : all) {
    if (!component || !component->isRunning_) continue;
    const auto memory = component->KeepAlive();
    Call(*component, name, callback);
  }
}

void Scene::TellPaused(bool isPaused) {
  Tell("Paused", [isPaused](auto& each) { each.Paused(isPaused); });
}

void Scene::TellFocused(bool hasFocus) {
  Tell("Focused", [hasFocus](auto& each) { each.Focused(hasFocus); });
}

void Scene::Quit() {
  // The destructor calls this too, so an earlier Quit must leave it nothing to do.
  if (std::exchange(isOver_, true)) return;
  Tell("Quitting", [](auto& each) { each.Quitting(); });
  for (const auto& top : {root_, lasting_}) {
    // Switched off as a whole first, so that Disabled reaches the tree before the first Destroyed.
    SetActive(*top, false);
    End(top);
  }
  // For what was already queued, or was destroyed by the callbacks above.
  RunDestructions();
}

}  // namespace engine
