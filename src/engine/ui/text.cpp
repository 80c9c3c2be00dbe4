/*
 * Lays out, measures and draws a text, and finds the link under a point. Layout and WishAlong each
 * keep their last result with the inputs it came from, and work again only when those differ.
 */
#include "engine/ui/text.h"

#include <functional>

#include "engine/engine.h"

namespace engine {

Vector2 Text::PreferredSize(float width) const {
  return Engine::Current().Graphics().Texts().Measure(text, *this, wraps ? width : 1e9f);
}

const TextLayout& Text::Layout() {
  const TextStyle& style = *this;
  const auto box = Object().Size();
  // White keeps the colour out of the comparison: a text without marks can change its colour
  // without being laid out again.
  const auto own = HasOwnColors() ? color : white;
  if (isLaidOut_ && source_.box == box && source_.color == own && source_.style == style && source_.text == text)
    return layout_;
  source_ = {text, style, box, own};
  layout_ = Engine::Current().Graphics().Texts().Layout(text, style, box, own);
  isLaidOut_ = true;
  return layout_;
}

std::string Text::LinkAt(Vector2 screenPoint) {
  const auto* link = Layout().LinkAt(PointIn(Object(), screenPoint) - Object().Area().Min());
  return link ? link->id : "";
}

void Text::Draw(Painter& painter, Color shade) {
  if (text.empty()) return;
  Layout();
  layout_.Draw(painter, Object().Area().Min(), TintOfLetters(shade));
}

Wish Text::WishAlong(Axis axis) {
  // The width that a text wants doesn't depend on anything; its height follows from the width it got.
  const Source now{text, *this, {axis == Axis::Horizontal ? -1 : Object().Size().x, 0}, {}};
  // The -1 stands for no width, so a horizontal result isn't taken for a vertical one. The object
  // must have its final width before its height is asked for.
  if (!(now == measured_)) {
    measured_ = now;
    wished_ = PreferredSize(axis == Axis::Horizontal ? 1e9f : now.box.x);
  }
  return {.min = 0, .preferred = Along(wished_, axis)};
}

std::size_t Text::LayoutInputs() const {
  return HashOf(std::hash<std::string>()(text), int(typeface), size, lineSpacing, wraps);
}

void TextLinks::PointerClicked(const PointerEvent& event) {
  if (auto* text = Object().Find<Text>())
    if (const auto id = text->LinkAt(event.position); !id.empty()) clicked(id);
}

}  // namespace engine
