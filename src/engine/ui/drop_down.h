#pragma once
#include <string>
#include <vector>

#include "base/event.h"
#include "engine/scene/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace engine {

// What a drop-down opens. Its object hangs below that of the drop-down.
class DropDownList : public Component {
 public:
  Ref<SceneObject> items;
  Template item;       // with a button, and a text in it
  Ref<Button> ground;  // around the list: closes it
  Color chosenColor;   // of the text
};
BOOST_DESCRIBE_STRUCT(DropDownList, (Component), (items, item, ground, chosenColor))

// One of several texts, chosen from a list.
class DropDown : public Selectable, public IClickHandler {
 public:
  std::vector<std::string> options;  // change them by SetOptions
  int value = 0;                     // the index of the chosen one; change it by SetValue
  Ref<Text> caption;
  Template list = "DropDownList";
  base::Event<int> changed;

  void SetOptions(std::vector<std::string> newOptions);
  void SetValue(int index);
  // Nobody is told.
  void SetValueSilently(int index);

  bool IsOpen() const { return static_cast<bool>(list_); }
  void Open();
  void CloseList();
  void PointerClicked(const PointerEvent&) override { Open(); }

 protected:
  // Override it for a list that needs something of its own.
  virtual SceneObject& CreateDropdownList(const Template& original) { return Instantiate(original, Object()); }

  void Enabled() override;
  void Disabled() override;

 private:
  void AddItem(const DropDownList& opened, int index);

  Ref<SceneObject> list_;
};
BOOST_DESCRIBE_STRUCT(DropDown, (Selectable), (options, value, caption, list, changed))

}  // namespace engine
