/*
 * Turns a marked text into a layout that can be drawn again and again. Layout lets a Typesetter
 * choose size and lines, and Place walks through each line with a pen, collecting signs, link
 * areas and caret stops. Pixels come later: Letters asks ShapeOf for them when the layout is first
 * drawn, and again whenever the atlas has a new edition, since both the letters and the shapes
 * behind them are void then.
 */
#include "engine/graphics/text.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/graphics/font_face.h"
#include "engine/graphics/typesetter.h"

namespace engine {
namespace {

constexpr float middleOfCapitals = 0.35f;  // above the line, for a size of 1

// The part of the free space that comes before.
template <class Alignment>
float Before(Alignment alignment, float free) {
  // Relies on the enums counting 0, 1, 2 from the start to the end: of 100 free units, Center puts
  // 50 before the text. A text larger than its box gives a negative share, so a centred one sticks
  // out equally on both sides.
  return free * float(int(alignment)) / 2;
}

}  // namespace

Fonts::Fonts(Atlas& atlas, Pictures& pictures) : atlas_(atlas), pictures_(pictures) {
  const std::string fonts = "/usr/share/fonts/truetype/";
  // In the order of Typeface, then the one for signs that they lack.
  faces_.push_back(std::make_unique<FontFace>(fonts + "quicksand/Quicksand-Medium.ttf", "fonts-quicksand"));
  faces_.push_back(std::make_unique<FontFace>(fonts + "quicksand/Quicksand-Bold.ttf", "fonts-quicksand"));
  // The typesetter finds this one by its index 2, so a further typeface must not move it
  // unnoticed.
  faces_.push_back(std::make_unique<FontFace>(fonts + "dejavu/DejaVuSans-Bold.ttf", "fonts-dejavu-core"));
}

Fonts::~Fonts() = default;

Vector2 Fonts::Measure(std::string_view text, const TextStyle& style, float width) {
  Typesetter setter(faces_, pictures_, text, style);
  return setter.SizeOf(setter.Lines(style.size, width));
}

std::vector<std::string> Fonts::MissingIn(std::string_view text) {
  // In UTF-8 the bytes after a character's first one have the form 10xxxxxx.
  const auto continues = [&](std::size_t byte) { return byte < text.size() && (text[byte] & 0xC0) == 0x80; };
  TextStyle style;
  style.isTyped = true;
  const Typesetter setter(faces_, pictures_, text, style);
  std::vector<std::string> missing;
  for (const auto& item : setter.Items()) {
    // Glyph 0 is the one a font shows for what it lacks. Typed text has no pictures, whose glyph
    // is 0 too, and its line breaks count as spaces.
    if (item.glyph || item.isSpace) continue;
    auto end = item.byte + 1;
    while (continues(end)) ++end;
    missing.emplace_back(text.substr(item.byte, end - item.byte));
  }
  return missing;
}

TextLayout Fonts::Layout(std::string_view text, const TextStyle& style, Vector2 box, Color color) {
  Typesetter setter(faces_, pictures_, text, style);
  TextLayout layout;
  // Letters come from these fonts later, so they must outlive the layout.
  layout.fonts_ = this;
  layout.fontSize_ = setter.SizeFor(box);
  auto lines = setter.Lines(layout.fontSize_, style.wraps ? box.x : std::numeric_limits<float>::infinity());
  layout.lineCount_ = int(lines.size());
  layout.size_ = setter.SizeOf(lines);

  // Heights count upwards: a text 40 high in the middle of a box of 100 starts at 70 and goes
  // down.
  float top = box.y - Before(style.vertical, box.y - layout.size_.y);
  for (const auto& line : lines) {
    float height = line.size * (setter.Ascent() + setter.Descent());
    // Must agree with Typesetter::SizeOf, which also spares the first line the extra spacing;
    // otherwise the text misses its place in the box.
    if (&line != &lines.front()) top -= height * (style.lineSpacing - 1);
    Place(line, {Before(style.horizontal, box.x - line.width), top - height, line.width, height}, setter, color,
          layout);
    top -= height;
  }
  // Some scripts run from right to left.
  std::ranges::sort(layout.stops_, {}, &TextLayout::Stop::byte);
  return layout;
}

void Fonts::Place(const TypesetLine& line, Rect area, const Typesetter& setter, Color color, TextLayout& layout) {
  Vector2 pen{area.x, area.y + setter.Descent() * line.size};
  const std::string* link = nullptr;
  for (std::size_t i = line.first; i < line.last; ++i) {
    const Typesetter::Item& item = setter.Items()[i];
    const Typesetter::Format& format = *item.format;
    float size = item.Size(layout.fontSize_), advance = item.Advance(layout.fontSize_);
    Color own = format.color ? format.color->WithAlpha(format.color->a * color.a) : color;
    // In a cell of fixed width a letter stands in the middle.
    Vector2 inset = item.offset * size + Vector2{(advance - item.advance * size) / 2, 0};
    if (!item.isSpace) layout.signs_.push_back({pen + inset, size, own, item.face, item.glyph, item.picture});

    // Compares addresses, not ids, so two neighbouring links with the same id keep separate areas.
    // As the search starts afresh with each line, a link over two lines gets two areas.
    if (format.link && format.link != link) layout.links_.push_back({*format.link, {pen.x, area.y, 0, area.height}});
    if (format.link) layout.links_.back().area.width += advance;
    link = format.link;
    const bool isNextPiece = !layout.stops_.empty() && layout.stops_.back().byte == item.byte;  // such as an accent
    if (setter.IsTyped() && !isNextPiece) layout.stops_.push_back({item.byte, {pen.x, area.y, 0, area.height}});
    pen.x += advance;
  }
  // After a final line break comes one more, empty line, and the last caret belongs there: for "a"
  // and a break it stands on the second line. The test for an empty line comes first, as Items()
  // may have no back.
  const bool isLast =
      line.last == setter.Items().size() && (line.first == line.last || !setter.Items().back().endsLine);
  if (setter.IsTyped() && isLast) layout.stops_.push_back({setter.TextSize(), {pen.x, area.y, 0, area.height}});
}

const Fonts::Shape& Fonts::ShapeOf(int face, unsigned glyph, float size) {
  // A new edition makes the old places in the atlas worthless. Letters point into this map, so
  // they may not be used past this either; Letters() makes them anew.
  if (edition_ != atlas_.Edition()) shapes_.clear();
  edition_ = atlas_.Edition();

  // Small letters are drawn twice as large and shrunk on the screen: so they are sharp between two pixels, too. Huge
  // ones are enlarged there, for a text may ask for any size.
  constexpr float smallText = 64, hugeText = 1000;
  float pixels = std::max(0.f, std::min(hugeText, size * atlas_.PixelsPerUnit()));
  int detail = pixels < smallText ? 2 : 1;
  // Rounds up to even sizes, so that similar sizes share one shape: 41 pixels become 42, drawn at
  // 84 for small text. The 0.01 keeps a rounding error above 40 from leading to 42.
  int even = std::max(1, int(std::ceil(pixels / 2 - 0.01f))) * 2 * detail;
  auto [entry, isNew] = shapes_.try_emplace({face, glyph, even});
  Shape& shape = entry->second;
  if (!isNew) return shape;

  Image image = faces_[std::size_t(face)]->Draw(glyph, even, shape.area);
  shape.sprite.size = shape.area.Size();
  // A sign without pixels, such as a space, takes no room in the atlas.
  if (image.width > 0 && image.height > 0) std::tie(shape.sprite.texture, shape.sprite.place) = atlas_.Add(image);
  return shape;
}

TextLayout::Letter TextLayout::LetterOf(const Sign& sign) const {
  if (sign.picture) {
    Vector2 size = Vector2{sign.picture->size.x / sign.picture->size.y, 1} * (pictureHeight * sign.size);
    // Centres the picture on the capitals beside it instead of standing it on the line. Of the
    // text's colour it takes just the alpha, to keep its own colours.
    float bottom = sign.pen.y + middleOfCapitals * sign.size - size.y / 2;
    return {{sign.pen.x, bottom, size.x, size.y}, sign.pen.y, white.WithAlpha(sign.color.a), sign.picture.get()};
  }
  const auto& [sprite, area] = fonts_->ShapeOf(sign.face, sign.glyph, sign.size);
  Vector2 corner = sign.pen + area.Min() * sign.size;
  return {{corner.x, corner.y, area.width * sign.size, area.height * sign.size}, sign.pen.y, sign.color, &sprite};
}

const std::vector<TextLayout::Letter>& TextLayout::Letters() {
  if (fonts_ && edition_ != fonts_->atlas_.Edition()) {
    letters_.clear();
    for (const Sign& sign : signs_) letters_.push_back(LetterOf(sign));
    edition_ = fonts_->atlas_.Edition();
  }
  return letters_;
}

void TextLayout::Draw(Painter& painter, Vector2 origin, Color tint) {
  for (const Letter& letter : Letters()) painter.Draw(*letter.sprite, letter.area.MovedBy(origin), letter.color * tint);
}

// Null where no link is; otherwise a pointer into this layout.
const TextLayout::Link* TextLayout::LinkAt(Vector2 point) const {
  auto found = std::ranges::find_if(links_, [&](const Link& link) { return link.area.Contains(point); });
  return found == links_.end() ? nullptr : &*found;
}

}  // namespace engine
