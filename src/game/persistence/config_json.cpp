/*
 * Turns a game configuration into a JSON object and back, one member for each key. Writing follows
 * the kind of value held; reading has to infer that kind from the JSON, except for two keys whose
 * enumerations would look like plain numbers. The table of bot hints is read after all other
 * members, since the hard mode flag among them decides its type.
 */
#include <stdexcept>

#include "base/json.h"
#include "game/app/game_config.h"

namespace game {
namespace {

// One held value as JSON, whatever kind it is.
struct ValueWriter {
  base::Json& json;
  const base::JsonWriter& writer;
  const Value& value;

  void operator()(std::monostate) const { json = nullptr; }
  void operator()(const Value::Enumerator& enumerator) const { json = enumerator.number; }
  void operator()(const std::shared_ptr<Object>&) const {
    // Raw JSON is what ReadValue keeps of lists and objects that it doesn't know, so they are
    // written back as they were read.
    if (auto* table = value.Find<IBotHintConfig>())
      writer.Write(*table, json);
    else if (auto* document = value.Find<base::Json>())
      json = *document;
    else
      throw std::logic_error("a configuration holds something that can't be saved");
  }
  // The exact overloads above win over this template, which leaves it flags, numbers and strings.
  void operator()(const auto& plain) const { writer.Write(plain, json); }
};

template <class T>
T Read(const base::Json& json, base::JsonReader& reader) {
  T value{};
  reader.Read(value, json);
  return value;
}

// Numbers and flags tell their own type; enumerations are known by their keys.
Value ReadValue(std::string_view key, const base::Json& json, base::JsonReader& reader) {
  if (json.is_null()) return {};
  if (key == GameConfig::ScoreKey) return Read<ScoreTarget>(json, reader);
  if (key == GameConfig::DdaAdjustmentKey) return Read<DdaAdjustment>(json, reader);
  if (json.is_boolean()) return json.get<bool>();
  if (json.is_string()) return json.get<std::string>();
  if (json.is_number_float()) return json.get<double>();
  if (json.is_number()) {
    auto number = json.get<std::int64_t>();
    // A Value holding an int64 isn't found as an int32, so whatever fits is stored in the narrow
    // type: 500 becomes an int32, 3000000000 stays an int64. A small int64 that was saved
    // therefore comes back as an int32.
    return std::in_range<std::int32_t>(number) ? Value(static_cast<std::int32_t>(number)) : Value(number);
  }
  return json;
}

template <class TTable>
Value ReadTable(const base::Json& json, base::JsonReader& reader) {
  auto table = std::make_shared<TTable>();
  reader.Read(*table, json);
  return table;
}

}  // namespace
}  // namespace game

namespace base {

void JsonForm<game::Config>::Write(const game::Config& config, Json& json, const JsonWriter& writer) {
  // Made an object at once, so that a configuration without entries is still written as one.
  json = Json::object();
  for (auto& [key, value] : config) std::visit(game::ValueWriter{json[key], writer, value}, value.Get());
}

void JsonForm<game::Config>::Read(game::Config& config, const Json& json, JsonReader& reader) {
  using game::GameConfig;
  // Checked before the clearing below: JSON of another kind leaves the configuration as it was.
  if (!json.is_object()) return reader.FailExpecting("a configuration", json);
  config = {};
  for (auto& [key, value] : json.items()) {
    JsonReader::Part part(reader, key);
    if (key != GameConfig::PlayersHintConfigKey) config.Set(key, game::ReadValue(key, value, reader));
  }
  // Last, because the mode decides which table it is.
  auto table = json.find(GameConfig::PlayersHintConfigKey);
  if (table == json.end() || table->is_null()) return;
  JsonReader::Part part(reader, GameConfig::PlayersHintConfigKey);
  bool isHard = config.Get<bool>(GameConfig::HardModeKey);
  config.Set(GameConfig::PlayersHintConfigKey, isHard ? game::ReadTable<game::BotHardHintConfig>(*table, reader)
                                                      : game::ReadTable<game::BotHintConfig>(*table, reader));
}

}  // namespace base
