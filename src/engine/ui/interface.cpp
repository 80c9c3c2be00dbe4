/*
 * Adds two steps to the engine's frame. The input step hands out touches and then deals with the
 * back key; the layout step fits safe areas, refreshes controls and runs the layouts last, on the
 * rectangles set before.
 */
#include "engine/ui/interface.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"

namespace engine {

Interface::Interface(Engine& engine) : engine_(engine), pointer_(engine) {
  engine.AddStep(Stage::Input, [this] { HandleInput(); });
  engine.AddStep(Stage::Layout, [this] { MakeLayouts(); });
}

void Interface::HandleInput() {
  pointer_.Dispatch();
  if (engine_.Input().WasPressed(Key::Escape) && !IsBackTaken()) backPressed();
}

bool Interface::IsBackTaken() {
  const auto handlers = engine_.Scene().Running<IBackHandler>();
  // Asked from last to first, and no further once one has taken it.
  return std::any_of(handlers.rbegin(), handlers.rend(), [](auto* handler) { return handler->BackPressed(); });
}

void Interface::MakeLayouts() {
  for (auto* area : engine_.Scene().Running<SafeArea>()) area->Fit(UnsafeEdges());
  RefreshControls();
  layouts_.Run(engine_.Scene());
}

// Whether a control is disabled is plain data here and in the groups above it.
void Interface::RefreshControls() {
  auto& scene = engine_.Scene();
  // The edition is part of the hash, so a changed tree refreshes the controls even if no switch
  // was touched.
  auto states = HashOf(scene.Edition());
  for (const auto* group : scene.Running<CanvasGroup>()) boost::hash_combine(states, group->isInteractable);
  for (const auto* control : scene.Running<Selectable>()) boost::hash_combine(states, control->interactable);
  if (std::exchange(seenStates_, states) == states) return;
  const auto& running = scene.Running<Selectable>();
  // A copy of references, as a refresh may change the scene and end controls further down the
  // list.
  for (const auto& control : std::vector<Ref<Selectable>>(running.begin(), running.end()))
    if (control) control->Refresh();
}

Edges Interface::UnsafeEdges() const {
  const auto& facts = base::Context::Current().Get<Device>().Facts();
  const auto [safe, pixels] = std::pair(facts.safeArea, facts.pixelSize);
  if (safe.IsEmpty() || pixels.x <= 0) return {};
  const Edges outside{safe.x, pixels.y - safe.Max().y, pixels.x - safe.Max().x, safe.y};
  // From pixels to screen units: with 1000 pixels across 500 units, an edge of 100 pixels becomes
  // 50.
  return outside * (engine_.Camera().ScreenSize().x / pixels.x);
}

void SafeArea::Enabled() { Fit(Engine::Current().Interface().UnsafeEdges()); }

void SafeArea::Fit(Edges unsafe) { Object().SetRectInParent(RectPlacement::Filling(unsafe)); }

}  // namespace engine
