#include "engine/ui/interface.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/ui/selectable.h"

namespace engine {

Interface::Interface(Engine& engine) : engine_(engine), pointer_(engine) {
  engine.AddStep(Stage::Input, [this] { HandleInput(); });
  engine.AddStep(Stage::Layout, [this] { MakeLayouts(); });
}

void Interface::HandleInput() {
  pointer_.Dispatch();
  if (engine_.Input().WasPressed(Key::Escape)) backPressed();
}

void Interface::MakeLayouts() {
  for (auto* area : engine_.Scene().Running<SafeArea>()) area->Fit(UnsafeEdges());
  for (auto* control : engine_.Scene().Running<Selectable>()) control->Refresh();
  layouts_.Run(engine_.Scene());
}

Edges Interface::UnsafeEdges() const {
  const auto pixels = engine_.Display().PixelSize();
  if (safeArea.IsEmpty() || pixels.x <= 0) return {};
  const Edges outside{safeArea.x, pixels.y - safeArea.Max().y, pixels.x - safeArea.Max().x, safeArea.y};
  return outside * (engine_.Camera().ScreenSize().x / pixels.x);
}

void SafeArea::Enabled() { Fit(Engine::Current().Interface().UnsafeEdges()); }

void SafeArea::Fit(Edges unsafe) { Object().SetRectInParent(RectPlacement::Filling(unsafe)); }

}  // namespace engine
