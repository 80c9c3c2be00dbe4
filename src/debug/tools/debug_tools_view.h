#pragma once
#include "debug/tools/debug_method.h"
#include "ui/elements/debug_list_view_with_tabs.h"

namespace debug {

// The window with all methods of the repository, a tab for each category. The D key opens and closes it.
class DebugToolsView : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> document;  // all that is seen
  engine::Ref<ui::elements::DebugListViewWithTabs> methods;
  engine::Ref<engine::SceneObject> playModeWarning;  // there are none

  // Nothing once the app is quitting, or without its template.
  static DebugToolsView* Instance();

  // Methods are asked for their values when their category is chosen.
  void ToggleVisibility();

 protected:
  void Created() override;
  void Update(float seconds) override;
  void Quitting() override;

 private:
  void PopulateListView();
  void RenderDebugMethods() const;

  ui::elements::DebugListViewWithTabs::Tabs categories_;  // without rows; each keeps the place that it got first
};
BOOST_DESCRIBE_STRUCT(DebugToolsView, (engine::Component), (document, methods, playModeWarning))

// For whoever opens the window.
struct DebugToolsContext {
  static void Init() { DebugToolsView::Instance(); }
  static void ToggleVisibility() {
    if (auto* window = DebugToolsView::Instance()) window->ToggleVisibility();
  }
};

// The rows for a method: what it gives, or what it takes to call it.
ui::elements::Elements RenderDebugMethod(const std::shared_ptr<DebugMethod>& method);

}  // namespace debug
