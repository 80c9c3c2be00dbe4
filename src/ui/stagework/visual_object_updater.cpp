/*
 * Starts and ticks an object's component, or its VisualObject when there is no such component.
 * Created finds both and settles whether this updater ticks at all; Initialize runs there or in
 * Start, as initializeOn says. Move returns whether more ticks are needed.
 */
#include "ui/stagework/visual_object_updater.h"

#include <map>

#include "ui/stagework/container.h"
#include "ui/stagework/logger.h"

namespace ui::stagework {

void VisualObjectUpdater::Created() {
  visualObject_ = Object().Find<VisualObject>();
  visualComponent_ = Object().Find<VisualComponent>();
  if (!autoInitialize && autoTick) {
    Logger::LogWarning("Disabled 'Auto Tick' on VisualObject <b>" + Object().Name() +
                       "</b> as 'Auto Initialize' is disabled, but is required to tick the object.");
    autoTick = false;
  }
  if (autoInitialize && initializeOn == StartupPhase::OnCreate) Initialize();
  autoTick = autoTick && !IsTickedByContainer();
}

void VisualObjectUpdater::Start() {
  if (autoInitialize && initializeOn == StartupPhase::BeforeFirstUpdate) Initialize();
}

// The search begins at the parent, so a container on this very object doesn't count.
bool VisualObjectUpdater::IsTickedByContainer() const {
  return Object().Parent() && Object().Parent()->FindAbove<Container>();
}

void VisualObjectUpdater::Initialize() {
  if (auto* container = Object().Find<Container>()) return container->Initialize();
  // Sorted by InitializeOrder; a multimap keeps components of equal order in the sequence in which
  // the object lists them.
  std::multimap<int, IInitialisable*> all;
  for (const auto& component : Object().Components())
    if (auto* found = dynamic_cast<IInitialisable*>(component.get())) all.emplace(found->InitializeOrder(), found);
  for (const auto& [order, each] : all) {
    if (each->IsInitialized())
      autoInitialize = false;
    else
      each->Initialize();
  }
  // Components that were initialised before count too: the looks are initialised directly only if
  // none was found.
  if (!all.empty()) return;
  if (visualObject_) return visualObject_->Initialize();
  Logger::LogWarning("VisualObjectUpdater attempted to call Initialize() on " + Object().Name() +
                     ", which has no Stagework components attached. VisualObjectUpdater can be safely removed from "
                     "this object.");
}

bool VisualObjectUpdater::Move(float seconds) {
  if (!autoTick) return false;
  if (visualComponent_) {
    visualComponent_->Tick(seconds);
    return visualComponent_->NeedsTicks();
  }
  if (visualObject_) visualObject_->Tick(seconds);
  return visualObject_ && visualObject_->NeedsTicks();
}

}  // namespace ui::stagework
