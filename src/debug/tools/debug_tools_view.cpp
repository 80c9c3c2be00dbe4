/*
 * Keeps one tool window per context, creates it from its template when first asked for, and
 * toggles it with a key. Opening collects the categories and binds them as tabs; the change of tab
 * then draws the methods of the chosen one. Quitting sets a flag that stops a new window from
 * being created during shutdown.
 */
#include "debug/tools/debug_tools_view.h"

#include <algorithm>
#include <iterator>
#include <set>

#include "engine/engine.h"
#include "foundation/logger_factory.h"

namespace debug {
namespace {

constexpr auto templateName = "DebugTools_Runtime_Presenter";

// One for the process, and none after its end.
struct TheWindow {
  engine::Ref<DebugToolsView> instance;
  bool isQuitting = false;
};
TheWindow& Window() { return base::Context::Current().Get<TheWindow>(); }

// The key is a letter of whatever is being written.
bool IsAnythingWritten(engine::Scene& scene) {
  return std::ranges::any_of(scene.Running<engine::TextInput>(), &engine::TextInput::IsEditing);
}

}  // namespace

DebugToolsView* DebugToolsView::Instance() {
  auto& window = Window();
  if (window.isQuitting) return nullptr;
  if (!window.instance) {
    auto& engine = engine::Engine::Current();
    if (!engine.Templates().Has(templateName)) {
      // Nothing is remembered about the failure, so the next call looks for the template again.
      foundation::Log::Warning(std::string("Failed to find ") + templateName + " asset in Resources.");
      return nullptr;
    }
    // Placed in the scene's lasting part, as the window isn't tied to one screen.
    window.instance = engine::Instantiate(templateName, engine.Scene().Lasting()).Get<DebugToolsView>();
  }
  return window.instance.Get();
}

void DebugToolsView::Created() {
  methods->tabChanged.SubscribeForever([this] { RenderDebugMethods(); });
}

void DebugToolsView::Update(float) {
  auto& engine = engine::Engine::Current();
  if (engine.Input().WasReleased(engine::Key::D) && !IsAnythingWritten(engine.Scene())) ToggleVisibility();
}

void DebugToolsView::Quitting() { Window().isQuitting = true; }

void DebugToolsView::ToggleVisibility() {
  // Uses the object's own switch and not whether its parents are active.
  document->SetActive(!document->IsActiveSelf());
  if (document->IsActiveSelf()) PopulateListView();
}

void DebugToolsView::PopulateListView() {
  // The set drops duplicates and sorts the names, but setting a category that is already there
  // keeps its place: after Cards and Sounds, a later Ads comes third.
  std::set<std::string> names;
  for (const auto& method : DebugMethodRepository::Instance().DebugMethods()) names.insert(method->category);
  for (const auto& name : names) categories_.Set(name, {});
  playModeWarning->SetActive(categories_.empty());
  methods->Object().SetActive(!categories_.empty());
  methods->Clear();
  // Leads to RenderDebugMethods through tabChanged, so the methods are asked for their values on
  // each opening.
  methods->BindModelsToTab(categories_);
}

void DebugToolsView::RenderDebugMethods() const {
  ui::elements::Elements rows;
  for (const auto& method : DebugMethodRepository::Instance().DebugMethods())
    if (method->category == methods->CurrentTab())
      std::ranges::move(RenderDebugMethod(method), std::back_inserter(rows));
  methods->listView.SetItems(std::move(rows));
}

}  // namespace debug
