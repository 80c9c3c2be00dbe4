/*
 * Turns seconds into dates and carries JSON objects in and out of records as text, without looking
 * at their fields.
 */
#include "campaigns/records/wire.h"

#include <algorithm>

#include "base/json.h"
#include "base/record_json.h"

namespace campaigns {

base::DateTime DateOf(std::int64_t seconds) {
  const auto last = base::DateTime::Utc(9999, 12, 31).UnixSeconds();
  // A count of milliseconds such as 1704067200000 exceeds 253402214400 and becomes 9999-12-31,
  // while -5 becomes 1970-01-01.
  return base::DateTime::FromUnixSeconds(std::clamp<std::int64_t>(seconds, 0, last));
}

}  // namespace campaigns

namespace base {

void JsonForm<campaigns::Payload>::Write(const campaigns::Payload& payload, Json& json, const JsonWriter&) {
  if (!payload.text.empty()) json = Json::parse(payload.text);
}

void JsonForm<campaigns::Payload>::Read(campaigns::Payload& payload, const Json& json, JsonReader& reader) {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  // An empty object is kept as "{}", which stays apart from the empty text.
  payload.text = json.dump();
}

}  // namespace base
