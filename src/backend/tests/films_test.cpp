/*
 * Checks that the films named in the settings are served as WebM of a sensible size, and that
 * other names get a 404.
 */
#include <gtest/gtest.h>

#include "backend/server.h"
#include "base/json.h"
#include "engine/storage/files.h"

namespace backend {
namespace {

TEST(Films, EveryFilmOfTheSettingsIsThere) {
  Server server;
  const auto settings = base::ParseJson(engine::ReadFile("assets/settings/remote_config_with_ads.json").value()).value;
  const auto& creatives = settings["ad_remote_config"]["halvester_ads"]["interstitials"]["creatives"];
  // Without the count, a moved or empty list would let the loop pass unseen.
  EXPECT_EQ(creatives.size(), 3u);
  for (const auto& creative : creatives) {
    const auto address = creative["video_url"].get<std::string>().substr(std::string_view("https://").size());
    // The verb is left at its default, GET.
    const auto film = server.Answer({.address = address});
    EXPECT_EQ(film.status, 200) << address;
    EXPECT_EQ(film.type, "video/webm");
    EXPECT_GT(film.body.size(), 50'000u);
    EXPECT_LT(film.body.size(), 1'000'000u);
  }
}

TEST(Films, NothingElseIsGivenOut) {
  Server server;
  // Besides an empty and an unknown name, these climb out of the folder, the last one only after
  // first going down.
  for (const char* name : {"", "..", "no_such_film.webm", "../settings/colors.json", "a/../../sounds/mixer.json"})
    EXPECT_EQ(server.Answer({.address = std::string("films.velmor.invalid/") + name}).status, 404) << name;
}

}  // namespace
}  // namespace backend
