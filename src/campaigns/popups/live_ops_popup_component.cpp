/*
 * Fills a popup's elements from a creative's layout and, the other way round, describes the
 * popup's own elements as a manifest. The internal name ties a component to its layout. Closing
 * runs through one path: any closer's signal reaches Close, which tells the popup's listeners.
 */
#include "campaigns/popups/live_ops_popup_component.h"

#include <algorithm>
#include <optional>

#include "campaigns/logger.h"
#include "campaigns/popups/basic_elements.h"
#include "engine/scene/scene_object.h"
#include "ui/sounds.h"

namespace campaigns {

namespace {

// The first match wins. The pointer leads into the model and lasts no longer than its layout.
const AnyElementLayout* FindLayoutElement(const CreativeModel& model, const std::string& internalName) {
  const auto found = std::find_if(model.layout.begin(), model.layout.end(),
                                  [&](const auto& element) { return InternalNameOf(element) == internalName; });
  return found == model.layout.end() ? nullptr : &*found;
}

void AddElementsBelow(const engine::SceneObject& object, std::vector<BaseElementManifest>& elements) {
  for (const auto& child : object.Children()) {
    // An index, not a pointer, since a later push_back may move the elements.
    std::optional<std::size_t> container;
    for (const auto& component : child->Components()) {
      const auto* element = dynamic_cast<const BaseLiveOpsPopupElementComponent*>(component.get());
      if (!element || element->internalName.empty()) continue;  // nobody could fill it
      elements.push_back(element->CreateElementManifest());
      if (elements.back().components) container = elements.size() - 1;
    }
    // Children go into the container's list if there is one, otherwise into the same list as their
    // parent. A text inside a plain object inside a container is thus listed directly under the
    // container.
    AddElementsBelow(*child, container ? *elements[*container].components : elements);
  }
}

}  // namespace

void LiveOpsPopupComponent::Show(const CreativeModel& model, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                                 ILiveOpsProcessDelegate& processDelegate, ILiveOpsLogger& logger) {
  for (auto* element : Object().FindAllBelow<BaseLiveOpsPopupElementComponent>()) {
    // An element without a layout is logged and left as it is, and the others are still filled.
    if (const auto* elementLayout = FindLayoutElement(model, element->internalName))
      element->Populate(*elementLayout, layoutInteractivity, processDelegate);
    else
      logger.LogError("[QLXLiveOps][Popup] Can't find layoutElement for component (" + element->internalName +
                      ") in creative (" + Object().Name() + ").");
  }
  for (auto* icon : Object().FindAllBelow<LiveOpsCreativeIconButtonComponent>()) icon->Populate(layoutInteractivity);
  // Each Show adds subscriptions to closers_, so a second one on the same popup would make a
  // single tap close it twice.
  for (auto* closer : Object().FindAllBelow<ICreativeClose>())
    closers_.push_back(closer->closed.Subscribe([this] { Close(); }));
  ui::PlaySound(openSound);
}

void LiveOpsPopupComponent::Close() {
  ui::PlaySound(closeSound);
  // Comes last, so nothing here touches the popup once its listeners have run.
  closed();
}

bool LiveOpsPopupComponent::BackPressed() {
  auto* close = Object().FindBelow<CreativeCloseComponent>();
  // Acts like a tap on the close button: the creative hears of it first, then the subscription
  // from Show calls Close. Without such a button the result is false and the popup stays.
  if (close) close->OnClose();
  return close != nullptr;
}

std::vector<BaseElementManifest> LiveOpsPopupComponent::GetLayout() const {
  std::vector<BaseElementManifest> elements;
  AddElementsBelow(Object(), elements);
  return elements;
}

}  // namespace campaigns
