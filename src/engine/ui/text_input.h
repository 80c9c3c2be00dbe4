#pragma once
#include <string>
#include <string_view>

#include "base/event.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace engine {

class Input;
class ScrollView;

// A text that the player writes. A tap begins it; a touch elsewhere or, with one line, the enter key ends it.
class TextInput : public Selectable, public IClickHandler {
 public:
  // By the numbers that others know them by.
  enum class ContentType : std::int32_t { Standard = 0, IntegerNumber = 2, DecimalNumber = 3 };
  BOOST_DESCRIBE_NESTED_ENUM(ContentType, Standard, IntegerNumber, DecimalNumber)

  std::string text;  // change it by SetText
  ContentType contentType = ContentType::Standard;
  bool hasManyLines = false;
  Ref<engine::Text> shownText;   // a typed one
  Ref<SceneObject> placeholder;  // there while nothing is written
  Ref<SceneObject> caret;        // in the shown text, hung up at its lower left corner
  Ref<ScrollView> window;        // follows the caret, where the text is longer than its window
  base::Event<std::string> changed;
  base::Event<std::string> ended;  // the player is done with it

  void SetText(std::string newText);
  bool IsEditing() const { return isEditing_; }
  void BeginEdit();
  void EndEdit();

  void PointerClicked(const PointerEvent& event) override;

 protected:
  void Enabled() override;
  void Disabled() override;

 private:
  using Stop = TextLayout::Stop;

  base::Routine Edit();
  void TakeKeys(const Input& input);
  bool IsTouchedElsewhere(const Input& input) const;

  void Write(std::string newText, std::size_t caretByte);
  void Insert(std::string_view typed);
  bool Accepts(char letter, std::string_view written, std::size_t place) const;
  void Erase(std::size_t from, std::size_t to);
  void Show();

  // ---- The caret
  std::size_t CaretStop() const;
  std::size_t StopBeside(int way) const;
  void PutCaretNear(Vector2 point);
  void ShowCaret(bool isVisible);
  void KeepCaretInWindow(Rect place);

  std::size_t caretByte_ = 0;
  double caretMoved_ = 0;
  bool isEditing_ = false;
  base::Routines::Id writing_;
};
BOOST_DESCRIBE_STRUCT(TextInput, (Selectable),
                      (text, contentType, hasManyLines, shownText, placeholder, caret, window, changed, ended))

}  // namespace engine
