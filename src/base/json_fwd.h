#pragma once

#include <nlohmann/json_fwd.hpp>

namespace base {

// A JSON document that keeps the order of its members; complete in json.h.
using Json = nlohmann::ordered_json;

class JsonWriter;
class JsonReader;

// A type with a JSON form of its own specialises this beside its declaration. It is never asked to read a null:
// that makes the value T{} if nullptr converts to T, and else leaves it alone. A member `readsNull` changes that.
//
//   template <> struct JsonForm<Colour> {
//     static void Write(const Colour& colour, Json& json, const JsonWriter& writer);
//     static void Read(Colour& colour, const Json& json, JsonReader& reader);
//   };
template <class T>
struct JsonForm;

}  // namespace base
