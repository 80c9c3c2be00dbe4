/*
 * Keeps the index of the chosen text and opens a list with one item for each option, made from a
 * template. All changes of the index go through SetValueSilently, which also sets the caption. New
 * options close an open list, whose items still stand for the old ones.
 */
#include "engine/ui/drop_down.h"

#include <algorithm>

namespace engine {

void DropDown::Enabled() {
  Selectable::Enabled();
  SetValueSilently(value);
}

void DropDown::Disabled() {
  CloseList();
  Selectable::Disabled();
}

void DropDown::SetOptions(std::vector<std::string> newOptions) {
  CloseList();
  options = std::move(newOptions);
  SetValueSilently(value);
}

void DropDown::SetValue(int index) {
  const int before = value;
  SetValueSilently(index);
  // Compared after clamping: with three options and 2 chosen, SetValue(7) stays at 2 and tells
  // nobody.
  if (value != before) changed(value);
}

void DropDown::SetValueSilently(int index) {
  // Without options the upper bound would be -1, so it is raised to 0.
  value = std::clamp(index, 0, std::max(0, int(options.size()) - 1));
  if (caption) caption->SetText(options.empty() ? "" : options[std::size_t(value)]);
}

void DropDown::Open() {
  if (IsOpen() || !IsRunning() || !IsInteractable()) return;
  list_ = CreateDropdownList(list);
  const auto& opened = list_->Get<DropDownList>();
  for (int index = 0; index < int(options.size()); ++index) AddItem(opened, index);
  if (opened.ground) opened.ground->clicked.SubscribeForever([this] { CloseList(); });
}

void DropDown::AddItem(const DropDownList& opened, int index) {
  const auto& item = Instantiate(opened.item, *opened.items);
  auto& label = *item.FindBelow<Text>(Search::InactiveToo);
  label.SetText(options[std::size_t(index)]);
  if (index == value) label.color = opened.chosenColor;
  item.Get<Button>().clicked.SubscribeForever([this, index] {
    CloseList();
    SetValue(index);
  });
}

void DropDown::CloseList() {
  // Emptied before the object is destroyed, so a second call finds nothing to close.
  if (auto* opened = std::exchange(list_, {}).Get()) opened->Destroy();
}

}  // namespace engine
