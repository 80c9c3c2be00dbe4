#pragma once
#include <cstdint>
#include <string>

#include "base/date_time.h"
#include "base/json_fwd.h"
#include "base/record.h"

namespace campaigns {

// How all records here travel and are stored: what is missing is written as null.
inline constexpr base::Dialect Wire{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::Written};

// Of seconds since 1970. Whoever counts in milliseconds would leave the calendar.
base::DateTime DateOf(std::int64_t seconds);

// An object that only the host understands, kept as its compact text; empty if there is none.
struct Payload {
  std::string text;

  bool operator==(const Payload&) const = default;
};

}  // namespace campaigns

template <>
struct base::JsonForm<campaigns::Payload> {
  static void Write(const campaigns::Payload& payload, Json& json, const JsonWriter& writer);
  static void Read(campaigns::Payload& payload, const Json& json, JsonReader& reader);
};
