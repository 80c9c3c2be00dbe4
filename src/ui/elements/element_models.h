// Rows for lists of switches, buttons and fields, as plain data: what a row shows, and what happens when somebody uses
// it. A view follows each change that its model has an event for.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/event.h"
#include "engine/ui/text_input.h"

namespace ui::elements {

struct IElementModel {
  virtual ~IElementModel() = default;
};
using Elements = std::vector<std::shared_ptr<IElementModel>>;

// A text. A tap copies a part of it.
struct Label : IElementModel {
  explicit Label(std::string format, std::string copied = {})
      : labelTextFormat(std::move(format)), textToCopy(std::move(copied)) {}

  std::string labelTextFormat;  // {0} is what can be copied
  std::string textToCopy;       // nothing: a tap does nothing
  std::function<void()> onCopied;
};

class BaseElementModelWithLabelText : public IElementModel {
 public:
  explicit BaseElementModelWithLabelText(std::string labelText) : labelText_(std::move(labelText)) {}

  base::Event<const std::string&> onLabelTextChanged;

  const std::string& LabelText() const { return labelText_; }
  void SetLabelText(std::string text) {
    if (std::exchange(labelText_, std::move(text)) != labelText_) onLabelTextChanged(labelText_);
  }

 private:
  std::string labelText_;
};

class Button : public BaseElementModelWithLabelText {
 public:
  explicit Button(std::string labelText, std::function<void()> clicked = {})
      : BaseElementModelWithLabelText(std::move(labelText)), onClick(std::move(clicked)) {}

  std::function<void()> onClick;
  base::Event<bool> onInteractableChanged;

  bool Interactable() const { return interactable_; }
  void SetInteractable(bool isInteractable) {
    if (std::exchange(interactable_, isInteractable) != isInteractable) onInteractableChanged(isInteractable);
  }

 private:
  bool interactable_ = true;
};

class Toggle : public BaseElementModelWithLabelText {
 public:
  explicit Toggle(std::string labelText, bool isOn = false, std::function<void(bool)> changed = {})
      : BaseElementModelWithLabelText(std::move(labelText)), onValueChangedHandler(std::move(changed)), isOn_(isOn) {}

  std::function<void(bool)> onValueChangedHandler;  // for changes made through the control
  base::Event<bool> onValueSetWithoutNotify;
  base::Event<bool> onValueChanged;

  bool IsOn() const { return isOn_; }
  // A control that shows it takes part, so its handler is called.
  void SetIsOn(bool isOn) {
    if (std::exchange(isOn_, isOn) != isOn) onValueChanged(isOn);
  }
  void SetIsOnWithoutNotify(bool isOn) {
    onValueSetWithoutNotify(isOn);
    isOn_ = isOn;
  }

 private:
  bool isOn_;
};

class Dropdown : public BaseElementModelWithLabelText {
 public:
  using Chosen = std::function<void(std::int32_t index, const std::string& option)>;

  Dropdown(std::string labelText, std::vector<std::string> itsOptions, std::int32_t currentIndex = 0,
           Chosen changed = {})
      : BaseElementModelWithLabelText(std::move(labelText)),
        options(std::move(itsOptions)),
        onValueChanged(std::move(changed)),
        currentIndex_(currentIndex) {}

  const std::vector<std::string> options;
  Chosen onValueChanged;
  base::Event<> currentIndexChanged;

  std::int32_t CurrentIndex() const { return currentIndex_; }
  void SetCurrentIndex(std::int32_t index) {
    currentIndex_ = index;
    currentIndexChanged();
  }
  // By the control, which shows it already.
  void Choose(std::int32_t index) {
    if (onValueChanged) onValueChanged(index, options.at(std::size_t(index)));
    currentIndex_ = index;
  }

 private:
  std::int32_t currentIndex_;
};

class Slider : public BaseElementModelWithLabelText {
 public:
  Slider(std::string labelText, float minimum, float maximum, float value, std::function<void(float)> changed = {})
      : BaseElementModelWithLabelText(std::move(labelText)),
        min(minimum),
        max(maximum),
        onValueChangedHandler(std::move(changed)),
        value_(value) {}

  float min;
  float max;
  bool wholeNumbers = false;
  std::string format;  // of the value beside the control: "{0:F2}"
  std::function<void(float)> onValueChangedHandler;

  // What the control begins with; it doesn't follow the finger.
  float Value() const { return value_; }
  // Nothing happens if it is almost the same.
  void SetValue(float value);

 private:
  float value_;
};

class InputField : public BaseElementModelWithLabelText {
 public:
  using ContentType = engine::TextInput::ContentType;

  InputField(std::string labelText, ContentType type, std::string text, std::function<void(std::string)> ended = {})
      : BaseElementModelWithLabelText(std::move(labelText)),
        contentType(type),
        onEndEditHandler(std::move(ended)),
        text_(std::move(text)) {}

  ContentType contentType;
  std::function<void(std::string)> onEndEditHandler;  // also when nothing was changed
  base::Event<const std::string&> onValueChanged;

  const std::string& Text() const { return text_; }
  void SetText(std::string text) {
    if (std::exchange(text_, std::move(text)) != text_) onValueChanged(text_);
  }

 private:
  std::string text_;
};

}  // namespace ui::elements
