/*
 * Writes, taps and drags on text fields and drop-downs as a player would, then checks their text,
 * caret, scrolling and events. The fixture puts up one canvas that receives input, and Put makes a
 * control on it from a template. Typed text and keys are queued in the engine's input and reach
 * the field being edited when a frame runs, so the helpers step after sending them. Several tests
 * queue a whole series first to see that its order survives.
 */
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_input.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

using engine::Key;
using ::testing::ElementsAre;

class InputsTest : public testing::UiTest {
 protected:
  InputsTest() {
    // Anchors from 0 to 1 with a size of 0 make the canvas as large as its parent.
    auto& canvas = Make(R"({"rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "position": [0, 0], "size": [0, 0]},
      "components": [{"type": "engine.Canvas"}, {"type": "engine.InputReceiver"}]})");
    canvas_ = canvas;
  }
  template <class T>
  T& Put(const char* name) {
    auto& made = engine::Instantiate(name, *canvas_);
    Step();
    return made.Get<T>();
  }
  void Type(const char* text) {
    GetEngine().Input().Type(text);
    Step();
  }

  engine::Ref<engine::SceneObject> canvas_;
};

TEST_F(InputsTest, APlayerWritesALongerText) {
  auto& field = Put<engine::TextInput>("TextField");
  std::vector<std::string> ended;
  field.ended.SubscribeForever([&](const std::string& text) { ended.push_back(text); });
  // No field is being edited yet, so these letters are lost and must not turn up after the tap.
  Type("Nobody listens");
  TapOn(field.Object());
  EXPECT_TRUE(field.caret->IsActive());
  EXPECT_TRUE(field.placeholder->IsActive());
  Type("Grüße <b>");
  EXPECT_FALSE(field.placeholder->IsActive());
  // Five steps back from the end of "Grüße <b>" put the caret behind the ß. Backspace removes that
  // letter, Enter breaks the line and the new ß goes after the break. ß takes two bytes in UTF-8,
  // so a deletion by bytes would leave half of it.
  for (int i = 0; i < 5; ++i) PressKey(Key::Left);
  PressKey(Key::Backspace);
  PressKey(Key::Enter);
  Type("ß");
  EXPECT_EQ(field.text, "Grü\nße <b>") << "a letter goes as a whole, and marks are letters";
  // The caret stands behind the ß, first in its line, and Up takes it behind the G. Delete then
  // removes the r that follows.
  PressKey(Key::Up);
  PressKey(Key::Delete);
  EXPECT_EQ(field.text, "Gü\nße <b>");
  GetContext().Get<engine::Device>().SetClipboard("!");
  // End goes to the end of the whole text, not of the line: the caret was in the first line, and
  // the "!" lands behind the second.
  PressKey(Key::End);
  PressKey(Key::Paste);
  EXPECT_EQ(field.text, "Gü\nße <b>!");

  const auto& window = *field.window;
  for (int line = 0; line < 12; ++line) PressKey(Key::Enter);
  StepFor(0.1);
  EXPECT_LT(window.NormalizedPosition().y, 0.01f) << "the caret stays in the window";
  PressKey(Key::Home);
  StepFor(0.1);
  EXPECT_GT(window.NormalizedPosition().y, 0.99f);
  // The caret stays at the start, where Home left it, so the drag scrolls the text without placing
  // the caret.
  Drag(PointOf(field.Object()), PointOf(field.Object()) + engine::Vector2{0, 100});
  Type("+");
  EXPECT_TRUE(field.text.starts_with("+")) << "who pulls the text reads it";
  // A pasted tab becomes a space, hence "a b".
  GetContext().Get<engine::Device>().SetClipboard("a\tb");
  PressKey(Key::Paste);
  EXPECT_TRUE(field.text.starts_with("+a bG"));

  EXPECT_THAT(ended, ElementsAre());
  // A tap elsewhere ends the edit and reports it once. The Enter keys before it did not, since in
  // a field of many lines they are line breaks. The text still ends with the last of those.
  Tap({540, 2300});
  EXPECT_EQ(ended.size(), 1u);
  EXPECT_FALSE(field.caret->IsActive());
  Type("more");
  EXPECT_TRUE(field.text.ends_with("\n"));
}

TEST_F(InputsTest, ANumberTakesOnlyWhatBelongsToIt) {
  auto& field = Put<engine::TextInput>("TextField");
  field.hasManyLines = false;
  // Empties the field first, so that no result depends on the one before. Enter ends the edit here
  // because the field has a single line.
  const auto write = [&](engine::TextInput::ContentType type, const char* text) {
    field.contentType = type;
    field.SetText("");
    field.BeginEdit();
    Type(text);
    PressKey(Key::Enter);
    EXPECT_FALSE(field.IsEditing());
    return field.text;
  };
  using enum engine::TextInput::ContentType;
  // The leading minus is kept, while the x, the dot and the second minus are dropped.
  EXPECT_EQ(write(IntegerNumber, "-1x2.5-"), "-125");
  field.BeginEdit();
  PressKey(Key::Home);
  Type("3");
  EXPECT_EQ(field.text, "-125") << "nothing stands before a minus";
  EXPECT_EQ(write(DecimalNumber, "1.2.5"), "1.25");
  EXPECT_EQ(write(Standard, "a\nb"), "ab");
}

TEST_F(InputsTest, LettersGoOneByOneHoweverTheyAreDrawn) {
  auto& field = Put<engine::TextInput>("TextField");
  field.BeginEdit();
  // Many typefaces draw "ffi" as one sign; each Backspace must still take one letter, from "offi"
  // to "off" to "of".
  Type("offi");
  PressKey(Key::Backspace);
  PressKey(Key::Backspace);
  EXPECT_EQ(field.text, "of");

  Type("\u05D0\u05D1\u05D2");  // Hebrew, from right to left
  PressKey(Key::Backspace);
  EXPECT_EQ(field.text, "of\u05D0\u05D1");

  field.SetText("ax\u0302y");  // an x with a roof, which no typeface has as one
  // Three steps lead past y, past x with its mark, and past a. If the mark were a step of its own,
  // the z would land behind the a.
  for (int i = 0; i < 3; ++i) PressKey(Key::Left);
  Type("z");
  EXPECT_EQ(field.text, "zax\u0302y");
}

TEST_F(InputsTest, WhatIsWrittenDuringALongFrameKeepsItsOrder) {
  auto& field = Put<engine::TextInput>("TextField");
  field.BeginEdit();
  auto& input = GetEngine().Input();
  // In order this gives "yo", "y", the caret at the start, an empty field and then "me". If all
  // letters came before all keys, "yome" would end up as "om".
  input.Type("yo");
  for (const Key key : {Key::Backspace, Key::Home, Key::Delete}) input.PressKey(key);
  input.Type("me");
  StepFor(0.1);
  EXPECT_EQ(field.text, "me");

  field.SetText("long");
  for (int i = 0; i < 3; ++i) input.PressKey(Key::Backspace, true);
  StepFor(0.1);
  EXPECT_EQ(field.text, "lon") << "a key that was held down goes no further than its release";
}

TEST_F(InputsTest, ADropDownOpensItsListBelow) {
  auto& dropDown = Put<engine::DropDown>("DropDown");
  std::vector<std::string> options;
  for (int i = 0; i < 20; ++i) options.push_back("Option " + std::to_string(i));
  dropDown.SetOptions(options);
  std::vector<int> chosen;
  dropDown.changed.SubscribeForever([&](int index) { chosen.push_back(index); });
  EXPECT_EQ(dropDown.caption->text, "Option 0");

  TapOn(dropDown.Object());
  StepFor(0.05);
  const auto& list = *dropDown.Object().FindChild("DropDownList");
  // Two options make a panel of 2 * 96 + 32 = 224, as checked at the end. Twenty would need 1952,
  // so the panel stops at 760.
  EXPECT_FLOAT_EQ(list.FindChild("Panel")->Size().y, 760) << "longer lists scroll";
  TapOn(*list.FindChild("Panel/Window/Items")->Children()[2]);
  EXPECT_FALSE(dropDown.IsOpen());
  EXPECT_EQ(dropDown.caption->text, "Option 2");
  TapOn(dropDown.Object());
  // A tap outside closes the list without choosing, so chosen still holds a single 2.
  Tap({20, 20});
  EXPECT_FALSE(dropDown.IsOpen());
  EXPECT_THAT(chosen, ElementsAre(2));

  // Index 2 no longer exists among two options, so the choice moves to the last one.
  dropDown.SetOptions({"One", "Two"});
  EXPECT_EQ(dropDown.caption->text, "Two");
  TapOn(dropDown.Object());
  StepFor(0.05);
  EXPECT_FLOAT_EQ(dropDown.Object().FindChild("DropDownList/Panel")->Size().y, 2 * 96 + 32);
}

}  // namespace
}  // namespace ui
