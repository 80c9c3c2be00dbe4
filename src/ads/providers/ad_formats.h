#pragma once
#include "ads/known/i_ad_type.h"
#include "sdk/i_ad_report.h"

namespace ads {

// What the networks call the two kinds.
inline constexpr ByAdType adFormats{sdk::AdFormat::Interstitial, sdk::AdFormat::Rewarded};

}  // namespace ads
