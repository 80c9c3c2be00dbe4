#pragma once
#include <boost/describe/enum.hpp>
#include <string_view>

namespace ads {

// The two kinds of ads that fill the screen. They differ in words, and in what their end means.
enum class AdType { Interstitial, RewardedVideo };
BOOST_DESCRIBE_ENUM(AdType, Interstitial, RewardedVideo)

// One for each kind: counts[AdType::Interstitial].
template <class T>
struct ByAdType {
  T interstitial{};
  T rewarded{};

  constexpr T& operator[](AdType type) { return type == AdType::Interstitial ? interstitial : rewarded; }
  constexpr const T& operator[](AdType type) const { return type == AdType::Interstitial ? interstitial : rewarded; }
};

// What they are called in events and crash reports, and in logs.
inline constexpr ByAdType<std::string_view> analyticsTypes{"interstitial", "rewarded"};
inline constexpr ByAdType<std::string_view> spokenTypes{"interstitial", "rewarded video"};
inline constexpr ByAdType<std::string_view> shortTypes{"int", "rv"};

}  // namespace ads
