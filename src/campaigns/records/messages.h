/*
 * Declares the bodies of the requests to the live-ops service and of its answers. LiveOpsRequest
 * carries data about the player, the app and the device, and OpenChestRequest adds chests to it by
 * inheritance. The answers wrap the records of the shop, events and creatives, largely in
 * optionals, so a missing part can be told from an empty one.
 */
#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/event_value.h"
#include "base/record.h"
#include "campaigns/records/creative.h"
#include "campaigns/records/events_feed.h"
#include "campaigns/records/shop.h"
#include "campaigns/records/trigger.h"

// What the client asks the live-ops service, and what that answers.
namespace campaigns {

// ---- Requests

enum class Platform { Android, Ios, Other };
// Unlike the enums with a None, this one has no fallback in its text table; Other is an ordinary
// entry with a text of its own.
BOOST_DESCRIBE_ENUM(Platform, Android, Ios, Other)
inline base::EnumTexts TextsOf(Platform) { return {{{"Android", "android"}, {"Ios", "ios"}, {"Other", "other"}}}; }

struct Attribute {
  struct AttributeArguments {
    base::EventValue value;
    BOOST_DESCRIBE_CLASS(AttributeArguments, (), (value), (), ())
  };

  std::string key;
  AttributeArguments arguments;
};
BOOST_DESCRIBE_STRUCT(Attribute, (), (key, arguments))

struct LiveOpsRequest {
  std::string appId;
  std::string installId;
  std::string accountId;  // empty until the game server has named the player
  std::string appVersion;
  campaigns::Platform platform{};
  std::string languageCode;
  std::string sdkVersion;
  std::string utcOffset;
  std::string idfv;
  std::vector<Attribute> attributes;
  // Optional rather than just empty, so a request without triggers differs from one that has an
  // empty list.
  std::optional<std::vector<Trigger>> triggers;  // only in what asks for campaigns
};
BOOST_DESCRIBE_STRUCT(LiveOpsRequest, (),
                      (appId, installId, accountId, appVersion, platform, languageCode, sdkVersion, utcOffset, idfv,
                       attributes, triggers))

struct ChestRequestModel {
  std::string chestJwt;
  std::uint64_t earnedAt = 0;
};
BOOST_DESCRIBE_STRUCT(ChestRequestModel, (), (chestJwt, earnedAt))

struct OpenChestRequest : LiveOpsRequest {
  std::vector<ChestRequestModel> chests;
};
// The base stands in its own list, so its members are described once, with LiveOpsRequest, and
// needn't be repeated here.
BOOST_DESCRIBE_STRUCT(OpenChestRequest, (LiveOpsRequest), (chests))

// ---- Answers. That to the events' requests is EventsCurrentResponse.

struct LiveOpsResponse {
  std::optional<Shop> catalog;
};
BOOST_DESCRIBE_STRUCT(LiveOpsResponse, (), (catalog))

struct DebugResponse {
  std::optional<std::string> baseHostOverride;
};
BOOST_DESCRIBE_STRUCT(DebugResponse, (), (baseHostOverride))

struct InitResponse : LiveOpsResponse {
  std::optional<std::vector<EventModel>> events;
  std::optional<DebugResponse> debug;
};
BOOST_DESCRIBE_STRUCT(InitResponse, (LiveOpsResponse), (events, debug))

struct LiveOpsCampaignsResponse {
  std::vector<CreativeModel> creatives;
  // An empty list still counts as a list and must not be treated like a missing one.
  std::optional<std::vector<LastingCreativeModel>> lastingCreatives;  // none: those that there were still hold
};
BOOST_DESCRIBE_STRUCT(LiveOpsCampaignsResponse, (), (creatives, lastingCreatives))

struct PiggyBankResponse {
  // Test for a value before reading the creatives inside, which are optional in their turn.
  std::optional<PiggyBankModel> piggyBank;
};
BOOST_DESCRIBE_STRUCT(PiggyBankResponse, (), (piggyBank))

}  // namespace campaigns
