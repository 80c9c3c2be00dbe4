#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "base/record_json.h"

namespace foundation {

struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// How the services store their records: members in snake case, absent ones left out.
struct JsonSerializer {
  static constexpr base::Dialect dialect{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::LeftOut};

  template <class T>
  static std::string ToText(const T& data, bool formatted) {
    auto form = dialect;
    form.indented = formatted;
    return base::WriteText(data, form);
  }

  // Throws JsonError if anything in the text doesn't fit.
  template <class T>
  static T FromText(std::string_view text) {
    auto reading = base::ReadText<T>(text, dialect);
    if (!reading) throw JsonError(Describe(reading.problems));
    return std::move(reading.value);
  }

  // Without the piece of the text that the parser quotes: it may be a secret.
  static std::string Describe(const base::Problems& problems);
};

}  // namespace foundation
