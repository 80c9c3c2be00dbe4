/*
 * Keeps the rows of each tab and a model for its button; choosing a tab swaps the rows and
 * disables that button alone. Binding adds buttons to those already there, so Clear must come
 * before another set is bound.
 */
#include "ui/elements/debug_list_view_with_tabs.h"

namespace ui::elements {

void AddButton(const engine::Template& original, engine::SceneObject& content, std::shared_ptr<Button> model) {
  Instantiate(original, content).Get<ButtonElementView>().SetModel(std::move(model));
}

void DebugListViewWithTabs::BindModelsToTab(Tabs itemsWithTabs) {
  tabToModelsList_ = std::move(itemsWithTabs);
  for (const auto& [name, items] : tabToModelsList_) {
    // The name is copied into the handler, which runs long after the loop.
    tabModels_.push_back(std::make_shared<Button>(name, [this, tab = name] { SetCurrentTab(tab); }));
    AddButton(tabButtonTemplate, *tabContent, tabModels_.back());
  }
  if (!tabToModelsList_.empty()) SetCurrentTab(tabToModelsList_.begin()->first);
}

void DebugListViewWithTabs::SetCurrentTab(const std::string& tabName) {
  currentTab_ = tabName;
  listView.Clear();
  listView.SetItems(tabToModelsList_.at(tabName));
  for (const auto& tab : tabModels_) tab->SetInteractable(tab->LabelText() != tabName);
  tabChanged();
}

void DebugListViewWithTabs::Clear() {
  listView.Clear();
  tabToModelsList_.clear();
  tabContent->DestroyChildren();
  tabModels_.clear();
}

}  // namespace ui::elements
