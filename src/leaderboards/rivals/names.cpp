/*
 * Supplies random names for rivals. The constructor reads them from a resource, split into lines,
 * and falls back to a built-in list when that yields none. So names_ is never empty, which
 * GetNames needs, as it refills its pot from there.
 */
#include "leaderboards/rivals/names.h"

#include <utility>

#include "base/context.h"
#include "base/random.h"
#include "foundation/data/resource_data_sources.h"

namespace leaderboards {
namespace {

// The lines of a text, wherever it was written.
std::vector<std::string> LinesOf(const std::string& text) {
  std::vector<std::string> lines;
  std::string line;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A pair of \r and \n is one break: without the extra step over \n, an empty line would appear
    // between any two.
    const bool isOneBreak = text[i] == '\r' && i + 1 < text.size() && text[i + 1] == '\n';
    if (text[i] == '\n' || text[i] == '\r') {
      lines.push_back(std::exchange(line, {}));
      i += isOneBreak;
    } else {
      line += text[i];
    }
  }
  if (!line.empty()) lines.push_back(std::move(line));
  return lines;
}

}  // namespace

DefaultNamesProvider::DefaultNamesProvider() {
  if (const auto text = foundation::LoadResource("BotNames")) names_ = LinesOf(*text);
  if (names_.empty())
    names_ = {"Amara", "Bruno", "Carla", "Dario", "Elif",  "Finn", "Greta",
              "Hugo",  "Ines",  "Jonas", "Kemal", "Lucia", "Mats", "Nora"};
}

std::vector<std::string> DefaultNamesProvider::GetNames(std::int32_t count) const {
  auto& random = base::Context::Current().Randomness();
  std::vector<std::string> chosen, left;
  for (; count > 0; --count) {
    // With 14 names and a count of 20, the first 14 use up the pot; it is then refilled for the
    // other 6.
    if (left.empty()) left = names_;
    const auto next = left.begin() + random.Next(std::int32_t(left.size()));
    chosen.push_back(std::move(*next));
    left.erase(next);
  }
  return chosen;
}

}  // namespace leaderboards
