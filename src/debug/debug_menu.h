#pragma once
#include <string>

#include "base/ordered_map.h"
#include "ui/elements/element_views.h"

namespace debug {

// The panel's two pages: buttons for all tabs, and the rows of the one that was opened.
class DebugMenu {
 public:
  using Elements = ui::elements::Elements;
  using Tabs = base::OrderedMap<std::string, Elements>;
  using Buttons = std::vector<std::shared_ptr<ui::elements::Button>>;

  engine::Ref<engine::SceneObject> tabContent;
  engine::Template tabButtonTemplate;
  engine::Ref<engine::SceneObject> buttonContent;
  engine::Template buttonTemplate;
  ui::elements::ElementListView listView;
  engine::Ref<engine::Text> title;
  // Shown with the buttons (tabs), or with the rows.
  engine::Ref<engine::SceneObject> back;
  engine::Ref<engine::SceneObject> tabs;
  engine::Ref<engine::SceneObject> panel;

  void BindModelsToTab(Tabs tabToModelsList);
  // They stand below the tabs.
  void BindButtonModelsToTab(const Buttons& buttons) const;
  void Clear();

  // Empty until a tab was opened.
  const std::string& CurrentTab() const { return currentTab_; }
  void ChangeTab(std::string tabName);
  // Also while they are seen.
  void SetRows(const std::string& tabName, Elements rows);
  void ShowRows(const std::string& name, Elements rows);
  void ShowTabs() { ShowPage("Debug", false); }

 private:
  void ShowPage(const std::string& name, bool hasRows) const;

  Tabs tabToModelsList_;
  std::string currentTab_;
};
BOOST_DESCRIBE_STRUCT(DebugMenu, (),
                      (tabContent, tabButtonTemplate, buttonContent, buttonTemplate, listView, title, back, tabs,
                       panel))

}  // namespace debug
