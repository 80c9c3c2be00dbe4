// What the table tells the popups in which the player bids. Services live at least as long as the popups, and only what
// says so may be null.
#pragma once
#include <memory>

#include "analytics/i_analytics.h"
#include "device/i_haptics.h"
#include "game/app/settings.h"
#include "game/kernel/input.h"
#include "meta/i_avatars.h"
#include "meta/i_power_ups.h"
#include "meta/i_rewarded_ad_item_provider.h"
#include "table/panels/team_bid_element.h"
#include "ui/widgets/highlightable.h"

namespace table {

struct BiddingPopupIntent {
  game::Bid selectedBid{};   // what the buttons begin with
  std::int32_t teamBid = 0;  // what the partner has bid so far
  engine::Ref<TeamBidElement> bidElement{};
  std::shared_ptr<game::PlayerController> playerController{};
  std::shared_ptr<const meta::IBidHint> bidHintAddOn{};  // null in games without hints
  bool showTutorial = false;
  meta::IRewardedAdItemProvider* rewardedBidHintProvider = nullptr;
  analytics::IAnalytics* analytics = nullptr;
  engine::Ref<ui::Highlightable> teamBidHighlight{};  // may be missing
  device::IHapticFeedbackManager* hapticManager = nullptr;
  std::int32_t nilPoints = 0;               // won or lost
  const meta::IAvatars* avatars = nullptr;  // for the small faces beside the numbers; null: without them
};

struct BlindNilPopupIntent {
  game::ActionRegistry& actionRegistry;
  std::shared_ptr<game::PlayerController> playerController;
  analytics::IAnalytics& analytics;
  std::shared_ptr<game::Config> config;  // a copy of the game's, which the popup may change
  game::ISettings& settings;
};

}  // namespace table
