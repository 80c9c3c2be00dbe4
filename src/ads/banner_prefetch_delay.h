#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

#include "base/record.h"

namespace ads {

// A member of the remote settings themselves, not of a section.
struct BannerPrefetchDelay {
  std::int32_t delay = 10;  // seconds from the start of the app to the first banner

  static constexpr base::Named names[] = {{"delay", "ads_banner_prefetch_delay"}};
};
BOOST_DESCRIBE_STRUCT(BannerPrefetchDelay, (), (delay))

}  // namespace ads
