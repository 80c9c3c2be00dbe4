/*
 * Drives the tool window as a tester would, with keys, clicks and typed text, and reads the rows
 * it shows. The fixture creates the window first, and each test then registers its own methods and
 * opens it by key or by ToggleVisibility. Rows are found by their index in the list, so the
 * numbers in the tests depend on how a method is laid out. The last test covers the lookup of
 * templates by type.
 */
#include "debug/debug_panel.h"
#include "debug/register_components.h"
#include "debug/tools/debug_tools_view.h"
#include "debug/tools/ui_layout_asset_loader.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/memory_resources.h"
#include "foundation/logger_factory.h"
#include "ui/register_components.h"

namespace debug {
namespace {

using namespace ui::elements;

// Not among the types that a parameter can hold, so it gets no field.
struct Suit {};

class ToolsTest : public engine::testing::EngineTest {
 protected:
  ToolsTest() {
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    // The window must exist before a key can open it, as its own Update watches the input.
    DebugToolsContext::Init();
    Step();
  }

  static DebugMethodRepository& Methods() { return DebugMethodRepository::Instance(); }
  static DebugToolsView& Window() { return *DebugToolsView::Instance(); }
  static bool IsOpen() { return Window().document->IsActive(); }
  // The window reacts to the release and not to the press, and only in the step that follows.
  void LetGoOfD() {
    GetEngine().Input().ReleaseKey(engine::Key::D);
    Step();
  }

  std::string Categories() const {
    std::string names;
    for (const auto& tab : Window().methods->tabContent->Children())
      names += tab->Get<ButtonElementView>().label->text + " ";
    return names;
  }
  template <class TView>
  TView& Row(std::size_t index) const {
    return *Window().methods->listView.Cells().at(index)->Object().FindBelow<TView>();
  }
};

TEST_F(ToolsTest, TheDKeyOpensTheWindowUnlessItIsALetter) {
  PressKey(engine::Key::D);
  EXPECT_FALSE(IsOpen());
  LetGoOfD();
  EXPECT_TRUE(IsOpen());
  EXPECT_TRUE(Window().playModeWarning->IsActive());
  // Registering doesn't refresh an open window, so the warning is checked again only after closing
  // and reopening.
  Methods().Register("Names", "Greet", [](std::string) {}, {"name"});
  LetGoOfD();
  EXPECT_FALSE(IsOpen());
  LetGoOfD();
  EXPECT_FALSE(Window().playModeWarning->IsActive());
  // Row 0 is the method's title, so its first parameter is in row 1.
  auto& field = *Row<InputFieldElementView>(1).inputField;
  field.BeginEdit();
  LetGoOfD();
  EXPECT_TRUE(IsOpen());
  field.EndEdit();
  LetGoOfD();
  EXPECT_FALSE(IsOpen());
}

TEST_F(ToolsTest, CategoriesStandInTheOrderOfTheirNamesAndNewOnesBehind) {
  // Sounds comes twice but gets one tab. Cards is the first tab and has one method, hence the
  // single cell below.
  for (const char* category : {"Sounds", "Cards", "Sounds"}) Methods().Register(category, "Nothing", [] {});
  Window().ToggleVisibility();
  EXPECT_EQ(Categories(), "Cards Sounds ");
  EXPECT_EQ(Window().methods->listView.Cells().size(), 1u);
  Window().ToggleVisibility();
  // By name Ads would be first, but Cards and Sounds already have their places, so it goes to the
  // end.
  Methods().Register("Ads", "Nothing", [] {});
  Window().ToggleVisibility();
  EXPECT_EQ(Categories(), "Cards Sounds Ads ");
}

TEST_F(ToolsTest, AMethodThatThrowsCostsOnlyItsCategory) {
  Methods().Register("Ads", "Revenue", []() -> std::string { throw std::runtime_error("no ads"); });
  Methods().Register("Cards", "Count", [] { return 52; });
  ExpectException("no ads");
  // Opening the window chooses the first tab, Ads, and asks Revenue for its value, which throws.
  LetGoOfD();
  // Index 1 is Cards, which must still be drawn after the failure.
  Window().methods->tabContent->Children()[1]->Get<ButtonElementView>().button->Click();
  EXPECT_EQ(Row<LabelElementView>(0).label->text, "Count: 52");
}

TEST_F(ToolsTest, ValuesAreReadEachTimeTheWindowOpens) {
  int games = 3;
  Methods().Register("Numbers", "Games", [&] { return games; });
  Methods().Register("Numbers", "Is it over?", [&] { return games > 3; });
  const auto shown = [&] {
    return Row<LabelElementView>(0).label->text + (Row<ToggleElementView>(1).toggle->isOn ? " yes" : " no");
  };
  Window().ToggleVisibility();
  EXPECT_EQ(shown(), "Games: 3 no");
  Window().ToggleVisibility();
  // Changed while the window is closed; reopening has to ask both methods again, and 4 > 3 turns
  // the toggle on.
  ++games;
  Window().ToggleVisibility();
  EXPECT_EQ(shown(), "Games: 4 yes");
}

TEST_F(ToolsTest, AMethodGetsWhatWasFilledInAndKeepsItForTheNextTime) {
  // The conversion message is a warning, so the level must let warnings through.
  foundation::LoggerFactory::Default().Settings().SetLogLevel(foundation::LogLevel::Warning);
  std::string called;
  // Gives six rows: the title in 0, fields for count, name and loud in 1 to 3, the unsupported
  // suit in 4 and the Execute button in 5.
  Methods().Register("Calls", "Play",
                     [&](std::int32_t count, std::string name, bool isLoud, Suit) {
                       called = std::to_string(count) + name + (isLoud ? "!" : ".");
                       if (count < 0) throw std::runtime_error("too few");
                     },
                     {"count", "name", "loud", "suit"});
  Window().ToggleVisibility();
  Row<ButtonElementView>(5).button->Click();
  // With nothing filled in, count is 0, name is empty and loud is false, which makes "0.".
  EXPECT_EQ(called, "0.");
  EXPECT_TRUE(GetContext().Log().Contains("Could not convert parameter: count"));
  EXPECT_EQ(Row<LabelElementView>(4).label->text, "suit: Unsupported (Suit)");

  const auto write = [&](std::size_t row, const char* text) {
    auto& field = *Row<InputFieldElementView>(row).inputField;
    field.BeginEdit();
    field.SetText(text);
    field.EndEdit();
  };
  write(1, "-7");
  write(2, "Iris");
  Row<ToggleElementView>(3).toggle->SetOn(true);
  Row<ButtonElementView>(5).button->Click();
  // The text is put together before the throw, so both the call and its logged error can be
  // checked.
  EXPECT_EQ(called, "-7Iris!");
  EXPECT_TRUE(GetContext().Log().Contains("Error executing Play: too few"));
  Window().ToggleVisibility();
  Window().ToggleVisibility();
  EXPECT_EQ(Row<InputFieldElementView>(1).inputField->text, "-7");
}

TEST_F(ToolsTest, ATypesTemplateIsFoundByItsFullName) {
  const auto resources = std::make_shared<engine::testing::MemoryResources>();
  resources->texts["UiLayoutAssetModelsRepository"] =
      R"({"models": [{"id": "debug::DebugPanel", "layout_asset": "Debug_Panel"}]})";
  // Has to be set before the first Instance(), because the loader reads the list in its
  // constructor.
  GetContext().Set<engine::IResources>(resources);
  EXPECT_EQ(UiLayoutAssetLoader::Instance().LoadAsset<DebugPanel>(), engine::Template("Debug_Panel"));
  EXPECT_FALSE(UiLayoutAssetLoader::Instance().LoadAsset<GamePanel>());
}

}  // namespace
}  // namespace debug
