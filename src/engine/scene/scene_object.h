#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/kept.h"
#include "engine/math.h"
#include "engine/scene/component.h"
#include "engine/scene/rect_placement.h"
#include "engine/scene/ref.h"

namespace engine {

enum class Keep { WorldPlacement, LocalPlacement };
enum class Search { ActiveOnly, InactiveToo };

// A thing in the scene: a place in the tree, a place in space, and components. Its parent owns it; everybody else
// holds a Ref.
class SceneObject final : public base::Kept {
 public:
  // ---- The tree
  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  // "Root/Panel/Title", for messages.
  std::string Path() const;
  engine::Scene& Scene() const { return scene_; }

  SceneObject* Parent() const { return parent_; }
  // In drawing order. Copy the list when a loop may add or destroy children.
  const std::vector<std::shared_ptr<SceneObject>>& Children() const { return children_; }
  // Throws Destroyed if this is gone, as does SetParent.
  SceneObject& AddChild(std::string name);
  void SetParent(SceneObject& parent, Keep keep = Keep::WorldPlacement);
  bool IsWithin(const SceneObject& other) const;
  // "Panel/Title", counted from here; "" is the object itself.
  SceneObject* FindChild(std::string_view path) const;
  int SiblingIndex() const;
  // Beyond the end means last.
  void SetSiblingIndex(int index);
  void MoveToBack() { SetSiblingIndex(0); }
  void MoveToFront() { SetSiblingIndex(1 << 30); }

  // ---- Life
  bool IsActiveSelf() const { return isActiveSelf_; }
  // It and all above it are.
  bool IsActive() const { return isActive_; }
  void SetActive(bool active);
  // At the end of the frame; but from now on it is neither drawn, laid out, touched nor updated, and no child.
  void Destroy();
  // Only for who rebuilds children within one call.
  void DestroyNow();
  void DestroyChildren();
  bool IsBeingDestroyed() const { return isEnding_; }
  // Made, or given its first parent, since this frame's Starts: its own come in the next frame.
  bool IsNew() const;

  // ---- Components, found by class or interface
  template <class T>
  T& Add() {
    auto component = std::make_unique<T>();
    T& added = *component;
    Attach(std::move(component));
    return added;
  }
  Component& Attach(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

  template <class T>
  T* Find() const;
  // Throws if there is none.
  template <class T>
  T& Get() const;
  template <class T>
  T& GetOrAdd() {
    T* found = Find<T>();
    return found ? *found : Add<T>();
  }
  // Here or on the nearest object above.
  template <class T>
  T* FindAbove() const;
  // Here or below, parents first.
  template <class T>
  T* FindBelow(Search search = Search::ActiveOnly) const;
  template <class T>
  std::vector<T*> FindAllBelow(Search search = Search::ActiveOnly) const;

  // ---- Place within the parent
  Vector3 Position() const;
  Vector3 Rotation() const { return placement_.rotation; }
  Vector3 Scale() const { return placement_.scale; }
  void SetPosition(Vector3 position);
  void SetRotation(Vector3 degrees);
  void SetScale(Vector3 scale);
  void SetScale(float scale) { SetScale({scale, scale, scale}); }

  // ---- Place in the world
  const Matrix4& ToWorld() const;
  Vector3 WorldPosition() const { return ToWorld().Point({}); }
  Vector3 WorldRotation() const { return ToWorld().Decomposed().rotation; }
  Vector3 WorldScale() const { return ToWorld().Decomposed().scale; }
  void SetWorldPosition(Vector3 position);
  void SetWorldRotation(Vector3 degrees);

  // ---- The rectangle, if it belongs to the interface; its place in the parent follows from it
  bool HasRect() const { return rect_ != nullptr; }
  const RectPlacement& RectInParent() const;
  void SetRectInParent(const RectPlacement& rect);
  Vector2 AnchoredPosition() const { return RectInParent().position; }
  void SetAnchoredPosition(Vector2 position);
  Vector2 SizeDelta() const { return RectInParent().size; }
  void SetSizeDelta(Vector2 size);
  // Whatever the anchors are.
  void SetSize(Vector2 size);
  Vector2 Size() const { return Area().Size(); }
  // In its own space, whose origin is the pivot. Empty for an object without a rectangle.
  Rect Area() const;
  // Lower left, upper left, upper right, lower right.
  std::array<Vector3, 4> WorldCorners() const;

 private:
  friend class engine::Scene;
  friend class Component;
  struct RectState {
    RectPlacement placement;
    Vector2 size;
    Vector2 reportedSize{-1, -1};
    bool isStale = true;
    bool isListed = false;
  };

  SceneObject(engine::Scene& scene, std::string name);

  Rect ParentArea() const;
  void MarkNew();
  void MarkMoved();
  void MarkResized();
  void UpdateRect() const;
  void SetToWorld(const Matrix4& matrix);
  std::shared_ptr<SceneObject> LeaveParent();
  template <class Visit>
  bool VisitBelow(Search search, const Visit& visit) const;

  engine::Scene& scene_;
  std::uint64_t madeAfterStarts_;  // so many had run
  std::string name_;
  SceneObject* parent_ = nullptr;
  std::vector<std::shared_ptr<SceneObject>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  std::vector<std::unique_ptr<Component>> removed_;
  bool isActiveSelf_ = true;
  bool isActive_ = false;
  bool isEnding_ = false;

  mutable Placement placement_;
  mutable Matrix4 toWorld_;
  mutable bool hasMoved_ = true;
  std::unique_ptr<RectState> rect_;
};

template <class T>
T* SceneObject::Find() const {
  for (const auto& component : components_)
    if (auto* found = dynamic_cast<T*>(component.get()); found && !component->isEnding_) return found;
  return nullptr;
}

template <class T>
T& SceneObject::Get() const {
  if (T* found = Find<T>()) return *found;
  throw std::logic_error(Path() + " has no " + TypeName(typeid(T)));
}

template <class T>
T* SceneObject::FindAbove() const {
  for (auto* object = this; object; object = object->parent_)
    if (T* found = object->Find<T>()) return found;
  return nullptr;
}

// Stops when `visit` returns true.
template <class Visit>
bool SceneObject::VisitBelow(Search search, const Visit& visit) const {
  if (search == Search::ActiveOnly && !isActive_) return false;
  for (const auto& component : components_)
    if (!component->isEnding_ && visit(*component)) return true;
  for (const auto& child : children_)
    if (child->VisitBelow(search, visit)) return true;
  return false;
}

template <class T>
T* SceneObject::FindBelow(Search search) const {
  T* found = nullptr;
  VisitBelow(search, [&](Component& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
  return found;
}

template <class T>
std::vector<T*> SceneObject::FindAllBelow(Search search) const {
  std::vector<T*> all;
  VisitBelow(search, [&](Component& component) {
    if (auto* found = dynamic_cast<T*>(&component)) all.push_back(found);
    return false;
  });
  return all;
}

}  // namespace engine
