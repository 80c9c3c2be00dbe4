/*
 * Passes initialising, ticking and interactivity on to a container's children, and reports back
 * once they are done. The three lists are separate, so a child may be ticked without being
 * interactive; AddChild fills them according to what the child can do. Screen adds events that
 * repeat those of its two sequences with the screen as their argument.
 */
#include "ui/stagework/container.h"

#include <algorithm>
#include <memory>

#include "base/waits.h"
#include "ui/stagework/visual_object_updater.h"

namespace ui::stagework {

void Container::Initialize() {
  VisualComponent::Initialize();
  for (const auto& child : Children(initialisables))
    if (child && !child->IsInitialized()) child->Initialize();
  SetInteractive(true, true);
}

// The list may change under way.
void Container::Tick(float deltaTime) {
  VisualComponent::Tick(deltaTime);
  // A child removed during the loop is still ticked this once, as the copy holds it.
  tickablesBuffer_ = tickables;
  for (const auto& child : tickablesBuffer_)
    if (child) child->Tick(deltaTime);
}

bool Container::NeedsTicks() const {
  return VisualComponent::NeedsTicks() ||
         std::ranges::any_of(tickables, [](const auto& child) { return child && child->NeedsTicks(); });
}

void Container::SetInteractive(bool interactive, bool instant) {
  isInteractive_ = interactive;
  struct Missing {
    std::size_t starts, completions;
  };
  // Empty references are dropped before counting: one that never reports would keep the counters
  // above zero.
  auto children = interactives;
  std::erase_if(children, [](const auto& child) { return !child; });
  if (children.empty()) {
    setInteractiveStart(*this, interactive);
    setInteractiveComplete(*this, interactive);
    return;
  }
  // Shared by the handlers of all children. With three children each counter goes 3, 2, 1, 0, and
  // only the last report raises the container's own event. Both start at the full number, so a
  // child that finishes at once can't end the count early.
  const auto missing = std::make_shared<Missing>(children.size(), children.size());
  const engine::Ref<Container> self(*this);
  for (const auto& child : children) {
    auto& changed = dynamic_cast<IInteractive&>(*child);
    // Subscribed before SetInteractive is called, because a child may raise its events within that
    // call, as an empty container does.
    changed.setInteractiveStart.SubscribeOnce([self, interactive, missing](IInteractive&, bool) {
      if (--missing->starts == 0 && self) self->setInteractiveStart(*self, interactive);
    });
    changed.setInteractiveComplete.SubscribeOnce([self, interactive, missing](IInteractive&, bool) {
      if (--missing->completions == 0 && self) self->setInteractiveComplete(*self, interactive);
    });
    changed.SetInteractive(interactive, instant);
  }
}

base::Task<> Container::InteractiveSet() const {
  std::vector<base::Task<>> changes;
  for (const auto& child : interactives)
    if (child) changes.push_back(dynamic_cast<const IInteractive&>(*child).InteractiveSet());
  return changes.empty() ? base::Task<>::FromResult() : base::WhenAll(std::move(changes));
}

void Container::AddChild(VisualComponent& child) {
  initialisables.emplace_back(child);
  if (!child.IsInitialized()) child.Initialize();
  tickables.emplace_back(child);
  // A child that isn't interactive is left out, as SetInteractive casts each entry by reference
  // and would throw on it.
  if (dynamic_cast<IInteractive*>(&child)) interactives.emplace_back(child);
  // The new child may need ticks while the updater is at rest.
  if (auto* updater = Object().Find<VisualObjectUpdater>()) updater->Wake();
}

void Container::RemoveChild(VisualComponent& child) {
  // Takes the child out of each list that holds it, but neither destroys nor deactivates it.
  for (auto* list : {&initialisables, &tickables, &interactives})
    if (const auto found = std::ranges::find(*list, &child); found != list->end()) list->erase(found);
}

bool Container::ContainsChild(const VisualComponent& child) const {
  const auto holds = [&](const Children& list) {
    return std::ranges::any_of(list, [&](const auto& each) { return each == &child; });
  };
  return holds(initialisables) || holds(tickables) || holds(interactives);
}

void Screen::Initialize() {
  Container::Initialize();
  // These subscriptions are never withdrawn, so a second Initialize would raise each event twice.
  opened.start.SubscribeForever([this] { openStart(*this); });
  opened.complete.SubscribeForever([this] { openComplete(*this); });
  closed.start.SubscribeForever([this] { closeStart(*this); });
  closed.complete.SubscribeForever([this] { closeComplete(*this); });
}

}  // namespace ui::stagework
