#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/event.h"
#include "liveops/i_event_model.h"

namespace liveops::events {

// ---- What a feature keeps in its event

// A simulated rival of the player.
struct Bot {
  std::string name;
  std::int32_t playtime = 0;  // in minutes, so far
  std::int32_t score = 0;
  std::int32_t previousScore = 0;
  std::int32_t rank = 0;  // 1 is the first
  std::optional<UnixTime> lastRecalculationTimeStamp;
  std::int32_t botConfigIndex = 0;  // in the event's schema
  std::string avatarId = "default";

  void SetScore(std::int32_t value) { previousScore = std::exchange(score, value); }
};
BOOST_DESCRIBE_STRUCT(Bot, (),
                      (name, playtime, score, previousScore, rank, lastRecalculationTimeStamp, botConfigIndex,
                       avatarId))

// How a competition stands.
struct LeaderboardsCustomData {
  static constexpr std::string_view type = "LeaderboardsCustomData";

  std::int32_t score = 0;
  std::int32_t rank = 0;
  bool rewardsClaimed = false;
  std::optional<UnixTime> joinedAt;
  std::optional<std::vector<Bot>> bots;  // sorted by rank
  std::int32_t previousDisplayedRank = -1;
  std::int32_t previousDisplayedScore = -1;
  bool highlighted = false;

  // These tell of a new value.
  void SetScore(std::int32_t value) { Set(score, value, scoreChanged); }
  void SetRank(std::int32_t value) { Set(rank, value, rankChanged); }
  void SetRewardsClaimed(bool value) { Set(rewardsClaimed, value, rewardsClaimedChanged); }
  void SetJoinedAt(std::optional<UnixTime> value) { Set(joinedAt, value, joinedAtChanged); }

  base::Event<std::int32_t> scoreChanged;
  base::Event<std::int32_t> rankChanged;
  base::Event<bool> rewardsClaimedChanged;
  base::Event<std::optional<UnixTime>> joinedAtChanged;
  base::Event<> botsChanged;  // raised by who changes them

 private:
  template <class T>
  static void Set(T& member, T value, const base::Event<T>& changed) {
    if (member == value) return;
    member = value;
    changed(value);
  }
};
BOOST_DESCRIBE_STRUCT(LeaderboardsCustomData, (),
                      (score, rank, rewardsClaimed, joinedAt, bots, previousDisplayedRank, previousDisplayedScore,
                       highlighted))

struct DifferentCustomData {
  static constexpr std::string_view type = "DifferentCustomData";
  std::int32_t integer = 0;
  static constexpr base::Named names[] = {{"integer", "int"}};
};
BOOST_DESCRIBE_STRUCT(DifferentCustomData, (), (integer))

struct TestCustomData {
  static constexpr std::string_view type = "TestCustomData";
  bool boolean = false;
  std::string string;
  static constexpr base::Named names[] = {{"boolean", "bool"}};
};
BOOST_DESCRIBE_STRUCT(TestCustomData, (), (boolean, string))

// Of a kind that this app doesn't know.
struct InvalidCustomData {};
BOOST_DESCRIBE_STRUCT(InvalidCustomData, (), ())

using CustomData = std::variant<InvalidCustomData, LeaderboardsCustomData, DifferentCustomData, TestCustomData>;

// ---- The event

// What has happened to an event so far: any of these together.
enum class EventState : std::int32_t { Unknown = 0, Started = 1, Joined = 2, Ended = 4, Completed = 8, Killed = 16 };
BOOST_DESCRIBE_ENUM(EventState, Unknown, Started, Joined, Ended, Completed, Killed)

constexpr EventState operator|(EventState a, EventState b) { return EventState(std::int32_t(a) | std::int32_t(b)); }

// A timed event on this device. Who changes it stores it through its IEventRepository.
struct Event {
  Event() = default;
  explicit Event(EventModel model) : eventModel(std::move(model)) {}

  EventState state = EventState::Unknown;
  std::optional<EventModel> eventModel;  // missing only in damaged files
  std::unique_ptr<CustomData> customData;
  base::Event<EventState> stateChanged;

  std::int32_t Id() const { return Model().eventId; }
  const std::string& Type() const { return Model().typeKey; }
  base::DateTime StartAt() const { return Model().startAt; }
  std::optional<base::DateTime> EndAt() const { return Model().endAt; }
  // Names the configuration of the activity; empty without one.
  std::string ConfigRef() const;

  bool Is(EventState flag) const { return (std::int32_t(state) & std::int32_t(flag)) != 0; }
  // Tells of it, also when it stays the same.
  void SetState(EventState value);

  // The rules, if they are of this kind.
  template <class T>
  const T* GetSchema() const {
    const auto* schema = Schema();
    return schema ? std::get_if<T>(schema) : nullptr;
  }
  template <class T>
  const T* GetOnboardingSchema() const {
    return HasOnboarding() ? std::get_if<T>(&*Model().onboarding) : nullptr;
  }
  // Of any kind, also one that this app doesn't know.
  bool HasOnboarding() const { return Model().onboarding.has_value(); }

  // New where there was none yet, null where there is some of another kind.
  template <class T>
  T* GetCustomData() {
    return customData ? std::get_if<T>(customData.get()) : &SetCustomData<T>();
  }
  // New in place of whatever there was.
  template <class T>
  T& SetCustomData() {
    customData = std::make_unique<CustomData>(std::in_place_type<T>);
    return std::get<T>(*customData);
  }

  void Validate(foundation::ValidationResult& result) const;
  foundation::ValidationResult ValidateSchemas() const;
  foundation::ValidationResult ValidateOnboardingSchema() const;

 private:
  const EventModel& Model() const;
  const ActivitySchema* Schema() const;
};
BOOST_DESCRIBE_STRUCT(Event, (), (state, eventModel, customData))

}  // namespace liveops::events
