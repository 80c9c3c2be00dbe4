/*
 * Checks how points become levels, and what happens to a player's points when a new curve arrives.
 * A player keeps the level and the points missing to the next one, so the total is converted when
 * levels get dearer, but it never shrinks. The expected totals follow from the one curve below.
 * The manager has to see the points in the inventory and the old curve before the new one is saved
 * to the remote source.
 */
#include <gtest/gtest.h>

#include "meta/inventory.h"
#include "meta/testing/player.h"

namespace meta {
namespace {

using testing::RemoteSettings;

// Levels 2, 3, 4 and 5 begin at 100, 200, 350 and 500 points, and 5 is the top.
const XpConfig curve = RemoteSettings::Curve({{1, 100, {}}, {3, 150, {}}, {5, 0, {}}});

struct Player {
  explicit Player(std::int64_t xp) {
    // The points are set before Init(), as for a player who had them when the app started.
    inventory.Set("xp", xp);
    manager.Init();
  }

  game::DictionarySave save;
  Inventory inventory{save};
  testing::Remote<XpConfig> remote{curve};
  XpConfigManager manager{remote, inventory, save};
};

TEST(ExperienceTest, ACurveTurnsPointsIntoLevels) {
  // The fields are the total, the points within the level, the cost of the level and the level.
  // 260 is 60 points past the 200 where level 3 begins, out of 150.
  EXPECT_EQ(XpUtility::GetState(99, curve), (XpState{99, 99, 100, 1}));
  EXPECT_EQ(XpUtility::GetState(100, curve), (XpState{100, 0, 100, 2}));
  EXPECT_EQ(XpUtility::GetState(260, curve), (XpState{260, 60, 150, 3}));
  EXPECT_EQ(XpUtility::GetState(530, curve), (XpState{530, 30, 0, 5}));
  EXPECT_EQ(XpUtility::GetState(530, {}), (XpState{530, 530, 0, 1}));
  // Levels below the first need nothing, and those beyond the top need no more than the top does,
  // however large the number.
  for (const auto& [level, total] : {std::pair(-1, 0), {1, 0}, {2, 100}, {4, 350}, {5, 500}, {2'000'000'000, 500}})
    EXPECT_EQ(XpUtility::TotalXpForLevel(level, curve), total) << level;
}

TEST(ExperienceTest, NewSettingsNeverTakeExperienceAway) {
  auto off = curve;
  off.enabled = false;
  auto withoutLevels = curve;
  withoutLevels.levelConfigs.reset();
  // In the dearer case level 4 begins at 3 times 200, and 600 less the missing 40 is 560. In the
  // cheaper one 100 points are missing where a level costs 50, so the total stays at 0. 700 is the
  // old top, level 5, which begins at 4000 on the dearest curve but at 40 on the one with more
  // levels, where 700 is kept.
  struct {
    const char* settings;
    std::int64_t before;
    XpConfig next;
    std::int64_t after;
  } cases[] = {
      {"absent", 310, {}, 310},
      {"off", 310, off, 310},
      {"without levels", 310, withoutLevels, 310},
      {"absent for a player at the top", 700, {}, 700},
      {"the same", 310, curve, 310},
      // 310 is level 3, and 40 points short of level 4
      {"unsorted and dearer", 310, RemoteSettings::Curve({{9, 0, {}}, {1, 200, {}}}), 560},
      {"cheaper than what is missing", 0, RemoteSettings::Curve({{1, 50, {}}, {5, 0, {}}}), 0},
      {"higher levels for the top", 700, RemoteSettings::Curve({{1, 10, {}}, {99, 0, {}}}), 700},
      {"a dearer top", 700, RemoteSettings::Curve({{1, 1000, {}}, {9, 0, {}}}), 4000},
  };
  for (auto& [settings, before, next, after] : cases) {
    SCOPED_TRACE(settings);
    Player player(before);
    const auto xp = [&] { return player.inventory.QuantityOf("xp"); };
    EXPECT_EQ(xp(), before);
    player.remote.Save(next);
    EXPECT_EQ(xp(), after);
    // Usable settings may have changed the total for good. Only settings that switch experience
    // off or lack levels have to leave no trace when the old ones return.
    if (next.enabled && next.levelConfigs) continue;
    player.remote.Save(curve);
    EXPECT_EQ(xp(), before) << "when the old settings come back";
  }
}

TEST(ExperienceTest, ALostCacheConvertsNothingTwice) {
  const auto fetched = RemoteSettings::Curve({{1, 1000, {}}, {9, 0, {}}});
  game::DictionarySave save;
  Inventory inventory(save);
  inventory.Set("xp", 310);
  for (int start = 0; start < 3; ++start) {
    // Each start begins with the app's curve again, as if the fetched one had been lost, while the
    // points are already converted.
    testing::Remote<XpConfig> remote(curve);  // what comes with the app
    XpConfigManager manager(remote, inventory, save);
    manager.Init();
    // From the second start on the total is 2960, which would be level 5 by the app's curve. It
    // reads as level 3 only by the curve it was converted to.
    EXPECT_EQ(XpUtility::GetState(inventory.QuantityOf("xp"), *manager.Config()).level, 3);
    remote.Save(fetched);
    // Level 4 begins at 3000 here, so 310 becomes 2960 once, and the later starts must leave it
    // there.
    EXPECT_EQ(inventory.QuantityOf("xp"), 2960) << "still 40 points short of level 4";
  }
}

TEST(ExperienceTest, AGameCountsByItsOwnCurveToTheEnd) {
  Player player(310);
  const XpAddOn game(player.manager, player.inventory);
  player.remote.Save(RemoteSettings::Curve({{1, 1000, {}}, {9, 0, {}}}));
  // The inventory has been converted for the new curve by now, but the running game must not show
  // a jump.
  EXPECT_EQ(game.State(), game.StateAtGameStart());
  player.inventory.Receive("xp", 50);
  // The 50 points are added to the 310 the game began with: 360 is 10 points into level 4 on the
  // old curve.
  EXPECT_EQ(game.State(), (XpState{360, 10, 150, 4}));
}

// The total changes in two steps, and each is told.
TEST(ExperienceTest, WhoHearsOfANewCurveKnowsItAndMayFail) {
  base::Context context;
  Player player(310);
  std::int64_t level = 0;
  player.inventory.OnItemQuantityChanged().SubscribeForever([&](std::string_view, std::int64_t total) {
    // Fails at the first of the two steps, where the total is 0. The second step must be told all
    // the same, and the error must not reach whoever saved the settings.
    if (total == 0) throw std::runtime_error("no experience");
    level = XpUtility::GetState(total, *player.manager.Config()).level;
  });
  EXPECT_NO_THROW(player.remote.Save(RemoteSettings::Curve({{1, 1000, {}}, {9, 0, {}}})));
  EXPECT_EQ(player.inventory.QuantityOf("xp"), 2960);
  // The listener read the manager's curve while it was being told. By the old curve 2960 points
  // would have been level 5, so the new one was already in place.
  EXPECT_EQ(level, 3);
}

}  // namespace
}  // namespace meta
