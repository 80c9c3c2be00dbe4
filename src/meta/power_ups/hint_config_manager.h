#pragma once
#include <boost/describe/class.hpp>

#include "meta/power_ups/power_up.h"

namespace meta {

struct BidHintPowerUpConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(BidHintPowerUpConfig, (IPowerUpConfig), ())
struct TrickHintPowerUpConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(TrickHintPowerUpConfig, (IPowerUpConfig), ())

// Keeps the settings and the items of both kinds of hints.
class HintConfigManager {
 public:
  using BidHints = PowerUpConfigManager<BidHintPowerUpConfig>;
  using TrickHints = PowerUpConfigManager<TrickHintPowerUpConfig>;

  HintConfigManager(BidHints::Source& bidHintConfigSource, TrickHints::Source& trickHintConfigSource,
                    PowerUpServices services);
  void Init();

  const BidHintPowerUpConfig& BidHintPowerUpConfig() const { return bidHints_.Config(); }
  const TrickHintPowerUpConfig& TrickHintPowerUpConfig() const { return trickHints_.Config(); }
  PowerUpItems& BidHintItems() { return bidHints_.Items(); }
  PowerUpItems& TrickHintItems() { return trickHints_.Items(); }

  // The player has watched an advertisement for hints of this type.
  void ReceiveRewarded(std::string_view itemType);

 private:
  BidHints bidHints_;
  TrickHints trickHints_;
};

}  // namespace meta
