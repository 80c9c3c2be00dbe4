#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// What it takes to declare a record. Converting one is the matter of record_json.h.
//
//   struct Banner {
//     std::string unitId;
//     float prefetchDelay = 0.5f;
//     static constexpr base::Named names[] = {{"prefetchDelay", "ads_banner_prefetch_delay"}};  // where it needs one
//     static constexpr base::Dialect dialect{.nulls = base::Dialect::LeftOut};                  // where it insists
//   };
//   BOOST_DESCRIBE_STRUCT(Banner, (), (unitId, prefetchDelay))

namespace base {

// The name by which a member or an enumerator is known outside.
struct Named {
  std::string_view declared;
  std::string_view name;
};

// How records look as JSON. A record may hold one as its static member `dialect`: what it sets there holds for the
// record and for everything inside it, whatever the caller asks for.
struct Dialect {
  enum Names : uint8_t { Declared = 1, SnakeCase };
  enum Nulls : uint8_t { Written = 1, LeftOut };
  enum Enums : uint8_t { Numbers = 1, Texts };

  Names names{};
  Nulls nulls{};
  Enums enums{};
  // Only the outermost dialect is asked for the rest.
  bool indented = false;         // by two blanks
  bool onlyEnumerators = false;  // refuses a number that belongs to none, which others keep

  constexpr Dialect Within(const Dialect& outer) const {
    return {names ? names : outer.names, nulls ? nulls : outer.nulls, enums ? enums : outer.enums, outer.indented,
            outer.onlyEnumerators};
  }
};

// An enumeration with texts of its own, which are then always written, says so beside its declaration:
//
//   inline base::EnumTexts TextsOf(Sale) { return {{{"Percent", "percent_off"}}, Sale::None}; }
//
// The second value, if given, is what all that belongs to no enumerator reads as; without one an unknown text is a
// mistake.
struct EnumTexts {
  EnumTexts(std::vector<Named> given) : texts(std::move(given)) {}
  template <class E>
  EnumTexts(std::vector<Named> given, E fallback) : texts(std::move(given)), unknown(static_cast<int64_t>(fallback)) {}

  std::vector<Named> texts;
  std::optional<int64_t> unknown;
};

}  // namespace base
