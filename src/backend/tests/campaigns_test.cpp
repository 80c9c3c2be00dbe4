#include "backend/campaigns.h"

#include <gtest/gtest.h>


namespace backend {
namespace {

using base::DateTime;

TEST(Campaigns, SamplesFollowTheWeek) {
  Campaigns campaigns("assets/campaigns");
  const auto thursday = DateTime::Utc(2027, 1, 7, 18);
  const auto lasting = campaigns.Sample("lasting_creative", thursday);
  EXPECT_EQ(lasting["valid_to"], 1799625600);
  EXPECT_EQ(lasting["icon"]["layout"][0]["value"]["timer"], 1799625600);
  const auto savedAt = [&](DateTime now) {
    return campaigns.Sample("piggy_bank", now)["icon"]["layout"][0]["value"]["accumulated_amount"].get<int>();
  };
  EXPECT_EQ(savedAt(DateTime::Utc(2027, 1, 4)), 95);
  EXPECT_EQ(savedAt(thursday), 380);
  EXPECT_EQ(savedAt(DateTime::Utc(2027, 1, 10, 23, 59)), 500);
  EXPECT_TRUE(campaigns.Sample("creative_received", thursday).is_null());
}

}  // namespace
}  // namespace backend
