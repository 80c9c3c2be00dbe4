/*
 * Flattens the tree below a canvas into pieces, the graphics in drawing order, and levels, which
 * hold the fading, clipping and touch state the pieces share. The lists are made anew only when
 * the tree or a canvas's place in the order has changed, while the levels' values are worked out
 * at each drawing and each touch. Drawing goes through the pieces forwards and touches go
 * backwards, so what was drawn last is hit first. A canvas drawn with an outer one keeps its lists
 * empty and leaves its graphics to that one.
 */
#include "engine/ui/canvas.h"

#include <algorithm>
#include <ranges>

#include "engine/engine.h"

namespace engine {

namespace {

template <class T>
T* RunningOn(const SceneObject& object) {
  T* found = object.Find<T>();
  return found && found->IsRunning() ? found : nullptr;
}

Rect OnScreen(const SceneObject& object, const Camera& camera) {
  const auto corners = object.WorldCorners();
  return Rect::Between(camera.ToScreen(corners[0]).XY(), camera.ToScreen(corners[2]).XY());
}

}  // namespace

// ---- Its place

Canvas* Canvas::OuterCanvas() const { return Object().Parent() ? Object().Parent()->FindAbove<Canvas>() : nullptr; }

// Climbs until a canvas has a place of its own or none is further out.
Sorting Canvas::ShownAt() const {
  const auto* outer = OuterCanvas();
  return overridesSorting || !outer ? sorting : outer->ShownAt();
}

void Canvas::Created() {
  if (!Object().HasRect()) Object().SetRectInParent(RectPlacement::Filling());
}

void Canvas::Enabled() {
  // A canvas that was outermost before may now lie within another, and must then no longer follow
  // the screen.
  screenResized_ = {};
  if (OuterCanvas()) return;
  FitScreen();
  screenResized_ = Engine::Current().screenResized.Subscribe([this] { FitScreen(); });
}

void Canvas::FitScreen() {
  Object().SetRectInParent({.size = Engine::Current().Camera().ScreenSize()});
  // With 100 units to one of the world, a screen 800 units wide becomes 8 wide in the world.
  Object().SetScale(1 / canvasUnits);
}

// ---- What it holds

bool Canvas::IsListed() const {
  // The edition has to be compared first: once the tree has changed, the canvases in inner_ may be
  // gone. The switches are compared one by one because setting such a plain field leaves the
  // edition as it is.
  return edition_ == Object().Scene().Edition() &&
         std::ranges::all_of(inner_, [](const Inner& each) { return each.canvas->overridesSorting == each.isApart; });
}

void Canvas::Refresh() {
  if (IsListed()) return;
  edition_ = Object().Scene().Edition();
  levels_.clear();
  pieces_.clear();
  // The canvas itself is among them, so that its own switch is noticed as well.
  inner_ = {{this, overridesSorting}};
  isDrawnWithOuter_ = !overridesSorting && OuterCanvas();
  if (!isDrawnWithOuter_) List(Object(), AddGroupsAbove());
}

int Canvas::AddLevel(Level level) {
  levels_.push_back(level);
  return int(levels_.size()) - 1;
}

// A canvas apart still fades with what it belongs to, but no mask cuts it.
int Canvas::AddGroupsAbove() {
  int level = AddLevel({.outer = -1});
  std::vector<CanvasGroup*> groups;
  for (auto* object = Object().Parent(); object; object = object->Parent())
    if (auto* group = RunningOn<CanvasGroup>(*object)) groups.push_back(group);
  // Groups were found from the inside out, but a level must come after the one it refers to, so
  // they are added in reverse.
  for (auto* group : groups | std::views::reverse) level = AddLevel({.outer = level, .group = group});
  return level;
}

// The level is passed by value: what an object adds holds for itself and its children, not for its
// siblings.
void Canvas::List(const SceneObject& object, int level) {
  if (!object.IsActive()) return;
  Graphic* graphic = nullptr;
  const Mask* mask = nullptr;
  for (const auto& component : object.Components()) {
    if (auto* canvas = dynamic_cast<Canvas*>(component.get())) {
      // A canvas that isn't running hides its object and all below it.
      if (!canvas->IsRunning()) return;
      // Noted even if it is apart and lists its own graphics, so that joining this one later is
      // noticed.
      if (canvas != this) inner_.push_back({canvas, canvas->overridesSorting});
      if (canvas != this && canvas->overridesSorting) return;
    } else if (!component->IsRunning()) {
      continue;
    } else if (auto* shown = dynamic_cast<Graphic*>(component.get())) {
      graphic = shown;
    } else if (auto* group = dynamic_cast<CanvasGroup*>(component.get())) {
      level = AddLevel({.outer = level, .group = group});
    } else if (auto* shape = dynamic_cast<Mask*>(component.get())) {
      mask = shape;
    }
  }
  // Waits until all components are seen, so a group on the same object counts wherever it stands
  // among them. The mask's level comes after, so it cuts the children but not the graphic on its
  // own object.
  if (graphic) pieces_.push_back({graphic, level});
  if (mask) level = AddLevel({.outer = level, .mask = mask});
  for (const auto& child : object.Children()) List(*child, level);
}

void Canvas::UpdateLevels(const Camera& camera) {
  // In the order of the list, which puts each level after its outer one, whose values are then
  // already fresh.
  for (auto& level : levels_) UpdateLevel(level, camera);
}

void Canvas::UpdateLevel(Level& level, const Camera& camera) const {
  const auto screen = camera.ScreenSize();
  const Level free{.outer = -1, .clip = {0, 0, screen.x, screen.y}};
  const auto& outer = level.outer < 0 ? free : levels_[std::size_t(level.outer)];
  level.alpha = outer.alpha;
  level.clip = outer.clip;
  level.ellipse = outer.ellipse;
  level.takesTouches = outer.takesTouches;
  if (level.group) {
    const bool isFree = level.group->ignoresGroupsAbove;
    // Within an outer alpha of 0.5, a group of 0.5 gives 0.25, or 0.5 if it ignores the groups
    // above.
    level.alpha = level.group->alpha * (isFree ? 1 : level.alpha);
    level.takesTouches = level.group->blocksTouches && (isFree || level.takesTouches);
  }
  if (!level.mask) return;
  const auto area = OnScreen(level.mask->Object(), camera);
  level.clip = Intersection(level.clip, area);
  // Rectangles narrow from level to level, while a round mask puts its ellipse in place of the
  // outer one.
  if (level.mask->isRound) level.ellipse = area;
}

// ---- What it does

void Canvas::Draw(Painter& painter, const Camera& usual) {
  Refresh();
  if (isDrawnWithOuter_) return;
  const auto& camera = shownBy ? *shownBy : usual;
  UpdateLevels(camera);
  const auto screen = camera.ScreenSize();
  std::pair clip(Rect{0, 0, screen.x, screen.y}, Rect());
  painter.PushClip(clip.first);
  for (const auto& [graphic, place] : pieces_) {
    const auto& level = levels_[std::size_t(place)];
    if (level.alpha <= 0 || !graphic->HasStarted()) continue;
    // One clip is pushed at any time and replaced only when it differs, so neighbours on the same
    // level share it and a single PopClip at the end suffices.
    if (const std::pair own(level.clip, level.ellipse); own != clip) {
      painter.PopClip();
      painter.PushClip(level.clip, level.ellipse);
      clip = own;
    }
    painter.SetTransform(camera.ProjectionToScreen() * graphic->Object().ToWorld());
    graphic->Draw(painter, graphic->tint.WithAlpha(graphic->tint.a * level.alpha));
  }
  painter.PopClip();
}

void Canvas::AddHits(Vector2 screenPoint, std::vector<TouchHit>& hits) {
  Refresh();
  if (isDrawnWithOuter_) return;
  UpdateLevels(Engine::Current().Camera());
  for (const auto& [graphic, place] : pieces_ | std::views::reverse) {
    const auto& level = levels_[std::size_t(place)];
    if (!graphic->takesTouches || !graphic->HasStarted() || !level.takesTouches || !level.clip.Contains(screenPoint))
      continue;
    const auto& object = graphic->Object();
    if (!object.Area().Contains(PointIn(object, screenPoint))) continue;
    // The nearest canvas decides, which may be an inner one drawn with this: it needs a receiver
    // of its own.
    const auto* canvas = object.FindAbove<Canvas>();
    if (RunningOn<InputReceiver>(canvas->Object())) hits.push_back({graphic, sorting});
  }
}

}  // namespace engine
