#pragma once
#include <string>

#include "engine/graphics/text.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout_part.h"
#include "engine/ui/pointer.h"

namespace engine {

// A text in its rectangle, with the marks that graphics/text.h lists. It is laid out only when something changed.
class Text : public Graphic, public LayoutPart, public TextStyle {
 public:
  Text() { takesTouches = false; }

  std::string text;

  void SetText(std::string value) { text = std::move(value); }
  // The size that it would like to have, in lines not longer than the width.
  Vector2 PreferredSize(float width = 1e9f) const;
  // The lines as they are drawn; their places count from the lower left corner of the rectangle.
  const TextLayout& Layout();
  // For who draws them in other places; the same rules hold as for those of the layout.
  const std::vector<TextLayout::Letter>& Letters() {
    Layout();
    return layout_.Letters();
  }
  // The id of the link at a point of the screen, or nothing.
  std::string LinkAt(Vector2 screenPoint);

  void Draw(Painter& painter, Color shade) override;
  Wish WishAlong(Axis axis) override;
  std::size_t LayoutInputs() const override;

 protected:
  // What the colours of the letters are multiplied by.
  Color TintOfLetters(Color shade) const { return HasOwnColors() ? shade : shade * color; }

 private:
  // What a layout was made from.
  struct Source {
    std::string text;
    TextStyle style;
    Vector2 box;
    Color color;
    friend bool operator==(const Source&, const Source&) = default;
  };

  // Marked colours and pictures keep theirs, so only a text without them takes its colour when it is drawn.
  bool HasOwnColors() const { return text.find("<color") != text.npos || text.find("<sprite") != text.npos; }

  Source source_;
  TextLayout layout_;
  bool isLaidOut_ = false;
  Source measured_;
  Vector2 wished_;
};
BOOST_DESCRIBE_STRUCT(Text, (Graphic, TextStyle), (text))

// Tells which link of the text on the same object was tapped. The text must take touches.
class TextLinks : public Component, public IClickHandler {
 public:
  base::Event<std::string> clicked;
  void PointerClicked(const PointerEvent& event) override;
};
BOOST_DESCRIBE_STRUCT(TextLinks, (Component), (clicked))

}  // namespace engine
