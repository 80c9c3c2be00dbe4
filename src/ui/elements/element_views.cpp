/*
 * Ties the control of each row to its model, in both directions. Created listens to the control
 * once and for good, so its handlers look up the model on every call and do nothing without one.
 * Init runs again for each model that SetModel brings: it fills the control and, where the row can
 * change from outside, follows the model's events. ElementView hands a row to the view of the
 * matching model type and hides the others.
 */
#include "ui/elements/element_views.h"

#include "base/context.h"
#include "base/number_format.h"
#include "engine/device/device.h"

namespace ui::elements {

// A handler may give the view another model, so each call keeps its own.

// ---- Label

void LabelElementView::Created() {
  button->clicked.SubscribeForever([this] { Copy(); });
}

void LabelElementView::Init() { label->SetText(base::FormatText(Model()->labelTextFormat, {Model()->textToCopy})); }

void LabelElementView::Copy() const {
  const auto model = Model();
  // Without a model or a text, onCopied isn't called either, so it tells only of a text that was
  // handed over.
  if (!model || model->textToCopy.empty()) return;
  base::Context::Current().Get<engine::Device>().SetClipboard(model->textToCopy);
  if (model->onCopied) model->onCopied();
}

// ---- Button

void ButtonElementView::Created() {
  button->clicked.SubscribeForever([this] {
    if (const auto model = Model(); model && model->onClick) model->onClick();
  });
}

void ButtonElementView::Init() {
  // The base sets and follows the label; without this call a reused view would keep the label of
  // the row before.
  BaseElementViewWithLabelText::Init();
  button->SetInteractable(Model()->Interactable());
  Follow(Model()->onInteractableChanged, [this](bool isInteractable) { button->SetInteractable(isInteractable); });
}

// ---- Toggle

void ToggleElementView::Created() {
  toggle->changed.SubscribeForever([this](bool isOn) { Change(isOn); });
}

void ToggleElementView::Init() {
  BaseElementViewWithLabelText::Init();
  toggle->SetOnSilently(Model()->IsOn());
  Follow(Model()->onValueSetWithoutNotify, [this](bool isOn) { toggle->SetOnSilently(isOn); });
  Follow(Model()->onValueChanged, [this](bool isOn) { toggle->SetOn(isOn); });
}

void ToggleElementView::Change(bool isOn) const {
  const auto model = Model();
  if (!model) return;
  // Runs before SetIsOn, so a handler that reads the model may still meet the earlier state.
  if (model->onValueChangedHandler) model->onValueChangedHandler(isOn);
  model->SetIsOn(isOn);
}

// ---- Drop-down

void DropdownElementView::Created() {
  dropdown->changed.SubscribeForever([this](int index) {
    if (const auto model = Model()) model->Choose(index);
  });
}

void DropdownElementView::Init() {
  BaseElementViewWithLabelText::Init();
  dropdown->SetOptions(Model()->options);
  dropdown->SetValueSilently(Model()->CurrentIndex());
  Follow(Model()->currentIndexChanged, [this] { dropdown->SetValueSilently(Model()->CurrentIndex()); });
}

// ---- Slider

void SliderElementView::Created() {
  slider->changed.SubscribeForever([this](float value) { Change(value); });
}

void SliderElementView::Init() {
  BaseElementViewWithLabelText::Init();
  // The limits go in before the value, so it isn't set while the slider still has those of an
  // earlier row.
  slider->minimum = Model()->min;
  slider->maximum = Model()->max;
  slider->wholeNumbers = Model()->wholeNumbers;
  slider->SetValueSilently(Model()->Value());
  // Written directly, because going through Change would also call the model's handler for a value
  // that nobody chose.
  Show(Model()->Value());
}

void SliderElementView::Change(float value) const {
  const auto model = Model();
  if (!model) return;
  if (model->onValueChangedHandler) model->onValueChangedHandler(value);
  Show(value);
}

void SliderElementView::Show(float value) const {
  const auto& format = Model()->format;
  textValue->SetText(format.empty() ? base::NumberText(value) : base::FormatText(format, {value}));
}

// ---- Input field

void InputFieldElementView::Created() {
  inputField->ended.SubscribeForever([this](const std::string& text) { EndEdit(text); });
}

void InputFieldElementView::Init() {
  BaseElementViewWithLabelText::Init();
  inputField->contentType = Model()->contentType;
  inputField->SetText(Model()->Text());
  Follow(Model()->onValueChanged, [this](const std::string& text) { inputField->SetText(text); });
}

void InputFieldElementView::EndEdit(const std::string& text) const {
  const auto model = Model();
  if (!model) return;
  // The model has the text before the handler runs, the reverse of the toggle's order.
  model->SetText(text);
  if (model->onEndEditHandler) model->onEndEditHandler(text);
}

// ---- Whichever it is

template <class TModel, class TView>
void ElementView::ShowIn(const engine::Ref<TView>& view) const {
  if (!view) return;
  // The cast gives null for another kind of row and for no row at all, and both hide the view.
  // SetModel makes a matching view active again, so a reused cell can change its kind.
  if (auto model = std::dynamic_pointer_cast<TModel>(Model()))
    view->SetModel(std::move(model));
  else
    view->Object().SetActive(false);
}

void ElementView::ModelUpdated() {
  ShowIn<Label>(labelView);
  ShowIn<Button>(buttonView);
  ShowIn<Toggle>(toggleView);
  ShowIn<InputField>(inputFieldView);
  ShowIn<Slider>(sliderView);
  ShowIn<Dropdown>(dropdownView);
}

}  // namespace ui::elements
