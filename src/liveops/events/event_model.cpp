/*
 * Holds the rules for event data and the JSON forms of its times. Each Validate adds its errors to
 * a shared result rather than stopping at the first, and Check passes nested models on to their
 * own rules. The JSON readers refuse times out of range before converting them and leave the
 * target untouched on failure.
 */
#include "liveops/i_event_model.h"

namespace liveops::events {

void ItemContent::Validate(foundation::ValidationResult& result) const {
  result.NotEmpty("Uuid", uuid);
  result.NotEmpty("ItemType", itemType);
  if (payload.is_null()) result.AddError("Payload is null or empty");
}

void CachedItemContent::Validate(foundation::ValidationResult& result) const { result.Check("Backup", backup); }

void RankedRewardsModel::Validate(foundation::ValidationResult& result) const { result.Check("Rewards", rewards); }

void LeaderboardSchema::Validate(foundation::ValidationResult& result) const {
  result.NotEmpty("BotConfigs", botConfigs);
  result.NotNegative("Classic250ScoreReward", classic250ScoreReward);
  result.NotNegative("Classic500ScoreReward", classic500ScoreReward);
  result.NotNegative("HardModeScoreReward", hardModeScoreReward);
  result.NotNegative("BotsCount", botsCount);
  // An empty list has been reported above and isn't counted again. Three configs with a BotsCount
  // of 4 are an error; cmp_equal compares the unsigned size with a signed count correctly, even a
  // negative one.
  if (!botConfigs.empty() && !std::cmp_equal(botConfigs.size(), botsCount))
    result.AddError("BotsCount is not equal to BotConfigs");
}

void UnlockLevelOnboardingSchema::Validate(foundation::ValidationResult& result) const {
  result.NotNegative("ForeshadowLevel", foreshadowLevel);
  result.NotNegative("UnlockLevel", unlockLevel);
}

void FlexibleActivityModel::Validate(foundation::ValidationResult& result) const {
  result.NotEmpty("SchemaType", schemaType);
  // Two separate rules: there must be rewards at all, and each must hold by its own.
  result.NotEmpty("RankedRewards", rankedRewards);
  result.Check("RankedRewards", rankedRewards);
}

void ActivityModel::Validate(foundation::ValidationResult& result) const { result.NotEmpty("ConfigRef", configRef); }

void EventModel::Validate(foundation::ValidationResult& result) const {
  result.NotNull("Parameters", parameters);
  result.NotEmpty("TypeKey", typeKey);
  result.NotEmpty("Activities", activities);
  result.NotNegative("Id", eventId);
  result.NotNegative("EventConfigurationId", eventConfigurationId);
  result.Check("Activities", activities);
}

void OnboardingEventModel::Validate(foundation::ValidationResult& result) const {
  result.NotEmpty("TypeKey", typeKey);
  result.NotEmpty("ConfigurationCdn", configurationCdn);
  result.NotNegative("Position", position);
}

}  // namespace liveops::events

namespace base {

using liveops::events::Seconds;
using liveops::events::UnixTime;

void JsonForm<UnixTime>::Write(UnixTime time, Json& json, const JsonWriter&) { json = time.UnixSeconds(); }

void JsonForm<UnixTime>::Read(UnixTime& time, const Json& json, JsonReader& reader) {
  // Worked out once, at the first read. The upper limit is the start of the last day of the year
  // 9999.
  static const std::int64_t first = DateTime().UnixSeconds(), last = DateTime::Of(9999, 12, 31).UnixSeconds();
  std::int64_t seconds = 0;
  if (!reader.Read(seconds, json)) return;
  if (seconds < first || seconds > last) return reader.FailExpecting("seconds since 1970", json);
  time = DateTime::FromUnixSeconds(seconds);
}

void JsonForm<Seconds>::Write(Seconds seconds, Json& json, const JsonWriter&) {
  // Parts of a second are lost: 1.5 s is written as 1.
  json = seconds.Ticks() / TimeSpan::TicksPerSecond;
}

void JsonForm<Seconds>::Read(Seconds& seconds, const Json& json, JsonReader& reader) {
  // A thousand years of 366 days, 31,622,400,000 seconds. Checking against it first also keeps the
  // multiplication into ticks below from overflowing.
  constexpr std::int64_t most = 1000LL * 366 * 24 * 60 * 60;  // a date plus such a time is still a date
  // Even 60.0 is refused, because it counts as a float; a text is reported as "string".
  if (!json.is_number_integer()) {
    const std::string kind = json.is_number() ? "float" : json.type_name();
    return reader.Fail("Unexpected token " + kind + " when parsing TimeSpan.");
  }
  std::int64_t count = 0;
  if (!reader.Read(count, json)) return;
  if (count < -most || count > most) return reader.FailExpecting("a number of seconds", json);
  seconds = TimeSpan(count * TimeSpan::TicksPerSecond);
}

}  // namespace base
