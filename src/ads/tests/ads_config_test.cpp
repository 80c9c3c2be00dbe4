/*
 * Checks how the ads section of the remote settings becomes an AdsConfig. Read parses a section
 * with snake case names and fails the test on any problem; ReadUnit wraps one unit in the smallest
 * document that can hold it. The tests cover defaults, custom unit data, banner positions and
 * validation. For the two settings files the config is also written back to JSON, and each member
 * of the source is looked up there.
 */
#include "ads/known/ads_config.h"

#include <gmock/gmock.h>

#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "liveops/remote_config_processor.h"

namespace ads {
namespace {

using ::testing::ElementsAre;

class AdsConfigTest : public base::testing::ContextTest {
 protected:
  static AdsConfig Read(std::string_view section) {
    auto reading = base::ReadText<AdsConfig>(section, {.names = base::Dialect::SnakeCase});
    // EXPECT and not ASSERT, because ASSERT returns without a value and can't stand in a function
    // that has one to return.
    EXPECT_EQ(base::TextOf(reading.problems), "");
    return std::move(reading.value);
  }
  static AdUnitDataExtended ReadUnit(const std::string& unit) {
    // The unit is pasted in as text, so a bare null can be tried as well as an object.
    const auto config = Read(R"({"interstitial_adslots": {"adslots": {"a": {"adunits": [)" + unit + "]}}}}");
    return config.interstitialAdSlots->adSlots.at("a").adUnits.front();
  }
};

// Whether everything in the document is also in what was read from it.
void ExpectWithin(const base::Json& document, const base::Json& read, const std::string& path) {
  // The comparison goes one way: what was read may hold more, such as defaults, but a name in the
  // document that it lacks is a failure. Objects are matched by name, arrays by index, and plain
  // values must be equal.
  if (document.is_object()) {
    for (const auto& [name, value] : document.items()) {
      if (read.contains(name)) {
        ExpectWithin(value, read[name], path + "." + name);
      } else {
        ADD_FAILURE() << path << "." << name << " isn't read";
      }
    }
  } else if (document.is_array()) {
    // Leaves this call when the lengths differ, so the loop below can't index past the end of
    // read.
    ASSERT_EQ(document.size(), read.size()) << path;
    for (std::size_t i = 0; i < document.size(); ++i) ExpectWithin(document[i], read[i], path + "[]");
  } else {
    EXPECT_EQ(document, read) << path;
  }
}

TEST_F(AdsConfigTest, TheGameTakesBothSettingsWholeAndMissesNoMember) {
  liveops::RemoteConfigRegistry registry;
  registry.Add<AdsConfig>(AdsConfig::RemoteConfigKey);
  for (const std::string path : {"assets/resources/RemoteConfig.json", "assets/settings/remote_config_with_ads.json"}) {
    const auto text = engine::ReadFile(path).value();
    const auto result = liveops::RemoteConfigProcessor::ProcessConfigs(text, registry, true);
    ASSERT_FALSE(result.IsError()) << path << ": " << *result.errorMessage;
    // Configs are kept under their type without it being part of the pointer, so the key and the
    // type in the cast must be the same.
    const auto config = std::static_pointer_cast<const AdsConfig>(result.value.configs.at(typeid(AdsConfig)));
    ASSERT_TRUE(config) << path;
    // Written with the same naming as it was read; otherwise no name would match the document's.
    ExpectWithin(base::ParseJson(text).value.at(AdsConfig::RemoteConfigKey),
                 base::ToJson(*config, {.names = base::Dialect::SnakeCase}), path);
  }
}

// Nulls stand for what is absent, wherever they are.
TEST_F(AdsConfigTest, WhatIsAbsentOrNullHasItsDefault) {
  // Three ways to be absent: no members at all, whole parts that are null, and nulls inside parts
  // that are there.
  for (const auto* section : {"{}",
                              R"({"max": null, "amazon": null, "mediation": null, "mediation_settings": null,
                                  "publisher_signals": null, "ad_request_refresh_period": null})",
                              R"({"mediation_settings": {"inmobi": null}, "max": {"selective_init": null}})"}) {
    const auto config = Read(section);
    EXPECT_EQ(config.refreshPeriod, 20);
    EXPECT_EQ(config.refreshPeriodMaxValue, 20);
    EXPECT_EQ(config.bannerCpmFloor, -1);
    EXPECT_EQ(config.interstitialRequestThrottlingThreshold, -1);
    EXPECT_EQ(config.rewardedVideoPrefetchDelay, 10);
    EXPECT_EQ(config.mediationSettings.inMobi.accountId, "6d0e4b7c2a9f4183b5e6c7d8a1f02e9c");
    EXPECT_FALSE(config.maxSettings.selectiveInit);
    EXPECT_FALSE(config.placements || config.interstitialAdSlots || config.newcomersCpmRestriction);
  }
  // A null placement still gets its entry, filled with defaults, so at() finds it.
  EXPECT_EQ(Read(R"({"placements": {"end": null}})").placements->at("end").backToBackFrequency, -1);
  for (const auto* text : {"null", "{}", R"({"adunit": null, "cpm_floor": null, "ranking_multiplier": null})"}) {
    const auto unit = ReadUnit(text);
    EXPECT_EQ(unit.adUnit.AdUnitId(), "");
    EXPECT_EQ(unit.requestLimitCount, -1);
    EXPECT_EQ(unit.rankingMultiplier, 1);
    EXPECT_FALSE(unit.cpmFloor.range || unit.cpmFloor.waterfall);
  }
}

TEST_F(AdsConfigTest, AUnitKeepsWhatItsProviderWantsToKnow) {
  const auto unit = ReadUnit(R"({"adunit": {"mediation": "max", "android_adunit_id": "a1", "retry_enabled": false,
                                            "sequential_loading_enabled": {"always": true}, "tries": null}})")
                        .adUnit;
  EXPECT_EQ(unit.AdUnitId(), "a1");
  // The fallback is true, so false can only have come from the document. Below, a missing name, a
  // null and an object where a bool is wanted each give the fallback.
  EXPECT_FALSE(unit.GetCustomData("retry_enabled", true));
  EXPECT_TRUE(unit.GetCustomData("other", true));
  EXPECT_EQ(unit.GetCustomData("tries", 3), 3);
  EXPECT_TRUE(unit.GetCustomData("sequential_loading_enabled", true)) << "a wrong type stops nobody";
}

TEST_F(AdsConfigTest, PositionsHaveNamesAndNumbers) {
  EXPECT_EQ(Read(R"({"banner_position": "bottom"})").bannerPosition, BannerPosition::Bottom);
  EXPECT_EQ(Read(R"({"banner_position": 2})").bannerPosition, BannerPosition::Bottom);
  // An unknown name gives the enum's zero value, and Read would fail if it were reported as a
  // problem.
  EXPECT_EQ(Read(R"({"banner_position": "left"})").bannerPosition, BannerPosition()) << "a newer server's";
}

TEST_F(AdsConfigTest, NoUnitIsInTwoSlotsAndEveryParentIsThere) {
  // Unit a is also in "third", but duplicates are looked for within one ad type, so only "second"
  // is reported. Parents are also sought within the type: "first" serves "second" and is invalid
  // for the rewarded "third". Units without an Android id raise no error.
  const auto config = Read(R"({
    "interstitial_adslots": {"adslots": {
      "first": {"adunits": [{"adunit": {"android_adunit_id": "a"}}, {"adunit": {"ios_adunit_id": "i"}}]},
      "second": {"parent": "first", "adunits": [{"adunit": {"android_adunit_id": "a"}}, {"adunit": {}}]}}},
    "rewarded_video_adslots": {"adslots": {
      "third": {"parent": "first", "adunits": [{"adunit": {"android_adunit_id": "a"}}]}}}})");
  EXPECT_THAT(foundation::Validate(config).Errors(),
              ElementsAre("InterstitialAdSlots: Adunit \"a\" is added to two adslots: \"second\" and \"first\"",
                          "RewardedAdSlots: Adslot \"third\" has invalid parent \"first\""));
}

}  // namespace
}  // namespace ads
