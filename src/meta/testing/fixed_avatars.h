/*
 * Answers all avatar questions from plain fields, so that a test sees the same faces on every run.
 * The seats' choices are kept in ids, icon paths are put together from the id alone, and a test
 * may set the fields directly.
 */
#pragma once
#include <algorithm>
#include <array>
#include <string>

#include "meta/i_avatars.h"

namespace meta::testing {

// Four players with faces of their own, and all others to choose from.
struct FixedAvatars : IAvatars {
  bool enabled = true;
  bool isHintDue = false;
  std::array<std::string, 4> ids{"default", "earl", "rowan", "hazel"};  // by seat
  std::vector<Avatar> avatars = All();

  static std::vector<Avatar> All() {
    std::vector<Avatar> all;
    for (const char* id :
         {"default", "hazel", "rowan", "iris", "basil", "dahlia", "reed", "poppy", "ash", "biscuit", "luna", "earl"})
      all.push_back({id, "faces/avatar_" + std::string(id)});
    return all;
  }

  bool Enabled() const override { return enabled; }
  const std::vector<Avatar>& Avatars() const override { return avatars; }
  // at() throws for a seat outside 0 to 3; a negative seat turns into a huge index and throws as
  // well.
  std::string GetAvatarIcon(std::int32_t seat) const override { return GetAvatarIcon(ids.at(std::size_t(seat))); }
  std::string GetAvatarIcon(std::string_view id) const override { return "faces/avatar_" + std::string(id); }
  std::string GetPlayerAvatarId() const override { return ids[0]; }
  void SetPlayerAvatarId(std::string_view id) override {
    // Whoever wears the wanted face gets the player's old one: choosing "rowan" at first leaves
    // seat 2 with "default". This must come before ids[0] is overwritten.
    std::ranges::replace(ids, std::string(id), ids[0]);
    ids[0] = id;
  }
  void RandomizeOtherPlayersAvatars() override {}
  std::vector<std::string> GetRandomAvatarIds(std::int32_t count) const override {
    return std::vector<std::string>(std::size_t(count), std::string(DefaultAvatarId));
  }
  bool ShouldShowFtueFlow() const override { return isHintDue; }
  void MarkFtueFlowAsShown() override { isHintDue = false; }
};

}  // namespace meta::testing
