#pragma once
#include <string>

#include "base/ordered_map.h"
#include "ui/elements/element_views.h"

namespace ui::elements {

// Rows under tabs: a button for each name, and the rows of the chosen one.
class DebugListViewWithTabs : public engine::Component {
 public:
  using Tabs = base::OrderedMap<std::string, Elements>;

  engine::Ref<engine::SceneObject> tabContent;
  engine::Template tabButtonTemplate;  // a ButtonElementView
  ElementListView listView;
  base::Event<> tabChanged;  // for who makes rows only when they are wanted

  // Chooses the first one.
  void BindModelsToTab(Tabs itemsWithTabs);
  void Clear();

  const std::string& CurrentTab() const { return currentTab_; }
  // Throws std::out_of_range if there is none of this name.
  void SetCurrentTab(const std::string& tabName);

  // Every row reads its model again.
  void RefreshCurrentTabItems() { listView.RefreshItems(); }
  void RefreshCurrentTabItems(Elements items) { listView.RefreshItems(std::move(items)); }

 private:
  Tabs tabToModelsList_;
  std::vector<std::shared_ptr<Button>> tabModels_;
  std::string currentTab_;
};
BOOST_DESCRIBE_STRUCT(DebugListViewWithTabs, (engine::Component), (tabContent, tabButtonTemplate, listView))

// A button that shows this model, as the last child of `content`.
void AddButton(const engine::Template& original, engine::SceneObject& content, std::shared_ptr<Button> model);

}  // namespace ui::elements
