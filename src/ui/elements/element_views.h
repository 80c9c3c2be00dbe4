// How the rows of element_models.h are shown. Each view lies on a template with its control; the cell of a list holds
// one of each kind.
#pragma once
#include <memory>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "ui/elements/element_models.h"
#include "ui/widgets/list_view.h"

namespace ui::elements {

// Holds one model for a view, with the subscriptions to its events. SetModel may be called
// repeatedly on the same view: each call ends what the last one began, then lets Init fill the
// control. It needs a real model, as Init reads it unchecked; a control's handler must check,
// since it can run before the first SetModel.
template <class T>
class BaseElementView : public engine::Component {
 public:
  // A reference to the member itself, which SetModel overwrites: copy it before calling code that
  // might do so.
  const std::shared_ptr<T>& Model() const { return model_; }
  // Shows the view, too.
  void SetModel(std::shared_ptr<T> model) {
    // The old subscriptions end before the new model comes in, so no event of the former row
    // reaches a control that already shows the next.
    Forget();
    model_ = std::move(model);
    Object().SetActive(true);
    Init();
  }

 protected:
  virtual void Init() = 0;
  // The handlers capture the view, so they must not outlast it.
  void Destroyed() override { Forget(); }

  // Until it gets another model.
  template <class Event, class Handler>
  void Follow(Event& event, Handler handler) {
    following_.push_back(event.Subscribe(std::move(handler)));
  }

 private:
  void Forget() {
    // Subscriptions go first: their handlers may read Model() unchecked and so must not be
    // callable once it is null.
    following_.clear();
    model_ = nullptr;
  }

  std::shared_ptr<T> model_;
  std::vector<base::Subscription> following_;
};

// For rows whose label can change; T must offer LabelText() and onLabelTextChanged. A view that
// overrides Init has to call this one too, or its label is neither set nor followed.
template <class T>
class BaseElementViewWithLabelText : public BaseElementView<T> {
 public:
  engine::Ref<engine::Text> label;

 protected:
  void Init() override {
    label->SetText(this->Model()->LabelText());
    this->Follow(this->Model()->onLabelTextChanged, [this](const std::string& text) { label->SetText(text); });
  }
};

// Derives from the plain base, because its text is put together from labelTextFormat and
// textToCopy, once for each model, and isn't followed.
class LabelElementView : public BaseElementView<Label> {
 public:
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Text> label;

 protected:
  void Created() override;
  void Init() override;

 private:
  void Copy() const;
};
BOOST_DESCRIBE_STRUCT(LabelElementView, (engine::Component), (button, label))

class ButtonElementView : public BaseElementViewWithLabelText<Button> {
 public:
  engine::Ref<engine::Button> button;

 protected:
  void Created() override;
  void Init() override;
};
// label is listed although it is inherited: engine::Component is the only base described, so the
// members of the templates in between wouldn't be found through it.
BOOST_DESCRIBE_STRUCT(ButtonElementView, (engine::Component), (label, button))

class ToggleElementView : public BaseElementViewWithLabelText<Toggle> {
 public:
  engine::Ref<engine::Toggle> toggle;

 protected:
  void Created() override;
  void Init() override;

 private:
  void Change(bool isOn) const;
};
BOOST_DESCRIBE_STRUCT(ToggleElementView, (engine::Component), (label, toggle))

class DropdownElementView : public BaseElementViewWithLabelText<Dropdown> {
 public:
  engine::Ref<engine::DropDown> dropdown;

 protected:
  void Created() override;
  void Init() override;
};
BOOST_DESCRIBE_STRUCT(DropdownElementView, (engine::Component), (label, dropdown))

class SliderElementView : public BaseElementViewWithLabelText<Slider> {
 public:
  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::Text> textValue;

 protected:
  void Created() override;
  void Init() override;

 private:
  void Change(float value) const;
  void Show(float value) const;
};
BOOST_DESCRIBE_STRUCT(SliderElementView, (engine::Component), (label, slider, textValue))

class InputFieldElementView : public BaseElementViewWithLabelText<InputField> {
 public:
  engine::Ref<engine::TextInput> inputField;

 protected:
  void Created() override;
  void Init() override;

 private:
  void EndEdit(const std::string& text) const;
};
BOOST_DESCRIBE_STRUCT(InputFieldElementView, (engine::Component), (label, inputField))

// Shows whichever kind of row it is given.
class ElementView : public ListViewCell<std::shared_ptr<IElementModel>> {
 public:
  engine::Ref<LabelElementView> labelView;
  engine::Ref<ButtonElementView> buttonView;
  engine::Ref<ToggleElementView> toggleView;
  engine::Ref<InputFieldElementView> inputFieldView;
  engine::Ref<SliderElementView> sliderView;
  engine::Ref<DropdownElementView> dropdownView;

 protected:
  void ModelUpdated() override;

 private:
  // Defined in the .cpp, so it can be used only there. The caller names TModel; TView follows from
  // the argument.
  template <class TModel, class TView>
  void ShowIn(const engine::Ref<TView>& view) const;
};
BOOST_DESCRIBE_STRUCT(ElementView, (engine::Component),
                      (labelView, buttonView, toggleView, inputFieldView, sliderView, dropdownView))

using ElementListView = SimpleListView<ElementView, std::shared_ptr<IElementModel>>;

}  // namespace ui::elements
