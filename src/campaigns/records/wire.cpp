#include "campaigns/records/wire.h"

#include "base/json.h"
#include "base/record_json.h"

namespace base {

void JsonForm<campaigns::Payload>::Write(const campaigns::Payload& payload, Json& json, const JsonWriter&) {
  if (!payload.text.empty()) json = Json::parse(payload.text);
}

void JsonForm<campaigns::Payload>::Read(campaigns::Payload& payload, const Json& json, JsonReader& reader) {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  payload.text = json.dump();
}

}  // namespace base
