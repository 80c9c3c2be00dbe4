/*
 * Checks how faces are given to the player and the three other seats, and that no other seat wears
 * the player's face while enough are left. The manager works on three sources in memory: the
 * config, the bank of faces and the saved state. The tests write to their records directly and
 * then call Initialize() to have them taken up, or read the state's record to see what the manager
 * saved.
 */
#include "meta/avatars/avatars_customisation_manager.h"

#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <sstream>

#include "base/record_json.h"
#include "base/testing/context_test.h"
#include "foundation/testing/memory_data_source.h"

namespace meta {
namespace {

template <class T>
using Source = foundation::testing::MemoryDataSource<T>;

class AvatarsTest : public base::testing::ContextTest {
 protected:
  // The count is checked before repeats fall together in the set, so the size of the result tells
  // how many different faces were drawn.
  std::set<std::string> Draw(std::int32_t count) const {
    auto ids = avatars_.GetRandomAvatarIds(count);
    EXPECT_EQ(ids.size(), count);
    return {ids.begin(), ids.end()};
  }

  Source<AvatarsCustomisationConfig> config_{{.enabled = true}};
  // The id "a" is there twice on purpose: the first entry has to win, and the second must not
  // count as another face.
  Source<AvatarsBank> bank_{{{{"default", "plain"}, {"a", "A"}, {"b", "B"}, {"a", "again"}}}};
  Source<AvatarsCustomisationManagerState> state_;
  AvatarsCustomisationManager avatars_{config_, bank_, state_};
};

TEST_F(AvatarsTest, NobodyElseLooksLikeThePlayer) {
  avatars_.Initialize();
  EXPECT_EQ(avatars_.GetPlayerAvatarIcon(), "plain");
  avatars_.SetPlayerAvatarId("a");
  // The player wears "a" and the default is not given to others, so "b" is all that is left and is
  // drawn three times.
  EXPECT_EQ(Draw(3), std::set<std::string>{"b"});
  avatars_.RandomizeOtherPlayersAvatars();
  EXPECT_EQ(state_.record.playerAvatarIds, (std::vector<std::string>{"a", "b", "b", "b"}));
  EXPECT_EQ(avatars_.GetAvatarIcon(0), "A");

  for (auto* name : {"c", "d", "e"}) bank_.record.avatars.push_back({name, name});
  avatars_.Initialize();
  EXPECT_EQ(Draw(3).size(), 3);
  // Without the default and the player's "a" there are b, c, d and e: nine draws have to repeat,
  // but use all four.
  EXPECT_EQ(Draw(9).size(), 4);

  // With the feature off everybody gets the default, although the state still holds the faces
  // chosen before.
  config_.Save({.enabled = false});
  EXPECT_EQ(avatars_.GetAvatarIcon(0), "plain");
  EXPECT_EQ(Draw(3), std::set<std::string>{"default"});
}

TEST_F(AvatarsTest, WhoTakesAnothersFaceSwapsWithThem) {
  for (auto* name : {"c", "d"}) bank_.record.avatars.push_back({name, name});
  state_.record.playerAvatarIds = {"default", "a", "b", "c"};
  avatars_.Initialize();
  const auto idsAfter = [&](std::string_view chosen) {
    avatars_.SetPlayerAvatarId(chosen);
    return state_.record.playerAvatarIds;
  };
  using Ids = std::vector<std::string>;
  // Seat 2 loses "b" and would get the player's "default" in exchange, so it is given "d" instead,
  // the one face that is free.
  EXPECT_EQ(idsAfter("b"), (Ids{"b", "a", "d", "c"})) << "nobody else looks like the default";
  // Now the old face is an ordinary one, so a plain swap gives it to seat 3. Going back to the
  // default afterwards takes nothing from anybody, and the others stay as they are.
  EXPECT_EQ(idsAfter("c"), (Ids{"c", "a", "d", "b"}));
  EXPECT_EQ(idsAfter("default"), (Ids{"default", "a", "d", "b"}));
}

TEST_F(AvatarsTest, TheAppComesWithADefaultFace) {
  std::ostringstream text;
  // The path is relative, so the test has to run in the project's folder. Otherwise the text is
  // empty and the next check stops the test.
  text << std::ifstream("assets/resources/avatars_bank.json").rdbuf();
  auto bank = base::ReadText<AvatarsBank>(text.str());
  ASSERT_TRUE(bank) << base::TextOf(bank.problems);
  bank_.record = bank.value;
  avatars_.Initialize();
  EXPECT_EQ(avatars_.GetDefaultAvatarIcon(), "faces/avatar_default");
  EXPECT_EQ(Draw(3).size(), 3);
}

}  // namespace
}  // namespace meta
