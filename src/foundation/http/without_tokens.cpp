#include "foundation/http/without_tokens.h"

#include <algorithm>
#include <cctype>

namespace foundation {

namespace {

constexpr std::string_view names[] = {"token", "jwt", "buyeruid"};
constexpr std::string_view blanks = " \t\r\n";

struct Part {
  std::size_t start = 0;
  std::size_t end = start;
};

// Past the next of the names, in whatever letters; npos if there is none.
std::size_t EndOfName(std::string_view text, std::size_t from) {
  const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == b; };
  for (; from < text.size(); ++from)
    for (const auto name : names)
      if (std::ranges::equal(text.substr(from, name.size()), name, isSame)) return from + name.size();
  return text.npos;
}

std::size_t Skip(std::string_view text, std::string_view characters, std::size_t from) {
  return std::min(text.find_first_not_of(characters, from), text.size());
}

// Up to one of these characters, or the end.
Part Until(std::string_view text, std::string_view characters, std::size_t from) {
  return {from, std::min(text.find_first_of(characters, from), text.size())};
}

// `depth` backslashes stand before the quotation marks: there are some in JSON that is a text inside other JSON.
Part Quoted(std::string_view text, std::size_t start, std::size_t depth) {
  for (auto mark = text.find('"', start); mark != text.npos; mark = text.find('"', mark + 1)) {
    const auto backslashes = mark - 1 - text.find_last_not_of('\\', mark - 1);
    // More of them belong to the value, in pairs, or make the mark a part of it.
    if (backslashes % (2 * depth + 2) == depth) return {start, mark - depth};
  }
  return {start, text.size()};
}

Part ValueAfterName(std::string_view text, std::size_t nameEnd) {
  if (text.substr(nameEnd, 1) == "=") return Until(text, "&\" \r\n", nameEnd + 1);
  const auto colon = Skip(text, blanks, Skip(text, "\\\"", nameEnd));
  if (colon == nameEnd || text.substr(colon, 1) != ":") return {nameEnd};
  const auto value = Skip(text, blanks, colon + 1);
  const auto mark = Skip(text, "\\", value);
  if (text.substr(mark, 1) == "\"") return Quoted(text, mark + 1, mark - value);
  return text.substr(value, 4) == "null" ? Part{value} : Until(text, ",}] \t\r\n", value);
}

}  // namespace

std::string WithoutTokens(std::string_view text) {
  std::string shown;
  std::size_t copied = 0;
  for (auto name = EndOfName(text, 0); name != text.npos;) {
    const auto [start, end] = ValueAfterName(text, name);
    if (start != end) {
      shown.append(text.substr(copied, start - copied)).append("***");
      copied = end;
    }
    name = EndOfName(text, end);
  }
  return shown.append(text.substr(copied));
}

}  // namespace foundation
