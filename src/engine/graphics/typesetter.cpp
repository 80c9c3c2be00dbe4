/*
 * Reads a marked text into a flat row of items, which are letters, pictures and line breaks, and
 * breaks that row into lines. The constructor does the reading: marks change the format on top of
 * a stack, and each item points to the format it was read under. Lines, SizeOf and SizeFor then
 * work on the items alone, whose measures are relative to the text size, so any number of sizes
 * and widths can be tried without shaping the letters again.
 */
#include "engine/graphics/typesetter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace engine {
namespace {

// Keeps rounding errors from wrapping a text in a box of just its own width.
constexpr float tolerance = 0.01f;
constexpr int fallbackFace = 2;
constexpr std::size_t longestText = 50'000;  // more than anybody reads; a server may send millions

// "80%" becomes 0.8 and "1.5em" 1.5, both relative; "54" and "54px" are absolute. Any other unit
// gives nothing, and the mark is then shown as text.
std::optional<Typesetter::Length> LengthFromText(std::string_view text) {
  float value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc()) return std::nullopt;
  std::string_view unit = text.substr(std::size_t(end - text.data()));
  if (unit == "em") return Typesetter::Length{value, true};
  if (unit == "%") return Typesetter::Length{value / 100, true};
  if (unit.empty() || unit == "px") return Typesetter::Length{value, false};
  return std::nullopt;
}

std::string_view WithoutQuotes(std::string_view text) {
  bool isQuoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
  return isQuoted ? text.substr(1, text.size() - 2) : text;
}

}  // namespace

float Typesetter::Item::Advance(float textSize) const {
  float size = Size(textSize);
  return format->cell && !picture ? format->cell->For(size) : advance * size;
}

Typesetter::Typesetter(const Faces& faces, Pictures& pictures, std::string_view text, const TextStyle& style)
    : faces_(faces), pictures_(pictures), style_(style), text_(text.substr(0, longestText)) {
  // The style's own format lies at the bottom under an empty name, which no closing mark can
  // remove, so open_.back() is there throughout.
  Open("", Format{int(style.typeface)});
  Read(text_);
}

void Typesetter::Read(std::string_view text) {
  while (!text.empty()) {
    std::size_t next = text.find_first_of(style_.isTyped ? "\n" : "<\n");
    AddLetters(text.substr(0, next));
    if (next == text.npos) return;
    text.remove_prefix(next);
    std::size_t end = text.find('>');
    if (text[0] == '\n') {
      // All pieces are views into text_, so the distance of their pointers is the place in the
      // whole text.
      EndLine(std::size_t(text.data() - text_.data()));
      text.remove_prefix(1);
    } else if (end != text.npos && ReadMark(text.substr(1, end - 1))) {
      text.remove_prefix(end + 1);
    } else {
      // What is no mark stays visible. In "1 < 2 <b>x</b>" the first try reads " 2 <b", which is
      // unknown; so just the "<" becomes a letter, and the search goes on behind it and finds the
      // real <b>.
      AddLetters(text.substr(0, 1));
      text.remove_prefix(1);
    }
  }
}

bool Typesetter::ReadMark(std::string_view mark) {
  if (mark == "br") return EndLine(), true;
  if (mark.starts_with('/')) {
    auto opened =
        std::find_if(open_.rbegin(), open_.rend(), [&](const auto& one) { return one.first == mark.substr(1); });
    if (opened == open_.rend() || opened->first.empty()) return false;
    // Takes out the innermost mark of that name alone; marks opened inside it stay, with the
    // formats they copied. The step with next is needed because base() of a reverse iterator
    // points one element further.
    open_.erase(std::next(opened).base());
    return true;
  }

  std::size_t equals = mark.find('=');
  std::string_view name = mark.substr(0, equals);
  std::string_view value = equals == mark.npos ? "" : WithoutQuotes(mark.substr(equals + 1));
  Format format = *open_.back().second;
  if (name == "b") {
    format.face = int(Typeface::Bold);
  } else if (name == "color") {
    if (!(format.color = ColorFromText(value))) return false;
  } else if (name == "size") {
    auto size = LengthFromText(value);
    if (!size) return false;
    format.size = *size;
  } else if (name == "mspace") {
    if (!(format.cell = LengthFromText(value))) return false;
  } else if (name == "link") {
    format.link = &links_.emplace_back(value);
  } else if (name == "sprite index") {
    std::size_t index = 0;
    if (std::from_chars(value.data(), value.data() + value.size(), index).ec != std::errc()) return false;
    AddPicture(index);
    // A picture opens nothing, so it needs no closing mark.
    return true;
  } else {
    return false;
  }
  Open(name, format);
  return true;
}

void Typesetter::Open(std::string_view name, const Format& format) {
  // Items keep pointers to formats after their marks are closed, so formats_ must neither drop nor
  // move its elements.
  open_.emplace_back(name, &formats_.emplace_back(format));
}

void Typesetter::AddLetters(std::string_view text) {
  if (text.empty()) return;
  // Unshaped, the buffer is a reader of characters with their places.
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, -1);
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  std::vector<hb_glyph_info_t> characters(infos, infos + count);
  hb_buffer_destroy(buffer);

  const Format* format = open_.back().second;
  // A character that the fallback lacks too stays with its own face, where it becomes glyph 0 and
  // MissingIn finds it.
  auto faceOf = [&](const hb_glyph_info_t& character) {
    bool needsFallback =
        !faces_[std::size_t(format->face)]->Has(character.codepoint) && faces_[fallbackFace]->Has(character.codepoint);
    return needsFallback ? fallbackFace : format->face;
  };
  for (std::size_t from = 0; from < characters.size();) {
    int face = faceOf(characters[from]);
    std::size_t to = from + 1;
    while (to < characters.size() && faceOf(characters[to]) == face) ++to;
    // Clusters are byte offsets here, so a run ends where the first character of the next begins.
    std::size_t end = to < characters.size() ? characters[to].cluster : text.size();
    // Whoever types an f after another one can also take it away alone.
    const auto letters = faces_[std::size_t(face)]->Shape(text, characters[from].cluster, end, !style_.isTyped);
    for (const FontFace::Letter& letter : letters) {
      char character = text[letter.byte];
      bool isSpace = character == ' ';
      items_.push_back({format, nullptr, face, letter.glyph, letter.advance, letter.offset, isSpace,
                        isSpace || character == '-', false, std::size_t(text.data() - text_.data()) + letter.byte});
    }
    from = to;
  }
}

void Typesetter::AddPicture(std::size_t index) {
  SpritePtr picture = pictures_.Inline(index);
  float advance = pictureHeight * picture->size.x / picture->size.y;
  items_.push_back({open_.back().second, std::move(picture), 0, 0, advance, {}, false, false, false});
}

void Typesetter::EndLine(std::size_t byte) {
  // As a space without width it never wraps or widens a line, yet its format gives an empty line
  // its height.
  items_.push_back({open_.back().second, nullptr, 0, 0, 0, {}, true, true, true, byte});
}

std::vector<TypesetLine> Typesetter::Lines(float size, float width, bool areEven) const {
  std::vector<TypesetLine> lines;
  std::size_t first = 0;
  auto addParagraph = [&](std::size_t last) {
    const auto paragraph = areEven ? EvenLines(first, last, size, width) : FullLines(first, last, size, width);
    lines.insert(lines.end(), paragraph.begin(), paragraph.end());
    first = last;
  };
  for (std::size_t i = 0; i < items_.size(); ++i)
    if (items_[i].endsLine) addParagraph(i + 1);
  // Runs even when nothing is left: a text that is empty or ends with a break still gets its last,
  // empty line.
  addParagraph(items_.size());
  return lines;
}

// Searches by halves for the narrowest width that needs no more lines and breaks no word. Four
// words of 100, leaving out spaces, fill 350 as 300 and 100. A width of 150 takes four lines and
// is refused, 225 gives 200 and 200 and is kept.
std::vector<TypesetLine> Typesetter::EvenLines(std::size_t first, std::size_t last, float size, float width) const {
  auto lines = FullLines(first, last, size, width);
  if (lines.size() < 2 || BreaksWord(lines)) return lines;
  float narrow = 0, wide = SizeOf(lines).x;
  // Between very large numbers there may be none in the middle.
  while (wide - narrow > std::max(size / 4, wide * 1e-6f)) {
    const float middle = (narrow + wide) / 2;
    auto narrower = FullLines(first, last, size, middle);
    const bool isAsGood = narrower.size() == lines.size() && !BreaksWord(narrower);
    (isAsGood ? wide : narrow) = middle;
    if (isAsGood) lines = std::move(narrower);
  }
  return lines;
}

std::vector<TypesetLine> Typesetter::FullLines(std::size_t first, std::size_t last, float size, float width) const {
  std::vector<TypesetLine> lines;
  std::size_t wordEnd = first;
  float length = 0;
  auto end = [&](std::size_t lineEnd) {
    TypesetLine line{first, lineEnd, 0, 0};
    float position = 0;
    for (std::size_t i = first; i < lineEnd; ++i) {
      position += items_[i].Advance(size);
      // Spaces at the end don't count, or centred lines would look shifted.
      if (!items_[i].isSpace) line.width = position;
      line.size = std::max(line.size, items_[i].Size(size));
    }
    if (line.size == 0) line.size = size;
    lines.push_back(line);
    first = wordEnd = lineEnd;
    length = 0;
  };

  for (std::size_t i = first; i < last; ++i) {
    const Item& item = items_[i];
    // Spaces may hang over the edge. The first item of a line is taken however wide it is, so the
    // loop advances even at width 0.
    if (!item.isSpace && i > first && length + item.Advance(size) > width + tolerance) {
      // Goes back to the end of the last whole word, or cuts the word here if it began the line.
      // Counting then restarts at the new line's first item: with letters of 10, a space of 5 and
      // a width of 40, "aa bb" breaks at the second b, and both b's are measured again.
      end(wordEnd > first ? wordEnd : i);
      i = first;
    }
    length += items_[i].Advance(size);
    if (items_[i].mayEndLine) wordEnd = i + 1;
  }
  if (first < last || lines.empty()) end(last);
  return lines;
}

Vector2 Typesetter::SizeOf(const std::vector<TypesetLine>& lines) const {
  Vector2 size;
  for (const TypesetLine& line : lines) {
    float spacing = &line == &lines.front() ? 1 : style_.lineSpacing;
    size = {std::max(size.x, line.width), size.y + line.size * (Ascent() + Descent()) * spacing};
  }
  return size;
}

bool Typesetter::BreaksWord(const std::vector<TypesetLine>& lines) const {
  return std::ranges::any_of(
      lines, [&](const TypesetLine& line) { return line.first > 0 && !items_[line.first - 1].mayEndLine; });
}

bool Typesetter::Fits(float size, Vector2 box) const {
  // Evening keeps the number of lines and doesn't widen them, so full lines will do here.
  std::vector<TypesetLine> lines = Lines(size, style_.wraps ? box.x : std::numeric_limits<float>::infinity(), false);
  Vector2 needed = SizeOf(lines);
  return !BreaksWord(lines) && needed.x <= box.x + tolerance && needed.y <= box.y + tolerance;
}

// Halves the range between a size taken as fitting and one taken as too large. From 20 and 42,
// with 35 as the largest that fits, it tries 31, 36, 33, 34 and 35. The smallest size is never
// tested: it is the answer even when the text overflows.
float Typesetter::SizeFor(Vector2 box) const {
  if (!style_.shrinks || Fits(style_.size, box)) return style_.size;
  // Whole sizes, so that neighbours share their pixels.
  const auto whole = [](float size) { return int(std::clamp(size, 0.f, 1e6f)); };
  int small = whole(std::min(style_.smallest, style_.size)), large = whole(std::ceil(style_.size));
  while (large - small > 1) {
    int middle = (small + large) / 2;
    (Fits(float(middle), box) ? small : large) = middle;
  }
  return float(small);
}

}  // namespace engine
