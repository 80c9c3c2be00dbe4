// Text: laid out once, drawn often.
//
// Marks in a text: <b>, <color=#F4B740>, <size=54>, <size=80%>, <size=1.5em>, <mspace=0.6em>, <link="id">, each ended
// by its </…>; <sprite index=0> for a picture in the line; <br> or a line break for a new line.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/graphics/painter.h"
#include "engine/graphics/pictures.h"
#include "engine/math.h"

namespace engine {

enum class Typeface { Medium, Bold };
enum class HorizontalAlignment { Left, Center, Right };
enum class VerticalAlignment { Top, Middle, Bottom };
BOOST_DESCRIBE_ENUM(Typeface, Medium, Bold)
BOOST_DESCRIBE_ENUM(HorizontalAlignment, Left, Center, Right)
BOOST_DESCRIBE_ENUM(VerticalAlignment, Top, Middle, Bottom)

struct TextStyle {
  Typeface typeface = Typeface::Bold;
  float size = 42;
  HorizontalAlignment horizontal = HorizontalAlignment::Center;
  VerticalAlignment vertical = VerticalAlignment::Middle;
  float lineSpacing = 1;
  bool wraps = true;
  // Takes the largest size between smallest and size at which the text fits its box.
  bool shrinks = false;
  float smallest = 20;
  // As somebody typed it: marks are letters like all others, and the layout knows the places between letters.
  bool isTyped = false;

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};
BOOST_DESCRIBE_STRUCT(TextStyle, (),
                      (typeface, size, horizontal, vertical, lineSpacing, wraps, shrinks, smallest, isTyped))

class FontFace;
class Fonts;
class Typesetter;
struct TypesetLine;

// A text in its box. Positions count from the lower left corner of the box.
class TextLayout {
 public:
  struct Link {
    std::string id;
    Rect area;
  };

  TextLayout() = default;

  // What the lines take up, which may be more than the box.
  Vector2 Size() const { return size_; }
  float FontSize() const { return fontSize_; }
  int LineCount() const { return lineCount_; }
  // One for each line that a link touches.
  const std::vector<Link>& Links() const { return links_; }
  const Link* LinkAt(Vector2 point) const;

  // Where a caret can stand, in the order of the text: before the letter that begins at this byte, or behind the last.
  struct Stop {
    std::size_t byte;
    Rect area;  // as high as its line, without width
  };
  // Only for what was typed.
  const std::vector<Stop>& Stops() const { return stops_; }

  // A letter or a picture, ready to be drawn.
  struct Letter {
    Rect area;
    float foot;  // the height of the line it stands on
    Color color;
    const Sprite* sprite;
  };
  // For who draws them in other places than their own; good until something else is drawn.
  const std::vector<Letter>& Letters();

  // Draws the box with its lower left corner at the origin.
  void Draw(Painter& painter, Vector2 origin, Color tint = white);

 private:
  friend class Fonts;
  // What to draw, before its pixels are known: a letter of a face, or a picture.
  struct Sign {
    Vector2 pen;
    float size;
    Color color;
    int face;
    unsigned glyph;
    SpritePtr picture;
  };
  Letter LetterOf(const Sign& sign) const;

  Fonts* fonts_ = nullptr;
  std::vector<Sign> signs_;
  std::vector<Letter> letters_;
  int edition_ = -1;
  std::vector<Link> links_;
  std::vector<Stop> stops_;
  Vector2 size_;
  float fontSize_ = 0;
  int lineCount_ = 0;
};

// The typefaces and the pixels of their signs.
class Fonts {
 public:
  // Throws, with the name of the package to install, if a typeface is missing.
  Fonts(Atlas& atlas, Pictures& pictures);
  ~Fonts();

  // The colour is that of letters without one of their own.
  TextLayout Layout(std::string_view text, const TextStyle& style, Vector2 box, Color color = white);
  // The size that the text would like to have, in lines not longer than the width.
  Vector2 Measure(std::string_view text, const TextStyle& style, float width = 1e9f);
  // The characters that no typeface can show.
  std::vector<std::string> MissingIn(std::string_view text);

 private:
  friend class TextLayout;
  // A letter in pixels, and where it lies about its pen for a size of 1.
  struct Shape {
    Sprite sprite;
    Rect area;
  };

  static void Place(const TypesetLine& line, Rect area, const Typesetter& setter, Color color, TextLayout& layout);
  const Shape& ShapeOf(int face, unsigned glyph, float size);

  Atlas& atlas_;
  Pictures& pictures_;
  std::vector<std::unique_ptr<FontFace>> faces_;
  std::map<std::tuple<int, unsigned, int>, Shape> shapes_;
  int edition_ = -1;
};

}  // namespace engine
