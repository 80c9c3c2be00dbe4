/*
 * Checks that campaign samples take their dates and amounts from the date of the request, and that
 * the files they name are served. The second test gathers the creatives from several samples, then
 * fetches each one's manifest and bundle from a Server and compares them.
 */
#include "backend/campaigns.h"

#include <gtest/gtest.h>

#include "backend/server.h"
#include "engine/scene/bundle.h"
#include "engine/storage/files.h"

namespace backend {
namespace {

using base::DateTime;

Request At(DateTime now) { return {"POST", "", {}, {}, now}; }

TEST(Campaigns, SamplesFollowTheWeek) {
  Campaigns campaigns("assets/campaigns");
  const auto thursday = At(DateTime::Utc(2027, 1, 7, 18));
  const auto lasting = campaigns.Sample("lasting_creative", thursday);
  // This is Monday, 11 January 2027, at midnight UTC, the end of the week that holds the Thursday.
  EXPECT_EQ(lasting["valid_to"], 1799625600);
  EXPECT_EQ(lasting["icon"]["layout"][0]["value"]["timer"], 1799625600);
  const auto savedAt = [&](DateTime now) {
    return campaigns.Sample("piggy_bank", At(now))["icon"]["layout"][0]["value"]["accumulated_amount"].get<int>();
  };
  // The amounts fit 95 for each day begun since Monday: Thursday is the fourth, so 4 x 95 = 380.
  // Sunday would come to 665 but stops at 500.
  EXPECT_EQ(savedAt(DateTime::Utc(2027, 1, 4)), 95);
  EXPECT_EQ(savedAt(thursday.now), 380);
  EXPECT_EQ(savedAt(DateTime::Utc(2027, 1, 10, 23, 59)), 500);
  // A name without a sample gives null instead of an exception.
  EXPECT_TRUE(campaigns.Sample("creative_received", thursday).is_null());
}

// Every creative in it, also within others.
void AddCreatives(const base::Json& part, std::vector<base::Json>& creatives) {
  // The outer creative is added before those within it, and the last check of the next test relies
  // on this order.
  if (part.is_object() && part.contains("file")) creatives.push_back(part);
  for (const auto& inner : part)
    if (inner.is_structured()) AddCreatives(inner, creatives);
}

TEST(Campaigns, WhatASampleNamesCanBeFetched) {
  Server server;
  const auto get = [&](const std::string& url) {
    // A request's address has no scheme, so it is cut off first.
    const auto answer = server.Answer({"GET", url.substr(std::string("https://").size())});
    EXPECT_EQ(answer.status, 200) << url;
    return answer.body;
  };
  Campaigns campaigns("assets/campaigns");
  std::vector<base::Json> creatives;
  for (const char* name :
       {"sample_picture", "sample_offer", "sample_quit", "sample_chain", "lasting_creative", "piggy_bank"})
    AddCreatives(campaigns.Sample(name, {}), creatives);
  // Six samples give nine creatives, as some hold others. The count also keeps the loop below from
  // passing with nothing to check.
  ASSERT_EQ(creatives.size(), 9u);
  for (const auto& creative : creatives) {
    const auto& file = creative["file"]["asset_bundle"];
    const auto manifest = base::ParseJson(get(file["manifest_url"])).value;
    const auto bundle = get(file["url"]);
    // The hash in the manifest must be that of the very bytes served, or the two have drifted
    // apart.
    EXPECT_EQ(manifest["bundles"][0]["hash"], engine::HashOfBundle(bundle));
    EXPECT_TRUE(base::ParseJson(bundle).value["templates"].contains(creative["internal_name"]));
  }
  // A PNG begins with one byte that is no letter, so its name stands at positions 1 to 3.
  EXPECT_EQ(get(creatives[0]["layout"][0]["value"]["url"]).substr(1, 3), "PNG");
}

}  // namespace
}  // namespace backend
