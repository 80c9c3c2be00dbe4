/*
 * Checks how a game installation signs in: the first call gives it an account, settings and a
 * token, and later calls must bring that token back. Ask makes a new Server each time, so an
 * answer can rest only on the request, the options and the files, never on an earlier call. The
 * fixture fixes the date, which makes the tokens predictable.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "backend/tests/examples.h"
#include "base/testing/temporary_folder.h"

namespace backend {
namespace {

using base::DateTime;
using base::Json;

constexpr auto firstPlace = "velmor.invalid/api/v4/install_init", laterPlace = "velmor.invalid/api/v4/init";

struct GameServerTest : ::testing::Test {
  GameServerTest() {
    // The later call uses the same body without these three, since the token tells who is calling.
    for (const char* name : {"app_id", "install_id", "external_id"}) init.erase(name);
  }
  Json Ask(const char* address, const Json& body, int status = 200, const Options& options = {}) const {
    const auto response = Server(options).Answer({"POST", address, base::WriteJson(body), {}, now});
    EXPECT_EQ(response.status, status) << response.body;
    return base::ParseJson(response.body).value;
  }

  // In Unix seconds this is 1768240863, the number after the dot in the expected token.
  const DateTime now = DateTime::Utc(2026, 1, 12, 18, 1, 3);
  const Json install = Example("install_init.json");
  Json init = install;
};

TEST_F(GameServerTest, GivesANewInstallAnAccountSettingsAndAToken) {
  const auto answer = Ask(firstPlace, install);
  const auto token = "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43.1768240863";
  // The public id is the first group of the install id in capitals.
  EXPECT_EQ(answer["account"], Json({{"public_id", "5B0C7E0E"}}));
  EXPECT_EQ(answer["settings"], base::ParseJson(engine::ReadFile("assets/resources/RemoteConfig.json").value()).value);
  EXPECT_EQ(answer["token"], token);

  init["token"] = token;
  const auto later = Ask(laterPlace, init);
  EXPECT_EQ(later["account"], answer["account"]);
  EXPECT_EQ(later["settings"], answer["settings"]);
  // A token that is still good is not replaced.
  EXPECT_FALSE(later.contains("token"));

  Options options;
  options.ads = "";
  options.asksForNotifications = true;
  const auto settings = Ask(laterPlace, init, 200, options)["settings"];
  EXPECT_EQ(settings["ad_remote_config"]["enable_banners"], true);
  EXPECT_TRUE(settings["ad_remote_config"].contains("interstitial_adslots"));
  options.ads = "films";
  EXPECT_FALSE(Ask(laterPlace, init, 200, options)["settings"]["ad_remote_config"].contains("interstitial_adslots"));
  // These settings were made before the ads were changed to films, and the popup is added at the
  // end of their order.
  EXPECT_EQ(settings["popups"]["order"].back(), "PushNotifications_Retry_OptIn");
  EXPECT_EQ(settings["popups"]["triggers"]["Allow_Notifications"].dump(),
            R"({"conditions":[{"app_starts":[1],"game_starts":[0]}]})");
  // The options change only their own parts, and the rest stays as it is in the file.
  EXPECT_EQ(settings["user_xp_settings"], answer["settings"]["user_xp_settings"]);
}

TEST_F(GameServerTest, SaysWhereTheSettingsAreMistyped) {
  const base::testing::TemporaryFolder assets;
  std::filesystem::create_directory(assets.Path() / "resources");
  // The doubled comma is on the second line, and the message must name that line.
  std::ofstream(assets.Path() / "resources/RemoteConfig.json")
      << "{\n  \"avatars_customisation\": {\"enabled\": true},,\n}";
  Options options;
  options.assets = assets.Path();
  ::testing::internal::CaptureStderr();
  // Signing in still succeeds with a broken file; only the settings are null, and the reason goes
  // to stderr.
  EXPECT_EQ(Ask(firstPlace, install, 200, options)["settings"], nullptr) << "the game would lose those that it has";
  EXPECT_THAT(::testing::internal::GetCapturedStderr(),
              ::testing::HasSubstr("RemoteConfig.json: parse error at line 2"));
}

TEST_F(GameServerTest, KnowsOnlyTheTokensThatItGave) {
  // Puts the token into the shared body, expects a 422 and gives back the code that tells the
  // reasons apart.
  const auto refusalOf = [&](const Json& token, const Options& options = {}) {
    init["token"] = token;
    return Ask(laterPlace, init, 422, options)["code"].get<int>();
  };
  // 2000 means that there is no token, and 2020 below that there is one but it is not accepted.
  EXPECT_EQ(refusalOf(nullptr), 2000);
  EXPECT_EQ(refusalOf(""), 2000);
  // These have no dot and no id, no dot, nothing after the dot, and something after it that is not
  // wholly a number.
  for (const char* text : {"x", "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43", "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43.",
                           "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43.17x"})
    EXPECT_EQ(refusalOf(text), 2020) << text;

  Options options;
  // The token is issued at now, one second before the earliest moment that is accepted.
  options.tokensSince = now.AddSeconds(1);
  EXPECT_EQ(refusalOf(Ask(firstPlace, install)["token"], options), 2020) << "it is too old by now";
}

TEST_F(GameServerTest, SaysWhatIsWrongWithARequest) {
  // A number in quotes is a text to the form, which doesn't convert it.
  init["screen"]["dpi"] = "420";
  const auto answer = Ask(laterPlace, init, 400);
  EXPECT_EQ(base::WriteJson(answer), R"({"code":1001,"message":"\"screen\".\"dpi\" is a text"})");
}

}  // namespace
}  // namespace backend
