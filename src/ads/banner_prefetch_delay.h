#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

#include "base/record.h"

namespace ads {

// For whoever will show banners.
struct BannerPrefetchDelay {
  std::int32_t delay = 0;

  static constexpr base::Named names[] = {{"delay", "ads_banner_prefetch_delay"}};
};
BOOST_DESCRIBE_STRUCT(BannerPrefetchDelay, (), (delay))

}  // namespace ads
