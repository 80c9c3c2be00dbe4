/*
 * Turns an event into the JSON record that is queued, and reads ids back out of such records. Of
 * fills the members at the moment of the event and ToJson writes them; later IdIn tests a whole
 * record before it is sent, and LastIdIn finds the newest id in raw bytes of the queue.
 */
#include "analytics/upload/stat.h"

#include <algorithm>
#include <charconv>

#include "base/context.h"
#include "base/json.h"
#include "engine/device/device.h"

namespace analytics {
namespace {

// IdIn asks for every key, which works only because nulls are written too.
constexpr base::Dialect dialect{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::Written};

}  // namespace

Stat Stat::Of(const AnalyticsEvent& event, std::int32_t id, base::DateTime now) {
  const auto textOf = [&event](const char* key) -> std::optional<std::string> {
    const auto found = event.data.find(key);
    if (found == event.data.end() || found->second.IsNull()) return std::nullopt;
    return found->second.ToText();
  };
  const auto& device = base::Context::Current().Get<engine::Device>().Facts();
  const auto createdAt = textOf("created_at");
  const auto session = event.data.find("session_number");
  // A number that is missing or of another type becomes 0.
  const auto* sessionNumber = session == event.data.end() ? nullptr : session->second.As<std::int32_t>();
  return {.id = id,
          .name = event.name,
          .gameType = textOf("game_type"),
          .screenName = textOf("screen_name"),
          .argumentType = textOf("argument_type"),
          .argumentValue = textOf("argument_value"),
          .subgame = textOf("subgame"),
          .payload = event.payload.empty() ? std::nullopt : std::optional(event.payload),
          .createdAt = createdAt ? *createdAt : now.ToText(base::DateTime::Decimals::Seven),
          .appVersion = device.appVersion,
          .offline = device.reachability == engine::Reachability::None,
          .sessionNumber = sessionNumber ? *sessionNumber : 0};
}

std::string Stat::ToJson() const { return base::WriteText(*this, dialect); }

std::optional<std::int32_t> Stat::IdIn(const std::string& json) {
  static const base::Json form = base::ToJson(Stat{}, dialect);
  const auto reading = base::ParseJson(json);
  const auto isThere = [&reading](const auto& member) { return reading.value.contains(member.key()); };
  // A mere {"id":7} gives nothing, since the other keys are missing.
  if (!reading.value.is_object() || !std::ranges::all_of(form.items(), isThere)) return std::nullopt;
  const auto& id = reading.value["id"];
  return id.is_number_integer() ? std::optional(id.get<std::int32_t>()) : std::nullopt;
}

std::int32_t Stat::LastIdIn(std::string_view text) {
  constexpr std::string_view start = R"({"id":)";  // within a value its quotes would be escaped
  std::int32_t id = 0;
  // The text may begin inside a record, so the search runs from the back: of {"id":41 and a later
  // {"id":42 it finds 42. Where no number follows, or one too large, from_chars leaves id at 0.
  if (const auto found = text.rfind(start); found != text.npos)
    std::from_chars(text.data() + found + start.size(), text.data() + text.size(), id);
  return id;
}

}  // namespace analytics
