/*
 * Checks the weekly events, the opening of chests and the refusal of incomplete requests. The
 * tests change one shared request body, and Ask sends it to a new Server under a fixed date, so
 * nothing carries over from call to call.
 */
#include <gtest/gtest.h>

#include "backend/server.h"

namespace backend {
namespace {

using base::Json;

struct LiveOpsTest : ::testing::Test {
  Json Ask(const std::string& path, int status = 200) {
    const auto response =
        Server().Answer({"POST", "liveops.velmor.invalid/api/" + path, base::WriteJson(request), {}, thursday});
    EXPECT_EQ(response.status, status) << response.body;
    return base::ParseJson(response.body).value;
  }

  const base::DateTime thursday = base::DateTime::Utc(2027, 1, 7, 15, 39);
  Json request{{"app_id", "com.velmor.game"}, {"install_id", "5b0c7e0e"}, {"account_id", ""},
               {"app_version", "1.0.0"},      {"platform", "android"},    {"language_code", "en-US"},
               {"sdk_version", "3.8.0"},      {"utc_offset", "01:00:00"}, {"idfv", "1"},
               {"attributes", Json::array()}, {"triggers", nullptr}};
};

TEST_F(LiveOpsTest, HasAnEventForEachWeek) {
  const auto event = Ask("v2/events/current")["events"][0];
  EXPECT_EQ(event["event_id"], 2701);
  // This is midnight UTC on Monday, 4 January 2027, the start of the week around the Thursday. The
  // end below is 604800 seconds later, exactly seven days.
  EXPECT_EQ(event["start_at"], 1799020800);
  EXPECT_EQ(event["activities"][0]["end_at"], 1799625600);
  EXPECT_TRUE(event["activities"][2]["end_at"].is_null()) << "the race has no end";
}

TEST_F(LiveOpsTest, OpensOnlyItsOwnChests) {
  // The card counts as new although no earlier call told the server about this chest.
  request["chests"] = Json::array({{{"chest_jwt", "sample.chest.a1"}, {"earned_at", 1799341200}}});
  EXPECT_EQ(Ask("v2/events/open_chests")["events"][0]["activities"][0]["collection"]["cards"][1]["new"], 1);
  // A chest that the server doesn't know refuses the request with a 422 instead of being skipped.
  request["chests"][0]["chest_jwt"] = "mine";
  Ask("v2/events/open_chests", 422);
}

TEST_F(LiveOpsTest, RefusesWhoDoesntSayWhoTheyAre) {
  request.erase("install_id");
  // The form's own message is handed on, so it names the field that is missing.
  EXPECT_EQ(Ask("v2/init", 422)["error"], R"("install_id" is missing)");
}

}  // namespace
}  // namespace backend
