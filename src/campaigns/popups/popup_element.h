#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "base/event.h"
#include "campaigns/popups/layout_interactivity.h"
#include "campaigns/records/layout.h"
#include "engine/scene/scene_object.h"

namespace campaigns {

class ILiveOpsProcessDelegate;

// A part of a popup that a campaign fills: the layout has a value for its name.
class BaseLiveOpsPopupElementComponent : public engine::Component {
 public:
  std::string internalName;
  std::string description;  // for those who write layouts

  virtual ElementTypeManifest ElementType() const = 0;
  virtual BaseElementManifest CreateElementManifest() const { return {internalName, description, ElementType(), {}}; }

  // Throws if the value is meant for another kind of element.
  void Populate(const AnyElementLayout& elementLayout, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
                ILiveOpsProcessDelegate& processDelegate) {
    layoutInteractivity_ = std::move(layoutInteractivity);
    PopulateInternal(elementLayout, processDelegate);
  }

 protected:
  virtual void PopulateInternal(const AnyElementLayout& elementLayout, ILiveOpsProcessDelegate& processDelegate) = 0;

  const std::shared_ptr<ILayoutInteractivity>& LayoutInteractivity() const { return layoutInteractivity_; }
  // Tells the creative what the player did here; one without a place in the layout has nobody to tell.
  void Interact() const {
    if (const auto told = layoutInteractivity_) told->Interact(internalName, ElementType());
  }

 private:
  std::shared_ptr<ILayoutInteractivity> layoutInteractivity_;
};
BOOST_DESCRIBE_STRUCT(BaseLiveOpsPopupElementComponent, (engine::Component), (internalName, description))

// An element whose value is a record of the layout, which also says what kind of element it is.
template <class TLayoutValue>
class PopupElement : public BaseLiveOpsPopupElementComponent {
 public:
  ElementTypeManifest ElementType() const override {
    return base::EnumFromText<ElementTypeManifest>(TLayoutValue::type).value();
  }

 protected:
  virtual void PopulateInternal(const TLayoutValue& value, ILiveOpsProcessDelegate& processDelegate) = 0;

 private:
  void PopulateInternal(const AnyElementLayout& elementLayout, ILiveOpsProcessDelegate& processDelegate) final {
    const auto* layout = std::get_if<ElementLayout<TLayoutValue>>(&elementLayout);
    if (!layout)
      throw std::invalid_argument("The layout's \"" + internalName + "\" is no " + std::string(TLayoutValue::type));
    PopulateInternal(layout->value.value_or(TLayoutValue{}), processDelegate);
  }

  BOOST_DESCRIBE_CLASS(PopupElement, (BaseLiveOpsPopupElementComponent), (), (), ())
};

// A part of an element that fills itself from the element's value. Several make up what the element shows.
template <class TLayoutValue>
class BaseContainerElementComponent : public engine::Component {
 public:
  virtual void Populate(const TLayoutValue& value, ILiveOpsProcessDelegate& processDelegate) = 0;

 protected:
  void Show(bool isShown) { Object().SetActive(isShown); }
  void Hide() { Show(false); }

 private:
  BOOST_DESCRIBE_CLASS(BaseContainerElementComponent, (engine::Component), (), (), ())
};

template <class TLayoutValue, class TPart>
void PopulateParts(const std::vector<engine::Ref<TPart>>& parts, const TLayoutValue& value,
                   ILiveOpsProcessDelegate& processDelegate) {
  for (const auto& part : parts)
    if (part) part->Populate(value, processDelegate);
}

// What ends a popup.
class ICreativeClose {
 public:
  virtual ~ICreativeClose() = default;
  base::Event<> closed;
};

}  // namespace campaigns
