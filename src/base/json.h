#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

#include "base/record_json.h"

namespace base {

// A JSON document, its members in the order in which they came: `Json`. This header is heavy; who only turns records
// into text and back needs no more than record_json.h.

// The members of a document that its record doesn't name. A record with a member of this type keeps them and writes
// them back after its own.
struct Extension {
  Json members = Json::object();
};

// What is wrong with the text is told in `problems`, and the value is null then.
Reading<Json> ParseJson(std::string_view text);

// Cut UTF-8 is replaced, never an error. Throws std::length_error for more than 200 levels.
std::string WriteJson(const Json& json, bool indented = false);

// The part at a dotted path of member names ("configs.ads"; the whole document for ""), or null if there is none.
const Json* FindPart(const Json& document, std::string_view path);

template <class T>
Json ToJson(const T& value, const Dialect& dialect) {
  return ValueToJson(anyFormOf<T>, &value, dialect);
}

}  // namespace base
