// Turns a marked text into letters and pictures, and these into lines.
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/font_face.h"
#include "engine/graphics/text.h"

namespace engine {

// Of a picture in the line, for a size of 1.
inline constexpr float pictureHeight = 0.95f;

struct TypesetLine {
  std::size_t first, last;  // last is behind the end
  float width;
  float size;  // of its largest letter
};

class Typesetter {
 public:
  using Faces = std::vector<std::unique_ptr<FontFace>>;

  // A length that may depend on the size of the text.
  struct Length {
    float value;
    bool isRelative;
    float For(float size) const { return isRelative ? value * size : value; }
  };

  // What the marks around a letter say.
  struct Format {
    int face = 0;
    Length size{1, true};
    std::optional<Color> color = {};
    std::optional<Length> cell = {};
    const std::string* link = nullptr;
  };

  struct Item {
    const Format* format;
    SpritePtr picture;
    int face = 0;
    unsigned glyph = 0;
    float advance = 0;  // for a size of 1
    Vector2 offset;
    bool isSpace = false;
    bool mayEndLine = false;
    bool endsLine = false;
    std::size_t byte = 0;  // where it begins in the text

    float Size(float textSize) const { return format->size.For(textSize); }
    float Advance(float textSize) const;
  };

  Typesetter(const Faces& faces, Pictures& pictures, std::string_view text, const TextStyle& style);

  const std::vector<Item>& Items() const { return items_; }
  // The centred lines of a paragraph are about equally long: no word stands alone in the last one.
  std::vector<TypesetLine> Lines(float size, float width) const {
    return Lines(size, width, style_.horizontal == HorizontalAlignment::Center);
  }
  // The largest size allowed at which no word breaks and all lines lie in the box.
  float SizeFor(Vector2 box) const;
  Vector2 SizeOf(const std::vector<TypesetLine>& lines) const;
  float Ascent() const { return faces_.front()->Ascent(); }
  float Descent() const { return faces_.front()->Descent(); }
  bool IsTyped() const { return style_.isTyped; }
  std::size_t TextSize() const { return text_.size(); }

 private:
  void Read(std::string_view text);
  bool ReadMark(std::string_view mark);
  void Open(std::string_view name, const Format& format);
  void AddLetters(std::string_view text);
  void AddPicture(std::size_t index);
  void EndLine(std::size_t byte = 0);
  std::vector<TypesetLine> Lines(float size, float width, bool areEven) const;
  // Of one paragraph: as few as possible, and about equally long or each as full as can be.
  std::vector<TypesetLine> EvenLines(std::size_t first, std::size_t last, float size, float width) const;
  std::vector<TypesetLine> FullLines(std::size_t first, std::size_t last, float size, float width) const;
  bool BreaksWord(const std::vector<TypesetLine>& lines) const;
  bool Fits(float size, Vector2 box) const;

  const Faces& faces_;
  Pictures& pictures_;
  const TextStyle& style_;
  const std::string_view text_;
  std::deque<Format> formats_;  // all that were ever opened
  std::deque<std::string> links_;
  std::vector<std::pair<std::string, const Format*>> open_;
  std::vector<Item> items_;
};

}  // namespace engine
