/*
 * Keeps the tree of objects together with their placement and rectangles. Changes to the tree
 * adjust the child lists first and then call Refresh on the scene, which may run callbacks. World
 * matrices and rectangles are computed when asked for: MarkMoved and MarkResized pass marks down
 * the tree, and ToWorld and UpdateRect clear them, beginning with the parent. An object's position
 * follows from its rectangle if it has one, so code that reads the position calls UpdateRect
 * first.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>

#include "engine/scene/scene.h"

namespace engine {

SceneObject::SceneObject(engine::Scene& scene, std::string name)
    : scene_(scene), madeAfterStarts_(scene.starts_), name_(std::move(name)) {}

// True until the next RunStarts is through, counted from when the object was made or, if it was
// detached, given a parent.
bool SceneObject::IsNew() const { return madeAfterStarts_ == scene_.starts_; }

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + name_ : name_; }

SceneObject& SceneObject::AddChild(std::string name) {
  auto child = scene_.MakeDetached(std::move(name));
  child->SetParent(*this, engine::Keep::LocalPlacement);
  return *child;
}

void SceneObject::SetParent(SceneObject& parent, engine::Keep keep) {
  if (parent.IsWithin(*this)) throw std::logic_error(parent.Path() + " is part of " + Path());
  if (!parent.IsAlive()) throw Destroyed(parent.Path());
  if (isEnding_) return;
  // Read while the old parent still holds; SetToWorld turns it into a placement under the new one.
  const auto before = keep == engine::Keep::WorldPlacement ? ToWorld() : Matrix4();
  if (!parent_) MarkNew();
  // Holds the object while no list of children does.
  const auto self = parent_ ? LeaveParent() : std::static_pointer_cast<SceneObject>(shared_from_this());
  parent_ = &parent;
  parent.children_.push_back(self);
  MarkMoved();
  MarkResized();
  if (keep == engine::Keep::WorldPlacement) SetToWorld(before);
  // Last, because callbacks may run here and should find the object in its new place.
  scene_.Refresh(*this);
}

void SceneObject::MarkNew() {
  madeAfterStarts_ = scene_.starts_;
  for (const auto& child : children_) child->MarkNew();
}

// Leaves parent_ as it is: SetParent overwrites it, and a destroyed object can still read its
// parent until the end.
std::shared_ptr<SceneObject> SceneObject::LeaveParent() {
  ++scene_.edition_;
  auto& siblings = parent_->children_;
  const auto place = siblings.begin() + SiblingIndex();
  auto self = std::move(*place);
  siblings.erase(place);
  return self;
}

bool SceneObject::IsWithin(const SceneObject& other) const {
  for (auto* object = this; object; object = object->parent_)
    if (object == &other) return true;
  return false;
}

// Takes one name per call: "Panel/Title" looks for "Panel" and hands "Title" on to it. If the rest
// isn't found there, the next sibling of the same name is tried. An empty path means the object
// itself.
SceneObject* SceneObject::FindChild(std::string_view path) const {
  if (path.empty()) return const_cast<SceneObject*>(this);
  const auto slash = path.find('/');
  const auto name = path.substr(0, slash);
  const auto rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
  for (const auto& child : children_)
    if (child->name_ == name)
      if (auto* found = child->FindChild(rest)) return found;
  return nullptr;
}

int SceneObject::SiblingIndex() const {
  if (!parent_) return 0;
  const auto& siblings = parent_->children_;
  return int(std::find_if(siblings.begin(), siblings.end(), [this](auto& each) { return each.get() == this; }) -
             siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  if (!parent_ || isEnding_) return;
  auto& siblings = parent_->children_;
  auto self = LeaveParent();
  // The index counts without the object itself. Moving A of A, B, C to 2 leaves B, C and appends
  // A; 9 is clamped to the same place.
  siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), std::move(self));
}

void SceneObject::SetActive(bool active) {
  if (isEnding_ || isActiveSelf_ == active) return;
  isActiveSelf_ = active;
  scene_.Refresh(*this);
}

// Does nothing for the tops of the scene and for detached objects, which have no parent.
// Components stop running at once through Refresh, but Destroyed follows when the queue is worked
// off.
void SceneObject::Destroy() {
  if (!parent_ || isEnding_) return;
  isEnding_ = true;
  isActiveSelf_ = false;
  auto parent = std::static_pointer_cast<SceneObject>(parent_->shared_from_this());
  const auto self = LeaveParent();
  // The queue owns the parent too, so parent_ stays readable even if the parent is destroyed
  // meanwhile.
  scene_.ending_.emplace_back(self, std::move(parent));
  scene_.Refresh(*this);
}

void SceneObject::DestroyNow() {
  Destroy();
  const auto found = std::find_if(scene_.ending_.begin(), scene_.ending_.end(),
                                  [this](const auto& ending) { return ending.first.get() == this; });
  if (found == scene_.ending_.end()) return;
  // Taken out of the queue before End, since callbacks may add to the queue, and so that
  // RunDestructions doesn't end the object again.
  const auto [self, parent] = std::move(*found);
  scene_.ending_.erase(found);
  scene_.End(self);
}

void SceneObject::DestroyChildren() {
  // Over a copy, because Destroy takes the child out of children_.
  for (const auto& child : std::vector(children_)) child->Destroy();
}

Component& SceneObject::Attach(std::unique_ptr<Component> component) {
  Component& added = *component;
  added.object_ = this;
  components_.push_back(std::move(component));
  // In an inactive object the component waits; SetActive creates it when the object is switched
  // on.
  if (isActive_) {
    scene_.Create(added);
    scene_.Refresh(added);
  }
  return added;
}

// ---- Placement

Vector3 SceneObject::Position() const {
  UpdateRect();
  return placement_.position;
}

void SceneObject::SetPosition(Vector3 position) {
  // The rectangle's offset moves by the same way, or the next UpdateRect would bring the old
  // position back. From (10, 20) to (15, 20) it grows by (5, 0). Position() also clears a stale
  // rectangle before the new value is stored.
  if (rect_) rect_->placement.position += (position - Position()).XY();
  placement_.position = position;
  MarkMoved();
}

void SceneObject::SetRotation(Vector3 degrees) {
  placement_.rotation = degrees;
  MarkMoved();
}

void SceneObject::SetScale(Vector3 scale) {
  placement_.scale = scale;
  MarkMoved();
}

const Matrix4& SceneObject::ToWorld() const {
  if (hasMoved_) {
    UpdateRect();
    const auto inParent = Matrix4::Of(placement_);
    // The parent's matrix is brought up to date first, so an object without the mark has no marked
    // object above it. MarkMoved relies on this when it stops early.
    toWorld_ = parent_ ? parent_->ToWorld() * inParent : inParent;
    hasMoved_ = false;
  }
  return toWorld_;
}

void SceneObject::SetWorldPosition(Vector3 position) {
  SetPosition(parent_ ? parent_->ToWorld().Inverse().Point(position) : position);
}

void SceneObject::SetWorldRotation(Vector3 degrees) {
  if (!parent_) return SetRotation(degrees);
  // Takes the parent's rotation out of the wanted one, so that both together give the given
  // degrees in the world.
  const auto turned = Matrix4::Turned(parent_->WorldRotation()).Inverse() * Matrix4::Turned(degrees);
  SetRotation(turned.Decomposed().rotation);
}

void SceneObject::SetToWorld(const Matrix4& matrix) {
  const auto placement = (parent_ ? parent_->ToWorld().Inverse() * matrix : matrix).Decomposed();
  SetPosition(placement.position);
  SetRotation(placement.rotation);
  SetScale(placement.scale);
}

// Whatever has moved, all below it has: so a mark that is already there ends the walk.
void SceneObject::MarkMoved() {
  if (hasMoved_) return;
  hasMoved_ = true;
  for (const auto& child : children_) child->MarkMoved();
}

// ---- Rectangles

const RectPlacement& SceneObject::RectInParent() const {
  if (!rect_) throw std::logic_error(Path() + " has no rectangle");
  return rect_->placement;
}

void SceneObject::SetRectInParent(const RectPlacement& rect) {
  if (!rect_) {
    rect_ = std::make_unique<RectState>();
    // A new rectangle must not begin as stale, or MarkResized would return before it marks the
    // children.
    rect_->isStale = false;
  }
  // While reportedSize.x is negative, even an equal placement goes on to MarkResized.
  if (rect_->placement == rect && rect_->reportedSize.x >= 0) return;
  rect_->placement = rect;
  MarkResized();
}

// The most frequent change, and a cheap one: it resizes nobody.
void SceneObject::SetAnchoredPosition(Vector2 position) {
  const auto way = position - AnchoredPosition();
  SetPosition(Position() + way);
}

void SceneObject::SetSizeDelta(Vector2 size) {
  auto rect = RectInParent();
  rect.size = size;
  SetRectInParent(rect);
}

// In this order nothing is rounded once the size is right, or a layout would never be done.
void SceneObject::SetSize(Vector2 size) { SetSizeDelta(SizeDelta() + (size - Size())); }

Rect SceneObject::Area() const {
  if (!rect_) return {};
  UpdateRect();
  // Relative to the pivot, which is the origin of the object: a size of 200 by 100 with the pivot
  // (0.5, 0) has its corner at (-100, 0).
  const auto corner = -(rect_->size * rect_->placement.pivot);
  return {corner.x, corner.y, rect_->size.x, rect_->size.y};
}

std::array<Vector3, 4> SceneObject::WorldCorners() const {
  const auto area = Area();
  const auto& toWorld = ToWorld();
  auto corner = [&](Vector2 share) { return toWorld.Point(area.At(share)); };
  return {corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})};
}

Rect SceneObject::ParentArea() const { return parent_ ? parent_->Area() : Rect{}; }

void SceneObject::MarkResized() {
  if (!rect_) return;
  // Before the check for stale: an object that became stale while inactive must still be listed
  // when it is switched on.
  if (isActive_ && !std::exchange(rect_->isListed, true))
    scene_.resized_.push_back(std::static_pointer_cast<SceneObject>(shared_from_this()));
  if (std::exchange(rect_->isStale, true)) return;
  MarkMoved();
  for (const auto& child : children_) child->MarkResized();
}

void SceneObject::UpdateRect() const {
  if (!rect_ || !rect_->isStale) return;
  const auto parent = ParentArea();
  const auto pivot = rect_->placement.PivotIn(parent);
  // With anchors (0, 0) and (1, 1) and a size of (-20, -10), a parent of 200 by 100 gives 180 by
  // 90.
  rect_->size = rect_->placement.SizeIn(parent);
  // The rectangle decides x and y; the depth stays what was set.
  placement_.position = {pivot, placement_.position.z};
  rect_->isStale = false;
}

}  // namespace engine
