#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "analytics/i_analytics_components.h"
#include "base/date_time.h"
#include "base/record.h"

namespace analytics {

// An event as the collector gets it: all members, in this order, what it lacks as null.
struct Stat {
  static Stat Of(const AnalyticsEvent& event, std::int32_t id, base::DateTime now);

  std::string ToJson() const;
  // Of a text that should be one. Nothing if it was damaged: a single bad one would make the collector refuse all.
  static std::optional<std::int32_t> IdIn(const std::string& json);
  // The last of many, between which anything may lie. 0 if there is none.
  static std::int32_t LastIdIn(std::string_view text);

  std::int32_t id = 0;
  std::string name;
  std::optional<std::string> gameType;
  std::optional<std::string> screenName;
  std::optional<std::string> argumentType;
  std::optional<std::string> argumentValue;
  std::optional<std::string> subgame;
  std::optional<EventValues> payload;
  std::string createdAt;
  std::string appVersion;
  bool offline = false;
  std::int32_t sessionNumber = 0;

  static constexpr base::Named names[] = {{"sessionNumber", "session_id"}};
};
BOOST_DESCRIBE_STRUCT(Stat, (),
                      (id, name, gameType, screenName, argumentType, argumentValue, subgame, payload, createdAt,
                       appVersion, offline, sessionNumber))

}  // namespace analytics
