#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/date_time.h"
#include "base/json.h"
#include "base/record.h"
#include "base/record_kinds.h"
#include "foundation/i_validatable.h"

// A timed event as the server describes it: when it runs, by which rules, and for which prizes. The same JSON is kept
// on the device.
namespace liveops::events {

// ---- Time, which JSON tells in whole seconds

// Since 1970.
struct UnixTime : base::DateTime {
  constexpr UnixTime(base::DateTime date = {}) : DateTime(date) {}
};
// One that isn't an integer, null included, makes the whole document wrong.
struct Seconds : base::TimeSpan {
  constexpr Seconds(base::TimeSpan span = {}) : TimeSpan(span) {}
};

// ---- Prizes

struct ItemContent {
  std::string uuid;
  std::string itemType;
  std::int32_t quantity = 0;
  base::Json payload;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(ItemContent, (), (uuid, itemType, quantity, payload))

struct CachedItemContent : ItemContent {
  std::vector<ItemContent> backup;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(CachedItemContent, (ItemContent), (backup))

struct RankedRewardsModel {
  std::vector<CachedItemContent> rewards;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(RankedRewardsModel, (), (rewards))

// ---- The rules of a competition

// What its rivals do: a share of the minutes of a day, from which their scores grow along a curve.
enum class BlendedProgressCurve { Quad, Cubic, Quart, Quint, Sine, Circ, Expo, Back, Elastic, Bounce };
BOOST_DESCRIBE_ENUM(BlendedProgressCurve, Quad, Cubic, Quart, Quint, Sine, Circ, Expo, Back, Elastic, Bounce)
// Written by these names, not by number. A newer server may know others, and no event may be lost for that.
inline base::EnumTexts TextsOf(BlendedProgressCurve) { return {{}, BlendedProgressCurve::Quart}; }

struct BotConfig {
  std::int32_t playStartTimeInMinutes = 0;  // of the UTC day
  std::int32_t activityDurationInMinutesMin = 0;
  std::int32_t activityDurationInMinutesMax = 0;
  BlendedProgressCurve progressCurve = BlendedProgressCurve::Quad;
  float progressCurveBlend = 0;  // 0: slow at first; 0.5: steady; 1: fast at first
  std::int32_t seed = 0;
  std::int32_t maxScore = 0;
};
BOOST_DESCRIBE_STRUCT(BotConfig, (),
                      (playStartTimeInMinutes, activityDurationInMinutesMin, activityDurationInMinutesMax,
                       progressCurve, progressCurveBlend, seed, maxScore))

// Where the event's badge sits.
enum class Orientation { Left, Right, Top };
BOOST_DESCRIBE_ENUM(Orientation, Left, Right, Top)
inline base::EnumTexts TextsOf(Orientation) {
  return {{{"Left", "left"}, {"Right", "right"}, {"Top", "top"}}, Orientation::Left};
}

struct LeaderboardSchema {
  static constexpr std::string_view type = "LeaderboardSchema";

  std::vector<BotConfig> botConfigs;
  Orientation badgeOrientation = Orientation::Left;
  std::int32_t classic250ScoreReward = 0;  // for a won game to 250 points
  std::int32_t classic500ScoreReward = 0;
  std::int32_t hardModeScoreReward = 0;  // on top of it
  std::int32_t botsCount = 0;

  static constexpr base::Named names[] = {{"classic250ScoreReward", "classic_250_points_reward"},
                                          {"classic500ScoreReward", "classic_500_points_reward"},
                                          {"hardModeScoreReward", "hard_mode_points_reward"}};
  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(LeaderboardSchema, (),
                      (botConfigs, badgeOrientation, classic250ScoreReward, classic500ScoreReward, hardModeScoreReward,
                       botsCount))

// Of a kind that this app doesn't know.
struct InvalidSchema {};
BOOST_DESCRIBE_STRUCT(InvalidSchema, (), ())

using ActivitySchema = std::variant<InvalidSchema, LeaderboardSchema>;

// ---- How a feature is introduced to the player

struct UnlockLevelOnboardingSchema {
  static constexpr std::string_view type = "UnlockLevelOnboardingSchema";

  std::int32_t foreshadowLevel = 0;
  std::int32_t unlockLevel = 0;
  Seconds cooldown;  // before the next event of this type

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(UnlockLevelOnboardingSchema, (), (foreshadowLevel, unlockLevel, cooldown))

struct LeaderboardOnboardingSchema : UnlockLevelOnboardingSchema {
  static constexpr std::string_view type = "LeaderboardOnboardingSchema";

  Seconds duration;  // that the first competition after it must still last
};
BOOST_DESCRIBE_STRUCT(LeaderboardOnboardingSchema, (UnlockLevelOnboardingSchema), (duration))

using OnboardingSchema = std::variant<InvalidSchema, LeaderboardOnboardingSchema, UnlockLevelOnboardingSchema>;

// ---- The event

struct FlexibleActivityModel {
  std::int32_t id = 0;
  std::string schemaType;
  std::vector<RankedRewardsModel> rankedRewards;  // the first are those of rank 1
  std::optional<ActivitySchema> payload;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(FlexibleActivityModel, (), (id, schemaType, rankedRewards, payload))

enum class ActivityType { None, Flexible };
BOOST_DESCRIBE_ENUM(ActivityType, None, Flexible)
inline base::EnumTexts TextsOf(ActivityType) { return {{{"Flexible", "flexible"}}, ActivityType::None}; }

struct ActivityModel {
  std::optional<UnixTime> startAt;
  std::optional<UnixTime> endAt;
  ActivityType type = ActivityType::None;
  std::string configRef;
  std::optional<FlexibleActivityModel> flexible;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(ActivityModel, (), (startAt, endAt, type, configRef, flexible))

struct ParametersModel {
  base::Json payload;
};
BOOST_DESCRIBE_STRUCT(ParametersModel, (), (payload))

struct EventModel {
  std::int32_t eventId = 0;
  std::int32_t eventConfigurationId = 0;
  UnixTime startAt;
  std::optional<UnixTime> endAt;
  std::string typeKey;
  std::optional<ParametersModel> parameters;
  std::vector<ActivityModel> activities;  // the first one counts
  std::optional<OnboardingSchema> onboarding;
  Seconds duration;  // of an onboarding event, from the moment in which the player joins it

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(EventModel, (),
                      (eventId, eventConfigurationId, startAt, endAt, typeKey, parameters, activities, onboarding,
                       duration))

// Says where the model of an onboarding event is.
struct OnboardingEventModel {
  std::string typeKey;
  std::int32_t position = 0;
  std::string configurationCdn;

  void Validate(foundation::ValidationResult& result) const;
};
BOOST_DESCRIBE_STRUCT(OnboardingEventModel, (), (typeKey, position, configurationCdn))

}  // namespace liveops::events

template <>
struct base::JsonForm<liveops::events::UnixTime> {
  static void Write(liveops::events::UnixTime time, Json& json, const JsonWriter& writer);
  static void Read(liveops::events::UnixTime& time, const Json& json, JsonReader& reader);
};
template <>
struct base::JsonForm<liveops::events::Seconds> {
  static constexpr bool readsNull = true;
  static void Write(liveops::events::Seconds seconds, Json& json, const JsonWriter& writer);
  static void Read(liveops::events::Seconds& seconds, const Json& json, JsonReader& reader);
};
