/*
 * Lets the player edit a text in place. BeginEdit starts the routine Edit, which once a frame
 * shows the caret and passes the input to TakeKeys; from there Insert and Erase build a new text
 * and give it to Write, which stores it, shows it and raises changed. The caret is kept as a byte
 * offset, and the layout's stops translate it to places in the text and to whole letters. Clearing
 * isEditing_ in EndEdit is what lets the routine run out.
 */
#include "engine/ui/text_input.h"

#include <algorithm>
#include <cmath>

#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/ui/interface.h"
#include "engine/ui/scroll_view.h"

namespace engine {
namespace {

constexpr double blinkSeconds = 0.53;
// Then the caret stays lit, and costs nothing while the player thinks.
constexpr double longestBlinking = 10;
// The content grows a frame after the text.
constexpr double settlingSeconds = 0.1;

double Now() { return Engine::Current().Time().unscaledTime; }

}  // namespace

// ---- Its text

void TextInput::Enabled() {
  Selectable::Enabled();
  Show();
  ShowCaret(false);
}

void TextInput::Disabled() {
  EndEdit();
  Selectable::Disabled();
}

void TextInput::Show() {
  shownText->text = text;
  if (placeholder) placeholder->SetActive(text.empty());
}

void TextInput::SetText(std::string newText) {
  // Taken before the move, which may leave newText empty.
  const auto end = newText.size();
  Write(std::move(newText), end);
}

void TextInput::Write(std::string newText, std::size_t caretByte) {
  // Set before changed is raised, so a listener that calls SetText has the last word on the caret.
  caretByte_ = caretByte;
  if (newText == text) return;
  text = std::move(newText);
  Show();
  changed(text);
}

void TextInput::Insert(std::string_view typed) {
  auto written = text;
  auto place = caretByte_;
  for (char letter : typed) {
    if (letter == '\t') letter = ' ';  // between pasted words
    if (Accepts(letter, written, place)) written.insert(place++, 1, letter);
  }
  Write(std::move(written), place);
}

bool TextInput::Accepts(char letter, std::string_view written, std::size_t place) const {
  // Bytes of letters beyond ASCII are negative where char is signed; the cast lets them through.
  if (contentType == ContentType::Standard)
    return static_cast<unsigned char>(letter) >= ' ' || (hasManyLines && letter == '\n');
  if (place == 0 && written.starts_with('-')) return false;
  if (letter == '-') return place == 0;
  if (letter == '.') return contentType == ContentType::DecimalNumber && written.find('.') == written.npos;
  return letter >= '0' && letter <= '9';
}

void TextInput::Erase(std::size_t from, std::size_t to) {
  auto written = text;
  written.erase(from, to - from);
  Write(std::move(written), from);
}

// ---- Writing it

void TextInput::PointerClicked(const PointerEvent& event) {
  if (!IsInteractable()) return;
  BeginEdit();
  PutCaretNear(PointIn(shownText->Object(), event.position) - shownText->Object().Area().Min());
}

void TextInput::BeginEdit() {
  if (isEditing_ || !IsRunning()) return;
  isEditing_ = true;
  caretByte_ = text.size();
  caretMoved_ = Now();
  // A routine ended in this same frame may still be waiting, and would take the keys a second
  // time.
  StopRoutine(writing_);
  writing_ = StartRoutine(Edit());
}

void TextInput::EndEdit() {
  // Calling it again does nothing, so ended is raised once for each edit.
  if (!std::exchange(isEditing_, false)) return;
  ShowCaret(false);
  ended(text);
}

base::Routine TextInput::Edit() {
  while (isEditing_) {
    const double waited = Now() - caretMoved_;
    // Lit for 0.53 seconds, then dark for as long: 0.6 after a move it is dark, at 1.2 it is lit
    // again.
    ShowCaret(waited > longestBlinking || std::fmod(waited, 2 * blinkSeconds) < blinkSeconds);
    co_await base::Routine::Frame();
    TakeKeys(Engine::Current().Input());
  }
}

void TextInput::TakeKeys(const Input& input) {
  if (IsTouchedElsewhere(input) || !IsInteractable()) return EndEdit();
  const auto before = std::pair(caretByte_, text.size());
  const auto pressed = [&](Key key) { return input.WasPressed(key); };
  if (!input.TypedText().empty()) Insert(input.TypedText());
  if (pressed(Key::Paste)) Insert(base::Context::Current().Get<Device>().Clipboard());
  if (pressed(Key::Backspace)) Erase(StopBeside(-1), caretByte_);
  if (pressed(Key::Delete)) Erase(caretByte_, StopBeside(1));
  if (pressed(Key::Left)) caretByte_ = StopBeside(-1);
  if (pressed(Key::Right)) caretByte_ = StopBeside(1);
  if (pressed(Key::Home)) caretByte_ = 0;
  if (pressed(Key::End)) caretByte_ = text.size();
  if (const int way = int(pressed(Key::Up)) - int(pressed(Key::Down)); way != 0 && hasManyLines) {
    const auto place = shownText->Layout().Stops()[CaretStop()].area;
    PutCaretNear(place.Center() + Vector2{0, place.height * float(way)});
  }
  if (pressed(Key::Enter)) hasManyLines ? Insert("\n") : EndEdit();
  // A move starts the blinking anew with a lit caret and lets the window follow.
  if (before != std::pair(caretByte_, text.size())) caretMoved_ = Now();
}

bool TextInput::IsTouchedElsewhere(const Input& input) const {
  return std::ranges::any_of(input.Touches(), [this](const Touch& touch) {
    if (touch.phase != TouchPhase::Began) return false;
    const auto hits = Engine::Current().Interface().Pointer().HitsAt(touch.position);
    return hits.empty() || !hits.front().graphic->Object().IsWithin(Object());
  });
}

// ---- The caret

std::size_t TextInput::CaretStop() const {
  const auto& stops = shownText->Layout().Stops();
  // Finds the last stop at or before the caret: with stops at bytes 0, 1 and 3, a caret at 2
  // belongs to the stop at 1. The stops must be in the order of their bytes.
  const auto next = std::ranges::upper_bound(stops, caretByte_, {}, &Stop::byte);
  return next == stops.begin() ? 0 : std::size_t(next - stops.begin()) - 1;
}

// A letter may be several bytes long.
std::size_t TextInput::StopBeside(int way) const {
  const auto& stops = shownText->Layout().Stops();
  const auto beside = std::clamp(int(CaretStop()) + way, 0, int(stops.size()) - 1);
  return stops[std::size_t(beside)].byte;
}

void TextInput::PutCaretNear(Vector2 point) {
  const auto distance = [&](const Stop& stop) {
    // Off a line of height 40 by 25, a stop costs (25 - 20) * 1000 = 5000, so one on the right
    // line wins even from 300 away.
    const auto away = stop.area.Center() - point;
    // The right line comes first.
    return std::max(0.f, std::abs(away.y) - stop.area.height / 2) * 1000 + std::abs(away.x);
  };
  const auto& stops = shownText->Layout().Stops();
  caretByte_ = std::ranges::min_element(stops, {}, distance)->byte;
  caretMoved_ = Now();
}

void TextInput::ShowCaret(bool isVisible) {
  if (!caret) return;
  caret->SetActive(isVisible);
  if (!isEditing_) return;
  const auto place = shownText->Layout().Stops()[CaretStop()].area;
  caret->SetAnchoredPosition(place.Center());
  KeepCaretInWindow(place);
}

void TextInput::KeepCaretInWindow(Rect place) {
  // Only right after a move, so the player can scroll away from the caret afterwards.
  if (!window || Now() - caretMoved_ > settlingSeconds) return;
  const auto& content = *window->content;
  const float most = content.Size().y - window->Object().Size().y;
  if (most <= 0) return;
  const float bottom = place.y, top = place.Max().y - window->Object().Size().y;
  const float shown = window->NormalizedPosition().y * most;
  // With 300 of content in a window of 100, most is 200; a caret from 50 to 70 is seen from -30 to
  // 50, so a place of 120 becomes 50, which is 0.25.
  window->SetVerticalPosition(std::clamp(std::clamp(shown, top, bottom) / most, 0.f, 1.f));
}

}  // namespace engine
