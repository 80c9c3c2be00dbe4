/*
 * Works each debug element from both ends: a test changes the model or uses the control a list row
 * shows for it, then checks the other end and what the handlers wrote. Show puts one model into a
 * list whose rows come from the ElementRow template and hands back the row, where the test picks
 * the view that fits its model. The handlers append to one string, and Told takes and empties it,
 * so a check covers what happened since the last one. The last test does the same with a list
 * whose models are divided among tabs.
 */
#include "engine/device/device.h"
#include "ui/elements/debug_list_view_with_tabs.h"
#include "ui/tests/ui_test.h"

namespace ui::elements {
namespace {

class ElementsTest : public ui::testing::UiTest {
 protected:
  // One row, and what has happened to it since.
  template <class TModel>
  ElementView& Show(std::shared_ptr<TModel> model) {
    // The list holds exactly one item, so front() is the row of this model. The row still belongs
    // to the list, and the reference is good for as long as the list keeps that cell.
    list_.SetItems({model});
    Step();
    return *list_.Cells().front();
  }
  std::string Told() { return std::exchange(told_, {}); }

  // The lambda runs while the members are being initialised. The base class is ready by then, so
  // Make works, but told_ is declared further down and does not exist yet.
  ElementListView list_ = [this] {
    ElementListView list;
    list.content = Make(R"({"rect": {"size": [1032, 2000]},
        "components": [{"type": "engine.Canvas"}, {"type": "engine.InputReceiver"}, {"type": "engine.ColumnLayout"}]})");
    list.cellTemplate = "ElementRow";
    return list;
  }();
  std::string told_;
};

TEST_F(ElementsTest, ALabelCopiesWhatItWasGivenForThat) {
  // The second argument takes the place of {0} in the label and is also what the button copies:
  // the row shows both lines, the clipboard gets "42" alone.
  const auto label = std::make_shared<Label>("Device ID:\n{0}", "42");
  label->onCopied = [&] { told_ += "copied"; };
  const auto& row = Show(label);
  EXPECT_EQ(row.labelView->label->text, "Device ID:\n42");
  row.labelView->button->Click();
  EXPECT_EQ(GetContext().Get<engine::Device>().Clipboard(), "42");
  // Two clicks leave a single "copied", since a click with nothing to copy does not call the
  // handler.
  label->textToCopy.clear();
  row.labelView->button->Click();
  EXPECT_EQ(Told(), "copied");
}

TEST_F(ElementsTest, AButtonFollowsItsModelEvenWhileThatGoes) {
  auto button = std::make_shared<Button>("Play");
  const auto& row = Show(button);
  // The handler gives the row another model and lets go of the test's own pointer to the button,
  // then reads a string stored in its own closure. That works only if the caller keeps the closure
  // alive until the call returns.
  button->onClick = [&, text = std::string("a text that would be gone")] {
    list_.RefreshItems({std::make_shared<Toggle>("In its place")});
    button.reset();
    told_ += text;
  };
  button->SetLabelText("Play again");
  EXPECT_EQ(row.buttonView->label->text, "Play again");
  button->SetInteractable(false);
  // This click meets a button that is switched off and must add nothing; the text below comes from
  // the second click alone.
  row.buttonView->button->Click();
  button->SetInteractable(true);
  row.buttonView->button->Click();
  EXPECT_EQ(Told(), "a text that would be gone");
  // The same row has been reused for the toggle, so its button view is off and its toggle view is
  // on.
  EXPECT_FALSE(row.buttonView->Object().IsActive());
  EXPECT_TRUE(row.toggleView->Object().IsActive());
}

TEST_F(ElementsTest, AToggleCallsItsHandlerForEveryChangeButTheSilentOnes) {
  const auto toggle = std::make_shared<Toggle>("Ads", true, [&](bool isOn) { told_ += isOn ? "on " : "off "; });
  auto& control = *Show(toggle).toggleView->toggle;
  EXPECT_TRUE(control.isOn);
  TapOn(control.Object());
  EXPECT_FALSE(toggle->IsOn());
  toggle->SetIsOn(true);
  // Setting the value it already has is no change, so the story is "off on " and not "off on on ".
  toggle->SetIsOn(true);
  EXPECT_EQ(Told(), "off on ");
  toggle->SetIsOnWithoutNotify(false);
  EXPECT_FALSE(control.isOn || toggle->IsOn());
  EXPECT_EQ(Told(), "");
}

TEST_F(ElementsTest, ADropdownTellsOnlyOfWhatIsChosenInItsList) {
  // The handler writes the first letter of the option and its index, so "west" gives "w2". "east"
  // is chosen from the start.
  const auto dropdown =
      std::make_shared<Dropdown>("Dealer", std::vector<std::string>{"south", "east", "west"}, 1,
                                 [&](auto index, auto& option) { told_ += option[0] + std::to_string(index); });
  auto& control = *Show(dropdown).dropdownView->dropdown;
  EXPECT_EQ(control.caption->text, "east");
  // A choice made in code changes the caption but does not reach the handler, which is why Told
  // ends up with "w2" alone.
  dropdown->SetCurrentIndex(0);
  EXPECT_EQ(control.caption->text, "south");
  control.Open();
  Step();
  TapOn(*control.Object().FindBelow<engine::DropDownList>()->items->Children().back());
  EXPECT_EQ(dropdown->CurrentIndex(), 2);
  EXPECT_EQ(Told(), "w2");
}

TEST_F(ElementsTest, ASliderShowsItsValueInItsFormatAndLeavesTheModelAlone) {
  const auto slider =
      std::make_shared<Slider>("Strength", 0, 2, 1, [&](float value) { told_ += std::to_string(value); });
  slider->format = "{0:F2}";
  const auto& view = *Show(slider).sliderView;
  EXPECT_EQ(view.textValue->text, "1.00");
  // Moving the control updates the text and calls the handler, while the model keeps its 1.
  view.slider->SetValue(1.5f);
  EXPECT_EQ(view.textValue->text, "1.50");
  EXPECT_EQ(Told(), "1.500000");
  EXPECT_EQ(slider->Value(), 1);
  // This is the next float above 1, close enough to the model's value to count as no change. The
  // comparison is with the model's 1, not with the 1.5 the control was moved to.
  slider->SetValue(1.0000001f);
  EXPECT_EQ(Told(), "");
  slider->SetValue(1.25f);
  EXPECT_EQ(Told(), "1.250000");
  list_.RefreshItems();
  EXPECT_EQ(view.slider->value, 1.25f);
}

TEST_F(ElementsTest, AFieldHandsOverWhatWasWrittenAlsoWhenItIsTheSame) {
  const auto field = std::make_shared<InputField>("Seed", InputField::ContentType::IntegerNumber, "1",
                                                  [&](const std::string& text) { told_ += text + " "; });
  auto& control = *Show(field).inputFieldView->inputField;
  // In the first round the x is refused and the 5 lands behind the 1, giving "15". In the second
  // nothing is typed, and Enter hands over "15" again.
  for (const char* typed : {"x5", ""}) {
    control.BeginEdit();
    GetEngine().Input().Type(typed);
    Step();
    PressKey(engine::Key::Enter);
  }
  EXPECT_EQ(Told(), "15 15 ");
  EXPECT_EQ(field->Text(), "15");
  field->SetText("7");
  EXPECT_EQ(control.text, "7");
}

TEST_F(ElementsTest, TheRowsOfTheChosenTabAreShownAndTheOthersCanBeChosen) {
  auto& tabs = Make(R"({"rect": {"size": [1032, 2000]}, "components": [{"type": "ui.DebugListViewWithTabs",
      "tabContent": "@Tabs", "tabButtonTemplate": "ElementTab",
      "listView": {"content": "@List", "cellTemplate": "ElementRow"}}],
      "children": [{"name": "Tabs", "rect": {}}, {"name": "List", "rect": {}}]})")
                   .Get<DebugListViewWithTabs>();
  // The toggle is part of both tabs, so one model may appear in more than one of them.
  const auto toggle = std::make_shared<Toggle>("One");
  tabs.BindModelsToTab({{"First", {toggle}}, {"Second", {toggle, std::make_shared<Label>("Two")}}});
  // Lists the tab buttons in order and then the number of rows. The chosen tab is the one whose
  // button cannot be pressed, so "chosen open 1" means that the first of two tabs is shown with
  // one row.
  const auto look = [&] {
    for (const auto& tab : tabs.tabContent->Children())
      told_ += tab->Get<ButtonElementView>().button->IsInteractable() ? "open " : "chosen ";
    return Told() + std::to_string(tabs.listView.Cells().size());
  };
  EXPECT_EQ(look(), "chosen open 1");
  tabs.tabContent->Children().back()->Get<ButtonElementView>().button->Click();
  EXPECT_EQ(look(), "open chosen 2");
  EXPECT_THROW(tabs.SetCurrentTab("Third"), std::out_of_range);
  // Clear removes the tab buttons as well as the rows, so nothing stands before the row count.
  tabs.Clear();
  EXPECT_EQ(look(), "0");
}

}  // namespace
}  // namespace ui::elements
