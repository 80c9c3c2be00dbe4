/*
 * Reads event records from JSON text into typed models, writes them back, and checks what
 * validation says of them. Text enters through Read, an Event wraps the resulting model for schema
 * lookups and checks, and Written gives the text to compare. The race text is a full event that
 * must both survive that trip and pass validation; shorter texts bring in gaps and unknown words.
 * The last tests look at the data a feature keeps in its event and the changes it tells of.
 */
#include <gmock/gmock.h>

#include "foundation/data/json_serializer.h"
#include "liveops/i_event.h"

namespace liveops::events {
namespace {

using foundation::Validate;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

template <class T = EventModel>
T Read(const std::string& text) {
  return foundation::JsonSerializer::FromText<T>(text);
}
std::string Written(const auto& record) { return foundation::JsonSerializer::ToText(record, false); }

// Keys stand in the order in which the serializer writes them, as the text is compared whole. The
// race runs from 2026-01-12 00:00:00 to 2026-01-18 23:59:59 UTC: 1768780799 - 1768176000 = 604799,
// one second short of seven days.
const std::string race =
    R"({"event_id":7,"event_configuration_id":1,"start_at":1768176000,"end_at":1768780799,"type_key":"leaderboard",)"
    R"("parameters":{"payload":{}},"activities":[{"start_at":-5,"type":"flexible","config_ref":"week","flexible":)"
    R"({"id":1,"schema_type":"leaderboard","ranked_rewards":[{"rewards":[{"uuid":"first","item_type":"xp",)"
    R"("quantity":1500,"payload":{"a":[1,{}]},"backup":[]}]}],"payload":{"type":"LeaderboardSchema","bot_configs":)"
    R"([{"play_start_time_in_minutes":1122,"activity_duration_in_minutes_min":10,)"
    R"("activity_duration_in_minutes_max":60,"progress_curve":"Sine","progress_curve_blend":0.8,"seed":629334,)"
    R"("max_score":937}],"badge_orientation":"right","classic_250_points_reward":12,"classic_500_points_reward":25,)"
    R"("hard_mode_points_reward":6,"bots_count":1}}}],"onboarding":{"type":"LeaderboardOnboardingSchema",)"
    R"("foreshadow_level":2,"unlock_level":4,"cooldown":3600,"duration":86400},"duration":172800})";

TEST(EventModelTest, IsWrittenAsItCame) {
  const auto model = Read(race);
  EXPECT_EQ(Written(model), race);
  EXPECT_EQ(model.startAt, base::DateTime::Utc(2026, 1, 12));
  EXPECT_EQ(model.duration, base::TimeSpan::FromDays(2));

  const Event event(model);
  const auto* schema = event.GetSchema<LeaderboardSchema>();
  ASSERT_TRUE(schema);
  EXPECT_EQ(schema->badgeOrientation, Orientation::Right);
  EXPECT_EQ(schema->classic500ScoreReward, 25);
  EXPECT_EQ(schema->botConfigs.front().progressCurve, BlendedProgressCurve::Sine);
  EXPECT_EQ(event.GetOnboardingSchema<LeaderboardOnboardingSchema>()->cooldown, base::TimeSpan::FromHours(1));
  // The text holds the leaderboard's onboarding schema, so asking for another type gives nothing.
  EXPECT_FALSE(event.GetOnboardingSchema<UnlockLevelOnboardingSchema>());
}

TEST(EventModelTest, ReadsUnknownKindsAndTypesAsSuch) {
  // The word "rigid" and the type "Quiz" are unknown, yet reading does not throw: they become
  // ActivityType::None and InvalidSchema. An empty onboarding object still counts as onboarding,
  // and a null end as no end.
  const Event event(Read(R"({"activities": [{"type": "rigid", "flexible": {"payload": {"type": "Quiz", "size": 3}}}],
                             "onboarding": {}, "end_at": null})"));
  EXPECT_EQ(event.eventModel->activities.front().type, ActivityType::None);
  EXPECT_TRUE(event.GetSchema<InvalidSchema>());
  EXPECT_FALSE(event.GetSchema<LeaderboardSchema>());
  EXPECT_TRUE(event.HasOnboarding());
  EXPECT_FALSE(event.EndAt());
  // What is written for None must itself read as None, or an event would change on its next load.
  EXPECT_EQ(Read(Written(*event.eventModel)).activities.front().type, ActivityType::None);
}

TEST(EventModelTest, TakesDurationsInWholeSecondsOnly) {
  // Each text is pasted in as it is, so the quoted 60 arrives as a JSON string. Even 60.0 is
  // refused, although its value is whole.
  for (const char* text : {"null", "1.5", "60.0", "\"60\"", "99999999999999"})
    EXPECT_THROW(Read(std::string(R"({"duration": )") + text + "}"), foundation::JsonError) << text;
  // 999999999999 seconds is about 31,700 years, which would put the start after the year 33000.
  for (const char* text : {"1e300", "999999999999"})
    EXPECT_THROW(Read(std::string(R"({"start_at": )") + text + "}"), foundation::JsonError) << text;
}

// ---- What is wrong with an event

std::vector<std::string> ErrorsOf(const std::string& model) { return Validate(Event(Read(model))).Errors(); }
// A bare activity goes before the one under test, so an error appears only if ValidateSchemas
// looks past the first activity.
std::vector<std::string> SchemaErrorsOf(const std::string& schema) {
  return Event(Read(R"({"activities": [{}, {"flexible": {"payload": )" + schema + "}}]}")).ValidateSchemas().Errors();
}
std::vector<std::string> OnboardingErrorsOf(const std::string& schema) {
  return Event(Read(R"({"onboarding": )" + schema + "}")).ValidateOnboardingSchema().Errors();
}

TEST(EventTest, TellsWhatIsWrong) {
  EXPECT_THAT(Validate(Event()).Errors(), ElementsAre("EventModel is null"));
  EXPECT_THAT(ErrorsOf(race), IsEmpty());
  // ElementsAre compares in order, so the sequence of the validator's checks is tested too.
  EXPECT_THAT(ErrorsOf(R"({"event_id": -1, "event_configuration_id": -1})"),
              ElementsAre("EventModel: Parameters is null", "EventModel: TypeKey is null or empty",
                          "EventModel: Activities is null or empty", "EventModel: Id is negative",
                          "EventModel: EventConfigurationId is negative"));
  // Both ids are left out here and draw no error: a missing id does not count as negative.
  EXPECT_THAT(ErrorsOf(R"({"type_key": "quiz", "parameters": {}, "activities": [{}]})"),
              ElementsAre("EventModel.Activities[0]: ConfigRef is null or empty"));

  // An unknown activity schema passes, whereas an unknown onboarding schema, further down, is an
  // error.
  EXPECT_THAT(SchemaErrorsOf(R"({"type": "Quiz"})"), IsEmpty());
  EXPECT_THAT(SchemaErrorsOf(R"({"type": "LeaderboardSchema", "bot_configs": [{}, {}, {}], "bots_count": 4})"),
              ElementsAre("BotsCount is not equal to BotConfigs"));

  EXPECT_THAT(OnboardingErrorsOf("null"), IsEmpty());
  EXPECT_THAT(OnboardingErrorsOf(R"({"type": "Quiz"})"), ElementsAre("Onboarding schema is invalid"));
  EXPECT_THAT(OnboardingErrorsOf(R"({"type": "UnlockLevelOnboardingSchema", "unlock_level": -1})"),
              ElementsAre("UnlockLevel is negative"));
}

TEST(EventTest, TellsWhatIsWrongWithItsPrizes) {
  const auto errorsOf = [](const std::string& activity) {
    return Validate(Read<FlexibleActivityModel>(activity)).Errors();
  };
  EXPECT_THAT(errorsOf("{}"), ElementsAre("SchemaType is null or empty", "RankedRewards is null or empty"));
  // The outer reward has no item type either but draws no error; only its backup does.
  EXPECT_THAT(errorsOf(R"({"schema_type": "quiz", "ranked_rewards": [{"rewards": [{"backup": [{"uuid": "a"}]}]}]})"),
              ElementsAre("RankedRewards[0].Rewards[0].Backup[0]: ItemType is null or empty",
                          "RankedRewards[0].Rewards[0].Backup[0]: Payload is null or empty"));
  EXPECT_THAT(Validate(Read<OnboardingEventModel>(R"({"position": -1})")).Errors(),
              ElementsAre("TypeKey is null or empty", "ConfigurationCdn is null or empty", "Position is negative"));
}

// ---- What a feature keeps in its event

TEST(EventTest, KeepsTheDataOfOneFeature) {
  Event event;
  // The first request creates the data and later ones return the same object. A request for
  // another type gives null and leaves the first in place.
  auto* standing = event.GetCustomData<LeaderboardsCustomData>();
  ASSERT_TRUE(standing);
  EXPECT_EQ(standing, event.GetCustomData<LeaderboardsCustomData>());
  EXPECT_FALSE(event.GetCustomData<TestCustomData>());
  EXPECT_EQ(Written(event), R"({"state":0,"custom_data":{"type":"LeaderboardsCustomData","score":0,"rank":0,)"
                            R"("rewards_claimed":false,"previous_displayed_rank":-1,"previous_displayed_score":-1,)"
                            R"("highlighted":false}})");

  standing->joinedAt = base::DateTime::Utc(2026, 1, 15, 12);
  standing->bots.emplace(1).front().name = "Ann";
  standing->bots->front().score = 30;
  event.state = EventState::Started | EventState::Joined;
  const auto text = Written(event);
  EXPECT_THAT(text, HasSubstr(R"("state":3)"));
  EXPECT_THAT(text, HasSubstr(R"("joined_at":1768478400,"bots":[{"name":"Ann","playtime":0,"score":30,)"
                              R"("previous_score":0,"rank":0,"bot_config_index":0,"avatar_id":"default"}])"));
  EXPECT_EQ(Written(*Read<std::unique_ptr<Event>>(text)), text);

  const auto quiz = Read<std::unique_ptr<Event>>(R"({"custom_data": {"type": "Quiz"}})");
  EXPECT_FALSE(quiz->GetCustomData<LeaderboardsCustomData>());
  EXPECT_TRUE(quiz->GetCustomData<InvalidCustomData>()) << "it is not replaced";
  // SetCustomData does replace data of another type, and returns a reference through which the new
  // fields are filled.
  quiz->SetCustomData<TestCustomData>() = {true, "yes"};
  EXPECT_EQ(Written(*quiz), R"({"state":0,"custom_data":{"type":"TestCustomData","bool":true,"string":"yes"}})");
}

TEST(EventTest, TellsOfANewStandingOnly) {
  LeaderboardsCustomData standing;
  std::vector<std::int32_t> told;
  standing.scoreChanged.SubscribeForever([&](std::int32_t score) { told.push_back(score); });
  standing.joinedAtChanged.SubscribeForever([&](auto joinedAt) { told.push_back(joinedAt ? joinedAt->Year() : 0); });
  // The score begins at 0, so 0 is no change, the first 12 is told and the second is not. The
  // joining time follows the same rule, and clearing it is recorded as 0.
  for (const int score : {0, 12, 12}) standing.SetScore(score);
  for (const auto joinedAt : {base::DateTime::Utc(2026, 1, 1), base::DateTime::Utc(2026, 1, 1)})
    standing.SetJoinedAt(joinedAt);
  standing.SetJoinedAt({});
  EXPECT_THAT(told, ElementsAre(12, 2026, 0));

  Bot bot;
  // A bot does not skip an equal score: the first call leaves previousScore at 0, the second moves
  // the 5 into it.
  for (const int score : {5, 5}) bot.SetScore(score);
  EXPECT_EQ(bot.previousScore, 5);
}

}  // namespace
}  // namespace liveops::events
