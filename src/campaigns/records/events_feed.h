/*
 * Describes timed events as plain records, from the response down to single cards, goals and bots.
 * An EventsCurrentResponse holds events, an event holds activities, and an activity has a type
 * along with optional members for a collection, objective, race, leaderboard or leagues. Rewards,
 * a list of items, recurs at several of these levels. The two methods, GetNewCards and Activities,
 * return filtered copies, so changes to their results don't reach the record.
 */
#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/record.h"
#include "campaigns/records/shop.h"

// The service's timed events. This game only passes them on.
namespace campaigns {

using Rewards = std::vector<CachedItemContent>;

struct ParametersModel {
  Payload payload;
};
BOOST_DESCRIBE_STRUCT(ParametersModel, (), (payload))

struct RankedRewardsModel {
  std::int32_t rank = 0;
  Rewards rewards;
};
BOOST_DESCRIBE_STRUCT(RankedRewardsModel, (), (rank, rewards))

// ---- Collections of cards that come out of chests

struct CollectionCard {
  std::string assetKey;
  std::uint32_t rarity = 0;
  std::uint32_t quantity = 0;
  // A number rather than a bool: GetNewCards takes a card as new when this isn't 0.
  std::uint32_t newValue = 0;
  std::uint32_t position = 0;
  Rewards duplicateConversion;
  Rewards rewards;

  // The word new is a C++ keyword and can't name a member, so the key is given here.
  static constexpr base::Named names[] = {{"newValue", "new"}};
};
BOOST_DESCRIBE_STRUCT(CollectionCard, (),
                      (assetKey, rarity, quantity, newValue, position, duplicateConversion, rewards))

struct CollectionChest {
  std::uint32_t tier = 0;
  std::vector<std::uint32_t> minRarities;
};
BOOST_DESCRIBE_STRUCT(CollectionChest, (), (tier, minRarities))

struct CollectionModel {
  std::uint32_t id = 0;
  Rewards rewards;
  std::vector<CollectionChest> chests;
  std::vector<CollectionCard> cards;

  std::vector<CollectionCard> GetNewCards() const;
};
BOOST_DESCRIBE_STRUCT(CollectionModel, (), (id, rewards, chests, cards))

// ---- Objectives

struct ObjectiveSettingsModel {
  std::string key;
  Payload payload;
};
BOOST_DESCRIBE_STRUCT(ObjectiveSettingsModel, (), (key, payload))

struct LocalisationKey {
  std::string key;
  std::string value;
};
BOOST_DESCRIBE_STRUCT(LocalisationKey, (), (key, value))

struct ObjectiveGoalModel {
  std::optional<ObjectiveSettingsModel> objectiveSettings;
  std::int32_t target = 0;
  Rewards rewards;
  std::vector<LocalisationKey> localisationKeys;
};
BOOST_DESCRIBE_STRUCT(ObjectiveGoalModel, (), (objectiveSettings, target, rewards, localisationKeys))

struct ObjectiveModel {
  std::int32_t id = 0;
  Rewards rewards;
  std::vector<ObjectiveGoalModel> objectiveGoals;
  std::optional<ObjectiveSettingsModel> objectiveSettings;
};
BOOST_DESCRIBE_STRUCT(ObjectiveModel, (), (id, rewards, objectiveGoals, objectiveSettings))

// ---- Races

struct RaceBotSpeedModel {
  std::int32_t target = 0;
  float speed = 0;
};
BOOST_DESCRIBE_STRUCT(RaceBotSpeedModel, (), (target, speed))

struct RaceBotModel {
  std::int32_t botNumber = 0;
  std::int32_t minimumRange = 0;
  std::int32_t maximumRange = 0;
  std::vector<RaceBotSpeedModel> speeds;
};
BOOST_DESCRIBE_STRUCT(RaceBotModel, (), (botNumber, minimumRange, maximumRange, speeds))

struct RaceModel {
  std::uint32_t id = 0;
  std::int32_t target = 0;
  // Optional so that a race without a reference can be told from one with a reference of 0.
  std::optional<std::int32_t> playerSpeedReference;
  std::vector<RankedRewardsModel> rankedRewards;
  std::vector<RaceBotModel> bots;
  std::optional<ObjectiveSettingsModel> activitySettings;
};
BOOST_DESCRIBE_STRUCT(RaceModel, (), (id, target, playerSpeedReference, rankedRewards, bots, activitySettings))

// ---- Leaderboards and leagues of them

struct LeaderboardBotModel {
  std::int32_t setNumber = 0;
  std::int32_t botsNumber = 0;
  std::int32_t minimumRange = 0;
  std::int32_t maximumRange = 0;
  std::optional<ParametersModel> botsSettings;
};
BOOST_DESCRIBE_STRUCT(LeaderboardBotModel, (), (setNumber, botsNumber, minimumRange, maximumRange, botsSettings))

struct LeaderboardModel {
  std::int32_t id = 0;
  bool winFlowAnimation = false;
  std::vector<RankedRewardsModel> rankedRewards;
  std::vector<LeaderboardBotModel> bots;
  std::optional<ParametersModel> leaderboardSettings;

  // An entry describes a numbered set with its count of bots rather than a single bot, hence the
  // key bot_sets.
  static constexpr base::Named names[] = {{"bots", "bot_sets"}};
};
BOOST_DESCRIBE_STRUCT(LeaderboardModel, (), (id, winFlowAnimation, rankedRewards, bots, leaderboardSettings))

struct ClientLeaderboardModel {
  std::int32_t tier = 0;
  std::int32_t promotionLevel = 0;
  std::int32_t demotionLevel = 0;
  std::optional<LeaderboardModel> clientLeaderboard;
};
BOOST_DESCRIBE_STRUCT(ClientLeaderboardModel, (), (tier, promotionLevel, demotionLevel, clientLeaderboard))

struct LeaguesModel {
  std::vector<ClientLeaderboardModel> clientLeaderboards;
};
BOOST_DESCRIBE_STRUCT(LeaguesModel, (), (clientLeaderboards))

// ---- The feed itself

enum class ActivityType { None, Collection, Objective, Race, Leaderboard, Leagues };
BOOST_DESCRIBE_ENUM(ActivityType, None, Collection, Objective, Race, Leaderboard, Leagues)
inline base::EnumTexts TextsOf(ActivityType) {
  // The text for Leaderboard is client_leaderboard, not the enumerator's own name in small
  // letters. An unknown text falls back to None, and EventModel::Activities drops such activities.
  return {{{"Collection", "collection"},
           {"Objective", "objective"},
           {"Race", "race"},
           {"Leaderboard", "client_leaderboard"},
           {"Leagues", "leagues"}},
          ActivityType::None};
}

struct ActivityModel {
  std::int64_t startAt = 0;
  // Without a value no end is given; 0 would be a moment of its own.
  std::optional<std::int64_t> endAt;
  // Nothing here ties the type to the optional members below. The type Race doesn't prove that
  // race has a value, so test the member before use.
  ActivityType type{};
  std::string configRef;
  std::optional<ObjectiveModel> objective;
  std::optional<CollectionModel> collection;
  std::optional<RaceModel> race;
  std::optional<LeaderboardModel> leaderboard;
  std::optional<LeaguesModel> leagues;

  // Matches the text of the type: the data of a client_leaderboard activity goes by the same word.
  static constexpr base::Named names[] = {{"leaderboard", "client_leaderboard"}};
};
BOOST_DESCRIBE_STRUCT(ActivityModel, (),
                      (startAt, endAt, type, configRef, objective, collection, race, leaderboard, leagues))

struct EventModel {
  std::int32_t id = 0;
  std::int64_t startAt = 0;
  std::optional<std::int64_t> endAt;
  std::string typeKey;
  std::optional<ParametersModel> parameters;
  // The raw list, with activities of type None still in it. Of three with the types Race, None and
  // Leagues, Activities() returns the first and the third.
  std::vector<ActivityModel> activities;

  // Without those of a type that this version doesn't know.
  std::vector<ActivityModel> Activities() const;
  static constexpr base::Named names[] = {{"id", "event_id"}};
};
BOOST_DESCRIBE_STRUCT(EventModel, (), (id, startAt, endAt, typeKey, parameters, activities))

struct EventsCurrentResponse {
  // A missing list and an empty one stay apart here.
  std::optional<std::vector<EventModel>> events;
};
BOOST_DESCRIBE_STRUCT(EventsCurrentResponse, (), (events))

}  // namespace campaigns
