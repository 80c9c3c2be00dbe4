/*
 * Fills the two pages of the menu and switches between them. The rows lie in tabToModelsList_
 * under the name of their tab; a tab's button holds only that name, so a click shows the rows
 * stored by then. The last opened tab is remembered in currentTab_, even while the buttons are
 * seen and after Clear.
 */
#include "debug/debug_menu.h"

#include "ui/elements/debug_list_view_with_tabs.h"

namespace debug {

void DebugMenu::BindModelsToTab(Tabs tabToModelsList) {
  tabToModelsList_ = std::move(tabToModelsList);
  for (const auto& [name, rows] : tabToModelsList_)
    AddButton(tabButtonTemplate, *tabContent,
              std::make_shared<ui::elements::Button>(name, [this, tab = name] { ChangeTab(tab); }));
}

void DebugMenu::BindButtonModelsToTab(const Buttons& buttons) const {
  for (const auto& button : buttons) AddButton(buttonTemplate, *buttonContent, button);
}

void DebugMenu::Clear() {
  listView.Clear();
  tabToModelsList_.clear();
  tabContent->DestroyChildren();
  buttonContent->DestroyChildren();
}

// Made anew, a tab stays where it was scrolled to.
void DebugMenu::ChangeTab(std::string tabName) {
  // Read before ShowRows, which scrolls to the top.
  const auto place = listView.content->AnchoredPosition();
  // A tab opened again from the page of buttons counts as new and starts at the top.
  const bool isNew = std::exchange(currentTab_, tabName) != tabName || !panel->IsActiveSelf();
  ShowRows(tabName, tabToModelsList_.at(tabName));
  if (!isNew) listView.content->SetAnchoredPosition(place);
}

void DebugMenu::SetRows(const std::string& tabName, Elements rows) {
  tabToModelsList_.Set(tabName, std::move(rows));
  if (currentTab_ == tabName && panel->IsActiveSelf()) ChangeTab(tabName);
}

void DebugMenu::ShowRows(const std::string& name, Elements rows) {
  listView.SetItems(std::move(rows));
  listView.content->SetAnchoredPosition({});
  ShowPage(name, true);
}

void DebugMenu::ShowPage(const std::string& name, bool hasRows) const {
  title->SetText(name);
  tabs->SetActive(!hasRows);
  back->SetActive(hasRows);
  panel->SetActive(hasRows);
}

}  // namespace debug
