/*
 * Turns vectors and edges into lists of numbers in JSON, colours into text, and back. The list
 * forms share two helpers: the writer gets the values and the reader pointers to the fields, so
 * the order in which both name the fields is the format. Edges go as left, top, right, bottom.
 */
#include "base/json.h"
#include "engine/math.h"

namespace base {

namespace {

template <std::size_t N>
void WriteNumbers(const std::array<float, N>& numbers, Json& json, const JsonWriter& writer) {
  writer.Write(numbers, json);
}

// Keeps what is there unless the list is right.
template <std::size_t N>
void ReadNumbers(const std::array<float*, N>& numbers, const Json& json, JsonReader& reader) {
  if (!json.is_array() || json.size() != N) return reader.Fail("expected a list of " + std::to_string(N) + " numbers");
  // Reads into an array of its own first, so that the fields are set together after the whole list
  // was read, not one by one up to a faulty element.
  std::array<float, N> read{};
  if (!reader.Read(read, json)) return;
  for (std::size_t i = 0; i < N; ++i) *numbers[i] = read[i];
}

}  // namespace

void JsonForm<engine::Vector2>::Write(const engine::Vector2& v, Json& json, const JsonWriter& writer) {
  WriteNumbers<2>({v.x, v.y}, json, writer);
}
void JsonForm<engine::Vector2>::Read(engine::Vector2& v, const Json& json, JsonReader& reader) {
  ReadNumbers<2>({&v.x, &v.y}, json, reader);
}

void JsonForm<engine::Vector3>::Write(const engine::Vector3& v, Json& json, const JsonWriter& writer) {
  WriteNumbers<3>({v.x, v.y, v.z}, json, writer);
}
void JsonForm<engine::Vector3>::Read(engine::Vector3& v, const Json& json, JsonReader& reader) {
  ReadNumbers<3>({&v.x, &v.y, &v.z}, json, reader);
}

void JsonForm<engine::Edges>::Write(const engine::Edges& e, Json& json, const JsonWriter& writer) {
  WriteNumbers<4>({e.left, e.top, e.right, e.bottom}, json, writer);
}
void JsonForm<engine::Edges>::Read(engine::Edges& e, const Json& json, JsonReader& reader) {
  ReadNumbers<4>({&e.left, &e.top, &e.right, &e.bottom}, json, reader);
}

void JsonForm<engine::Color>::Write(const engine::Color& color, Json& json, const JsonWriter&) {
  json = engine::ToText(color);
}
void JsonForm<engine::Color>::Read(engine::Color& color, const Json& json, JsonReader& reader) {
  if (!json.is_string()) return reader.FailExpecting("a colour", json);
  const auto read = engine::ColorFromText(json.get<std::string>());
  // The cast to void gives both branches one type. A text that isn't understood leaves the colour
  // as it was.
  read ? void(color = *read) : reader.Fail("expected a colour like \"gold\", \"gold 60%\" or \"#F4B740\"");
}

}  // namespace base
