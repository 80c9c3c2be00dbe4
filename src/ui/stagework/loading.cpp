/*
 * Makes visual components from templates through a replaceable loader, and finds the children of
 * containers ahead of time. Precache searches the objects below a container, then replaces its
 * three lists where their contents differ. Nested containers are handled by their own Precache on
 * the way, so inner ones are finished before outer ones.
 */
#include "ui/stagework/loading.h"

#include <algorithm>

#include "base/context.h"

namespace ui::stagework {

namespace {

struct CurrentLoader {
  std::shared_ptr<ILoader> loader = std::make_shared<DefaultLoader>();
};

// Whatever their order.
bool ContainSameElements(const Container::Children& a, const Container::Children& b) {
  return a.size() == b.size() && std::ranges::is_permutation(a, b);
}

// Tells whether the list changed. If only the order differs, the list stays as it is, and so does
// its order.
bool Replace(Container::Children& list, const Container::Children& found) {
  if (ContainSameElements(list, found)) return false;
  list = found;
  return true;
}

// Goes down depth first and collects each visual component once, leaving out the container itself.
// A nested container is listed, but what lies below its object is not: if A holds B and B holds a
// button, A lists B and B lists the button.
void Search(engine::SceneObject& object, Container& container, Container::Children& results,
            const std::function<void(Container&)>& onPrecached) {
  Container* nested = nullptr;
  for (const auto& component : object.Components()) {
    auto* found = dynamic_cast<VisualComponent*>(component.get());
    if (!found || found == &container) continue;
    if (std::ranges::find(results, found) == results.end()) results.emplace_back(found);
    if (!nested) nested = dynamic_cast<Container*>(found);
  }
  // Two containers on one object would look for each other for ever: the children belong to the outer search.
  if (nested && &object != &container.Object()) return Precache(*nested, onPrecached);
  for (const auto& child : object.Children()) Search(*child, container, results, onPrecached);
}

}  // namespace

void DefaultLoader::Load(const engine::Template& original, engine::SceneObject& container, Pick pick,
                         const Found& onLoaded, bool initialize) {
  auto& loaded = pick(engine::Instantiate(original, container));
  // Initialised before onLoaded hears of it; with initialize false that is left to the caller.
  if (initialize && !loaded.IsInitialized()) loaded.Initialize();
  onLoaded(loaded);
}

void Loader::SetLoader(std::shared_ptr<ILoader> loader) {
  base::Context::Current().Get<CurrentLoader>().loader = std::move(loader);
}

ILoader& Loader::Current() { return *base::Context::Current().Get<CurrentLoader>().loader; }

void Precache(Container& container, const std::function<void(Container&)>& onPrecached) {
  Container::Children results;
  Search(container.Object(), container, results, onPrecached);
  Container::Children interactives;
  std::ranges::copy_if(results, std::back_inserter(interactives),
                       [](const auto& each) { return dynamic_cast<IInteractive*>(each.Get()) != nullptr; });
  bool hasChanged = Replace(container.initialisables, results);
  // The operator |= always evaluates its right side, so this list is replaced even if the first
  // has already changed; || would skip it.
  hasChanged |= Replace(container.tickables, results);
  hasChanged |= Replace(container.interactives, interactives);
  // Silent if all three lists already held the same children, so a repeated run over an unchanged
  // tree reports nothing.
  if (hasChanged && onPrecached) onPrecached(container);
}

}  // namespace ui::stagework
