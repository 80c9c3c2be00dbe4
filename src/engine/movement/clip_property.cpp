/*
 * Finds a number or switch of an object by name, then reads and sets it. The object's own parts
 * are tried first and hide fields of the same name; after them come the fields of its components
 * in their order. A part goes through functions of the object, a field through a pointer straight
 * into its component. That pointer is good only while the component lives, so IsAlive has to be
 * asked before Get or Set.
 */
#include "engine/movement/clip_property.h"

#include <array>

#include "engine/engine.h"

namespace engine {

namespace {

constexpr std::string_view axisNames = "xyz", colorNames = "rgba";

// The number of the part that a name like "y" means, or -1.
int IndexOf(std::string_view name, std::string_view names) {
  // Without the check of the size, an empty name or "xy" would be found at 0 and pass for x.
  const auto found = name.size() == 1 ? names.find(name) : names.npos;
  return found == names.npos ? -1 : int(found);
}

}  // namespace

const ClipProperty::Part* ClipProperty::FindPart(std::string_view name) {
  // The number after the two functions holds the axes of the bare name: 4 is z for rotation, 7 is
  // all for scale, and 0 means that an axis must be named.
  static const std::array<Part, 6> parts{{
      {"active", [](const SceneObject& o) { return Vector3(o.IsActiveSelf(), 0); },
       [](SceneObject& o, Vector3 v) { o.SetActive(v.x != 0); }, 1, true},
      {"position", [](const SceneObject& o) { return o.Position(); },
       [](SceneObject& o, Vector3 v) { o.SetPosition(v); }, 0},
      {"anchoredPosition", [](const SceneObject& o) { return Vector3(o.AnchoredPosition()); },
       [](SceneObject& o, Vector3 v) { o.SetAnchoredPosition(v.XY()); }, 0},
      {"rotation", [](const SceneObject& o) { return o.Rotation(); },
       [](SceneObject& o, Vector3 v) { o.SetRotation(v); }, 4},
      {"scale", [](const SceneObject& o) { return o.Scale(); }, [](SceneObject& o, Vector3 v) { o.SetScale(v); }, 7},
      {"size", [](const SceneObject& o) { return Vector3(o.SizeDelta()); },
       [](SceneObject& o, Vector3 v) { o.SetSizeDelta(v.XY()); }, 0},
  }};
  for (const auto& part : parts)
    if (part.name == name) return &part;
  return nullptr;
}

std::optional<ClipProperty> ClipProperty::Find(SceneObject& object, std::string_view name) {
  const auto dot = name.find('.');
  const auto first = name.substr(0, dot), member = dot == name.npos ? std::string_view() : name.substr(dot + 1);
  ClipProperty property;
  if (const auto* part = FindPart(first)) {
    const int axis = IndexOf(member, axisNames);
    property.owner_ = object;
    property.object_ = &object;
    property.part_ = part;
    // A named axis becomes a single bit: "position.y" gives 1 << 1 = 2.
    property.axes_ = axis < 0 ? part->axes : 1u << axis;
    // Turns down "position", which has no axes by itself, and "scale.w", which names none.
    return property.axes_ && (axis >= 0 || member.empty()) ? std::optional(property) : std::nullopt;
  }
  // A failed try leaves both pointers null, so the same property can be tried on the next
  // component.
  for (const auto& component : object.Components())
    if (property.FindField(*component, first, member)) return property;
  // Comes last, so a field that is itself called alpha goes first. The second search has another
  // name and can't come back here.
  if (name == "alpha") return Find(object, "color.a");
  return std::nullopt;
}

bool ClipProperty::FindField(Component& component, std::string_view name, std::string_view member) {
  const auto* type = Engine::Current().Types().TypeOf(component);
  const auto* field = type ? type->FindField(name) : nullptr;
  if (!field) return false;
  void* record = type->record(component);
  const int axis = IndexOf(member, axisNames), channel = IndexOf(member, colorNames);
  if (member.empty()) {
    number_ = field->As<float>(record);
    flag_ = field->As<bool>(record);
  } else if (auto* color = field->As<Color>(record); color && channel >= 0) {
    number_ = std::array{&color->r, &color->g, &color->b, &color->a}[std::size_t(channel)];
  } else if (auto* flat = field->As<Vector2>(record); flat && axis >= 0 && axis < 2) {
    number_ = axis == 0 ? &flat->x : &flat->y;
  } else if (auto* vector = field->As<Vector3>(record); vector && axis >= 0) {
    number_ = std::array{&vector->x, &vector->y, &vector->z}[std::size_t(axis)];
  }
  owner_ = component;
  // Both are still null if the type or member doesn't fit, as with a whole colour or the z of a
  // Vector2.
  return number_ || flag_;
}

float ClipProperty::Get() const {
  if (number_) return *number_;
  if (flag_) return *flag_;
  const auto value = part_->get(*object_);
  // The lowest axis speaks for all: a bare "scale" of (2, 3, 4) reads as 2, while Set writes all
  // three.
  return axes_ & 1 ? value.x : axes_ & 2 ? value.y : value.z;
}

void ClipProperty::Set(float value) const {
  if (number_) {
    *number_ = value;
  } else if (flag_) {
    *flag_ = value >= 0.5f;
  } else if (part_->isSwitch) {
    part_->set(*object_, {float(value >= 0.5f), 0});
  } else {
    // The setter takes three numbers, so the others are read and put back. Curves for position.x
    // and position.y can so move one object without undoing each other.
    auto all = part_->get(*object_);
    if (axes_ & 1) all.x = value;
    if (axes_ & 2) all.y = value;
    if (axes_ & 4) all.z = value;
    part_->set(*object_, all);
  }
}

}  // namespace engine
